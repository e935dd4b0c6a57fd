/*
 * Drives the purchase order calls against the sandbox that `freshApp` sets up at the start of each
 * test. The middle test follows one order from draft through two receipts and a reversal, so its
 * steps build on one another and can't be reordered. The last test makes the requests fail and
 * checks the offline queue instead of the replies.
 */
import { freshApp, OWNER, refusal } from '@tests/sandbox';
import { postMovement, reverseMovement } from '@/api/stock/movements';
import { getQueue } from '@/core/queue/offlineQueue';
import {
  cancelPurchaseOrder,
  createPurchaseOrder,
  getPurchaseOrder,
  getPurchaseOrders,
  PO_STATUS_LABELS,
  sendPurchaseOrder,
} from './purchaseOrders';

const body = {
  counterparty_id: null,
  expected_date: null,
  comment: null,
  lines: [{ material_id: 'material-1', quantity: 10, price: 150 }],
};

test('the demo has an order in every status', async () => {
  await freshApp(OWNER);
  const statuses = (await getPurchaseOrders('o')).map(({ status }) => status);
  expect(new Set(statuses)).toEqual(new Set(Object.keys(PO_STATUS_LABELS)));
});

test('receipts against an order raise what was received, and a reversal takes it back', async () => {
  await freshApp(OWNER);
  // One line of 10 at 150 gives the total of 1500. The id is split off because the later steps
  // need it.
  const { id, ...draft } = await createPurchaseOrder('o', body);
  expect(draft).toMatchObject({ status: 'draft', total_amount: 1500, received_percent: null });
  expect(await sendPurchaseOrder('o', id)).toMatchObject({ status: 'sent' });
  const receive = (quantity: number) =>
    postMovement('o', {
      movement_type: 'receipt',
      material_id: 'material-1',
      quantity,
      comment: null,
      movement_date: '2099-01-01T10:00:00',
      to_location_type: 'warehouse',
      to_location_id: 'warehouse-1',
      purchase_order_id: id,
    });
  // 4 of the 10 ordered make 40 per cent. The same expectation serves twice: after the first
  // receipt and after the second is reversed.
  const partly = { status: 'partially_received', received_percent: 40, lines: [{ received_quantity: 4 }] };

  await receive(4);
  expect(await getPurchaseOrder('o', id)).toMatchObject(partly);
  // 4 + 6 reaches the ordered 10. The movement is kept because the reversal needs its id.
  const rest = await receive(6);
  expect(await getPurchaseOrder('o', id)).toMatchObject({ status: 'received', received_percent: 100 });
  await reverseMovement('o', rest?.id ?? '', 'Ошибка');
  expect(await getPurchaseOrder('o', id)).toMatchObject(partly);
  // The first receipt of 4 still stands after the reversal, so this order can't be cancelled; the
  // successful cancel needs an untouched one.
  expect(await refusal(cancelPurchaseOrder('o', id))).toBe('Отменить можно только заказ без поступлений');
  const another = await createPurchaseOrder('o', body);
  expect(await cancelPurchaseOrder('o', another.id)).toMatchObject({ status: 'cancelled' });
});

test('no change of an order waits for a connection', async () => {
  const server = await freshApp(OWNER);
  // The count of 3 matches the three calls started below.
  server.fail('POST organizations', { drop: true }, 3);
  const calls = [createPurchaseOrder('o', body), sendPurchaseOrder('o', '1'), cancelPurchaseOrder('o', '1')];
  expect(await Promise.all(calls.map(refusal))).not.toContain('done');
  // An entry left here would mean that a change reported as failed could still be sent later.
  expect(await getQueue()).toEqual([]);
});
