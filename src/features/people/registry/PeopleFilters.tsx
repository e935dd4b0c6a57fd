/*
 * Draws the search, filters and sorting above the people registry. It holds no filter state
 * itself: values come from `people`, and each change goes back through `put`, `reset` or
 * `setSort`. The chosen tab decides which list is counted and whether the payment field is shown.
 */
import { View } from 'react-native';
import { createStyles } from '@/core/theme/theme';
import { labelOptions } from '@/ui/fields/options';
import { SelectField } from '@/ui/fields/SelectField';
import { FilterBar } from '@/ui/filters/FilterBar';
import { FilterChips } from '@/ui/filters/FilterChips';
import { foundCount } from '@/ui/lists/foundCount';
import { TitleSortChips } from '@/ui/lists/titleSort';
import type { People, PeopleTab } from './usePeople';

const PLACEHOLDERS = { workers: 'Поиск: ФИО, телефон, e-mail…', counterparties: 'Поиск: название, телефон, ИНН…' };
/**
 * The empty value means no choice, the same one that the chip below compares with and puts back.
 */
const PAYMENTS = labelOptions({ '': 'Любая', per_shift: 'За смену', per_hour: 'Почасовая' });

export function PeopleFilters({ tab, people }: { tab: PeopleTab; people: People }) {
  const styles = useStyles();
  const { filters, put, reset, sort, setSort } = people;
  const { scope, search, payment } = filters;
  const { load, rows } = people[tab];

  // The counts come from the loaded lists and not from `rows`, so they show the size of each scope
  // rather than the number found. Until data arrives they read 0.
  const scopes = [
    { value: 'active', label: `Активные (${load.data?.active.length ?? 0})` },
    { value: 'archive', label: `Архив (${load.data?.archive.length ?? 0})` },
  ] as const;
  // Each filter that differs from its default gives a chip, and the others give false, which is
  // filtered out before drawing. Archive with hourly pay gives two chips; the active scope with
  // any pay gives none.
  const active = [
    scope === 'archive' && { key: 'archive', label: 'Архив', onRemove: () => put({ scope: 'active' }) },
    payment !== '' && {
      key: 'payment',
      label: payment === 'per_hour' ? 'Почасовая оплата' : 'Оплата за смену',
      // Removing a chip puts back the default of that one filter and leaves the search and the
      // other filter to stand.
      onRemove: () => put({ payment: '' }),
    },
  ];

  return (
    <FilterBar
      searchValue={search}
      onSearchChange={(text) => put({ search: text })}
      searchPlaceholder={PLACEHOLDERS[tab]}
      resultCount={foundCount(load, rows)}
      activeFilters={active.filter((filter) => filter !== false)}
      onReset={reset}
    >
      <View style={styles.controls}>
        <FilterChips options={scopes} value={scope} onChange={(next) => put({ scope: next })} padded={false} />
        {tab === 'workers' && (
          <SelectField
            label="Оплата"
            placeholder="Любая"
            options={PAYMENTS}
            value={payment}
            onChange={(value) => put({ payment: value })}
            style={styles.payment}
          />
        )}
        <TitleSortChips value={sort} onChange={setSort} padded={false} />
      </View>
    </FilterBar>
  );
}

const useStyles = createStyles(({ sizes }) => ({
  controls: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'flex-end', gap: sizes.gap },
  payment: { flexGrow: 1, flexBasis: 280 },
}));
