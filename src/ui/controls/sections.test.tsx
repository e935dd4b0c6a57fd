/*
 * Checks CollapseSection, SectionTabs and HelpHint on both sides of the width where each one
 * changes, and useDebouncedValue against a fake clock. The window width is shared by the tests and
 * isn't put back, so a test that depends on it calls `resize` before it draws.
 */
import { fireEvent, screen } from '@testing-library/react-native';
import { draw } from '@tests/draw';
import { act } from 'react';
import { Dimensions, Modal, Text } from 'react-native';
import { useDebouncedValue } from '@/ui/hooks/useDebouncedValue';
import { CollapseSection } from './CollapseSection';
import { HelpHint } from './HelpHint';
import { SectionTabs } from './SectionTabs';

const resize = (width: number) => act(() => Dimensions.set({ window: { width, height: 800, scale: 1, fontScale: 1 } }));
const press = (name: string) => fireEvent.press(screen.getByRole('button', { name }));

test('a section folds on a narrow window only, and is as open as it was when the window narrows again', () => {
  resize(1000);
  draw(
    <CollapseSection title="Сводка" summary="" desktopBreakpoint={1024}>
      <Text>Итого</Text>
    </CollapseSection>,
  );
  const isOpen = () => screen.queryByText('Итого') !== null;
  expect(isOpen()).toBe(false);
  press('Показать: Сводка');
  expect(isOpen()).toBe(true);
  press('Свернуть: Сводка');
  // Folded by hand at 1000, the section still shows its text at 1024 and loses its heading; at
  // 1023 it is folded again, so the wide window didn't overwrite the choice.
  resize(1024);
  expect([isOpen(), screen.queryByText('Сводка')]).toEqual([true, null]);
  resize(1023);
  expect(isOpen()).toBe(false);
});

test('the sections of a screen are a field on a narrow window and chips on a wide one', () => {
  const options = [
    { value: 'stock', label: 'Остатки' },
    { value: 'moves', label: 'Движения' },
  ] as const;
  const choose = jest.fn<void, ['stock' | 'moves']>();
  resize(899);
  draw(<SectionTabs options={options} value="stock" onChange={choose} />);
  press('Раздел: Остатки');
  // `value` stays 'stock' all along, since the mock changes nothing, so the last press below lands
  // on the chosen chip.
  press('Движения');
  resize(900);
  expect(screen.queryByText('Раздел')).toBeNull();
  press('Движения');
  // The chosen one answers as well.
  press('Остатки');
  expect(choose.mock.calls).toEqual([['moves'], ['moves'], ['stock']]);
});

test.each([
  [767, 'slide'],
  [768, 'fade'],
])('the help opens and closes at a width of %i', (width, animation) => {
  resize(width);
  draw(<HelpHint title="Окно правки" text="Сколько дней запись можно исправить" />);
  // Both ways out run in one drawing, so the second round also shows that closed help opens again.
  for (const way of ['Понятно', 'Закрыть']) {
    press('Справка: Окно правки');
    expect(screen.getByText('Сколько дней запись можно исправить')).toBeTruthy();
    expect(screen.UNSAFE_getByType(Modal).props.animationType).toBe(animation);
    press(way);
    expect(screen.queryByText('Окно правки')).toBeNull();
  }
});

test('a burst of typing settles once, a delay after its end', () => {
  jest.useFakeTimers();
  const seen: string[] = [];
  function Search({ typed }: { typed: string }) {
    const settled = useDebouncedValue(typed);
    if (seen.at(-1) !== settled) seen.push(settled);
    return null;
  }
  const { rerender, unmount } = draw(<Search typed="" />);
  for (const typed of ['т', 'тр', 'труба']) {
    rerender(<Search typed={typed} />);
    act(() => jest.advanceTimersByTime(100));
  }
  // The last key already has 100 ms behind it: 399 ms leave the text unsettled and 400 settle it.
  // The first key is 599 ms old by now, so later keys must have restarted the wait.
  act(() => jest.advanceTimersByTime(299));
  expect(seen).toEqual(['']);
  act(() => jest.advanceTimersByTime(1));
  expect(seen).toEqual(['', 'труба']);
  unmount();
  jest.useRealTimers();
});
