import type { Subject } from '../subject';
import { counterpartyServicesSubject } from './counterpartyServices';
import { moneySubject } from './money';

export const money: Subject[] = [counterpartyServicesSubject, moneySubject];
