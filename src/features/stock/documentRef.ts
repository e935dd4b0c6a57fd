import type { Id } from '@/api/common/types';

/** A receipt, sale or return document, as tabs and sheets hand it to each other. */
export interface DocumentRef {
  id: Id;
  /** Empty where only the id is known, as in a link. */
  number: string;
}

/** The one document whose movements the journal shows. */
export interface JournalDocument extends DocumentRef {
  kind: 'receipt' | 'sale';
}
