/*
 * Draws the filtered orders as rows, with at most one unfolded at a time, since there is a single
 * open id for the whole list. Pressing a row or its chevron toggles it, while the card button
 * leads to the order's own address. The unfolded row holds the panel, which works on the same open
 * state.
 */
import type { TimesheetWorker } from '@/api/people/workers';
import type { WorkObject } from '@/api/work/workObjects';
import type { WorkOrder } from '@/api/work/workOrders';
import { openAddress } from '@/core/screen/addresses';
import type { Choices } from '@/core/screen/useList';
import { createStyles } from '@/core/theme/theme';
import { LoadedList } from '@/ui/lists/LoadedList';
import { RecordRow } from '@/ui/lists/RecordRow';
import { OrderPanel } from './OrderPanel';
import { orderLine } from './orderRules';
import { type Orders, useOpenOrder } from './useOpenOrder';

interface OrderListProps {
  orders: Orders;
  /** Those that pass the filters, in their order. */
  shown: readonly WorkOrder[];
  /**
   * An empty `shown` can mean that there are no orders or that none pass; this lets the list tell
   * the two apart.
   */
  hasFilter: boolean;
  /**
   * Needed for titles alone: until the objects arrive, the rows are drawn without them.
   */
  objects?: readonly WorkObject[];
  workers: Choices<TimesheetWorker>;
}

export function OrderList({ orders, shown, hasFilter, objects = [], workers }: OrderListProps) {
  const styles = useStyles();
  // Held above the rows, so that unfolding one order folds the other.
  const open = useOpenOrder(orders);
  // Built once per render, so that a row finds its title by id without a search through all the
  // objects.
  const objectTitles = new Map(objects.map(({ id, title }) => [id, title]));

  // Any status but OPEN gets the badge for closed. An order without an object finds no title in
  // the map, and orderLine is passed undefined.
  const row = (order: WorkOrder) => {
    const { id, title } = order;
    const isUnfolded = id === open.id;
    return (
      <RecordRow
        title={title}
        badges={[
          order.status === 'OPEN' ? { label: 'Открыт', tone: 'primary' } : { label: 'Закрыт', style: styles.closed },
        ]}
        marks={[
          order.requires_photo_fixation && { icon: 'camera-outline', label: 'Требуется фотофиксация' },
          order.requires_execution_confirmation && {
            icon: 'check-decagram-outline',
            label: 'Оплата после подтверждения исполнения',
          },
        ]}
        texts={[orderLine(order, objectTitles.get(order.object_id ?? ''))]}
        onPress={() => open.toggle(order)}
        buttons={[
          {
            icon: 'card-text-outline',
            label: `Открыть карточку наряда: ${title}`,
            wayOut: true,
            onPress: () => openAddress('/work-orders/[id]', { id }),
          },
          {
            icon: isUnfolded ? 'chevron-up' : 'chevron-down',
            label: `${isUnfolded ? 'Свернуть' : 'Развернуть'}: ${title}`,
            wayOut: true,
            onPress: () => open.toggle(order),
          },
        ]}
      >
        {isUnfolded && <OrderPanel order={order} open={open} workers={workers} />}
      </RecordRow>
    );
  };

  // `load` gives the state of the whole list of orders, while the rows come from the filtered
  // `shown`.
  return (
    <LoadedList
      load={orders}
      data={shown}
      keyExtractor={({ id }) => id}
      renderItem={row}
      hasFilter={hasFilter}
      emptyText="Нарядов пока нет"
    />
  );
}

const useStyles = createStyles(({ colors }) => ({
  closed: { backgroundColor: colors.bgSecondary },
}));
