/*
 * Drives FilterBar and FilterMenu through what a user sees: button names, texts and the window's
 * width. The bar is drawn with fixed props, since it keeps no filter values. The menu needs a
 * parent that stores them, which Journal plays while recording each change. Together the cases
 * cover both sides of the 768 limit, the folding, the reset button and the life of the menu's
 * fields.
 */
import { act, fireEvent, screen } from '@testing-library/react-native';
import { draw } from '@tests/draw';
import { type ComponentProps, useState } from 'react';
import { Dimensions, Text } from 'react-native';
import { FilterBar } from './FilterBar';
import { FilterMenu } from './FilterMenu';
import type { FilterSpec } from './filterSpecs';

/**
 * Changes the window for code that reads its dimensions, keeping the other measures. Cases that
 * depend on the width set it before they draw.
 */
const setWidth = (width: number) => act(() => Dimensions.set({ window: { ...Dimensions.get('window'), width } }));
const button = (name: string) => screen.getByRole('button', { name });
const press = (name: string) => fireEvent.press(button(name));
/**
 * Uses a query that gives null for a missing button, where button() would throw; so absence can be
 * asserted.
 */
const isThere = (name: string) => screen.queryByRole('button', { name }) !== null;
const isOff = (name: string) => button(name).props.accessibilityState?.disabled === true;

describe('a bar over the controls of its screen', () => {
  const bar = (props: Partial<ComponentProps<typeof FilterBar>> = {}) => (
    <FilterBar searchValue="" onSearchChange={() => {}} onReset={() => {}} {...props}>
      <Text>Поля</Text>
    </FilterBar>
  );
  const fieldsShown = () => screen.queryByText('Поля') !== null;
  const active = ['Открытые', 'Склад'].map((label) => ({ key: label, label, onRemove: jest.fn() }));

  test('from 768 on the controls stand open in place and fold', () => {
    setWidth(768);
    draw(bar());
    expect(fieldsShown()).toBe(true);
    press('Свернуть фильтры');
    expect(fieldsShown()).toBe(false);
    press('Раскрыть фильтры');
    expect(fieldsShown()).toBe(true);
  });

  // The fold state was fixed as closed at 767, and the sheet is a separate state. Widening to 768
  // therefore shows the toolbar's own button with the fields still folded. The count of 0 guards
  // against a test by truth that would hide it.
  test('below 768 they stand in a sheet, and stay folded when the window is widened', () => {
    setWidth(767);
    draw(bar({ resultCount: 0 }));
    expect(fieldsShown()).toBe(false);
    expect(screen.getByText('Найдено: 0')).toBeTruthy();
    press('Открыть фильтры');
    expect(fieldsShown()).toBe(true);
    press('Показать: 0');
    expect(fieldsShown()).toBe(false);
    setWidth(768);
    expect(isThere('Раскрыть фильтры') && !fieldsShown()).toBe(true);
  });

  test('the search may stand in the sheet of a narrow window', () => {
    setWidth(390);
    draw(bar({ searchInSheet: true }));
    expect(screen.queryByLabelText('Поиск…')).toBeNull();
    press('Открыть фильтры');
    expect(screen.getByLabelText('Поиск…')).toBeTruthy();
    // With no resultCount the main button has no number.
    expect(screen.getByText('Показать')).toBeTruthy();
  });

  test('a chip takes off its own filter only', () => {
    draw(bar({ activeFilters: active }));
    expect(screen.getByText('Фильтры (2)')).toBeTruthy();
    press('Снять фильтр: Склад');
    expect(active.map(({ onRemove }) => onRemove.mock.calls.length)).toEqual([0, 1]);
  });

  // The flag in each row is whether the button must be off. Two blanks count as no search, and
  // resetDisabled wins even with two active filters.
  test.each([
    ['nothing to reset', {}, true],
    ['a blank search', { searchValue: '  ' }, true],
    ['a search', { searchValue: 'к' }, false],
    ['a filter', { activeFilters: active }, false],
    ['a filter while the screen forbids it', { activeFilters: active, resetDisabled: true }, true],
  ])('reset with %s', (_, props, off) => {
    draw(bar(props));
    expect(isOff('Сбросить фильтры')).toBe(off);
  });
});

