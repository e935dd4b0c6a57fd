/*
 * Sorts the tools by title, keeps those that match the search and draws a row for each. Presses on
 * a row's actions pass straight up to the screen, while the enlarged photo is kept here, one
 * viewer serving all the rows.
 */
import { useState } from 'react';
import type { Tool } from '@/api/tools/tools';
import type { Loaded } from '@/core/screen/useLoad';
import { PhotoViewer } from '@/ui/files/PhotoViewer';
import { LoadedList } from '@/ui/lists/LoadedList';
import { sortByTitle, type TitleSort } from '@/ui/lists/titleSort';
import { toolMatches } from './registerRules';
import { type ToolAction, ToolRow } from './ToolRow';

interface ToolListProps {
  tools: Loaded<Tool[]>;
  query: string;
  sort: TitleSort;
  /** Only the tools of one status were asked for. */
  narrowed: boolean;
  onAction: (action: ToolAction, tool: Tool) => void;
}

export function ToolList({ tools, query, sort, narrowed, onAction }: ToolListProps) {
  // The address of the enlarged photo; undefined when none is open.
  const [photo, setPhoto] = useState<string>();
  // Filtering comes after this and keeps the order, so the matches need no sorting of their own.
  const sorted = sortByTitle(tools.data ?? [], ({ title }) => title, sort);
  // hasFilter tells an empty result of a search or status from a register without tools. A query
  // of spaces alone doesn't count as a filter.
  return (
    <>
      <LoadedList
        load={tools}
        data={sorted.filter((tool) => toolMatches(tool, query))}
        keyExtractor={({ id }) => id}
        renderItem={(tool) => <ToolRow tool={tool} onAction={onAction} onPhoto={setPhoto} />}
        hasFilter={narrowed || Boolean(query.trim())}
        emptyText="Инструментов пока нет"
      />
      <PhotoViewer visible uri={photo} onClose={() => setPhoto(undefined)} />
    </>
  );
}
