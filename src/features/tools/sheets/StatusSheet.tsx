/*
 * Asks for a reason and marks one tool as broken or retired. The chips hold the chosen status, the
 * reason sheet hands its text to `save`, and both go to the server under the tool's id. The chosen
 * status also decides the success message and whether the sheet looks dangerous.
 */
import { useState } from 'react';
import { changeToolStatus, TOOL_STATUS_LABELS, type Tool } from '@/api/tools/tools';
import { FilterChips } from '@/ui/filters/FilterChips';
import { ReasonSheet } from '@/ui/sheets/ReasonSheet';
import { type ChangeSheetProps, useSheetAction } from '@/ui/sheets/useSheetAction';

const MARKS = [
  { value: 'broken', label: TOOL_STATUS_LABELS.broken },
  { value: 'retired', label: TOOL_STATUS_LABELS.retired },
] as const;

interface StatusSheetProps extends ChangeSheetProps {
  tool: Tool;
  /** The mark that is chosen at first. */
  mark: (typeof MARKS)[number]['value'];
}

export function StatusSheet({ tool, mark, ...props }: StatusSheetProps) {
  const { run, sheet } = useSheetAction(props);
  // `mark` is only the starting value: a later change of the prop doesn't move the chips while the
  // sheet stays mounted.
  const [status, setStatus] = useState(mark);

  const save = (reason: string) =>
    run({
      send: (org) => changeToolStatus(org, tool.id, status, reason),
      done: status === 'broken' ? 'Помечен сломанным' : 'Инструмент списан',
      fail: 'Не удалось сменить статус',
    });

  return (
    <ReasonSheet
      {...sheet}
      title={tool.title}
      submit="Применить"
      placeholder="что случилось"
      shortest={1}
      danger={status === 'retired'}
      onSubmit={save}
    >
      <FilterChips options={MARKS} value={status} onChange={setStatus} padded={false} />
    </ReasonSheet>
  );
}
