/*
 * Drives the import sheet by its buttons and fields against a test server, from picking a photo to
 * the body of the confirm request. Each screen test fixes the answer of the recognition job, while
 * the confirm request is handled by the server, which can refuse single lines. The later cases
 * call the draft functions directly, without drawing, to check totals, item types, places and
 * recipients.
 */
import { fireEvent, screen, waitFor, within } from '@testing-library/react-native';
import { open, press, see, sentBody } from '@tests/screen';
import { toRecognizeResult } from '@/api/materials/materialImport';
import * as fields from '@/ui/fields/TextField';
import { EMPTY_IMPORT, placeFields, readImport, recognizedFields, withItemType } from './importDraft';
import { documentCheck } from './importSums';
import { MaterialImportSheet } from './MaterialImportSheet';

jest.mock('@/core/files/pickMedia', () => ({
  pickMedia: async () => [{ uri: 'file:///x', fileName: 'накладная.jpg' }],
}));

/**
 * The spy still calls the real field and just records its props, so a test can count what was
 * redrawn.
 */
const drawn = jest.spyOn(fields, 'TextField');
// Each recognition leaves its trace in the device's log.
jest.spyOn(console, 'info').mockImplementation(() => {});

const IMPORT = 'organizations/org-1/materials/import';
const JOB = `GET ${IMPORT}/recognize-file/status`;
/**
 * The lines come to 5000, 100 and 9000, so a printed total of 14100 agrees. None has an item_type:
 * the title makes «Перфоратор» a tool, and the other two become materials.
 */
const ITEMS = [
  { title: 'Цемент М500', unit: 'мешок', quantity: 10, price: 500 },
  { title: 'Песок', quantity: 1, price: 100 },
  { title: 'Перфоратор', quantity: 1, price: 9000, inventory_number: 'ИН-101' },
];

/**
 * The number is the place on the screen, from 1, so once lines are dropped the same number can
 * mean another line.
 */
const typeInto = (line: number, label: string, text: string) =>
  fireEvent.changeText(within(screen.getByLabelText(`Строка ${line}`)).getByLabelText(label), text);

async function recognize(job: object) {
  const events = { onClose: jest.fn(), onImported: jest.fn() };
  const server = await open(<MaterialImportSheet correctionOf={{ id: 'receipt-21', number: 'ПН-21' }} {...events} />, {
    prepare: ({ fail }) => fail(JOB, { status: 200, body: job }),
  });
  await press('Фото накладной');
  await press('Распознать');
  // No enabled photo button may be left after the start, or another file could be picked under a
  // running job.
  expect(screen.queryByRole('button', { name: 'Фото накладной', disabled: false })).toBeNull();
  return { server, ...events };
}

test('after a partly refused import only the refused line is left to send', async () => {
  const { server, onClose, onImported } = await recognize({
    status: 'done',
    result: { items: ITEMS, document_total: 14100 },
  });
  await see('В документе 14 100,00 ₽ — совпадает');
  await press(/^Куда приходовать/);
  await press(`Объект: ${server.db.objects[0]?.title}`);
  typeInto(1, 'Цена без НДС, ₽', 'дорого');
  await press('Создать документ поступления');
  await see('Строка 1. Цена: укажите число');
  typeInto(1, 'Цена без НДС, ₽', '1 000');
  fireEvent.press(within(screen.getByLabelText('Строка 2')).getByRole('checkbox'));
  await press('Создать документ поступления');

  await see('Строка 1: Инвентарный номер ИН-101 уже занят');
  await see(/^Создан черновик ПН-\d+: позиций 1\./);
  expect(await sentBody(server, `POST ${IMPORT}/confirm`)).toMatchObject({
    correction_of_id: 'receipt-21',
    items: [{ title: 'Цемент М500', price: 1000 }, { title: 'Перфоратор' }],
  });
  // A draft exists, so the owner is told once, yet the sheet stays open for the refused line.
  expect([onImported.mock.calls.length, onClose.mock.calls.length]).toEqual([1, 0]);

  typeInto(1, 'Инвентарный номер', 'ИН-900');
  await press('Создать документ поступления');
  await waitFor(() => expect(onClose).toHaveBeenCalled());
  // The first draft has already replaced the cancelled receipt, so the second names none. The
  // printed 14100 is dropped as well, and the total comes from the remaining line: 1 × 9000.
  expect(await sentBody(server, `POST ${IMPORT}/confirm`)).toMatchObject({
    correction_of_id: null,
    document_total: 9000,
    items: [{ inventory_numbers: ['ИН-900'] }],
  });
});

