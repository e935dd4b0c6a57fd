import type { Loaded } from '@/core/screen/useLoad';

/** What a filter bar says of a list: how many rows were found, once the answer to its search is there. */
export const foundCount = (
  { data, searching }: Pick<Loaded<unknown>, 'data' | 'searching'>,
  rows?: readonly unknown[],
) => (data === undefined || searching ? undefined : rows?.length);
