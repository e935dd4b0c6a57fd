/*
 * Checks the calls for materials, stock, receipts, returns and sales from three sides: the request
 * they send, what they make of an odd reply, and what happens when the connection drops. Tables of
 * cases drive most of it, each row pairing a call with its expectation. The request tests record
 * what is sent, while the others start a fresh sandbox server and tell it how to answer before the
 * call is made.
 */
import { freshApp, OWNER, requestsOf } from '@tests/sandbox';
import { consumptionExcelPath } from '@/api/stock/consumption';
import { getDeliveryEquipment, getDeliveryRentalContracts } from '@/api/stock/delivery';
import { createInventory, getInventories, postInventory, setInventoryFact } from '@/api/stock/inventory';
import { closeReservation, getBalances, getReservations } from '@/api/stock/stock';
import { getQueue } from '@/core/queue/offlineQueue';
import { confirmMaterialImport, type ReceiptImportPayload } from './materialImport';
import { archiveMaterial, createMaterial, getMaterials, getWarehouses, uploadMaterialPhoto } from './materials';
import {
  addReceiptLine,
  confirmReceipt,
  getReceiptHistory,
  postReceiptFinance,
  removeReceiptLine,
  updateReceiptLine,
} from './receipts';
import { getReturnable, getReturns } from './returns';
import { listSaleDocuments, markSalePaid, saleFormUrl, uploadSaleDocumentFile } from './saleDocuments';

const photo = { uri: 'file:///photo.jpg', fileName: 'photo.jpg' };
const line = { item_type: 'material', material_id: 'm', quantity: 1 } as const;
/**
 * The lines may stay empty, since the tests look only at how the reply or the failure of an import
 * is handled.
 */
const payload: ReceiptImportPayload = {
  to_location_type: 'warehouse',
  to_location_id: 'w',
  work_object_id: null,
  supplier_doc_number: null,
  document_type: 'Чек',
  movement_date: null,
  document_total: null,
  tool_warehouse_id: null,
  items: [],
};

// The rows leave out the organization: `replace` with a text pattern changes the first space only,
// so "GET inventory/" is compared as "GET organizations/o/inventory/" and a body after a later
// space stays as written. Comparing with an array of one also proves that a call sends a single
// request. Some rows pin defaults, such as cash for `markSalePaid`; others pin that an undefined
// parameter is dropped and that a slash inside an id becomes %2F, so "../1" can't climb out of its
// path.
test.each<[request: string, call: () => Promise<unknown>]>([
  ['GET materials/?archived=false', () => getMaterials('o')],
  ['GET materials/warehouses?archived=false&include_transit=false', () => getWarehouses('o')],
  ['PATCH materials/1/unarchive', () => archiveMaterial('o', '1', false)],
  ['GET materials/balances?object_id=5', () => getBalances('o', { q: undefined, object_id: '5' })],
  ['GET materials/reservations/', () => getReservations('o')],
  ['POST materials/reservations/1/close', () => closeReservation('o', '1')],
  ['GET materials/references/rental-contracts?contract_status=active', () => getDeliveryRentalContracts('o')],
  ['DELETE materials/receipts/..%2F1/lines/material:7%2F8', () => removeReceiptLine('o', '../1', 'material:7/8')],
  ['POST materials/receipts/1/confirm', () => confirmReceipt('o', '1')],
  ['GET materials/returns/receipts/1/returnable', () => getReturnable('o', '1')],
  ['GET materials/returns/?limit=200&offset=0', () => getReturns('o', { limit: 200, offset: 0 })],
  ['POST materials/sale-documents/1/mark-paid {"payment_method":"cash"}', () => markSalePaid('o', '1')],
  ['GET inventory/', () => getInventories('o')],
])('%s', async (request, call) => expect(await requestsOf(call)).toEqual([request.replace(' ', ' organizations/o/')]));

test('a file of a sale is sent as it is, under its kind', async () => {
  const [request] = await requestsOf(() => uploadSaleDocumentFile('o', '1', photo));
  // The pattern ends in a space, so `kind=other` must be the last parameter before the body.
  expect(request).toMatch(/^POST organizations\/o\/materials\/sale-documents\/1\/files\?kind=other /);
  expect(request).toContain(photo.uri);
});

