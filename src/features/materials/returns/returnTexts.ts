import type { MaterialReturn } from '@/api/materials/returns';
import { NONE } from '@/core/text/format';

export const receiptText = ({ receipt_number }: MaterialReturn) => `ПН ${receipt_number || NONE}`;

/** The goods went back, but their money did not. */
export const financeFailure = ({ finance_status, finance_error }: MaterialReturn) =>
  finance_status === 'failed' ? `Расход не сторнирован: ${finance_error || 'ошибка финансов'}` : null;
