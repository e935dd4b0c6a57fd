import type { ReactElement } from 'react';
import type { OrgUser } from '@/api/admin/admin';
import type { Id } from '@/api/common/types';
import type { Choices } from '@/core/screen/useList';
import type { Loaded } from '@/core/screen/useLoad';
import { matchesQuery } from '@/core/text/search';
import { AdminList, type RowView } from '@/features/admin/AdminList';
import type { OpsTabProps } from '@/features/admin/tabs';
import { RetryLine } from '@/ui/controls/RetryLine';
import { SearchInput } from '@/ui/filters/SearchInput';

interface OpsListProps<Item> extends Pick<OpsTabProps, 'search' | 'onSearch'> {
  list: Loaded<Item[]>;
  /** Of the people whom the records point to. */
  users?: Choices<OrgUser>;
  placeholder: string;
  /** What the search looks through. */
  fields: (item: Item) => (string | number | null | undefined)[];
  /** A filter beside the search, and what it lets through. */
  filter?: ReactElement;
  passes?: (item: Item) => boolean;
  row: (item: Item) => RowView;
}

/** The list of the tabs that follow the daily work: searched on the device, and kept in sight while it is read again. */
export function OpsList<Item extends { id: Id }>(props: OpsListProps<Item>) {
  const { list, users, search, onSearch, placeholder, fields, filter, passes = () => true, row } = props;
  return (
    <>
      {filter}
      <SearchInput value={search} onChangeText={onSearch} placeholder={placeholder} />
      <RetryLine text={users?.error} onRetry={users?.reload ?? list.reload} />
      <AdminList
        list={list}
        shows={(item) => passes(item) && matchesQuery(fields(item), search)}
        row={row}
        emptyText="Записей нет."
        expandable={false}
      />
    </>
  );
}
