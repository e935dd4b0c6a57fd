/*
 * Shows the list of work orders with search, a status filter, sorting by title and a form for a
 * new order. Orders, objects and workers are loaded side by side; the orders are sorted and
 * filtered here and handed to the list together with the whole load, while the choices of objects
 * and workers serve the forms. A created order reaches the list by reading the orders again.
 */
import { useDeferredValue, useState } from 'react';
import { getTimesheetWorkers } from '@/api/people/timesheet';
import { getWorkObjects } from '@/api/work/workObjects';
import { getWorkOrders } from '@/api/work/workOrders';
import { useList } from '@/core/screen/useList';
import { useLoad } from '@/core/screen/useLoad';
import { PageShell } from '@/features/shell/PageShell';
import { PrimaryButton } from '@/ui/controls/PrimaryButton';
import { FilterBar } from '@/ui/filters/FilterBar';
import { useFilters } from '@/ui/filters/useFilters';
import { useOpenNewParam } from '@/ui/hooks/useOpenNewParam';
import { usePersistedState } from '@/ui/hooks/usePersistedState';
import { FilterChips } from '@/ui/lists/DataList';
import { sortByTitle, type TitleSort, TitleSortChips } from '@/ui/lists/titleSort';
import { NewOrderSheet } from './NewOrderSheet';
import { OrderList } from './OrderList';
import { filterOrders, type OrderFilter } from './orderRules';

const STATUS_LABELS = { all: 'Все', OPEN: 'Открытые', CLOSED: 'Закрытые' };
/**
 * The chips stand in the order of this array.
 */
const STATUSES = (['all', 'OPEN', 'CLOSED'] as const).map((value) => ({ value, label: STATUS_LABELS[value] }));

const NO_FILTERS: { search: string; status: OrderFilter } = { search: '', status: 'all' };

export function WorkOrdersScreen() {
  const { filters, put, reset } = useFilters(NO_FILTERS);
  const { search, status } = filters;
  // The sorting is kept under this key, so renaming the key would drop the choice users have
  // already made.
  const [sort, setSort] = usePersistedState<TitleSort>('crm_sort_work_orders', 'title_asc');
  const [creating, setCreating] = useState(false);
  const orders = useLoad([], (org) => getWorkOrders(org), 'Не удалось загрузить наряды');
  const objects = useList([], getWorkObjects, 'Не удалось загрузить объекты');
  const workers = useList([], getTimesheetWorkers, 'Не удалось загрузить работников');
  // The field shows search at once, while the list is filtered by this later copy, so typing does
  // not wait for a long list to be drawn.
  const query = useDeferredValue(search);
  // An address with new=order opens the form without a press of the button.
  useOpenNewParam('order', () => setCreating(true));

  const sorted = sortByTitle(orders.data ?? [], ({ title }) => title, sort);
  // Filtering keeps the order of the sorted array. Before the first answer this is an empty array,
  // so the result count below hangs on orders.data and does not claim zero findings.
  const shown = filterOrders(sorted, status, query);
  // Removing this chip clears the status alone and leaves the search text in place.
  const statusFilter = { key: 'status', label: STATUS_LABELS[status], onRemove: () => put({ status: 'all' }) };
  const list = (
    <OrderList
      orders={orders}
      shown={shown}
      hasFilter={query !== '' || status !== 'all'}
      objects={objects.data}
      workers={workers}
    />
  );

  return (
    <PageShell maxWidth={1100} headerRight={<PrimaryButton title="Завести наряд" onPress={() => setCreating(true)} />}>
      <FilterBar
        searchValue={search}
        onSearchChange={(text) => put({ search: text })}
        searchPlaceholder="Поиск: название, объект, бригада…"
        resultCount={orders.data && shown.length}
        activeFilters={status === 'all' ? [] : [statusFilter]}
        onReset={reset}
      >
        <FilterChips options={STATUSES} value={status} onChange={(next) => put({ status: next })} padded={false} />
        <TitleSortChips value={sort} onChange={setSort} padded={false} />
      </FilterBar>
      {list}
      {creating && <NewOrderSheet objects={objects} onCreated={orders.reload} onClose={() => setCreating(false)} />}
    </PageShell>
  );
}
