/*
 * Plays through the life of stock against the sandbox server: movements, sales, reservations,
 * receipts, returns and counts, with their effect on balances and money. Most tests start from
 * `withTenTons`, whose 10 t at a cost of 500 underlie the expected sums; `importLime` and
 * `giveBack` then bring more of the same material in and send it back. An operation is checked by
 * reading the state again through other calls, and a refused one by its message or by the
 * rejection alone. The last tests use the data the app starts with, and one of them makes the
 * server drop requests.
 */
import { freshApp, OWNER, refusal } from '@tests/sandbox';
import { confirmMaterialImport } from '@/api/materials/materialImport';
import { createMaterial } from '@/api/materials/materials';
import {
  cancelReceipt,
  confirmReceipt,
  getReceipt,
  postReceiptFinance,
  recallReceipt,
  submitReceipt,
} from '@/api/materials/receipts';
import { confirmReturn, createReturn, getReturnable, submitReturn } from '@/api/materials/returns';
import { createSaleDocument, getSaleDocument, type SaleDocumentPayload } from '@/api/materials/saleDocuments';
import { getFinanceSummary } from '@/api/money/finance';
import { nowIsoLocal } from '@/core/text/format';
import { getConsumption } from './consumption';
import { createInventory, postInventory, setInventoryFact } from './inventory';
import {
  getMaterialCard,
  getMovement,
  getMovements,
  type MaterialMovementPayload,
  postMovement,
  reverseMovement,
} from './movements';
import { closeReservation, createReservation, getBalances } from './stock';

const ORG = 'org-1';
const PLACE = { from_location_type: 'warehouse', from_location_id: 'warehouse-1' } as const;

/** A material that nobody has moved yet, with 10 t of it in the first warehouse. */
async function withTenTons() {
  await freshApp(OWNER);
  const material = await createMaterial(ORG, { title: 'Известь', unit: 'т' });
  const id = material?.id ?? '';
  // The defaults describe a transfer of 1 t from the first warehouse; whatever the body holds,
  // undefined included, wins over them because it is spread last.
  const move = (body: Partial<MaterialMovementPayload>) =>
    postMovement(ORG, {
      movement_type: 'transfer',
      material_id: id,
      quantity: 1,
      comment: null,
      movement_date: nowIsoLocal(),
      ...PLACE,
      ...body,
    });
  // Without a source id, as the goods come from outside. The price becomes the cost per tonne that
  // margins and consumption are counted from.
  await move({
    movement_type: 'receipt',
    quantity: 10,
    price: 500,
    vat_rate: 22,
    from_location_id: undefined,
    to_location_type: 'warehouse',
    to_location_id: 'warehouse-1',
  });
  // Searches by title, so the map stays right only while one material bears this name: rows of two
  // materials at one place would overwrite each other.
  const balances = async () =>
    Object.fromEntries(
      (await getBalances(ORG, { q: 'Известь' })).map(({ location_id, quantity }) => [location_id, quantity]),
    );
  return { id, move, balances };
}

/**
 * The quantity is the only thing that tells one key from another, so a test that needs two
 * separate sales must give them different quantities.
 */
const saleOf = (material_id: string, quantity: number): SaleDocumentPayload => ({
  ...PLACE,
  counterparty_id: 'counterparty-11',
  work_object_id: null,
  sale_date: nowIsoLocal(),
  vat_mode: 'exclusive',
  payment_mode: 'credit',
  payment_method: 'bank',
  comment: null,
  idempotency_key: `sale-${quantity}`,
  lines: [{ material_id, quantity, price: 700, vat_rate: 22 }],
  delivery: null,
});

