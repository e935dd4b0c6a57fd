import type { Id } from '@/api/common/types';
import { api } from '@/core/server/http';
import { path } from '@/core/server/path';
import { asList } from '@/core/server/reply';

export interface SearchResult {
  /** The kind of record, such as "material" or "task". */
  type: string;
  id: Id;
  title: string;
  subtitle?: string | null;
  /** The screen address that shows the record. */
  path?: string | null;
}

/** Finds records of every area by fragments of their names and numbers. */
export const searchAll = (org: Id, q: string, limit_per_type = 5) =>
  api.get(path`organizations/${org}/search/`, { params: { q, limit_per_type } }).then(asList<SearchResult>);
