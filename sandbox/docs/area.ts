/*
 * Gathers the subjects of plans, estimates, conversations and two kinds of documents into one
 * array, so an importer takes them together.
 */
import type { Subject } from '../subject';
import { conversationsSubject } from './conversations';
import { estimatesSubject } from './estimates';
import { idDocumentsSubject } from './idDocumentRoutes';
import { ksDocumentsSubject } from './ksDocuments';
import { plansSubject } from './plans';

export const docs: Subject[] = [
  plansSubject,
  estimatesSubject,
  conversationsSubject,
  ksDocumentsSubject,
  idDocumentsSubject,
];
