import type { Subject } from '../subject';
import { fiscalReceiptsSubject } from './fiscalReceipts';
import { materialImportSubject } from './materialImport';
import { purchaseOrdersSubject } from './purchaseOrders';
import { receiptsSubject } from './receipts';
import { returnsSubject } from './returns';
import { salesSubject } from './sales';

export const materials: Subject[] = [
  receiptsSubject,
  returnsSubject,
  materialImportSubject,
  salesSubject,
  purchaseOrdersSubject,
  fiscalReceiptsSubject,
];
