import type { PropsWithChildren } from 'react';
import { OwnRecord } from '@/core/screen/locks';
import type { Loaded } from '@/core/screen/useLoad';

interface ListedRecordProps extends PropsWithChildren {
  id: string;
  /** What it was read with. */
  load?: Pick<Loaded<unknown>, 'outdated'>;
}

/**
 * One of several records on a screen, for those that stand in no `DataList`: the buttons in it are off while this record
 * is being changed or is out of date, and no others are.
 */
export const ListedRecord = ({ id, load, children }: ListedRecordProps) => (
  <OwnRecord value={{ id, isOutdated: load?.outdated.includes(id) }}>{children}</OwnRecord>
);
