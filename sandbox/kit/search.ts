import type { SearchResult } from '@/api/shell/search';
import { matchesQuery } from '@/core/text/search';
import { joinParts } from '@/core/text/text';
import type { Row } from './db';

/** One kind of records that the global search looks through. */
export interface SearchKind {
  type: string;
  rows: Row[];
  /** The record's `title` unless told otherwise. */
  title?: (row: Row) => unknown;
  /** What stands under the title; it is searched too. */
  about: (row: Row) => unknown[];
  /** The address of the record's screen, up to its id. */
  path: string;
}

export function searchIn(kind: SearchKind, query: string, limit: number): SearchResult[] {
  const { type, rows, title = (row) => row.title, about, path } = kind;
  return rows
    .map((row) => ({
      type,
      id: row.id,
      title: String(title(row)),
      subtitle: joinParts(about(row).map((part) => (part ? String(part) : ''))),
      path: `${path}${row.id}`,
    }))
    .filter((result) => matchesQuery([result.title, result.subtitle], query))
    .slice(0, limit);
}
