/*
 * Joins the recognition and import subjects into one list.
 */
import type { Subject } from '../subject';
import { importsSubject } from './imports';
import { recognitionSubject } from './recognition';

export const recognition: Subject[] = [recognitionSubject, importsSubject];
