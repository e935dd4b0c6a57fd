/*
 * Runs stock operations step by step and judges each by the balances it leaves at every place the
 * goods touched. Four of the tests begin with `withTenTons`, which makes one material with 10 t
 * bought at 500; its `move` and `balances` deal with that material, and the sums expected later
 * rest on those two numbers. The last test looks only at the data the app starts with. Steps
 * within a test build on one another, so moving or adding one changes the numbers after it.
 */
import { freshApp, OWNER } from '@tests/sandbox';
import { detailFromError } from '@/core/errors';
import { nowIsoLocal } from '@/core/format';
import { getConsumption } from './consumption';
import { createInventory, postInventory, setInventoryFact } from './inventory';
import { confirmMaterialImport } from './materialImport';
import { createMaterial } from './materials';
import {
  getMaterialCard,
  getMovement,
  getMovements,
  type MaterialMovementPayload,
  postMovement,
  reverseMovement,
} from './movements';
import { cancelReceipt, confirmReceipt, getReceipt, recallReceipt, submitReceipt } from './receipts';
import { confirmReturn, createReturn, getReturnable, submitReturn } from './returns';
import { createSaleDocument, getSaleDocument, type SaleDocumentPayload } from './saleDocuments';
import { closeReservation, createReservation, getBalances } from './stock';

const ORG = 'org-1';
/**
 * `as const` keeps 'warehouse' a literal type; widened to a string, it would not fit the payloads
 * it is spread into.
 */
const PLACE = { from_location_type: 'warehouse', from_location_id: 'warehouse-1' } as const;

/** A material that nobody has moved yet, with 10 t of it in the first warehouse. */
async function withTenTons() {
  await freshApp(OWNER);
  const material = await createMaterial(ORG, { title: 'Известь', unit: 'т' });
  const id = material?.id ?? '';
  // The body is spread last, so a test names only what differs from a transfer of 1 t out of the
  // first warehouse.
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
  // The explicit undefined overrides the source id from `PLACE`, since incoming goods leave no
  // warehouse of ours.
  await move({
    movement_type: 'receipt',
    quantity: 10,
    price: 500,
    vat_rate: 22,
    from_location_id: undefined,
    to_location_type: 'warehouse',
    to_location_id: 'warehouse-1',
  });
  // Maps place ids to quantities. Tests compare the whole map, so a place that has run empty must
  // be missing from it, not present with 0.
  const balances = async () =>
    Object.fromEntries(
      (await getBalances(ORG, { q: 'Известь' })).map(({ location_id, quantity }) => [location_id, quantity]),
    );
  return { id, move, balances };
}