test('the balance follows every movement and its reversal', async () => {
  const { id, move, balances } = await withTenTons();
  expect(await balances()).toEqual({ 'warehouse-1': 10 });

  const moved = await move({ quantity: 4, to_location_type: 'object', to_location_id: 'object-2' });
  expect(await balances()).toEqual({ 'warehouse-1': 6, 'object-2': 4 });

  // The total has the tax, 2.5 × 700 × 1.22 = 2135; the margin hasn't, 2.5 × (700 − 500) = 500.
  const sale = await createSaleDocument(ORG, saleOf(id, 2.5));
  expect(sale).toMatchObject({ total_amount: 2135, margin_amount: 500, payment_status: 'unpaid' });
  // Sent again with the key "sale-2.5", the sale is the same one, and the balance below shows its
  // goods leaving once.
  expect((await createSaleDocument(ORG, saleOf(id, 2.5))).id).toBe(sale.id);
  expect(await balances()).toEqual({ 'warehouse-1': 3.5, 'object-2': 4 });

  // After the transfer of 4 and the sale of 2.5, 10 − 4 − 2.5 = 3.5 t is left here. What lies at
  // the object doesn't count towards it.
  const tooMuch = move({ movement_type: 'write_off', quantity: 4, comment: 'Намокла' });
  expect(await refusal(tooMuch)).toBe('«Известь»: свободно 3.5 т, а нужно 4');
  await expect(createSaleDocument(ORG, saleOf(id, 4))).rejects.toThrow();
  expect(await balances()).toEqual({ 'warehouse-1': 3.5, 'object-2': 4 });

  await reverseMovement(ORG, moved?.id ?? '', 'Не тот объект');
  expect(await balances()).toEqual({ 'warehouse-1': 7.5 });
  await expect(reverseMovement(ORG, moved?.id ?? '', 'Ещё раз')).rejects.toThrow();

  const { movements = [] } = await getMaterialCard(ORG, id);
  expect(movements).toHaveLength(4);
  // The first entry of the card shows what is left over all places, 10 − 2.5 = 7.5: the transfer
  // and its reversal cancel out.
  expect(movements[0]).toMatchObject({ running_balance: 7.5 });
  const [sold] = await getMovements(ORG, { sale_document_id: sale.id });
  const { document, available_actions } = await getMovement(ORG, sold?.id ?? '');
  // An expected empty array matches only an empty one, so a movement made by a sale offers no
  // action, the reversal included.
  expect({ document, available_actions }).toMatchObject({ document: { number: sale.number }, available_actions: [] });
});

test('reserved goods stay where they are until the reservation is closed', async () => {
  const { id, move, balances } = await withTenTons();
  const place = { location_type: 'warehouse', location_id: 'warehouse-1' } as const;
  const { id: reservation } = await createReservation(ORG, { material_id: id, quantity: 8, ...place });
  // The reserved 8 t still lie in the warehouse; only 10 − 8 = 2 can be taken, so the issue of 5
  // has to wait for the closing.
  expect(await getBalances(ORG, { q: 'Известь' })).toMatchObject([{ quantity: 10, reserved: 8, available: 2 }]);
  const issue = { movement_type: 'issue', quantity: 5, work_object_id: 'object-2' } as const;
  await expect(move(issue)).rejects.toThrow();
  await closeReservation(ORG, reservation);
  await move(issue);
  expect(await balances()).toEqual({ 'warehouse-1': 5 });
  const { groups } = await getConsumption(ORG, { work_object_id: 'object-2' });
  // Issued goods are valued at their cost: 5 × 500 = 2500.
  expect(groups.find(({ key }) => key === id)).toMatchObject({ issue_quantity: 5, amount: 2500 });
});

/** Makes a draft receipt of lime for the second warehouse. */
async function importLime(quantity: number) {
  // The title and unit repeat those of `withTenTons`, so the goods join that material. The price
  // of 610 contains 22% tax, which makes 500 without it.
  const made = await confirmMaterialImport(ORG, {
    to_location_type: 'warehouse',
    to_location_id: 'warehouse-2',
    work_object_id: 'object-2',
    supplier_doc_number: 'УТ-5',
    document_type: 'Накладная',
    movement_date: null,
    document_total: null,
    tool_warehouse_id: null,
    vat_mode: 'inclusive',
    vat_rate: 22,
    items: [{ item_type: 'material', title: 'Известь', unit: 'т', quantity, price: 610, amount: null }],
  });
  return made.receipt_id ?? '';
}

