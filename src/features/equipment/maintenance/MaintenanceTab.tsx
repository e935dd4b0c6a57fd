/*
 * Shows a machine fleet's maintenance in three views: orders, the service plan and the costs. One
 * load reads the data of the three together, and one search text filters whichever view is open.
 * Closing an order, running depreciation and saving a new order each end by reloading that shared
 * load. The form of a new order is held here, while its sheet is mounted only when open.
 */
import { useDeferredValue, useState } from 'react';
import { Text } from 'react-native';
import type { Id } from '@/api/common/types';
import {
  type CostSummaryRow,
  closeMaintenanceOrder,
  getCostSummary,
  getMaintenanceOrders,
  getMaintenancePlan,
  type MaintenanceOrder,
  type MaintenancePlanRow,
  runDepreciation,
} from '@/api/equipment/equipmentMaintenance';
import { rowAsShown } from '@/core/screen/asShown';
import { useAction } from '@/core/screen/useAction';
import { useLoad } from '@/core/screen/useLoad';
import { todayRu } from '@/core/text/format';
import { labelOf } from '@/core/text/text';
import { createStyles } from '@/core/theme/theme';
import { EquipmentFilterBanner } from '@/features/equipment/hub/EquipmentFilterBanner';
import { TabActions } from '@/features/equipment/hub/TabActions';
import { type FormTabProps, useLinkedForm } from '@/features/equipment/hub/useLinkedForm';
import { TextLink } from '@/ui/controls/TextLink';
import { FilterChips, SearchInput } from '@/ui/lists/DataList';
import { LoadedList } from '@/ui/lists/LoadedList';
import { RecordRow } from '@/ui/lists/RecordRow';
import { overdueCount, PLAN_STATUS_LABELS, PLAN_STATUS_TONES, sortPlanRows } from './maintenancePlan';
import {
  costLine,
  depreciationMessage,
  orderRow,
  planLines,
  shownCosts,
  shownOrders,
  shownPlan,
} from './maintenanceRows';
import { OrderSheet, useOrderForm } from './OrderSheet';

const PLACEHOLDERS = {
  orders: 'Поиск: номер, техника…',
  plan: 'Поиск: машина, регламент…',
  costs: 'Поиск: машина, инв. №…',
};

/**
 * The three readings start together and stand or fall together: if one is rejected, Promise.all
 * rejects and none of the lists is shown. A machineId of null leaves equipment_id undefined, which
 * asks for the whole organization.
 */
async function readMaintenance(org: Id, machineId: Id | null) {
  const query = { equipment_id: machineId ?? undefined };
  const [orders, costs, plan] = await Promise.all([
    getMaintenanceOrders(org, query),
    getCostSummary(org, query),
    getMaintenancePlan(org, query),
  ]);
  // Sorted once on reading. The later search only filters and cuts, so the urgent rows stay on
  // top.
  return { orders, costs, plan: sortPlanRows(plan) };
}

/**
 * A status without a tone of its own falls back to the secondary text colour.
 */
const planRow = (row: MaintenancePlanRow) => (
  <RecordRow
    title={row.equipment_title || 'Техника'}
    titleLines={1}
    amount={labelOf(PLAN_STATUS_LABELS, row.status)}
    amountColor={PLAN_STATUS_TONES[row.status] ?? 'textSecondary'}
    texts={planLines(row)}
  />
);

const costRow = (row: CostSummaryRow) => (
  <RecordRow title={row.equipment_title || 'Техника'} titleLines={1} texts={[costLine(row)]} />
);

/**
 * Asks for the orders without a machine filter and picks one by id, so the result doesn't depend
 * on the filter of the tab. It is undefined when the order is no longer in the list.
 */
const readOrder = async (org: Id, id: Id) => (await getMaintenanceOrders(org)).find((order) => order.id === id);