test('goods that arrive without money need no expense object, though their place has chosen one', async () => {
  const { server } = await recognize({ status: 'done', result: { items: ITEMS.slice(0, 1) } });
  const title = server.db.objects[0]?.title;
  await press(/^Куда приходовать/);
  await press(`Объект: ${title}`);
  await press(/^Что сделать/);
  await press(/^Только приход/);
  // The object chosen as the place has filled this field too. Emptying it would stop an import
  // with an expense, but not one of goods alone.
  await press(`Объект расхода (для будущей проводки): ${title}`);
  await press('Без объекта');
  await press('Создать документ поступления');
  expect(await sentBody(server, `POST ${IMPORT}/confirm`)).toMatchObject({ work_object_id: null });
});

test('a long document shows its first lines, and a keystroke draws the fields of its line alone', async () => {
  const items = Array.from({ length: 300 }, (_, at) => ({
    title: `Песок ${at + 1}`,
    unit: 'т',
    quantity: 1,
    price: 10,
  }));
  await recognize({ status: 'done', result: { items } });
  await see('Позиции (300)');
  expect(screen.getAllByLabelText('Количество').length).toBeLessThan(15);
  // Forgets the first drawing, so that only the redraw after the keystroke is counted.
  drawn.mockClear();
  typeInto(2, 'Количество', '11');
  expect(drawn.mock.calls.map(([{ value }]) => value)).toEqual(['Песок 2', '11', 'т', '10']);
  // The sum covers lines that aren't drawn: 299 × 10 + 11 × 10 = 3100.
  await see('Итого к оплате: 3 100,00 ₽');
});

test('recognised lines are not closed without a question', async () => {
  const { onClose } = await recognize({ status: 'done', result: { items: ITEMS } });
  await see('Позиции (3)');
  fireEvent.press(screen.getByText('Закрыть'));
  await see('Закрыть без проведения?');
  await press('Остаться');
  expect(onClose).not.toHaveBeenCalled();
});

test.each([
  [{ status: 'error', error: 'Документ не читается' }, 'Документ не читается'],
  [{ status: 'done', result: { items: [] } }, 'Позиции не распознаны — проверьте качество файла'],
])('a recognition that gives no lines says why', async (job, text) => {
  await recognize(job);
  await see(text);
});

describe('the draft', () => {
  const draftOf = (raw: Parameters<typeof toRecognizeResult>[0]) => ({
    ...EMPTY_IMPORT,
    ...recognizedFields(toRecognizeResult(raw)),
  });

  test.each([
    [1000.02, 'В документе 1 000,00 ₽ — совпадает'],
    [1000.5, 'В документе 1 000,00 ₽ — округление 0,50 ₽ отнесём'],
    [1001.5, 'В документе 1 000,00 ₽ — расхождение 1,50 ₽.'],
  ])('a sum of %d is held against the printed total', (price, text) => {
    // With a quantity of 1 the price is the sum, so the cases differ from the printed total by
    // 0.02, 0.50 and 1.50, one for each kind of message.
    const draft = draftOf({ document_total: 1000, items: [{ title: 'Песок', quantity: 1, price }] });
    expect(documentCheck(draft)?.text).toContain(text);
  });

  test('a change of type brings the unit and the numbers along', () => {
    const { lines } = draftOf({ items: [{ title: 'Песок', unit: 'т', quantity: 3 }] });
    expect(lines.map((line) => withItemType(line, 'tool'))).toMatchObject([
      { unit: 'шт', inventoryNumbers: ['', '', ''] },
    ]);
  });

  test('an expense needs its object, which an object as the place gives and a warehouse leaves', () => {
    const draft = { ...draftOf({ items: ITEMS }), ...placeFields('warehouse:1') };
    expect(readImport(draft).error).toBe('Выберите объект расхода: без него расход не проведётся');
    expect(readImport({ ...draft, stockOnly: true }).value).toMatchObject({ finance_deferred: true });
    // The order of the spreads matters: the object sets both the expense object and the place of
    // the tools, then the warehouse clears the second alone.
    expect(readImport({ ...draft, ...placeFields('object:2'), ...placeFields('warehouse:1') }).value).toMatchObject({
      work_object_id: '2',
      items: [{}, {}, { assign_object_id: null }],
    });
  });
});

test.each([
  ['tool', null, 'Выберите, кому выдаётся'],
  ['tool', 'worker:1', undefined],
  ['material', null, undefined],
] as const)('a %s line to be issued to %s is stopped by: %s', (item_type, recipient, error) => {
  // The given type wins over the title, which would make «Дрель» a tool. That is why the material
  // line passes without a recipient although issuing is on.
  const lines = recognizedFields(toRecognizeResult({ items: [{ title: 'Дрель', quantity: 1, item_type }] }));
  expect(readImport({ ...EMPTY_IMPORT, ...lines, ...placeFields('object:1'), issue: true, recipient }).error).toBe(
    error,
  );
});
