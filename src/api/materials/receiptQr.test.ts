/*
 * Checks `parseReceiptQr` by variations on one good code. A case changes a field by appending it
 * to `CODE`, and lists just the results that differ from `read`.
 */
import { parseReceiptQr } from './receiptQr';

const CODE = 't=20250305T143059&s=7.5&fn=0072&i=12&fp=34';
const read = {
  date_time: '2025-03-05T14:30:00',
  total: '750',
  fiscal_drive_number: '0072',
  fiscal_document_number: 12,
  fiscal_sign: 34,
  operation_type: 1,
};

// A later field replaces an earlier one.
test.each([
  [CODE, {}],
  [' fp = 34 &x&i=12&fn=0072&other=1&s=7%2E5&t=20250305T1430 ', {}],
  [`${CODE}&s=7&n=2`, { total: '700', operation_type: 2 }],
  [`${CODE}&s=7.567`, { total: '756' }],
  [`${CODE}&s=0.5`, { total: '050' }],
  [`${CODE}&fn=9%`, { fiscal_drive_number: '9%' }],
])('%s', (text, fields) => expect(parseReceiptQr(text)).toEqual({ ...read, ...fields }));

// Apart from the first two, each case spoils a single field: an empty sign, a document number
// without digits, a small "t", dashes in the time.
test.each([
  null,
  'https://example.org',
  `${CODE}&fp=`,
  `${CODE}&i=abc`,
  `${CODE}&t=20250305t1430`,
  `${CODE}&t=2025-03-05T14:30`,
])('%s is no receipt', (text) => expect(parseReceiptQr(text)).toBeNull());
