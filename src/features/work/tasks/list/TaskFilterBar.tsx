/*
 * Draws the search field, the status chips, the selects and the removable chips above the task
 * list. It keeps no state: the values come in as props, and a change goes out through a callback,
 * either as a full set of choices or as a new order. The removable chips are worked out from the
 * same props at each render, so they can't drift from the controls.
 */
import { View } from 'react-native';
import { createStyles } from '@/core/theme/theme';
import type { SelectOption } from '@/ui/fields/options';
import { SelectField } from '@/ui/fields/SelectField';
import { FilterBar } from '@/ui/filters/FilterBar';
import { FilterChips } from '@/ui/filters/FilterChips';
import {
  TASK_DUE_OPTIONS,
  TASK_PRIORITY_FILTER_OPTIONS,
  TASK_SORT_OPTIONS,
  TASK_STATUS_FILTER_OPTIONS,
  type TaskChoices,
} from './listOptions';
import { DEFAULT_FILTERS } from './taskFilters';

interface TaskFilterBarProps {
  search: string;
  onSearch: (text: string) => void;
  choices: TaskChoices;
  onChoices: (choices: TaskChoices) => void;
  sort: string;
  onSort: (sort: string) => void;
  count?: number;
}

const CHOICES = [
  ['status', TASK_STATUS_FILTER_OPTIONS],
  ['priority', TASK_PRIORITY_FILTER_OPTIONS],
  ['due', TASK_DUE_OPTIONS],
] as const;

/**
 * A value without an option is shown as it is, which can happen to an order read back from
 * storage.
 */
const labelIn = (options: SelectOption[], chosen: string) =>
  options.find(({ value }) => value === chosen)?.label ?? chosen;

export function TaskFilterBar({ search, onSearch, choices, onChoices, sort, onSort, count }: TaskFilterBarProps) {
  const styles = useStyles();
  // Passes on a copy with one choice replaced, so the object held in the parent's state is never
  // changed in place.
  const choose = (name: keyof TaskChoices, value: string) => onChoices({ ...choices, [name]: value });
  const pick = (name: keyof TaskChoices) => ({
    value: choices[name],
    onChange: (value: string) => choose(name, value),
  });

  // 'all' is the neutral value here, not the default: the default status 'active' gets a chip too,
  // and removing it widens the list to all statuses.
  const chosen = CHOICES.filter(([name]) => choices[name] !== 'all').map(([name, options]) => ({
    key: name,
    label: labelIn(options, choices[name]),
    onRemove: () => choose(name, 'all'),
  }));
  // An order has no 'all', so removing this chip puts the default order back. It is listed only
  // while the order differs from that default.
  const order = {
    key: 'sort',
    label: `Порядок: ${labelIn(TASK_SORT_OPTIONS, sort)}`,
    onRemove: () => onSort(DEFAULT_FILTERS.sort),
  };

  // The reset goes through onChoices and doesn't call onSort: the status returns to 'active',
  // while a chosen order stays.
  return (
    <FilterBar
      searchValue={search}
      onSearchChange={onSearch}
      searchPlaceholder="Поиск: название, автор, исполнитель, источник…"
      resultCount={count}
      activeFilters={sort === DEFAULT_FILTERS.sort ? chosen : [...chosen, order]}
      onReset={() => onChoices(DEFAULT_FILTERS)}
    >
      <FilterChips options={TASK_STATUS_FILTER_OPTIONS} {...pick('status')} scrollable padded={false} />
      <View style={styles.selects}>
        <SelectField
          label="Приоритет"
          options={TASK_PRIORITY_FILTER_OPTIONS}
          {...pick('priority')}
          style={styles.select}
        />
        <SelectField label="Срок" options={TASK_DUE_OPTIONS} {...pick('due')} style={styles.select} />
        <SelectField
          label="Сортировка"
          options={TASK_SORT_OPTIONS}
          value={sort}
          onChange={onSort}
          style={styles.select}
        />
      </View>
    </FilterBar>
  );
}

const useStyles = createStyles(() => ({
  selects: { flexDirection: 'row', flexWrap: 'wrap', gap: 8 },
  select: { flexGrow: 1, flexBasis: 220 },
}));
