import type { Subject } from '../subject';
import { materialImportSubject } from './materialImport';
import { receiptsSubject } from './receipts';
import { returnsSubject } from './returns';
import { salesSubject } from './sales';

export const materials: Subject[] = [receiptsSubject, returnsSubject, materialImportSubject, salesSubject];
