/*
 * Collects the admin subjects for the overall list of subjects.
 */
import type { Subject } from '../subject';
import { adminSubject } from './admin';

export const admin: Subject[] = [adminSubject];
