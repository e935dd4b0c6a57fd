/*
 * Drives the money screen as a user does, from opening the expense sheet to the request bodies the
 * test server records. start opens the screen and the sheet and picks an article and an object, so
 * the tests built on it add the amount or a receipt themselves. Receipts come in through scan,
 * which calls the camera view's handler, or photograph, which hands a promise to the mocked
 * recognition. Steps are awaited in order, because each acts on what the one before left on the
 * screen.
 */
import AsyncStorage from '@react-native-async-storage/async-storage';
import { fireEvent, screen, waitFor } from '@testing-library/react-native';
import { promised, settle } from '@tests/draw';
import { camera } from '@tests/phone';
import { button, cover, fill, gone, open, press, pushed, see, sentBody, uncover } from '@tests/screen';
import { CameraView } from 'expo-camera';
import { Linking } from 'react-native';
import { type ExpenseReceiptRecognition, recognizeExpenseReceipt } from '@/api/recognition/expenseReceipts';
import { MoneyScreen } from '@/features/money/hub/MoneyScreen';

jest.mock('@/core/files/pickMedia', () => ({ cameraAvailable: true, pickMedia: async () => [{ uri: 'file:///x' }] }));
// Automocked, so recognition returns undefined unless photograph has queued a promise for that
// call.
jest.mock('@/api/recognition/expenseReceipts');

const EXPENSE = 'POST organizations/org-1/finance/expenses';
const IMPORT = 'POST organizations/org-1/materials/import/confirm';
/**
 * A scanned code is looked up at this path; a receipt read from a photo is saved at the same path
 * with manual after it.
 */
const LOOKUP = 'POST check_receipt/receipts/';
/**
 * The parts come back in the scan test: s is the total shown as 1 000,00 ₽, and i and fn become
 * the supplier document number ФД 15 ФН 99.
 */
const CODE = 't=20260305T1430&s=1000.00&fn=99&i=15&fp=7';
/**
 * Money is in kopecks: 500 fills the amount with 5 roubles and is sent as 500 again. There is no
 * seller_inn, which leads to the request to type it by hand.
 */
const PHOTO = { seller_title: 'ИП Новиков', total: 500, goods_list: [{ name: 'Мел', price: 500, quantity: 1 }] };

/**
 * The field name becomes a pattern for the start of a label. With a final dot, as in the
 * self-expense test, it needs one more character after the word and so passes over the button
 * labelled with the word alone.
 */
async function choose(field: string, option: string | RegExp) {
  await press(new RegExp(`^${field}`));
  await press(option);
}

async function chooseArticleAndObject() {
  await choose('Статья', 'ГСМ');
  await choose('Объект', /Сосновый берег/);
}

/** Rows of the feed carry the same word. */
const openSheet = () =>
  settle(() =>
    screen
      .getAllByRole('button', { name: 'Расход' })
      .slice(0, 1)
      .map((first) => fireEvent.press(first)),
  );

async function start(opening?: Parameters<typeof open>[1]) {
  const server = await open(<MoneyScreen />, opening);
  await openSheet();
  await chooseArticleAndObject();
  return server;
}

async function scan(data: string) {
  await press('Скан QR');
  // The handler is read once and called twice in the same pass, as two frames would before a new
  // render.
  const { onBarcodeScanned } = screen.UNSAFE_getByType(CameraView).props;
  // A camera reports a code with every frame.
  await settle(() => [1, 2].map(() => onBarcodeScanned({ data })));
}

async function photograph(receipt: Promise<ExpenseReceiptRecognition>) {
  jest.mocked(recognizeExpenseReceipt).mockReturnValueOnce(receipt);
  await press('Чек по фото');
}

