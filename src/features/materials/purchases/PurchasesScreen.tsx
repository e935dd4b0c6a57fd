/*
 * Lists purchase orders with a search over them and opens the sheet that creates a new one. The
 * screen owns the loaded orders, the search text and the draft of the new order; the sheet borrows
 * the draft and returns it on closing. Rows and newly created orders lead to the same order page.
 */
import { useDeferredValue, useState } from 'react';
import { View } from 'react-native';
import type { Id } from '@/api/common/types';
import { getMaterials } from '@/api/materials/materials';
import { getPurchaseOrders, type PurchaseOrder } from '@/api/materials/purchaseOrders';
import { getCounterparties } from '@/api/people/counterparties';
import { openAddress } from '@/core/screen/addresses';
import type { Lead } from '@/core/screen/useAction';
import { useList } from '@/core/screen/useList';
import { type Loaded, useLoad } from '@/core/screen/useLoad';
import { money } from '@/core/text/format';
import { matchesQuery } from '@/core/text/search';
import { joinParts } from '@/core/text/text';
import { createStyles } from '@/core/theme/theme';
import { PageShell } from '@/features/shell/PageShell';
import { PrimaryButton } from '@/ui/controls/PrimaryButton';
import { SearchInput } from '@/ui/filters/SearchInput';
import { LoadedList } from '@/ui/lists/LoadedList';
import { RecordRow } from '@/ui/lists/RecordRow';
import { OrderSheet } from './OrderSheet';
import { orderStatus, receivedShare } from './orderCard';
import { EMPTY_ORDER, type OrderDraft } from './orderDraft';

const open = (id: Id) => openAddress('/purchases/[id]', { id });

export function PurchasesScreen() {
  const styles = useStyles();
  const [search, setSearch] = useState('');
  // The field shows each letter at once, while the list may filter a moment later with the older
  // query. This keeps typing smooth when the list is long.
  const query = useDeferredValue(search);
  const [creating, setCreating] = useState(false);
  // The sheet is unmounted when it closes, so its entries have to be kept here to be there at the
  // next opening.
  const [draft, setDraft] = useState(EMPTY_ORDER);
  const orders = useLoad([], (org) => getPurchaseOrders(org), 'Не удалось загрузить заказы');
  // Materials and suppliers are loaded with the screen, not with the sheet, so reopening the sheet
  // doesn't mount these lists anew.
  const materials = useList([], getMaterials, 'Не удалось загрузить материалы');
  const suppliers = useList([], getCounterparties, 'Не удалось загрузить контрагентов');

  const close = (kept: OrderDraft) => {
    setDraft(kept);
    setCreating(false);
  };
  // The reload isn't awaited, so the new order's page doesn't wait for the list. If no id came
  // back, the list is still reloaded but no page is opened.
  const showCreated = (id: Id | undefined, lead: Lead) => {
    setDraft(EMPTY_ORDER);
    void orders.reload();
    if (id) lead.on(() => open(id));
  };

  return (
    <PageShell title="Закупки">
      <View style={styles.top}>
        <PrimaryButton title="Заказ поставщику" onPress={() => setCreating(true)} />
      </View>
      <SearchInput value={search} onChangeText={setSearch} placeholder="Поиск: номер, поставщик, статус…" />
      <OrderList orders={orders} query={query} />
      {creating && (
        <OrderSheet start={draft} materials={materials} suppliers={suppliers} onClose={close} onCreated={showCreated} />
      )}
    </PageShell>
  );
}

/**
 * The status is searched by the text that the row shows. The total is searched as the raw value,
 * not in the form that money gives it. Until the orders arrive, the list is treated as empty.
 */
function OrderList({ orders, query }: { orders: Loaded<PurchaseOrder[]>; query: string }) {
  const found = (orders.data ?? []).filter((order) =>
    matchesQuery([order.number, order.counterparty_name, orderStatus(order), order.total_amount], query),
  );
  return (
    <LoadedList
      load={orders}
      data={found}
      keyExtractor={({ id }) => id}
      renderItem={(order) => <OrderRow order={order} />}
      emptyText="Заказов пока нет — создайте первый."
      expandable={false}
      pullable={false}
    />
  );
}

/**
 * An order without a supplier says so in its title, so the number never stands alone there.
 */
function OrderRow({ order }: { order: PurchaseOrder }) {
  const { id, number, counterparty_name, total_amount, expected_date } = order;
  const share = receivedShare(order);
  // An empty share or date makes its whole part empty, so the row doesn't show a bare "принято" or
  // "до".
  const facts = [
    orderStatus(order),
    money(total_amount),
    share && `принято ${share}`,
    expected_date && `до ${expected_date}`,
  ];
  return (
    <RecordRow
      title={joinParts([number, counterparty_name || 'поставщик не указан'])}
      texts={[joinParts(facts)]}
      onPress={() => open(id)}
    />
  );
}

const useStyles = createStyles(({ sizes }) => ({ top: { paddingHorizontal: sizes.screenPadding, paddingBottom: 8 } }));
