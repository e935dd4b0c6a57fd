/*
 * Draws the search, filters and order of the ledger, and the chips that name what is in force. It
 * keeps no state: values come from `view`, and each control hands its change back there. Choices
 * come from the loaded lists and catalogs, so they grow as these arrive.
 */
import { View } from 'react-native';
import { statusLabel } from '@/api/money/operationKinds';
import { labelOf } from '@/core/text/text';
import { useIsPhone } from '@/core/theme/layout';
import { createStyles } from '@/core/theme/theme';
import type { MoneyLists } from '@/features/money/hub/useMoneyLists';
import { DateField, SelectField } from '@/ui/fields/fields';
import { labelOptions } from '@/ui/fields/options';
import { type ActiveFilter, FilterBar } from '@/ui/filters/FilterBar';
import { FilterChips } from '@/ui/filters/FilterChips';
import { CreatableSelect } from '@/ui/pickers/CreatableSelect';
import { ObjectPicker } from '@/ui/pickers/ObjectPicker';
import { FILTER_STATUSES, filterChips } from './operationFilters';
import { DEFAULT_SORT, SORT_LABELS } from './operationRows';
import type { LedgerView } from './useLedgerView';

/**
 * The value `all` stands for no choice here and in the chips below; the filters must understand
 * it.
 */
const STATUSES = [
  { value: 'all', label: 'Все статусы' },
  ...FILTER_STATUSES.map((value) => ({ value, label: statusLabel(value) })),
];
const SORTS = labelOptions(SORT_LABELS);

/**
 * Puts the choice of everything first, then only the catalog rows meant for filters, under their
 * filter label.
 */
const chipsOf = (all: string, catalog: { value: string; filter_label: string; include_in_filter: boolean }[]) => [
  { value: 'all', label: all },
  ...catalog.filter((row) => row.include_in_filter).map(({ value, filter_label }) => ({ value, label: filter_label })),
];

interface OperationFilterBarProps {
  view: LedgerView;
  lists: MoneyLists;
  /** Unknown until the list is read. */
  found?: number;
}

export function OperationFilterBar({ view, lists, found }: OperationFilterBarProps) {
  const styles = useStyles();
  // On a phone each field takes a full line. Elsewhere they start at 30% and grow, so three fit in
  // a line with the gaps between them.
  const place = useIsPhone() ? styles.whole : styles.third;
  const { filters, narrow, sort, setSort } = view;
  const { objects, articles, catalogs } = lists;

  // Stays undefined while the objects are loading or when the id isn't among them; the chips are
  // built all the same.
  const objectTitle = objects.data?.find(({ id }) => id === filters.object)?.title;
  // `off` is the change that lifts this one filter, so removing a chip goes the same way as using
  // its control.
  const narrowing = filterChips(filters, catalogs, objectTitle).map(
    ({ key, label, off }): ActiveFilter => ({ key, label, onRemove: () => narrow(off) }),
  );
  // The order isn't a filter, but a chip tells the user of it and takes it back to the default. It
  // is added last, and only when the order differs from the default.
  const order = { key: 'sort', label: `Порядок: ${labelOf(SORT_LABELS, sort)}`, onRemove: () => setSort(DEFAULT_SORT) };

  // Each control passes `narrow` just the field it owns, for instance `{ status }`. The search and
  // the order have setters of their own, and `reset` belongs to the view as well.
  return (
    <FilterBar
      searchValue={view.search}
      onSearchChange={view.setSearch}
      searchPlaceholder="Поиск: статья, комментарий, объект, сумма…"
      resultCount={found}
      activeFilters={sort === DEFAULT_SORT ? narrowing : [...narrowing, order]}
      onReset={view.reset}
      // Unfolded, the eight controls leave a laptop no room for the table.
      defaultExpanded={false}
    >
      <FilterChips
        options={chipsOf('Все', catalogs.kinds)}
        value={filters.kind}
        onChange={(kind) => narrow({ kind })}
        padded={false}
      />
      <FilterChips
        options={chipsOf('Все источники', catalogs.sources)}
        value={filters.source}
        onChange={(source) => narrow({ source })}
        padded={false}
      />
      <View style={styles.fields}>
        <SelectField
          label="Статус"
          options={STATUSES}
          value={filters.status}
          onChange={(status) => narrow({ status })}
          style={place}
        />
        <DateField label="Период с" value={filters.from} onChangeText={(from) => narrow({ from })} style={place} />
        <DateField label="Период по" value={filters.to} onChangeText={(to) => narrow({ to })} style={place} />
        <ObjectPicker
          list={objects}
          creatable={false}
          none="Все объекты"
          value={filters.object}
          onChange={(object) => narrow({ object })}
          style={place}
        />
        <CreatableSelect
          label="Статья"
          list={articles}
          toOption={({ title }) => ({ value: title, label: title })}
          none="Все статьи"
          value={filters.article}
          onChange={(article) => narrow({ article })}
          style={place}
        />
        <SelectField label="Сортировка" options={SORTS} value={sort} onChange={setSort} style={place} />
      </View>
    </FilterBar>
  );
}

const useStyles = createStyles(() => ({
  fields: { flexDirection: 'row', flexWrap: 'wrap', gap: 8 },
  whole: { width: '100%' },
  third: { flexGrow: 1, flexBasis: '30%' },
}));