test('a refused expense keeps its fields, also while its link covers the screen', async () => {
  // The refusal answers the first request; the second press below gets through with the same
  // fields, 1250,5 becoming 125050 kopecks.
  const server = await start({ prepare: ({ fail }) => fail(EXPENSE, { status: 400, body: { detail: 'Нет лимита' } }) });
  await fill('Сумма, ₽', '1250,5');
  await press('Отправить');
  await see('Нет лимита');
  await press('Открыть отчёты о тратах');
  expect(pushed()).toEqual(['/transfers?tab=reports']);
  await cover();
  await gone('Чек по фото');
  await uncover();
  await press('Отправить');
  await see('Расход отправлен');
  expect(await sentBody(server, EXPENSE)).toMatchObject({ amount: 125050, category: 'ГСМ', receipt_id: null });
});

test('the settings stop an expense to oneself', async () => {
  const server = await start({
    prepare: ({ db }) => Object.assign(db.financeSettings, { self_expense_policy: 'blocked' }),
  });
  await fill('Сумма, ₽', '5');
  await press('Сотрудник');
  await choose('Сотрудник.', /^Воронцов/);
  // The note under the payee has a dash and a small letter, the refusal after sending starts a new
  // sentence, so the two patterns tell them apart.
  await see(/— выберите другого получателя\.$/);
  await press('Отправить');
  await see(/Выберите другого получателя\.$/);
  expect(server.sent(EXPENSE)).toEqual([]);
});

test('a receipt from the address is linked to a plain expense', async () => {
  const server = await open(<MoneyScreen />, { params: { receipt: 'fiscal-2' } });
  await see(/^Чек привязан/);
  await chooseArticleAndObject();
  await press('Отправить');
  const linked = { amount: 240000, comment: 'Чек: ИП Зайцев Олег Ильич', receipt_id: 'fiscal-2' };
  expect(await sentBody(server, EXPENSE)).toMatchObject(linked);
});

test('a receipt that is not there says so', async () => {
  await open(<MoneyScreen />, { params: { receipt: 'fiscal-999999' } });
  await see('Чек не загрузился — внесите расход вручную');
});

test('scanned goods are corrected and posted onto an object', async () => {
  const server = await start();
  await scan('https://example.org');
  await see('Это не чек ФНС: QR не содержит фискальных данных');
  await scan(CODE);
  await see('Выбрано 3 из 3 · 1 000,00 ₽');
  // One lookup covers both scans: the foreign code is refused without a request, and the repeated
  // frame of the good one is ignored.
  expect(server.sent(LOOKUP)).toHaveLength(1);

  await press('Оприходовать: Доставка', 'checkbox');
  await see('Сумма выбранных не совпадает с итогом чека 1 000,00 ₽');
  await fill('Инв. №', 'Д-1');
  // The first line keeps its own quantity, 4 in the body below. 2,5 on the tool line gives two
  // pieces, hence two inventory numbers, the second still empty.
  for (const field of screen.getAllByLabelText('кол-во').slice(1)) fireEvent.changeText(field, '2,5');
  await see('будет заведено: 2');
  await choose('Куда приходовать', 'Объект: Корпус 2');
  await see(/^Склад регистрации инструментов/);
  await press('Оприходовать и провести');
  await press('Позже');
  await see(/^Создан документ .*: материалов: 1, инструментов: 1\./);
  await gone('Чек по фото');

  const body = await sentBody(server, IMPORT);
  expect(body).toMatchObject({
    to_location_type: 'object',
    supplier_doc_number: 'ФД 15 ФН 99',
    counterparty_id: expect.any(String),
    items: [{ quantity: 4 }, { inventory_numbers: ['Д-1', ''], assign_object_id: body.to_location_id }],
  });
  expect(await AsyncStorage.getItem('crm_receipt_place_v1')).toBe(`"object:${body.to_location_id}"`);
});

