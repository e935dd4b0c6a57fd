import type { ReactElement } from 'react';
import { ActivityIndicator, View } from 'react-native';
import type { OrgUser } from '@/api/admin';
import type { Id } from '@/api/types';
import { ErrorState } from '@/core/StateViews';
import { matchesQuery } from '@/core/search';
import { createStyles, useTheme } from '@/core/theme';
import type { Loaded } from '@/core/useLoad';
import { SearchInput } from '@/ui/SearchInput';
import { AdminList } from './AdminList';
import type { RowView } from './AdminRow';
import type { OpsTabProps } from './tabs';

interface OpsListProps<Item> extends Pick<OpsTabProps, 'search' | 'onSearch'> {
  list: Loaded<Item[]>;
  /** Of the people whom the records point to. */
  users?: Loaded<OrgUser[]>;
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
  const styles = useStyles();
  const { colors } = useTheme();
  const failed = [list, users].find((read) => read?.error);
  return (
    <AdminList
      list={{ ...list, loading: list.loading || Boolean(users?.loading), error: list.data ? undefined : list.error }}
      shows={(item) => passes(item) && matchesQuery(fields(item), search)}
      row={row}
      emptyText="Записей нет."
      expandable={false}
      header={
        <View style={styles.header}>
          {filter}
          <View>
            <SearchInput value={search} onChangeText={onSearch} placeholder={placeholder} padded={false} />
            {list.refreshing && <ActivityIndicator style={styles.spinner} color={colors.primary} />}
          </View>
          {failed?.error && <ErrorState text={failed.error} onRetry={failed.reload} />}
        </View>
      }
    />
  );
}

const useStyles = createStyles(({ sizes }) => ({
  header: { paddingBottom: 2 },
  // At the end of the search, where it moves nothing.
  spinner: { position: 'absolute', right: sizes.gap, top: 14 },
}));
