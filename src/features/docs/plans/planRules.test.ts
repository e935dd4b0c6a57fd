/*
 * Checks the plan's pure rules without drawing a screen: the chart's layout, the texts of a work
 * and the reading of typed forms. Chart cases use a day width of 28, so an expected `left` is 28
 * times the day's index plus an inset of 2, and a width is 28 times the days less 4.
 */
import type { PlanWork } from '@/api/docs/plans';
import { type GanttItem, layOutGantt } from './ganttLayout';
import { EMPTY_WORK, readLink, readWork } from './planForms';
import { toGanttItem, workFigures } from './planTexts';

const item = (start?: string, end?: string): GanttItem => ({ id: 'w', title: 'Работа', start, end, isCritical: false });
const labels = (...items: GanttItem[]) => layOutGantt(items, 28)?.days.map(({ label }) => label);

describe('the chart', () => {
  test('is not drawn without a date that reads', () => {
    expect(layOutGantt([item(), item('скоро', '2026-13-45')], 28)).toBeUndefined();
  });

  test('names the first day and the first of a month, marks weekends, and ends after 190 days', () => {
    expect(labels(item('2026-02-27', '2026-03-02'))).toEqual(['27.02', '28', '01.03', '2']);
    // These dates span 366 days, so the limit of 190 has to cut them.
    const { days = [] } = layOutGantt([item('2026-02-27', '2027-02-27')], 28) ?? {};
    expect(days).toHaveLength(190);
    // 27 February 2026 is a Friday, so the second and third days are the weekend.
    expect(days.slice(0, 4).map(({ isWeekend }) => isWeekend)).toEqual([false, true, true, false]);
  });

  test.each([
    ['three days', item('2026-03-05', '2026-03-07'), { left: 30, width: 80 }],
    ['four days', item('2026-03-05', '2026-03-08'), { left: 30, width: 108, label: '05.03–08.03' }],
    ['no end', item('2026-03-06'), { left: 58, width: 24 }],
    ['no start', item(undefined, '2026-03-09'), { left: 2, width: 24 }],
    ['an end before the start', item('2026-03-07', '2026-03-05'), { left: 86, width: 24 }],
  ])('a bar of %s, beside a work that starts late in the evening before', (_, work, bar) => {
    // The first item sets the origin to 4 March despite its late hour, so 5 March has index 1 and
    // `left` 30. Three days are 84 wide, too narrow for dates; four are 112 and get them.
    // `toEqual` treats an undefined label as a missing one.
    expect(layOutGantt([item('2026-03-04T23:30:00'), work], 28)?.rows[1]?.bar).toEqual(bar);
  });

  // Moscow, the zone of the tests, last had summer time in 2010.
  test.each([
    ['2010-03-27', '2010-03-30'],
    ['2010-10-29', '2010-11-01'],
  ])('a clock change after %s shifts no bar', (first, fourth) => {
    // The three days between the dates last 71 hours in March and 73 in October, yet both must
    // give 3 * 28 + 2 = 86.
    const layout = layOutGantt([item(first), item(fourth)], 28);
    expect(layout?.days).toHaveLength(4);
    expect(layout?.rows[1]?.bar.left).toBe(86);
  });
});

test('early dates make a bar but no dates in the list, where a reserve of 0 shows', () => {
  const work: PlanWork = { id: 'w', title: 'Кладка', early_start: '2026-03-05', early_end: '2026-03-07' };
  expect(toGanttItem(work)).toMatchObject({ start: '2026-03-05', end: '2026-03-07' });
  expect(workFigures(work)).toBe('');
  // The missing end leaves a gap after the dash, and the missing unit leaves no space after 2.5.
  expect(workFigures({ ...work, quantity: 2.5, start_date: '2026-03-05', total_float: 0 })).toBe(
    '2.5 · 05.03.2026 —  · резерв 0 дн.',
  );
});

describe('a new work', () => {
  const read = (typed: object) => readWork({ ...EMPTY_WORK, title: 'Кладка', start: '05.03.2026', ...typed });

  test.each([
    [{ duration: '3' }, '2026-03-05', '2026-03-07'],
    [{ duration: '' }, '2026-03-05', '2026-03-05'],
    [{ duration: '2,5', start: '5/3/2026' }, '2026-03-05', '2026-03-06'],
    [{ duration: '3', start: '31-12-2026' }, '2026-12-31', '2027-01-02'],
    [{ start: '' }, null, null],
  ])('%j lasts from %s to %s', (typed, start_date, end_date) => {
    // Blank fields must arrive as `null`, not be left out.
    expect(read(typed).value).toMatchObject({ start_date, end_date, quantity: null, unit: null });
  });

  // 999999999 reads as a number and is refused only when the last day is counted.
  test.each([
    [{ title: ' ' }, 'Укажите название работы'],
    [{ duration: '3,,' }, 'Длительность'],
    [{ duration: '999999999' }, 'Длительность'],
    [{ start: '31.02.2026' }, 'Начало'],
    [{ quantity: 'много' }, 'Объём'],
  ])('%j is stopped', (typed, error) => expect(read(typed).error).toContain(error));
});

test.each([
  [{ from: 'a', to: '', lag: '0' }, { error: 'Выберите обе работы' }],
  [{ from: 'a', to: 'a', lag: '0' }, { error: 'Работа не может зависеть от себя' }],
  [{ from: 'a', to: 'b', lag: '-' }, { error: 'Задержка: укажите число' }],
  [{ from: 'a', to: 'b', lag: '' }, { value: { work_from_id: 'a', work_to_id: 'b', lag_days: 0 } }],
])('the link %j', (typed, reading) => expect(readLink(typed)).toEqual(reading));
