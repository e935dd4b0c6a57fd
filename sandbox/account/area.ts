/*
 * Collects the account subjects for the overall list of subjects.
 */
import type { Subject } from '../subject';
import { accountSubject } from './account';

export const account: Subject[] = [accountSubject];
