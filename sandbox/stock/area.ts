/*
 * Joins the inventory, journal and stock subjects into one list.
 */
import type { Subject } from '../subject';
import { inventorySubject } from './inventory';
import { journalSubject } from './journal';
import { stockSubject } from './stock';

export const stock: Subject[] = [inventorySubject, journalSubject, stockSubject];
