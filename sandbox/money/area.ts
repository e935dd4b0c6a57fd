/*
 * Gathers the subjects of the money area into one list; a new subject has to be added here to
 * become part of what the list offers.
 */
import type { Subject } from '../subject';
import { counterpartyServicesSubject } from './counterpartyServices';
import { moneySubject } from './money';
import { reconciliationSubject } from './reconciliation';
import { settlementSubject } from './settlement';
import { soldServicesSubject } from './soldServices';
import { transfersSubject } from './transfers';

export const money: Subject[] = [
  counterpartyServicesSubject,
  transfersSubject,
  moneySubject,
  settlementSubject,
  reconciliationSubject,
  soldServicesSubject,
];
