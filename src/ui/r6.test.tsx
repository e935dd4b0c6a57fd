/*
 * Runs one set of checks over two filter menus, so that both have to behave alike, and then checks
 * an operation card by itself. The menu tests judge by the buttons on the screen: which filters
 * can be removed, and which values have a chip.
 */
import { act, fireEvent, screen } from '@testing-library/react-native';
import { draw } from '@tests/draw';
import { useState } from 'react';
import { Dimensions } from 'react-native';
import { FilterMenu as Old } from './FilterMenu';
import { FilterMenu as New } from './r6Menu';
import { OperationCard } from './OperationCard';
import type { FilterSpec } from './filterSpecs';

const SPECS: FilterSpec[] = [
  { key: 'type', label: 'Тип', axis: 'type', control: 'chips', options: [{ value: '', label: 'Все' }, { value: 'sale', label: 'Продажа' }] },
  { key: 'number', label: 'Номер', axis: 'doc', control: 'text' },
  { key: 'from', label: 'Дата с', axis: 'when', control: 'date' },
];
const isThere = (name: string) => screen.queryByRole('button', { name }) !== null;
/**
 * A filter counts as shown while its remove button exists, whether or not it has a value; the
 * result follows the order of `SPECS`.
 */
const shown = () => SPECS.map(({ label }) => label).filter((label) => isThere(`Убрать фильтр ${label}`));
const press = (name: string) => fireEvent.press(screen.getByRole('button', { name }));

describe.each([['old', Old], ['new', New]])('%s', (_, Menu) => {
  function J({ start }: { start: Record<string, string | null> }) {
    const [values, setValues] = useState(start);
    return <Menu specs={SPECS} values={values} onChange={(k, v) => setValues((o) => ({ ...o, [k]: v }))} searchValue="" onSearchChange={() => {}} onReset={() => setValues({})} />;
  }
  // The window width is set before drawing, so the first layout is already made for 1280.
  const start = (s: Record<string, string | null>) => { act(() => Dimensions.set({ window: { ...Dimensions.get('window'), width: 1280 } })); draw(<J start={s} />); };
  test('typing', () => {
    start({ number: '1' });
    fireEvent.changeText(screen.getByLabelText('Номер'), '');
    // Emptying the text leaves the field in place, so typing can go on; dismissing its chip below
    // takes the field away.
    expect(shown()).toEqual(['Номер']);
    fireEvent.changeText(screen.getByLabelText('Номер'), '2');
    expect(isThere('Снять фильтр: Номер: 2')).toBe(true);
    press('Снять фильтр: Номер: 2');
    expect(shown()).toEqual([]);
  });
  test('chip takes both', () => {
    start({ number: '1', type: 'sale' });
    fireEvent.changeText(screen.getByLabelText('Номер'), '');
    expect(shown()).toEqual(['Тип', 'Номер']);
    press('Снять фильтр: Тип: Продажа');
    // 'Номер' was empty but still shown; dismissing the chip of 'Тип' takes it away too.
    expect(shown()).toEqual([]);
  });
  test('all option', () => { start({ type: 'sale' }); press('Все'); expect(shown()).toEqual([]); });
  // 'Номер' is added without a value, and it goes together with 'Тип' when that is removed.
  test('x', () => { start({ type: 'sale' }); press('Добавить фильтр'); press('Добавить фильтр Номер'); press('Убрать фильтр Тип'); expect(shown()).toEqual([]); });
});
test('two presses before a drawing', () => {
  draw(<OperationCard title="a" sections={[{ key: 'a', title: 'A', rows: [{ label: 'ra', value: '1' }] }, { key: 'b', title: 'B', rows: [{ label: 'rb', value: '1' }] }]} />);
  const [a, b] = [screen.getByRole('button', { name: 'A' }), screen.getByRole('button', { name: 'B' })];
  // Both presses share one `act`, so the second comes before a redraw. If each press worked from
  // the sections as last drawn, the second would undo the first and one row would remain.
  act(() => { fireEvent.press(a); fireEvent.press(b); });
  expect([screen.queryByText('ra'), screen.queryByText('rb')]).toEqual([null, null]);
});
