/*
 * Tests the movements tab through its screen against a fake server, and the filter query on its
 * own. The cases cover paging up to the cap, a reversal, the repeated posting of a sale's money,
 * and a journal narrowed to one document. Each screen test first shapes the server's data or
 * replies, then opens the tab, so the first read already sees them.
 */
import { fireEvent, screen, waitFor } from '@testing-library/react-native';
import { settle } from '@tests/draw';
import { button, fill, gone, open, press, type Server, see, sentBody } from '@tests/screen';
import type { JournalDocument } from '@/features/stock/documentRef';
import * as lines from '@/features/stock/movement/movementLines';
import { MovementsTab } from './MovementsTab';
import { buildMovementQuery } from './movementFilters';

// `routeText` keeps its real behaviour but is wrapped in a mock. As each narrow row calls it when
// drawn, its calls show whether rows were drawn again.
jest.mock('@/features/stock/movement/movementLines', () => {
  const actual = jest.requireActual('@/features/stock/movement/movementLines');
  return { ...actual, routeText: jest.fn(actual.routeText) };
});

const MATERIALS = 'organizations/org-1/materials';
const SEARCH = 'Поиск: материал, объект/склад, поставщик, № ПН…';
const events = { onClearDocument: jest.fn(), onOpenReceipt: jest.fn(), onOpenSale: jest.fn() };

const openJournal = (prepare?: (server: Server) => unknown, document?: JournalDocument) =>
  open(<MovementsTab dataVersion={0} document={document} {...events} />, { prepare });

/** The link in the row says the same. */
const submitReversal = () => settle(() => fireEvent.press(screen.getAllByText('Сторнировать').at(-1) ?? screen.root));

/**
 * Builds posted receipts of 2 pieces at 5, so each adds an amount of 10 and totals are easy to
 * predict.
 */
const onlyReceipts = (count: number) => (server: Server) => {
  const receipts = Array.from({ length: count }, (_, index) => ({
    id: `movement-${index}`,
    posted: true,
    movement_type: 'receipt' as const,
    material_id: 'material-1',
    quantity: 2,
    price: 5,
    amount: 10,
    to_location_type: 'warehouse' as const,
    to_location_id: 'warehouse-1',
    movement_date: new Date().toISOString(),
  }));
  // Replaces the contents of the same array, so that other holders of it see the new rows.
  server.db.movements.splice(0, Infinity, ...receipts);
};

// The receipt number is trimmed and wins over the supplier's document; a blank one gives way to
// it. The date with a two-digit year is dropped while the full one is rewritten as 2025-03-05. A
// place splits at the colon into type and id, and empty values leave no key behind.
test.each([
  [{ receiptNumber: ' ПН-1 ', supplierDoc: '77' }, { receipt_number: 'ПН-1' }],
  [{ receiptNumber: ' ', supplierDoc: '77' }, { receipt_number: '77' }],
  [{ dateFrom: '5.3.2025', dateTo: '5.3.25' }, { start_date: '2025-03-05' }],
  [
    { place: 'object:4', type: 'sale' },
    { location_type: 'object', location_id: '4', movement_type: 'sale' },
  ],
  [{ type: '', q: '  ', material: null }, {}],
])('the filters %j go out as %j', (values, query) => expect(buildMovementQuery(values)).toEqual(query));

// One row more than the cap: four presses take the list from 200 to 1000 in steps of 200, and row
// 1001 stays out.
test('pages are read up to a thousand rows, which typing does not draw again', async () => {
  await openJournal(onlyReceipts(1001));
  for (const count of [200, 400, 600, 800]) {
    await see(`Найдено: ${count}`);
    await press('Показать ещё');
  }
  await see('Показаны последние 1000 операций — уточните период или фильтры');
  // The sum of the rows shown: 1000 × 10.
  await see('10 000,00 ₽');
  expect(screen.queryByText('Показать ещё')).toBeNull();

  // The first letter may redraw the rows, so the counter is cleared after it. Typing further must
  // then draw none, up to the empty result.
  await fill(SEARCH, 'н');
  const drawn = jest.mocked(lines.routeText);
  expect(drawn).toHaveBeenCalled();
  drawn.mockClear();
  await fill(SEARCH, 'нет такого');
  expect(drawn).not.toHaveBeenCalled();
  await see('Ничего не найдено — измените материал, место или период');
});

test('a reversal whose money did not follow is done, and says so', async () => {
  const server = await openJournal(onlyReceipts(1));
  await press('Сторнировать движение');
  // Trimmed, this reason has 2 characters, one short of the minimum, so the sheet refuses it and
  // nothing is sent.
  await fill('Причина', ' ок ');
  await submitReversal();
  await see('Укажите причину — минимум 3 символа');
  expect(server.sent('POST organizations')).toHaveLength(0);

  // The status is 200: the reversal itself succeeds, and only the warning in the body tells that
  // the money did not follow.
  server.fail(`POST ${MATERIALS}/movements`, { status: 200, body: { finance_warning: 'Расход остался' } });
  await fill('Причина', ' дубль ');
  await submitReversal();
  await see('Сторно проведено. Расход остался');
  await gone('Сторно движения');
  expect(await sentBody(server, `POST ${MATERIALS}/movements/movement-0/reverse`)).toEqual({ reason: 'дубль' });
  // One read on opening and one after the reversal.
  await waitFor(() => expect(server.sent(`GET ${MATERIALS}/movements`)).toHaveLength(2));
});

test('the money of a sale is posted again once, however often it is pressed', async () => {
  const server = await openJournal(({ db }) => {
    // Keeps a single movement that belongs to a sale with failed finances, so each text below can
    // match only one row.
    const failed = db.sales.find(({ finance_status }) => finance_status === 'failed');
    db.movements.splice(0, Infinity, ...db.movements.filter((row) => row.sale_document_id === failed?.id).slice(0, 1));
  });
  await see(/^Финансы не проведены: /);
  expect(screen.queryByText('Сторнировать')).toBeNull();
  await press(/^Открыть продажу РН-/);
  expect(events.onOpenSale).toHaveBeenCalledWith(server.db.movements[0]?.sale_document_id);

  // The promise's executor runs at once, so `answer` is already the real resolver when the button
  // is pressed. Until it is called the reply hangs, which gives time to see the button disabled.
  let answer = () => {};
  server.fail(`POST ${MATERIALS}/sales`, { wait: new Promise<void>((resolve) => (answer = resolve)) });
  await press('Повторить проводки продажи');
  expect(button('Повторить проводки продажи')).toBeDisabled();
  await settle(() => answer());
  await see('Проводки продажи выполнены');
  await gone(/^Финансы не проведены/);
});

test('a document narrows the journal, and a failed read is no empty list', async () => {
  // Only the first read fails; the retry gets a normal reply, which holds no rows for this
  // document.
  const refuse = (server: Server) => server.fail(`GET ${MATERIALS}/movements`, { status: 500 }, 1);
  await openJournal(refuse, { kind: 'receipt', id: 'receipt-0', number: 'ПН' });
  await see('Не удалось загрузить движения');
  await press('Повторить');
  // The text for an unfiltered list appears, because the document is not one of the filter values.
  await see('Движений пока нет');
  await see('Движения документа: ПН');
  await press('Сбросить фильтр по документу');
  expect(events.onClearDocument).toHaveBeenCalled();
});
