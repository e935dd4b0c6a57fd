/*
 * Draws `DataList` with the real FlashList and compares the visible texts, in order, for each
 * state of the list. Later tests redraw the same list with other props to see what survives: an
 * open section in the header, and the full-screen view. FlashList draws only rows that it has
 * measured room for, so the sizes are supplied here.
 */
import { fireEvent, screen } from '@testing-library/react-native';
import { draw } from '@tests/draw';
import type { ComponentProps } from 'react';
import { Text } from 'react-native';
import { CollapseSection } from '@/ui/controls/CollapseSection';
import { DataList } from './DataList';

jest.mock('@shopify/flash-list', () => jest.requireActual('@shopify/flash-list'));
// A window of 10,000 with rows of 100 has room for a hundred rows, so the few in these tests are
// all drawn.
jest.mock('@shopify/flash-list/dist/recyclerview/utils/measureLayout', () => {
  const size = (height: number) => () => ({ x: 0, y: 0, width: 390, height });
  return {
    ...jest.requireActual('@shopify/flash-list/dist/recyclerview/utils/measureLayout'),
    measureParentSize: size(10_000),
    measureFirstChildLayout: size(10_000),
    measureItemLayout: size(100),
  };
});

// What the list puts off to the next frame isn't waited for.
jest.useFakeTimers();

/**
 * Read at each drawing, so a test can take the focus away and then redraw. Jest lets a mock
 * factory use an outer variable only if its name begins with "mock".
 */
let mockFocused = true;
jest.mock('expo-router', () => ({ useIsFocused: () => mockFocused }));

type Props = Partial<ComponentProps<typeof DataList<string>>>;
const list = (props: Props = {}) => (
  <DataList
    data={['Цемент', 'Песок']}
    keyExtractor={(name) => name}
    renderItem={(name) => <Text>{name}</Text>}
    {...props}
  />
);
const press = (name: string) => fireEvent.press(screen.getByRole('button', { name }));
/**
 * Every text that isn't empty, in the order of the tree, so a comparison also proves that nothing
 * else is shown.
 */
const texts = () => screen.getAllByText(/./).map((text) => text.props.children);

const header = <Text>Итого</Text>;

// While loading, header and footer hold the same text, so a single "Итого" shows that the footer
// is held back. An error takes the place of the whole list, header included. The repeated key
// becomes "Цемент #1" for the second row, and both rows stay.
test.each<[string, Props, string[]]>([
  ['rows under the header', { header }, ['На весь экран', 'Итого', 'Цемент', 'Песок']],
  ['loading', { loading: true, header, footer: header, emptyText: 'Пусто' }, ['Итого']],
  ['an error', { error: 'Не удалось', onRetry: jest.fn(), header }, ['Не удалось', 'Повторить']],
  ['nothing yet', { data: [] }, ['Пока пусто']],
  [
    'nothing yet, with a way on',
    { data: [], emptyHint: 'Создайте', emptyAction: header },
    ['Пока пусто', 'Создайте', 'Итого'],
  ],
  [
    'nothing found',
    { data: [], hasFilter: true, emptyHint: 'Создайте', emptyAction: header },
    ['Ничего не найдено по фильтру'],
  ],
  ['two rows of one key', { data: ['Цемент', 'Цемент'], expandable: false }, ['Цемент', 'Цемент']],
])('%s', (_, props, shown) => {
  draw(list(props));
  expect(texts()).toEqual(shown);
});

test('what is open in the header stays open while the list is read anew', () => {
  const part = (
    <CollapseSection title="Разрез">
      <Text>По документам</Text>
    </CollapseSection>
  );
  const { rerender } = draw(list({ header: part }));
  press('Показать: Разрез');
  // Loading empties the rows but keeps the same FlashList mounted; if the list were taken down,
  // the section would come back closed.
  rerender(list({ header: part, loading: true }));
  rerender(list({ header: part, data: ['Щебень'] }));
  expect(texts()).toEqual(['На весь экран', 'Разрез', 'По документам', 'Щебень']);
});

test('the full-screen view gives way to another screen and to a reading, and then comes back', () => {
  const { rerender } = draw(list({ expandTitle: 'Остатки' }));
  const isFull = () => screen.queryByText('Остатки') !== null;
  // Redraws without pressing anything, so a view that comes back does so from the state `DataList`
  // kept.
  const isFullWith = (props: Props, focused = true) => {
    mockFocused = focused;
    rerender(list({ expandTitle: 'Остатки', ...props }));
    return isFull();
  };
  press('Развернуть список на весь экран');
  expect(isFull()).toBe(true);
  // Each pair takes the view away for one reason and then lifts that reason: lost focus, a
  // reading, an error.
  expect([isFullWith({}, false), isFullWith({})]).toEqual([false, true]);
  expect([isFullWith({ loading: true }), isFullWith({})]).toEqual([false, true]);
  expect([isFullWith({ error: 'Не удалось' }), isFullWith({})]).toEqual([false, true]);
  // Closing by hand does clear that state, and the rows stand in their usual place again.
  press('Свернуть список');
  expect(isFull()).toBe(false);
  expect(screen.getByText('Цемент')).toBeTruthy();
});
