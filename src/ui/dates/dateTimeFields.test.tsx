/*
 * Drives the date, time and moment fields as a user would and compares what they hand up with what
 * they show. All tests but one mount a field through `hold`, a small form that keeps the value in
 * state, so that what a field hands up comes back to it as its value. The clock is faked before
 * each test, which fixes today and now and lets timers be run by hand.
 */
import { act, fireEvent, screen } from '@testing-library/react-native';
import { draw } from '@tests/draw';
import { type ReactElement, useState } from 'react';
import { DateField, DateTimeField, TimeField } from '@/ui/fields/fields';
import { SubmitByEnter } from '@/ui/fields/submitByEnter';

interface Held {
  value: string;
  onChangeText: (text: string, problem?: string) => void;
}

/** Draws a field whose value a form holds; tells what the field hands up, and lets the form change the value. */
function hold(field: (held: Held) => ReactElement, start = '') {
  const handed: (string | undefined)[][] = [];
  let fill: (value: string) => void = () => {};
  function Form() {
    const [value, setValue] = useState(start);
    fill = setValue;
    // The rest parameter keeps whether a problem was passed at all: a date field hands up
    // ['31.12.2026'], a moment field ['', undefined], and `toEqual` tells arrays of different
    // length apart.
    const onChangeText = (text: string, ...problem: (string | undefined)[]) => {
      handed.push([text, ...problem]);
      setValue(text);
    };
    return field({ value, onChangeText });
  }
  draw(<Form />);
  return { last: () => handed.at(-1), fill: (value: string) => act(() => fill(value)) };
}

const press = (name: string) => fireEvent.press(screen.getByRole('button', { name }));
const box = (name: string) => screen.getByLabelText(name);
const type = (name: string, text: string) => fireEvent.changeText(box(name), text);
const leave = (name: string) => fireEvent(box(name), 'blur');
/**
 * Stops 9 points past a multiple of 44, so a drum has to settle on the nearest row: row 7 gives 7
 * * 44 + 9 = 317, from which hour 07 is expected.
 */
const turn = (drum: string, row: number) =>
  fireEvent.scroll(screen.getByLabelText(drum), { nativeEvent: { contentOffset: { y: row * 44 + 9 } } });
/**
 * Throws when nothing is selected, so the calendar test, where a month may have no marked day,
 * queries for itself.
 */
const chosen = () => screen.getAllByRole('button', { selected: true }).map((one) => one.props.accessibilityLabel);

beforeEach(() => {
  // Months count from 0, so this is 10 January 2026, 14:05 local time.
  jest.useFakeTimers({ now: new Date(2026, 0, 10, 14, 5) });
});
afterEach(() => {
  jest.useRealTimers();
});

// A day that doesn't exist still opens its month, with nothing marked; a text in ISO order isn't
// read here, so the month of the faked today opens.
test.each([
  ['5-3-2026', 'Март 2026', ['Выбрать 05.03.2026']],
  ['31.02.2026', 'Февраль 2026', []],
  ['2026-03-05', 'Январь 2026', []],
])('the calendar of "%s" opens on %s', (value, title, marked) => {
  hold((held) => <DateField label="Дата" {...held} />, value);
  press('Календарь: Дата');
  expect(screen.getByText(title)).toBeTruthy();
  expect(screen.queryAllByRole('button', { selected: true }).map((one) => one.props.accessibilityLabel)).toEqual(
    marked,
  );
});

test('a date is picked by day, as today, or cleared', () => {
  const { last } = hold((held) => <DateField {...held} />);
  const pick = (...names: string[]) => ['Открыть календарь', ...names].forEach(press);
  // With no value the calendar opens on January 2026; a month back is December 2025, and a year
  // forward December 2026.
  pick('Месяц назад', 'Год вперёд', 'Выбрать 31.12.2026');
  expect([last(), screen.queryByText('Декабрь 2026')]).toEqual([['31.12.2026'], null]);
  pick('Сегодня');
  expect(last()).toEqual(['10.01.2026']);
  pick('Очистить дату');
  expect(last()).toEqual(['']);
});

test.each([
  ['7', '07:00'],
  ['0930', '09:30'],
  ['9 30', '09:30'],
  ['9:5', '09:05'],
  ['12:30:45', '12:30'],
  [' ', ''],
])('the typed time "%s" is "%s" once it is left', (typed, shown) => {
  const { last } = hold((held) => <TimeField label="Приход" {...held} />);
  type('Приход', typed);
  expect(last()).toEqual([typed]);
  leave('Приход');
  expect([box('Приход').props.value, last(), screen.queryByRole('alert')]).toEqual([shown, [shown], null]);
});

test.each(['24:00', '12:60', '09.5'])('the typed time "%s" stays, and is said to be wrong once it is left', (typed) => {
  const { last } = hold((held) => <TimeField label="Приход" {...held} />);
  type('Приход', typed);
  expect(screen.queryByRole('alert')).toBeNull();
  leave('Приход');
  expect([box('Приход').props.value, last()]).toEqual([typed, [typed]]);
  expect(screen.getByText('Формат ЧЧ:ММ')).toBeTruthy();
});

test('a time that must be there is asked for, until the form brings one', () => {
  const { last, fill } = hold((held) => <TimeField label="Приход" required output="seconds" {...held} />, '08:00:00');
  expect(box('Приход').props.value).toBe('08:00');
  type('Приход', '');
  leave('Приход');
  expect(screen.getByText('Укажите время')).toBeTruthy();
  fill('09:15:00');
  expect([box('Приход').props.value, screen.queryByRole('alert')]).toEqual(['09:15', null]);
  type('Приход', '10');
  leave('Приход');
  expect(last()).toEqual(['10:00:00']);
});

