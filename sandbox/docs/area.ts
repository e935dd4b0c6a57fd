import type { Subject } from '../subject';
import { idDocumentsSubject } from './idDocuments';
import { plansSubject } from './plans';

export const docs: Subject[] = [plansSubject, idDocumentsSubject];
