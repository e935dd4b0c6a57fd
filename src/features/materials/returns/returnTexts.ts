import type { MaterialReturn } from '@/api/materials/returns';
import { NONE } from '@/core/text/format';

export const receiptText = ({ receipt_number }: MaterialReturn) => `ПН ${receipt_number || NONE}`;

/** What the reader of a return judges it by. */
export const returnSeen = (row: MaterialReturn) => [
  row.status,
  row.counterparty_name,
  row.reason,
  row.total_gross,
  row.finance_status,
  row.lines?.map(({ material_title, quantity, source_location_name }) => [
    material_title,
    quantity,
    source_location_name,
  ]),
];

/** The goods went back, but their money did not. */
export const financeFailure = ({ finance_status, finance_error }: MaterialReturn) =>
  finance_status === 'failed' ? `Расход не сторнирован: ${finance_error || 'ошибка финансов'}` : null;
