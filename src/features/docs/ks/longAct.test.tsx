/*
 * Checks that the form stays quick and loses nothing with an act of 300 lines. The tests count
 * which fields are drawn, then feed in heights and scroll offsets by hand, since nothing is really
 * laid out here. What was typed, the errors and the focus must outlast the scrolling.
 */
import { fireEvent, screen } from '@testing-library/react-native';
import { fill, open, press, see, sentBody } from '@tests/screen';
import { ScrollView, View } from 'react-native';
import * as fields from '@/ui/fields/TextField';
import { KsDocumentsScreen } from './KsDocumentsScreen';

// As in a browser, where every field is told what Enter does.
jest.mock('@/core/screen/keyboard', () => ({ ...jest.requireActual('@/core/screen/keyboard'), enterSends: true }));

/**
 * The spy still calls the real field, so the form draws as usual while the props are recorded.
 */
const drawn = jest.spyOn(fields, 'TextField');
const ITEMS = Array.from({ length: 300 }, (_, at) => ({ name: `Кладка ${at + 1}`, quantity: 1, price: 10 }));

async function editLongAct() {
  // The store is emptied in place and gets back one draft, so that the button pressed next belongs
  // to a single row.
  const server = await open(<KsDocumentsScreen />, {
    prepare: ({ db }) => {
      const draft = db.ksDocuments.find(({ id }) => id === 'ks2-4');
      db.ksDocuments.splice(0, Infinity, ...(draft ? [Object.assign(draft, { items: ITEMS })] : []));
    },
  });
  await press('Открыть документ');
  await press('Изменить');
  await see('Наименование 1');
  return server;
}

function scrollTo(y: number) {
  // Reports a top of 400 to whoever measures, so offsets are counted with that much above.
  jest.mocked(View.prototype.measureLayout).mockImplementation((_, found) => found(0, 400, 390, 0));
  fireEvent.scroll(screen.UNSAFE_getAllByType(ScrollView).at(-1) ?? screen.root, {
    nativeEvent: { contentOffset: { y } },
  });
}

test('a keystroke draws the fields of its line alone, and Enter sends what was typed last', async () => {
  const server = await editLongAct();
  drawn.mockClear();
  await fill('Наименование 2', 'Стяжка');
  // The number fields appear here as well, being drawn through TextField. A further label would
  // mean that another line was drawn again.
  expect(drawn.mock.calls.map(([{ label }]) => label)).toEqual(['Наименование 2', 'Ед.', 'Кол-во', 'Цена, ₽']);

  fireEvent(screen.getByLabelText('Наименование 1'), 'submitEditing');
  const { items } = await sentBody(server, 'PATCH');
  expect([items.length, items[1].name]).toEqual([300, 'Стяжка']);
});

test('a line that gets shorter far down leaves the lines in view where they are', async () => {
  await editLongAct();
  const layOut = (name: string, height: number) =>
    fireEvent(screen.getByLabelText(name), 'layout', { nativeEvent: { layout: { height } } });
  layOut('Наименование 1', 200);
  scrollTo(32_000);
  layOut('Наименование 150', 100);
  expect(screen.getByLabelText('Наименование 150')).toBeTruthy();
});

test('lines out of view are not drawn, but keep their texts, their errors and the focus', async () => {
  await editLongAct();
  expect(screen.getAllByLabelText('Кол-во').length).toBeLessThan(15);
  fireEvent.changeText(screen.getAllByLabelText('Кол-во')[4] ?? screen.root, 'два');
  // Kept for the comparison below: a field that was unmounted and drawn anew would be a different
  // instance.
  const focused = screen.getByLabelText('Наименование 2');
  fireEvent(focused, 'focus');

  scrollTo(78_000);
  await see('Наименование 300');
  expect(screen.queryByLabelText('Наименование 5')).toBeNull();
  expect(screen.getByLabelText('Наименование 2') === focused).toBe(true);
  await press('Сохранить');
  await see('Позиция 5, количество: укажите число');

  scrollTo(0);
  expect(screen.getByDisplayValue('два')).toBeTruthy();
});