const giveBack = (receipt_id: string, original_movement_id: string, quantity: number) =>
  createReturn(ORG, {
    receipt_id,
    reason: 'Намокла',
    lines: [{ original_movement_id, quantity, source_location_type: 'warehouse', source_location_id: 'warehouse-2' }],
  });

test('imported goods lie in stock once their receipt is confirmed, and go back with a return or its cancellation', async () => {
  const { id, balances } = await withTenTons();
  const receipt = await importLime(4);
  expect(await getReceipt(ORG, receipt)).toMatchObject({
    status: 'draft',
    document_total: 2440,
    items: [{ material_id: id, price: 500 }],
  });
  // Confirming needs a submitted receipt. A recall takes the submission back, so it is made anew,
  // and the stock stays as it was until the confirmation.
  await expect(confirmReceipt(ORG, receipt)).rejects.toThrow();
  await submitReceipt(ORG, receipt);
  await recallReceipt(ORG, receipt, 'Проверить цену');
  await submitReceipt(ORG, receipt);
  expect(await balances()).toEqual({ 'warehouse-1': 10 });
  expect(await confirmReceipt(ORG, receipt)).toMatchObject({ receipt: { status: 'confirmed' }, finance_error: null });
  expect(await balances()).toEqual({ 'warehouse-1': 10, 'warehouse-2': 4 });

  const { lines } = await getReturnable(ORG, receipt);
  const back = await giveBack(receipt, lines[0]?.original_movement_id ?? '', 1);
  // A return is valued with tax, like the receipt: 1 × 610 = 610.
  expect(back).toMatchObject({ status: 'draft', total_gross: 610 });
  await submitReturn(ORG, back.id);
  await confirmReturn(ORG, back.id);
  expect(await balances()).toEqual({ 'warehouse-1': 10, 'warehouse-2': 3 });
  expect((await getReturnable(ORG, receipt)).lines).toMatchObject([{ returned_quantity: 1, remaining_quantity: 3 }]);
  expect(await refusal(cancelReceipt(ORG, receipt, 'Не тот груз'))).toBe('Часть товара уже возвращена поставщику');
});

test('a confirmed receipt is an expense of its object until it is cancelled', async () => {
  await withTenTons();
  const spent = async () => (await getFinanceSummary(ORG))?.spent_total;
  const before = await spent();
  const receipt = await importLime(4);
  await submitReceipt(ORG, receipt);
  const { transaction_id } = await confirmReceipt(ORG, receipt);
  // The summary counts in kopecks: 4 t × 610 roubles = 2440 roubles, or 244000.
  expect(await spent()).toBe((before ?? 0) + 244000);
  // The confirmation has already posted the money, so posting it again is refused.
  await expect(postReceiptFinance(ORG, receipt)).rejects.toThrow();
  // Once the receipt is confirmed, the id of its line also opens the stock movement that the line
  // made, and with it the ledger entry.
  const [line] = (await getReceipt(ORG, receipt)).items ?? [];
  const { finance_transactions } = await getMovement(ORG, line?.id ?? '');
  expect(finance_transactions).toMatchObject([{ id: transaction_id, amount: 244000, transaction_status: 'accepted' }]);
  await cancelReceipt(ORG, receipt, 'Не тот груз');
  expect(await spent()).toBe(before);
});

