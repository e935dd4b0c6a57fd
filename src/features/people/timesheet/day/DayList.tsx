/*
 * Lists everybody's marks for one day, with a search field above and a filter for marked people.
 * The search text is kept in DayList and passed down deferred, while FoundRows holds the filter,
 * counts the marks and decides for each row whether it may offer the quick mark. Opening and
 * marking are left to the callbacks, so a new mark shows when the parent passes new rows.
 */
import { useDeferredValue, useState } from 'react';
import { Text } from 'react-native';
import type { Loaded } from '@/core/screen/useLoad';
import { createStyles } from '@/core/theme/theme';
import { canQuickMarkFor, type TimesheetRights } from '@/features/people/timesheet/marks/timesheetRights';
import { FilterChips, SearchInput } from '@/ui/lists/DataList';
import { LoadedList } from '@/ui/lists/LoadedList';
import { DayRow } from './DayRow';
import { type DaySheetRow, filterDayRows } from './daySheet';

const FILTERS = [
  { value: 'all', label: 'Все' },
  { value: 'marked', label: 'Только отмеченные' },
];

interface DayListProps {
  load: Loaded<unknown>;
  rows: DaySheetRow[];
  rights: TimesheetRights;
  /** The date reads and its month is open. */
  takesMarks: boolean;
  /** Whether the quick mark of a row is being sent. */
  marking: (row: DaySheetRow) => boolean;
  onOpen: (row: DaySheetRow) => void;
  onQuickMark: (row: DaySheetRow) => unknown;
}

/** Everybody's marks of one day, with their search and filter. */
export function DayList(props: DayListProps) {
  const [search, setSearch] = useState('');
  // The field takes each letter at once, while the list may follow a moment later with the older
  // query. That keeps typing smooth when many rows have to be filtered.
  const query = useDeferredValue(search);
  return (
    <>
      <SearchInput value={search} onChangeText={setSearch} placeholder="Поиск: ФИО, статус, время…" />
      <FoundRows {...props} query={query} />
    </>
  );
}

function FoundRows(props: DayListProps & { query: string }) {
  const { load, rows, rights, takesMarks, marking, query, onOpen, onQuickMark } = props;
  const styles = useStyles();
  const [filter, setFilter] = useState('all');
  const onlyMarked = filter === 'marked';
  // The count is taken from all rows, not from the found ones: with 3 of 10 people marked it says
  // 3 of 10 whatever the search or filter. It waits for data, so an unloaded day doesn't read "0
  // из 0".
  const chips = (
    <>
      <FilterChips options={FILTERS} value={filter} onChange={setFilter} padded={false} style={styles.filters} />
      {load.data !== undefined && (
        <Text style={styles.count}>
          Отмечено: {rows.filter(({ record }) => record).length} из {rows.length}
        </Text>
      )}
    </>
  );
  // The quick mark needs three things at once: the day takes marks, the person has no record yet,
  // and the rights allow it for this row. Otherwise the row gets undefined and shows an icon
  // instead, so an existing mark can't be sent over from here.
  return (
    <LoadedList
      load={load}
      chips={chips}
      data={filterDayRows(rows, onlyMarked, query)}
      keyExtractor={({ key }) => key}
      renderItem={(row) => (
        <DayRow
          row={row}
          marking={marking(row)}
          onOpen={onOpen}
          onQuickMark={takesMarks && !row.record && canQuickMarkFor(row, rights) ? onQuickMark : undefined}
        />
      )}
      emptyText="Людей не найдено"
      hasFilter={onlyMarked}
      expandTitle="Табель"
    />
  );
}

const useStyles = createStyles(({ colors, fonts }) => ({
  filters: { flexWrap: 'nowrap' },
  // Wraps in itself, so that a phone has chips, count and button in one row.
  count: { flex: 1, minWidth: 66, fontSize: fonts.xs, color: colors.textSecondary },
}));