test('paths of files that are downloaded', () => {
  expect(saleFormUrl('o', '5', 'torg12', 'docx')).toBe('organizations/o/materials/sale-documents/5/torg12.docx');
  const excel = 'organizations/o/materials/consumption/excel';
  // A blank date leaves no parameter behind, and with none left the path has no question mark
  // either.
  expect(consumptionExcelPath('o', { date_from: '' })).toBe(excel);
  // The undefined date is dropped, and the ampersand in "a&b" becomes %26, or it would start a new
  // parameter.
  expect(consumptionExcelPath('o', { work_object_id: 'a&b', date_to: undefined, group_by: 'object' })).toBe(
    `${excel}?work_object_id=a%26b&group_by=object`,
  );
});

describe('replies', () => {
  // Shared by the confirmation and the finance posting, which give the same two fields. `toEqual`
  // ignores undefined properties, so `receipt: undefined` in a row also matches a result without
  // that key.
  const nothing = { transaction_id: null, finance_error: null };
  test.each<[what: string, call: () => Promise<unknown>, reply: unknown, given: unknown]>([
    ['a list may stand in `items`', () => getMaterials('o'), { items: [1] }, [1]],
    ['an object is no list', () => getMaterials('o'), { total: 0 }, []],
    ['sales come as an array only', () => listSaleDocuments('o'), { items: [1] }, []],
    ['machines come as an array only', () => getDeliveryEquipment('o'), { items: [1] }, []],
    ['a history comes as an array only', () => getReceiptHistory('o', '1'), { items: [1] }, []],
    ['a create may answer nothing', () => createMaterial('o', { title: 'Гвозди' }), '', null],
    ['so may a confirmation', () => confirmReceipt('o', '1'), '', { ...nothing, receipt: undefined }],
    [
      'money that was not posted',
      () => postReceiptFinance('o', '1'),
      { finance_error: 'Нет объекта' },
      { ...nothing, finance_error: 'Нет объекта' },
    ],
    [
      'an import that answers nothing',
      () => confirmMaterialImport('o', payload),
      '',
      expect.objectContaining({ receipt_id: null, created_tools: [], errors: [], total_adjusted: false }),
    ],
  ])('%s', async (_, call, reply, given) => {
    const server = await freshApp(OWNER);
    // Here `fail` serves to choose the reply: with status 200 the call succeeds, and the row tests
    // only how the body is read.
    server.fail('', { status: 200, body: reply });
    expect(await call()).toEqual(given);
  });

  // The first upload must run before the reply is replaced, as it shows that a normal answer gives
  // an address. After that the status is still 200, so the error comes from the check for a
  // missing `url`.
  test('a photo without an address is a failed upload', async () => {
    const server = await freshApp(OWNER);
    expect(await uploadMaterialPhoto('org-1', photo)).toMatch(/files/);
    server.fail('', { status: 200, body: '' });
    await expect(uploadMaterialPhoto('org-1', photo)).rejects.toThrow();
  });
});

// These calls must reach the server now or fail. `createMaterial`, by contrast, passes a `waits`
// label; adding one to `confirmMaterialImport` would go against its row here.
test.each([
  ['an import', () => confirmMaterialImport('o', payload)],
  ['a new line of a draft', () => addReceiptLine('o', '1', line)],
  ['a changed line of a draft', () => updateReceiptLine('o', '1', 'material:7', line)],
  ['a removed line of a draft', () => removeReceiptLine('o', '1', 'material:7')],
  ['the facts of a count', () => setInventoryFact('o', '1', [])],
  ['the posting of a count', () => postInventory('o', '1')],
  [
    'a new count',
    () => createInventory('o', { location_type: 'object', location_id: '1', location_name: null, comment: null }),
  ],
])('without a connection %s fails instead of waiting', async (_, call) => {
  const server = await freshApp(OWNER);
  server.fail('', { drop: true });
  await expect(call()).rejects.toThrow();
  // The rejection alone would not show that the request was not also kept for later, so the queue
  // is checked too.
  expect(getQueue()).toHaveLength(0);
});
