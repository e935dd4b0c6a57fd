/*
 * Supplies the starting errands of the sandbox, covering both kinds of doer and both open and
 * finished work. Ids such as object-2 and worker-3 refer to other demo records, so those must keep
 * their numbering.
 */
import { day, rows } from '../../kit/random';
import { ORG } from '../../kit/settings';

/**
 * The organization is put in before the row's own fields, so a row could name another one. Dates
 * are offsets in days: day(-4) lies in the past.
 */
export const makeAssignments = () =>
  rows(
    'assignment',
    [
      {
        title: 'Вывезти мусор с этажей',
        description: 'С 1-го по 4-й этаж, контейнер у въезда.',
        amount: 4500,
        object_id: 'object-2',
        worker_id: 'worker-3',
        work_date: day(1),
        status: 'ASSIGNED',
      },
      { title: 'Отвезти образцы бетона в лабораторию', amount: 1500, user_id: 'user-2', work_date: day(0) },
      {
        title: 'Починить ворота гаража',
        amount: 6000,
        object_id: 'object-10',
        worker_id: 'worker-8',
        status: 'ASSIGNED',
      },
      {
        title: 'Разгрузить фуру с утеплителем',
        amount: 3000,
        object_id: 'object-3',
        worker_id: 'worker-2',
        work_date: day(-4),
        status: 'DONE',
      },
    ].map((assignment) => ({ organization_id: ORG, ...assignment })),
  );
