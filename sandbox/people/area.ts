/*
 * Gathers the subjects about people into one array, workers first and the portal last, so they can
 * be taken as a unit.
 */
import type { Subject } from '../subject';
import { counterpartiesSubject } from './counterparties';
import { portalSubject } from './portal';
import { reportsSubject } from './reports';
import { timesheetSubject } from './timesheet';
import { workerImportSubject } from './workerImport';
import { workersSubject } from './workers';

export const people: Subject[] = [
  workersSubject,
  workerImportSubject,
  counterpartiesSubject,
  timesheetSubject,
  reportsSubject,
  portalSubject,
];