describe('a menu over filter specs', () => {
  const SPECS: FilterSpec[] = [
    {
      key: 'type',
      label: 'Тип',
      axis: 'type',
      control: 'chips',
      options: [
        { value: '', label: 'Все' },
        { value: 'sale', label: 'Продажа' },
      ],
    },
    { key: 'number', label: 'Номер', axis: 'doc', control: 'text' },
    { key: 'from', label: 'Дата с', axis: 'when', control: 'date' },
  ];
  const changes = jest.fn();
  // The mock is shared by the cases below, and they compare its whole list of calls.
  beforeEach(() => changes.mockClear());

  // Stands in for a screen: it stores null for a cleared filter, and its reset replaces all values
  // with the defaults, none unless given.
  function Journal({
    start = {},
    defaults = {},
  }: {
    start?: Record<string, string>;
    defaults?: Record<string, string>;
  }) {
    const [values, setValues] = useState<Record<string, string | null>>(start);
    const change = (key: string, value: string | null) => {
      changes(key, value);
      setValues({ ...values, [key]: value });
    };
    return (
      <FilterMenu
        specs={SPECS}
        values={values}
        onChange={change}
        searchValue=""
        onSearchChange={() => {}}
        onReset={() => setValues(defaults)}
      />
    );
  }
  // Finds the fields by their remove buttons, as a label alone may also occur in the add menu or a
  // chip. The result follows SPECS, so the test of the order rests on adding in another order.
  const shown = () => SPECS.map(({ label }) => label).filter((label) => isThere(`Убрать фильтр ${label}`));
  // Two presses, for a wide window: the toolbar button opens the menu and the entry in it adds the
  // field. On a phone the entries stand in the sheet already.
  const add = (label: string) => {
    press('Добавить фильтр');
    press(`Добавить фильтр ${label}`);
  };

  test('shows the filters in use, adds others until none is left, and keeps the order of the specs', () => {
    setWidth(1280);
    draw(<Journal start={{ number: '12' }} />);
    expect(shown()).toEqual(['Номер']);
    add('Дата с');
    expect(isThere('Закрыть меню фильтров')).toBe(false);
    add('Тип');
    expect(shown()).toEqual(['Тип', 'Номер', 'Дата с']);
    // All three specs have a field now, so nothing is left to offer.
    expect(isOff('Добавить фильтр')).toBe(true);
    press('Продажа');
    // Three fields but a count of 2: the date has a field and no value.
    expect(screen.getByText('Фильтр (2)')).toBeTruthy();
    expect(isThere('Снять фильтр: Тип: Продажа')).toBe(true);
  });

  test('an emptied field and the option for all give null; the last active filter takes the fields with it, but not while it is typed', () => {
    setWidth(1280);
    draw(<Journal start={{ number: '12', type: 'sale' }} />);
    add('Дата с');
    // Type goes to null while the number 12 is still active, so the fields stay. Emptying the
    // number next ends the last active filter, but by typing, so they stay again.
    press('Все');
    expect(shown()).toEqual(['Тип', 'Номер', 'Дата с']);
    fireEvent.changeText(screen.getByLabelText('Номер'), '');
    expect(changes.mock.calls).toEqual([
      ['type', null],
      ['number', null],
    ]);
    expect(shown()).toEqual(['Тип', 'Номер', 'Дата с']);
    fireEvent.changeText(screen.getByLabelText('Номер'), '34');
    // The same end of the last filter, this time through its chip, takes all three fields away,
    // the empty ones included.
    press('Снять фильтр: Номер: 34');
    expect(shown()).toEqual([]);
  });

  test('a removed field clears its filter; a reset to defaults shows them as chips without fields', () => {
    setWidth(1280);
    draw(<Journal start={{ number: '12', type: 'sale' }} defaults={{ from: '01.02.2026' }} />);
    press('Убрать фильтр Номер');
    expect(changes.mock.calls).toEqual([['number', null]]);
    expect(shown()).toEqual(['Тип']);
    // The date is active after the reset, so the menu was filtered before and after; the fields go
    // because the reset itself clears them.
    press('Сбросить фильтры');
    expect(shown()).toEqual([]);
    expect(isThere('Снять фильтр: Дата с: 01.02.2026')).toBe(true);
  });

  test('on a phone everything stands in the sheet, which stays open while filters are added', () => {
    setWidth(390);
    draw(<Journal start={{ number: '12' }} />);
    expect(screen.getByText('Фильтры (1)')).toBeTruthy();
    // The number counts as active, but its field is drawn only once the sheet is open.
    expect(shown()).toEqual([]);
    press('Открыть фильтры');
    press('Добавить фильтр Дата с');
    press('Добавить фильтр Тип');
    expect(shown()).toEqual(['Тип', 'Номер', 'Дата с']);
    // The caption leaves together with the last filter to add. The search is by exact text, so
    // longer names that begin with these words don't match.
    expect(screen.queryByText('Добавить фильтр')).toBeNull();
  });
});
