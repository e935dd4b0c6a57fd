/*
 * Gathers the subjects of the work area into one list, each bringing its own records, routes and
 * search.
 */
import type { Subject } from '../subject';
import { assignmentsSubject } from './assignments';
import { objectsSubject } from './objects';
import { tasksSubject } from './tasks';
import { workJournalSubject } from './workJournal';
import { workOrdersSubject } from './workOrders';

export const work: Subject[] = [
  objectsSubject,
  workOrdersSubject,
  tasksSubject,
  workJournalSubject,
  assignmentsSubject,
];