/**
 * The key depends on the quantity alone: selling the same quantity twice in one test repeats the
 * key, while another quantity makes a new sale.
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

  // 2.5 t at 700 is 1750, and 22% on top makes 2135. The goods had cost 2.5 × 500 = 1250, so the
  // margin is 1750 − 1250 = 500, counted without tax.
  const sale = await createSaleDocument(ORG, saleOf(id, 2.5));
  expect(sale).toMatchObject({ total_amount: 2135, margin_amount: 500, payment_status: 'unpaid' });
  // The repeated key gives back the first sale, and the stock falls only once: 6 − 2.5 = 3.5.
  expect((await createSaleDocument(ORG, saleOf(id, 2.5))).id).toBe(sale.id);
  expect(await balances()).toEqual({ 'warehouse-1': 3.5, 'object-2': 4 });

  const tooMuch = await move({ movement_type: 'write_off', quantity: 4, comment: 'Намокла' }).catch((error) => error);
  expect(detailFromError(tooMuch, '')).toBe('«Известь»: свободно 3.5 т, а нужно 4');
  await expect(createSaleDocument(ORG, saleOf(id, 4))).rejects.toThrow();
  expect(await balances()).toEqual({ 'warehouse-1': 3.5, 'object-2': 4 });

  // The 4 t come back, 3.5 + 4 = 7.5, and the object leaves the map. A second reversal of the same
  // movement is refused.
  await reverseMovement(ORG, moved?.id ?? '', 'Не тот объект');
  expect(await balances()).toEqual({ 'warehouse-1': 7.5 });
  await expect(reverseMovement(ORG, moved?.id ?? '', 'Ещё раз')).rejects.toThrow();

  const { movements = [] } = await getMaterialCard(ORG, id);
  // The receipt, the transfer, the sale and the reversal; the refused write-off and sale left no
  // entry.
  expect(movements).toHaveLength(4);
  expect(movements[0]).toMatchObject({ running_balance: 7.5 });
  const [sold] = await getMovements(ORG, { sale_document_id: sale.id });
  const { document, available_actions } = await getMovement(ORG, sold?.id ?? '');
  expect({ document, available_actions }).toMatchObject({ document: { number: sale.number }, available_actions: [] });
});

test('reserved goods stay where they are until the reservation is closed', async () => {
  const { id, move, balances } = await withTenTons();
  const place = { location_type: 'warehouse', location_id: 'warehouse-1' } as const;
  const { id: reservation } = await createReservation(ORG, { material_id: id, quantity: 8, ...place });
  // A reservation lowers what is available, not the quantity: 10 − 8 = 2, too little for the issue
  // of 5 below.
  expect(await getBalances(ORG, { q: 'Известь' })).toMatchObject([{ quantity: 10, reserved: 8, available: 2 }]);
  const issue = { movement_type: 'issue', quantity: 5, work_object_id: 'object-2' } as const;
  await expect(move(issue)).rejects.toThrow();
  await closeReservation(ORG, reservation);
  await move(issue);
  expect(await balances()).toEqual({ 'warehouse-1': 5 });
  const { groups } = await getConsumption(ORG, { work_object_id: 'object-2' });
  expect(groups.find(({ key }) => key === id)).toMatchObject({ issue_quantity: 5, amount: 2500 });
});

test('imported goods lie in stock once their receipt is confirmed, and go back with a return or its cancellation', async () => {
  const { id, balances } = await withTenTons();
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
    items: [{ item_type: 'material', title: 'Известь', unit: 'т', quantity: 4, price: 610, amount: null }],
  });
  const receipt = made.receipt_id ?? '';
  // Prices contain the tax here: the document comes to 4 × 610 = 2440, while the line holds 610 /
  // 1.22 = 500. The import found the existing material instead of making a second one.
  expect(await getReceipt(ORG, receipt)).toMatchObject({
    status: 'draft',
    document_total: 2440,
    items: [{ material_id: id, price: 500 }],
  });
  // A draft must be submitted before it can be confirmed, and a recalled one submitted again. None
  // of these steps moves goods; only the confirmation does.
  await expect(confirmReceipt(ORG, receipt)).rejects.toThrow();
  await submitReceipt(ORG, receipt);
  await recallReceipt(ORG, receipt, 'Проверить цену');
  await submitReceipt(ORG, receipt);
  expect(await balances()).toEqual({ 'warehouse-1': 10 });
  expect(await confirmReceipt(ORG, receipt)).toMatchObject({ receipt: { status: 'confirmed' }, finance_error: null });
  expect(await balances()).toEqual({ 'warehouse-1': 10, 'warehouse-2': 4 });

  const { lines } = await getReturnable(ORG, receipt);
  const back = await createReturn(ORG, {
    receipt_id: receipt,
    reason: 'Намокла',
    lines: lines.map(({ original_movement_id }) => ({
      original_movement_id,
      quantity: 1,
      source_location_type: 'warehouse',
      source_location_id: 'warehouse-2',
    })),
  });
  expect(back).toMatchObject({ status: 'draft', total_gross: 610 });
  await submitReturn(ORG, back.id);
  await confirmReturn(ORG, back.id);
  expect(await balances()).toEqual({ 'warehouse-1': 10, 'warehouse-2': 3 });
  expect((await getReturnable(ORG, receipt)).lines).toMatchObject([{ returned_quantity: 1, remaining_quantity: 3 }]);
  // A receipt can't be cancelled once a part of it has gone back.
  await expect(cancelReceipt(ORG, receipt, 'Уже вернули часть')).rejects.toThrow();
});

test('a posted count makes the books follow what was found', async () => {
  const { id, balances } = await withTenTons();
  const place = { location_type: 'warehouse', location_id: 'warehouse-1' } as const;
  const count = await createInventory(ORG, { ...place, location_name: 'Склад', comment: null });
  const line = count.lines?.find(({ material_title }) => material_title === 'Известь');
  expect(line).toMatchObject({ book_quantity: 10, fact_quantity: null });
  // Saving the fact only works out the shortage, 10 − 9.5 = 0.5; the stock changes when the count
  // is posted, by a write-off of that difference.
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
  // A row with a quantity of exactly 0 fails too; a missing `available` counts as 0 and passes.
  expect(balances.filter(({ quantity, available }) => quantity <= 0 || (available ?? 0) < 0)).toEqual([]);
  expect(new Set(balances.map(({ location_id }) => location_id)).size).toBeGreaterThan(5);
  const { offsets, total_amount, paid_amount } = await getSaleDocument(ORG, 'sale-1');
  expect(offsets).toHaveLength(1);
  expect(total_amount).toBeGreaterThan(paid_amount ?? 0);
});
