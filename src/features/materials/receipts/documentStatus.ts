import type { DocumentStatus } from '@/api/materials/receipts';
import { labelOf } from '@/core/text/text';

/** Of receipts and of returns alike. */
export const STATUS_LABELS: Record<DocumentStatus, string> = {
  draft: 'Черновик',
  waiting: 'На согласовании',
  confirmed: 'Подтверждён',
  cancelled: 'Отменён',
};

/** A document without a status acts as one that waits for approval. */
export const effectiveStatus = (status?: DocumentStatus | null): DocumentStatus => status || 'waiting';

export const receiptStatusLabel = (status?: string | null) => labelOf(STATUS_LABELS, status, '');