test('a photo’s receipt is saved once, its seller created, and a kept place that is gone is not sent', async () => {
  const server = await start({
    prepare: ({ fail }) => {
      // The first posting fails after the receipt was saved; the second has to reuse that id,
      // which the single manual request below proves.
      fail(IMPORT, { status: 500 });
      return AsyncStorage.setItem('crm_receipt_place_v1', '"warehouse:gone"');
    },
  });
  await photograph(Promise.resolve(PHOTO));
  await see(/^ИНН в чеке не распознан/);
  await press('Создать контрагента «ИП Новиков»');
  await press('Создать');
  await see(/^Контрагент создан и выбран/);
  await press('Оприходовать и провести');
  await see('Не удалось провести приход');
  await press('Оприходовать и провести');
  await press('Подтвердить');
  await see(/^Расход проведён · /);

  expect(server.sent(`${LOOKUP}manual`)).toHaveLength(1);
  expect(await sentBody(server, IMPORT)).toMatchObject({
    to_location_id: server.db.warehouses[0]?.id,
    source_receipt_id: server.db.fiscalReceipts.at(-1)?.id,
    counterparty_id: server.db.counterparties.find(({ title }) => title === 'ИП Новиков')?.id,
  });
});

test('with no line selected the expense is a plain one, sent even when its receipt is not saved', async () => {
  const server = await start({ prepare: ({ fail }) => fail(`${LOOKUP}manual`, { status: 500 }) });
  await photograph(Promise.resolve(PHOTO));
  // All lines start selected, so this press clears them, and the submit button turns from posting
  // goods into plain sending.
  await press('Выбрать все позиции');
  await press('Отправить');
  await see('Чек не сохранился в истории');
  expect(await sentBody(server, EXPENSE)).toMatchObject({ amount: 500, receipt_id: null });
});

test.each([
  ['closed', () => press('Отмена').then(() => openSheet())],
  ['given another receipt', () => scan(CODE).then(() => see('Чек распознан'))],
])('a recognition that ends after the sheet was %s is dropped', async (_, meanwhile) => {
  await start();
  await fill('Сумма, ₽', '7');
  // Resolved by hand, so the answer comes after the sheet was closed or took another receipt.
  const late = promised<ExpenseReceiptRecognition>();
  await photograph(late.promise);
  expect(button('Распознаю чек…')).toBeDisabled();
  expect(button('Отправить')).toBeDisabled();
  await meanwhile();
  await late.resolve(PHOTO);
  expect(screen.queryByText(/проверьте позиции/)).toBeNull();
  expect(button('Чек по фото')).toBeEnabled();
});

test('a receipt that changes the payee under an open list leaves the sheet in sight', async () => {
  await start();
  const late = promised<ExpenseReceiptRecognition>();
  await photograph(late.promise);
  await press(/^Внештатное лицо: /);
  // The open list hides the sheet. A payee set from the receipt must also undo that, or the form
  // would stay out of sight.
  expect(screen.getByText('Скан QR')).not.toBeVisible();
  await late.resolve({ seller_inn: '4027111222' });
  await see(/^Контрагент найден по ИНН/);
  await waitFor(() => expect(screen.getByText('Скан QR')).toBeVisible());
});

test.each([true, false])(
  'without the permission the scanner asks, and opens the settings when no prompt can come (%s)',
  async (canAskAgain) => {
    await start();
    const openSettings = jest.spyOn(Linking, 'openSettings').mockResolvedValue();
    const refused = { granted: false, canAskAgain, status: 'denied' };
    const [request, get] = [jest.fn(async () => refused), jest.fn(async () => refused)];
    camera.useCameraPermissions.mockReturnValueOnce([refused, request, get]);
    await press('Скан QR');
    expect(screen.UNSAFE_queryByType(CameraView)).toBeNull();
    await press('Разрешить доступ');
    // The permission is requested once in both cases; the settings open only when canAskAgain is
    // false.
    expect([request.mock.calls.length, openSettings.mock.calls.length]).toEqual([1, canAskAgain ? 0 : 1]);
    openSettings.mockRestore();
  },
);
