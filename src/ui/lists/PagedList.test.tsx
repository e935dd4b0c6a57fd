/*
 * Draws a paged list over reads that the test answers by hand, and checks which pages are asked
 * for and which rows remain. Each read is noted in `reads` with its filter and offset and waits
 * there until `answer` resolves it by its place, so replies can also come late or out of order.
 * `Journal` joins `usePagedList` to `PagedList`, with pages of two rows and at most six.
 */
import { fireEvent, screen } from '@testing-library/react-native';
import { draw, promised, settle } from '@tests/draw';
import { Dimensions, Text } from 'react-native';
import { useSessionStore } from '@/core/session/sessionStore';
import { PagedList } from './PagedList';
import type { TableSpec } from './Table';
import { usePagedList } from './usePagedList';

jest.mock('expo-router', () => ({ ...jest.requireActual('expo-router'), useIsFocused: () => true }));

interface Row {
  id: string;
}

let reads: { asked: string; reply: ReturnType<typeof promised<Row[]>> }[] = [];
beforeEach(() => {
  reads = [];
  useSessionStore.setState({ organizationId: 'org' });
});

function read(asked: string) {
  const reply = promised<Row[]>();
  reads.push({ asked, reply });
  return reply.promise;
}

function Journal({ filter = 'all', wanted, table }: { filter?: string; wanted?: string; table?: TableSpec<Row> }) {
  const load = usePagedList([filter], (_, { offset }) => read(`${filter} ${offset}`), 'Сбой', { size: 2, most: 6 });
  const row = ({ id }: Row) => <Text testID="row">{id}</Text>;
  return (
    <>
      {load.capped && <Text>Сузьте период</Text>}
      <PagedList
        load={load}
        data={wanted ? load.data?.filter(({ id }) => id === wanted) : undefined}
        hasFilter={Boolean(wanted)}
        renderItem={row}
        table={table}
      />
    </>
  );
}

/**
 * Each letter becomes one row: `answer(1, 'bc')` resolves the second read with the ids b and c.
 */
const answer = (turn: number, ids: string) => reads[turn]?.reply.resolve([...ids].map((id) => ({ id })));
const rows = () =>
  screen
    .queryAllByTestId('row')
    .map(({ props }) => props.children)
    .join('');
/**
 * The button is looked up once, so that two presses reach the same element within one `settle`.
 */
const more = (presses = 1) => {
  const button = screen.getByText('Показать ещё');
  return settle(() => Array.from({ length: presses }, () => fireEvent.press(button)));
};

test('one next page at a time, no row twice, and none beyond the most', async () => {
  draw(<Journal />);
  await answer(0, 'ab');
  await more(2);
  // The row b comes a second time and is dropped, yet the next offset is 4: it counts the rows
  // read, not the three shown.
  await answer(1, 'bc');
  await more();
  await answer(2, 'de');
  expect(reads.map(({ asked }) => asked)).toEqual(['all 0', 'all 2', 'all 4']);
  expect(rows()).toBe('abcde');
  expect(screen.queryByText('Показать ещё')).toBeNull();
  expect(screen.getByText('Сузьте период')).toBeTruthy();
});

test('a search on the device reads on until it finds something or has seen all', async () => {
  const { rerender } = draw(<Journal wanted="d" />);
  const nothing = () => screen.queryByText(/^Ничего не найдено/);
  await answer(0, 'ab');
  expect([reads.length, nothing()]).toEqual([2, null]);
  await answer(1, 'cd');
  expect([reads.length, rows()]).toEqual([2, 'd']);
  // Four rows of the possible six are read and none is x, so the changed search alone starts the
  // third read.
  rerender(<Journal wanted="x" />);
  expect([reads.length, nothing()]).toEqual([3, null]);
  await answer(2, 'e');
  expect([reads.length, nothing()]).toEqual([3, expect.anything()]);
});

test('a late page never joins the rows of another filter, and a short one is the last', async () => {
  const { rerender } = draw(<Journal />);
  await answer(0, 'ab');
  await more();
  rerender(<Journal filter="sales" />);
  await answer(2, 'xy');
  await more();
  await answer(3, 'z');
  // The second page of the first filter is answered last, when its rows c and d no longer belong.
  await answer(1, 'cd');
  expect(rows()).toBe('xyz');
  expect(screen.queryByText(/Показать ещё|Сузьте период/)).toBeNull();
});

test('a next page that fails says so, and the retry begins with the first', async () => {
  draw(<Journal />);
  await answer(0, 'ab');
  await more();
  await reads[1]?.reply.reject(new Error('down'));
  expect(screen.getByText('Не удалось загрузить следующую страницу')).toBeTruthy();
  await settle(() => fireEvent.press(screen.getByText('Повторить')));
  await answer(2, 'cd');
  expect([reads[2]?.asked, rows()]).toEqual(['all 0', 'cd']);
});

// Below 1024 the plain row is drawn; from there the table leaves out the optional column, and from
// 1200 it shows it, with a dash for its null cell.
test.each([
  [1023, ['a']],
  [1024, ['Номер', '№ a', 'сжато']],
  [1200, ['Номер', 'Кто', '№ a', '—']],
])('a table in a window of %i', async (width, shown) => {
  const window = Dimensions.get('window');
  Dimensions.set({ window: { ...window, width } });
  const columns: TableSpec<Row>['columns'] = [
    { title: 'Номер', width: 80, cell: ({ id }, compact) => ({ text: `№ ${id}`, note: compact && 'сжато' }) },
    { title: 'Кто', width: 80, optional: true, cell: () => null },
  ];
  const { unmount } = draw(<Journal table={{ columns }} />);
  await answer(0, 'a');
  const texts = screen.getAllByText(/./).map(({ props }) => props.children);
  unmount();
  // The width is put back before the check, so that a failing case doesn't pass it on to the next.
  Dimensions.set({ window });
  expect(texts).toEqual(['На весь экран', ...shown]);
});