test('all of a delivery can go back part by part, but nothing of a line that was reversed', async () => {
  await withTenTons();
  const receipt = await importLime(0.3);
  await submitReceipt(ORG, receipt);
  await confirmReceipt(ORG, receipt);
  const lines = async () => (await getReturnable(ORG, receipt)).lines;
  const line = (await lines())[0]?.original_movement_id ?? '';
  // This return stays a draft, yet its quantity is already held back from the next one.
  await giveBack(receipt, line, 0.1);
  // Plain subtraction gives 0.3 − 0.1 = 0.19999999999999998, and the match is exact, so the
  // remainder has to come rounded.
  expect(await lines()).toMatchObject([{ remaining_quantity: 0.2 }]);
  // Made before the reversal, since afterwards the receipt has no line left to return.
  const rest = await giveBack(receipt, line, 0.2);

  await reverseMovement(ORG, line, 'Не тот склад');
  expect(await lines()).toEqual([]);
  await submitReturn(ORG, rest.id);
  // The draft can still be submitted; it is the confirmation that notices the reversed receipt
  // movement.
  expect(await refusal(confirmReturn(ORG, rest.id))).toBe('Поступление этого товара сторнировано');
  const { reversal } = await getMovement(ORG, line);
  // A reversal can't be reversed in its turn.
  await expect(reverseMovement(ORG, reversal?.movement_id ?? '', 'И обратно')).rejects.toThrow();
});

test('a posted count makes the books follow what was found, whatever is reserved', async () => {
  const { id, balances } = await withTenTons();
  const place = { location_type: 'warehouse', location_id: 'warehouse-1' } as const;
  // Reserves the whole stock, so nothing is available. An issue would be refused now, but the
  // count still writes off the missing 0.5 t.
  await createReservation(ORG, { material_id: id, quantity: 10, ...place });
  const count = await createInventory(ORG, { ...place, location_name: 'Склад', comment: null });
  const line = count.lines?.find(({ material_title }) => material_title === 'Известь');
  expect(line).toMatchObject({ book_quantity: 10, fact_quantity: null });
  const counted = await setInventoryFact(ORG, count.id, [{ id: line?.id ?? '', fact_quantity: 9.5 }]);
  expect(counted).toMatchObject({ with_fact: 1, shortage_total: 0.5, surplus_total: 0 });
  expect(await balances()).toEqual({ 'warehouse-1': 10 });
  await postInventory(ORG, count.id);
  expect(await balances()).toEqual({ 'warehouse-1': 9.5 });
  expect(await getMovements(ORG, { material_id: id, movement_type: 'write_off' })).toMatchObject([{ quantity: 0.5 }]);
});

test('the demo organization has stock everywhere and nothing below zero', async () => {
  await freshApp(OWNER);
  const balances = await getBalances(ORG);
  // Looks for offending rows and expects none, so a failure prints the rows themselves.
  expect(balances.filter(({ quantity, available }) => quantity <= 0 || (available ?? 0) < 0)).toEqual([]);
  expect(new Set(balances.map(({ location_id }) => location_id)).size).toBeGreaterThan(5);
  const { offsets, total_amount, paid_amount } = await getSaleDocument(ORG, 'sale-1');
  expect(offsets).toHaveLength(1);
  expect(total_amount).toBeGreaterThan(paid_amount ?? 0);
});

// The steps are functions because the table is built before any test runs; each call must come
// after the app is set up and the reservation has failed to get through.
test.each([
  ['a reversal', () => reverseMovement(ORG, 'movement-1', 'ошибка')],
  ['the cancelling of a receipt', () => cancelReceipt(ORG, 'receipt-1', 'ошибка')],
  ['a return to the supplier', () => confirmReturn(ORG, 'return-2')],
])('%s takes no goods away from under a reservation that still waits', async (_, step) => {
  const server = await freshApp(OWNER);
  // Drops the reservation's request, as a lost connection would, so that it is still unsent when
  // the step begins.
  server.fail(`POST organizations/${ORG}/materials/reservations`, { drop: true }, 9);
  const held = { material_id: 'material-1', quantity: 1, work_object_id: null, comment: null };
  await refusal(createReservation(ORG, { ...held, location_type: 'warehouse', location_id: 'warehouse-1' }));
  // The step is refused because an earlier change is still unsent, not for a reason of its own;
  // the pattern checks only how the message begins.
  expect(await refusal(step())).toMatch(/^Прежние изменения ещё не отправлены/);
});
