import type { Subject } from '../subject';
import { objectsSubject } from './objects';
import { tasksSubject } from './tasks';
import { workOrdersSubject } from './workOrders';

export const work: Subject[] = [objectsSubject, workOrdersSubject, tasksSubject];