export function MaintenanceTab(props: FormTabProps) {
  const { equipment, objects, equipmentFilterId } = props;
  const styles = useStyles();
  // Two separate actions, so that closing an order doesn't put the depreciation button into its
  // loading state.
  const closing = useAction();
  const depreciation = useAction();
  // Must stay in the tab and not move into the sheet: the sheet is unmounted on closing, and its
  // state would go with it.
  const form = useOrderForm();
  const [isOpen, setOpen] = useState(false);
  const [view, setView] = useState<keyof typeof PLACEHOLDERS>('orders');
  const [message, setMessage] = useState<string>();
  const [typed, setTyped] = useState('');
  // The field shows typed at once, while the lists filter by this deferred copy, so that typing
  // stays quick on long lists.
  const search = useDeferredValue(typed);
  const load = useLoad(
    [{ equipmentFilterId }],
    (org) => readMaintenance(org, equipmentFilterId),
    'Не удалось загрузить данные ТО',
  );
  // Until the first reading succeeds the lists are empty and the overdue count is 0. The lists
  // also get load itself, which tells waiting and failure from a truly empty result.
  const { orders, plan, costs } = load.data ?? { orders: [], plan: [], costs: [] };

  // A link that asks for a new order fills in its machine and opens the sheet. The date is set to
  // today again, because the form took its own default when the tab was first drawn.
  useLinkedForm(props, (equipment_id) => {
    form.put({ equipment_id, date: todayRu() });
    setOpen(true);
  });

  // Rereads the whole load but hands on only the orders, or undefined when the reading gave
  // nothing.
  const list = { reread: async () => (await load.reread())?.orders };
  const closeOrder = (row: MaintenanceOrder) =>
    closing.run({
      record: row.id,
      // The order goes along with orderRow, which gives what the user saw of it, and with two ways
      // of reading it again: from the tab's list or by its id.
      send: (org) => rowAsShown(org, { row, seen: orderRow, list, read: readOrder }, closeMaintenanceOrder),
      done: 'Наряд закрыт',
      fail: 'Не удалось закрыть наряд',
      then: () => {
        // So that a failed reading doesn't offer the step again.
        const close = (one: MaintenanceOrder) => (one.id === row.id ? { ...one, status: 'done' } : one);
        // Only the closed order changes. With the status 'done' it loses its link at once, since
        // drawOrder offers closing for 'draft' and 'in_progress' alone.
        load.update((all) => ({ ...all, orders: all.orders.map(close) }));
        return load.reload();
      },
    });
  const depreciate = () =>
    depreciation.run({
      // The reply becomes text here, so then receives a ready message and not the result of the
      // run.
      send: (org) => runDepreciation(org).then(depreciationMessage),
      fail: 'Не удалось начислить амортизацию',
      showError: setMessage,
      // Success and failure write to the same message, so the text of a second try replaces that
      // of the first. The reload then brings in the costs after the run.
      then: (text) => {
        setMessage(text);
        return load.reload();
      },
    });

  const drawOrder = (order: MaintenanceOrder) => (
    <RecordRow {...orderRow(order)}>
      {['draft', 'in_progress'].includes(order.status) && (
        <TextLink title="Закрыть" label={`Закрыть наряд ${order.number ?? ''}`} onPress={() => closeOrder(order)} />
      )}
    </RecordRow>
  );

  // Counted over the whole plan and not over the rows found, so the number on the chip doesn't
  // change while someone types a search.
  const overdue = overdueCount(plan);
  // as const keeps the values literal, which lets setView accept them as keys of PLACEHOLDERS.
  const views = [
    { value: 'orders', label: 'Наряды' },
    { value: 'plan', label: overdue ? `План ТО (${overdue})` : 'План ТО' },
    { value: 'costs', label: 'Себестоимость' },
  ] as const;

  // The typed search stays when the view changes; only the placeholder differs. In the plan
  // hasFilter asks whether the plan has rows at all: if it has and none are shown, the search hid
  // them, and otherwise the text about missing rules is right. A plan row needs both ids in its
  // key, since one machine can come under several rules.
  return (
    <>
      <TabActions buttons={[{ title: 'Наряд на ТО', onPress: () => setOpen(true) }]} />
      <FilterChips options={views} value={view} onChange={setView} scrollable />
      <EquipmentFilterBanner {...props} />
      <SearchInput value={typed} onChangeText={setTyped} placeholder={PLACEHOLDERS[view]} />
      {view === 'orders' && (
        <LoadedList
          load={load}
          data={shownOrders(orders, search)}
          keyExtractor={({ id }) => id}
          renderItem={drawOrder}
          hasFilter={Boolean(search.trim())}
          emptyText="Нарядов нет"
        />
      )}
      {view === 'plan' && (
        <LoadedList
          load={load}
          data={shownPlan(plan, search)}
          keyExtractor={({ equipment_id, rule_id }) => `${equipment_id} ${rule_id}`}
          renderItem={planRow}
          hasFilter={plan.length > 0}
          emptyText="Регламенты ТО не заданы — план пуст."
          expandable={false}
        />
      )}
      {view === 'costs' && (
        <>
          <TabActions
            buttons={[
              {
                title: 'Начислить амортизацию за месяц',
                variant: 'secondary',
                loading: depreciation.busy !== undefined,
                loadingText: 'Начисляем…',
                onPress: depreciate,
              },
            ]}
          />
          {message ? <Text style={styles.message}>{message}</Text> : null}
          <LoadedList
            load={load}
            data={shownCosts(costs, search)}
            keyExtractor={({ equipment_id }) => equipment_id}
            renderItem={costRow}
            emptyText="Данных себестоимости нет."
            expandable={false}
          />
        </>
      )}
      {isOpen && (
        <OrderSheet
          form={form}
          equipment={equipment}
          objects={objects}
          onClose={() => setOpen(false)}
          onSaved={load.reload}
        />
      )}
    </>
  );
}

const useStyles = createStyles(({ colors, sizes, fonts }) => ({
  message: {
    paddingHorizontal: sizes.screenPadding,
    paddingBottom: 8,
    fontSize: fonts.sm,
    color: colors.textSecondary,
  },
}));
