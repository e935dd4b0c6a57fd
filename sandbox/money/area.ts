import type { Subject } from '../subject';
import { counterpartyServicesSubject } from './counterpartyServices';
import { moneySubject } from './money';
import { reconciliationSubject } from './reconciliation';
import { settlementSubject } from './settlement';
import { soldServicesSubject } from './soldServices';

export const money: Subject[] = [
  counterpartyServicesSubject,
  moneySubject,
  settlementSubject,
  reconciliationSubject,
  soldServicesSubject,
];
