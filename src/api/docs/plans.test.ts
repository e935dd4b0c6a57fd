/*
 * Checks the plan requests against the sandbox server: how links move the schedule, and which
 * changes are refused. A fresh app before each test keeps the link added in one from showing up in
 * the other.
 */
import { freshApp, OWNER, refusal } from '@tests/sandbox';
import { createDependency, createWork, deleteWork, getPlan, schedulePlan } from './plans';

beforeEach(() => freshApp(OWNER));

const link = (from: number, to: number, lag_days = 0) =>
  createDependency('plan-2', { work_from_id: `plan-2-work-${from}`, work_to_id: `plan-2-work-${to}`, lag_days });

const scheduled = async () =>
  (await schedulePlan('plan-2', '2026-03-02'))?.works?.map((work) => [
    work.early_start,
    work.early_end,
    work.total_float,
    work.is_critical,
  ]);

test('the schedule gives early dates and reserves, and the critical path follows the links', async () => {
  expect(await scheduled()).toEqual([
    ['2026-03-02', '2026-03-05', 0, true],
    ['2026-03-02', '2026-03-07', 5, false],
    ['2026-03-06', '2026-03-12', 0, true],
    ['2026-03-13', '2026-03-17', 0, true],
  ]);
  // Work 2 ends on the 7th, so one free day moves work 3 from the 6th to the 9th. Work 1 may now
  // end on the 8th instead of the 5th: a reserve of 3.
  await link(2, 3, 1);
  expect(await scheduled()).toEqual([
    ['2026-03-02', '2026-03-05', 3, false],
    ['2026-03-02', '2026-03-07', 0, true],
    ['2026-03-09', '2026-03-15', 0, true],
    ['2026-03-16', '2026-03-20', 0, true],
  ]);
});

test('a circle is refused until a work of it goes with its links; a frozen plan takes no work', async () => {
  expect(await refusal(link(4, 1))).toBe('Связи работ образуют цикл');
  await deleteWork('plan-2', 'plan-2-work-3');
  // Two links went with work 3, which breaks the chain from 1 to 4.
  expect((await getPlan('plan-2'))?.dependencies).toHaveLength(1);
  expect(await refusal(link(4, 1))).toBe('done');
  expect(await refusal(createWork('plan-3', { title: 'Ещё' }))).toBe('Утверждённый план изменить нельзя');
});