test('a time is picked on the drums or by a chip', () => {
  const open = jest.fn();
  const { last } = hold((held) => (
    <TimeField presets={['08:00', 'утром', '08:00', '12:30']} fallbackTime="18:00" onOpenChange={open} {...held} />
  ));
  press('Выбрать время: Время');
  expect(chosen()).toEqual(['Часы 18', 'Минуты 00']);
  press('12:30');
  turn('Часы', 7);
  // Row 99 lies past the last minute and has to end at 59.
  turn('Минуты', 99);
  expect(chosen()).toEqual(['Часы 07', 'Минуты 59']);
  press('Готово');
  expect([last(), box('Время').props.value]).toEqual([['07:59'], '07:59']);
  press('Выбрать время: Время');
  press('Сейчас');
  expect(chosen().slice(-2)).toEqual(['Часы 14', 'Минуты 05']);
  press('Отмена выбора времени');
  // 14:05 was chosen but not confirmed, so the last value handed up is still 07:59.
  expect(last()).toEqual(['07:59']);
  // Two closings are told after the second opening, so a listener has to bear a repeated false.
  expect(open.mock.calls.flat()).toEqual([true, false, true, false, false]);
});

test('a drum that rolls to a tapped hour, or still turns when a chip is pressed, keeps the hour that was asked for', () => {
  hold((held) => <TimeField presets={['08:00']} {...held} />, '11:00');
  press('Выбрать время: Время');
  press('Часы 13');
  // Row 12 is passed on the way from 11 to the tapped 13 and must not replace it.
  turn('Часы', 12);
  expect(chosen()).toContain('Часы 13');
  turn('Часы', 13);
  turn('Часы', 14);
  expect(chosen()).toContain('Часы 14');
  fireEvent(screen.getByLabelText('Часы'), 'contentSizeChange', 120, 1232);
  press('08:00');
  // A late scroll after the chip must not win over its 08, even once the pending timers have run.
  turn('Часы', 15);
  act(() => jest.runOnlyPendingTimers());
  expect(chosen()).toContain('Часы 08');
});

test('what is typed stays when the form keeps its own value', () => {
  // This form ignores what it is handed, so its value stays 08:00 while the box shows the draft.
  draw(<TimeField value="08:00" onChangeText={() => {}} />);
  type('Время', '8:3');
  expect(box('Время').props.value).toBe('8:3');
});

test.each([
  ['2026-03-05', '05.03.2026', '18:00'],
  ['2026-03-05 10:30', '05.03.2026', '10:30'],
  ['2026-03-05T10:30:00+03:00', '05.03.2026', '10:30'],
  ['05.03.2026', '', '18:00'],
])('the moment "%s" shows as "%s" and %s, and stays as it is', (value, date, time) => {
  const { last } = hold((held) => <DateTimeField {...held} />, value);
  expect([box('Дата и время').props.value, box('Время').props.value, last()]).toEqual([date, time, undefined]);
});

test('a moment is handed up when both parts read, and what is wrong is said', () => {
  const { last, fill } = hold((held) => <DateTimeField label="Дедлайн" {...held} />);
  type('Дедлайн', '5.3.26');
  // The problem is handed up at once, but shown when the box is left.
  expect([last(), screen.queryByRole('alert')]).toEqual([['', 'Формат ДД.ММ.ГГГГ'], null]);
  leave('Дедлайн');
  expect(screen.getByText('Формат ДД.ММ.ГГГГ')).toBeTruthy();
  type('Дедлайн', '29.02.2026');
  leave('Дедлайн');
  expect([last(), screen.getByRole('alert').props.children]).toEqual([['', 'Такой даты нет'], 'Такой даты нет']);
  type('Дедлайн', '5.3.2026');
  expect([last(), screen.queryByRole('alert')]).toEqual([['2026-03-05T18:00:00', undefined], null]);
  type('Время', '25');
  expect([last(), screen.getByRole('alert').props.children]).toEqual([['', 'Формат ЧЧ:ММ'], 'Формат ЧЧ:ММ']);
  type('Время', '9');
  expect(last()).toEqual(['2026-03-05T09:00:00', undefined]);
  leave('Время');
  expect(box('Время').props.value).toBe('09:00');
  press('Календарь: Дедлайн');
  press('Очистить дату');
  expect([last(), box('Время').props.value, screen.queryByRole('alert')]).toEqual([['', undefined], '09:00', null]);
  type('Дедлайн', 'завтра');
  // The form's value is empty since the clearing, so emptying it again would be no change; a real
  // moment goes in between, and its removal then drops the typed word.
  fill('2026-04-01T08:00:00');
  fill('');
  expect([box('Дедлайн').props.value, box('Время').props.value]).toEqual(['', '18:00']);
});

test('Enter sends the form after the field has made a time of its text', () => {
  const send = jest.fn();
  const { last } = hold((held) => (
    <SubmitByEnter value={send}>
      <TimeField label="Начало" {...held} />
    </SubmitByEnter>
  ));
  type('Начало', '9');
  fireEvent(box('Начало'), 'submitEditing');
  // Enter turns 9 into 09:00 without a blur, and the sending waits for a timer, so the form holds
  // the new value by then.
  expect([last(), send.mock.calls.length]).toEqual([['09:00'], 0]);
  act(() => jest.runAllTimers());
  expect(send).toHaveBeenCalledTimes(1);
});
