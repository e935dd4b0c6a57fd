/*
 * Checks against the sandbox server that a receipt sent twice stays one record, and how failures
 * differ: creates reject, while look-ups swallow the error and give an empty list or null.
 */
import { freshApp, OWNER, refusal, requestsOf } from '@tests/sandbox';
import { getQueue } from '@/core/queue/offlineQueue';
import { createManualReceipt, createReceipt, getReceiptById, getReceiptsByIds } from './fiscalReceipts';

/**
 * The total is text with a leading zero; it comes back as the number 75099 in kopecks, that is
 * 750.99 roubles.
 */
const qr = {
  date_time: '2025-03-05T14:30:00',
  total: '075099',
  fiscal_drive_number: '72',
  fiscal_document_number: 12,
  fiscal_sign: 34,
  operation_type: 1,
};
const manual = { source: 'photo', seller_title: 'База', total: 500 } as const;

test('a receipt that is sent again keeps its id, and is found by it', async () => {
  await freshApp(OWNER);
  const scanned = await createReceipt(qr);
  const photographed = await createManualReceipt(manual);
  expect(scanned).toMatchObject({ total: 75099, receipt_date: '2025-03-05' });
  expect(scanned.goods_list?.reduce((total, { sum }) => total + sum, 0)).toBe(75099);
  expect([await createReceipt(qr), await createManualReceipt(manual)]).toEqual([scanned, photographed]);
  expect((await createReceipt({ ...qr, fiscal_document_number: 13 })).id).not.toBe(scanned.id);
  // An unknown id is left out of the list, so three ids give two receipts.
  expect(await getReceiptsByIds([scanned.id, photographed.id, 'gone'])).toEqual([scanned, photographed]);
  expect([await getReceiptById(scanned.id), await getReceiptById('gone')]).toEqual([scanned, null]);
});

test('no ids, no request', async () => expect(await requestsOf(() => getReceiptsByIds([]))).toEqual([]));

test('without a connection the creates fail, the look-up gives nothing, and nothing waits', async () => {
  const server = await freshApp(OWNER);
  // Three drops for the three POSTs below: both creates and the look-up by ids.
  server.fail('POST check_receipt', { drop: true }, 3);
  expect(await Promise.all([createReceipt(qr), createManualReceipt(manual)].map(refusal))).not.toContain('done');
  expect(await getReceiptsByIds(['fiscal-1'])).toEqual([]);
  expect(await getQueue()).toEqual([]);
});
