/*
 * Exercises the transfers screen from the outside: it is opened against a test server, buttons are
 * pressed by their labels, and results are read from the visible text, the request bodies and the
 * server's records. Picking a photo and recognising a receipt are mocked, so a test can choose the
 * moment at which recognition ends. Failures are queued on the server per call, which makes the
 * place of each fail line within a test significant: it decides which read or write breaks.
 */
import { fireEvent, screen, waitFor } from '@testing-library/react-native';
import { promised, settle } from '@tests/draw';
import { WORKER } from '@tests/sandbox';
import { button, fill, gone, open, press, pushed, type Server, see, sentBody } from '@tests/screen';
import { CameraView } from 'expo-camera';
import { type ExpenseReceiptRecognition, recognizeExpenseReceipt } from '@/api/recognition/expenseReceipts';
import { TransfersScreen } from './TransfersScreen';

// What the picked file holds doesn't matter, since the recognised receipt comes from the mocked
// recognizeExpenseReceipt.
jest.mock('@/core/files/pickMedia', () => ({ cameraAvailable: true, pickMedia: async () => [{ uri: 'file:///x' }] }));
jest.mock('@/api/recognition/expenseReceipts');

const MINE = 'POST users/me/financial_transactions';
const LISTS = 'GET financial_transactions_service/user';
const LEDGER = 'GET organizations/org-1/finance/operations';
const RETURN = 'Вернуть средства на счёт организации';
const CODE = 't=20260305T1430&s=1000.50&fn=99&i=15&fp=7';
const PHOTO = { seller_title: 'ИП Новиков', total: 500, goods_list: [{ name: 'Мел', sum: 500 }] };
const REPORTS = { params: { tab: 'reports' } };

/**
 * Gives an empty list instead of throwing when nothing matches, so a test can assert that a button
 * is absent.
 */
const buttons = (name: string) => screen.queryAllByRole('button', { name });
/**
 * A negative index counts from the end, so -1 reaches the last button when several share a label.
 * If there is no such button nothing is pressed, and the test fails at its next expectation
 * instead.
 */
const pressOne = (name: string, index: number) =>
  settle(() => [buttons(name).at(index)].map((one) => one && fireEvent.press(one)));

/**
 * The comment is typed with spaces around it on purpose: the body that is sent must hold it
 * trimmed.
 */
async function fillTransfer(amount: string) {
  await press(/^Сотрудник.+/);
  await press(/Макаров/);
  await fill('Сумма, ₽', amount);
  await fill('Комментарий', ' на крепёж ');
}

async function fillReport() {
  await fill('Название', 'Мел');
  await fill('Описание', 'для разметки');
}

async function scan(data: string) {
  await press('Сканировать QR-чек');
  // The code is delivered by calling the camera view's own handler, so the view has to be mounted
  // by the press before it.
  await settle(() => screen.UNSAFE_getByType(CameraView).props.onBarcodeScanned({ data }));
}

async function photograph(receipt: Promise<ExpenseReceiptRecognition>) {
  // The mocked answer is used up by one recognition and has to be set before the button starts it.
  jest.mocked(recognizeExpenseReceipt).mockReturnValueOnce(receipt);
  await press('Чек по фото');
}

test('a report waits for the receipt that is being read', async () => {
  await open(<TransfersScreen />, { params: { tab: 'reports' } });
  // Resolved by hand, so the sheet can be examined while recognition is still running.
  const reading = promised<ExpenseReceiptRecognition>();
  await press('Создать отчёт');
  await photograph(reading.promise);
  expect(button('Отправить отчёт')).toBeDisabled();
  await reading.resolve(PHOTO);
  await press('Добавить чек в отчёт');
  await see('Чек добавлен в отчёт');
  expect(button('Отправить отчёт')).toBeEnabled();
});

test('an accepted transfer moves the balance, and the rows stay when they can’t be read again', async () => {
  // The screen still opens on personal transfers: TransfersScreen follows a link only to
  // 'reports'.
  const server = await open(<TransfersScreen />, { params: { tab: 'org' } });
  await see('Мой счёт: 18 500,00 ₽');
  await press('Перевод на 1 200,00 ₽ — открыть карточку');
  expect(pushed()).toEqual(['/money/transfer-1']);
  // The queue is used in order: two reads of the lists pass and the next two fail. The acceptance
  // therefore goes through, and it is the reload after it that breaks.
  server.fail(LISTS, { pass: true }, 2);
  server.fail(LISTS, { status: 500 }, 2);
  await press('Принять перевод');
  await see('1 200,00 ₽ — Сдача с закупки крепежа');
  await press('Принять');
  // 18 500,00 plus the accepted 1 200,00. The balance is updated although the lists failed to
  // load.
  await see('Мой счёт: 19 700,00 ₽');
  await see('Не удалось загрузить переводы');
  await see('+1 200,00 ₽');
  await press('Повторить');
  await gone('Не удалось загрузить переводы');
  await see('Завершено');
  // Stored in kopecks, so 17 300,00 ₽. This is the second user's account, not the one whose
  // balance is on screen.
  expect(server.db.users[1]?.account_balance).toBe(1730000);
});

test('failed reads are no empty list, and an unknown balance leaves the decision to the server', async () => {
  const server = await open(<TransfersScreen />, {
    prepare: ({ fail }) => [LISTS, 'GET users/me'].map((call) => fail(call, { status: 500 }, 2)),
  });
  await see('Не удалось загрузить переводы');
  await see('Мой счёт: —');
  expect(screen.queryByText('Переводов пока нет')).toBeNull();
  await press('Перевод');
  await fillTransfer('20 000');
  await press('Отправить');
  // readTransfer has no such wording, so the form let 20 000 through with the balance unknown and
  // the server refused it.
  await see(/^Недостаточно средств/);
  await fill('Сумма, ₽', '1,56');
  await press('Отправить');
  await see('−1,56 ₽');
  // 1,56 is sent as 156 kopecks. Comparing the whole body also shows that no recipient_kind goes
  // along.
  expect(await sentBody(server, `${MINE}/transaction/create`)).toEqual({
    recipient_id: 'user-4',
    transaction_type: 'внесение',
    amount: 156,
    comment: 'на крепёж',
  });
});

test('the staff that the screen has read can be paid when the sheet can’t read them', async () => {
  const server = await open(<TransfersScreen />);
  await see(/^от Кравцов/);
  // Queued only after a name is on screen, so the screen's own read of the staff has succeeded and
  // a later one fails.
  server.fail('GET users/organization', { status: 500 });
  await press('Перевод');
  await fillTransfer('1');
  expect(screen.queryByText('Повторить')).toBeNull();
  await press('Отправить');
  await see('Перевод отправлен');
});

test('without the summary money is still given under report; the other account forgets the recipient', async () => {
  await open(<TransfersScreen />, {
    // Infinity keeps the summary failing for the sheet's own read as well, so the available sum
    // stays unknown throughout.
    prepare: ({ fail }) =>
      fail('GET financial_transactions_service/organization/org-1/summary', { status: 500 }, Infinity),
  });
  await press('Перевод');
  await fillTransfer('100');
  await press('Счёт организации');
  await see('Счёт организации: —');
  await see('Не удалось загрузить баланс счёта организации — обновите экран');
  await press('Перевести');
  // Amount and comment survived the switch of account. Choosing a recipient again is therefore
  // enough for the transfer to go out.
  await see('Выберите получателя');
  await press(/^Сотрудник.+/);
  await press(/Макаров/);
  await press('Перевести');
  await see('Перевод ожидает подтверждения получателя');
});

test('the owner cancels a waiting transfer and takes back an accepted one', async () => {
  const server = await open(<TransfersScreen />);
  await press('Под отчёт');
  await see(/ожидает подтверждения: /);
  await press('Отменить перевод');
  await see('Отменить перевод?');
  // The row and the question share this label; the last match is the button that confirms.
  await pressOne('Отменить перевод', -1);
  await see('Отменено');
  await gone(/ожидает подтверждения/);

  // Counted instead of written as a number, so the test depends on the change and not on how many
  // transfers the sandbox holds.
  const returnable = buttons(RETURN).length;
  await pressOne(RETURN, 0);
  await press('Вернуть');
  await see('Возврат подотчётных средств.');
  expect(buttons(RETURN)).toHaveLength(returnable - 1);

  // What is known as returned stays so while the reversals can't be read.
  server.fail(`${LEDGER}?transaction_type=reversal`, { status: 500 }, Infinity);
  await pressOne(RETURN, 0);
  await press('Вернуть');
  await see('Не удалось загрузить переводы');
  expect(buttons(RETURN)).toHaveLength(returnable - 1);
});

test('a foreman sees the money under report, but moves none of it', async () => {
  await open(<TransfersScreen />, { user: WORKER });
  await press('Перевод');
  expect(buttons('Счёт организации')).toHaveLength(0);
  await press('Отмена');
  await press('Под отчёт');
  await see('На руках');
  // flatMap also passes an index, which buttons ignores. One leftover button of the three would
  // make the list non-empty.
  expect(['Перевести под отчёт', 'Отменить перевод', RETURN].flatMap(buttons)).toHaveLength(0);
});

test('only another person’s new report is answered; a receipt opens when it has a photo', async () => {
  const server = await open(<TransfersScreen />, REPORTS);
  await press('Чек: ИП Зайцев Олег Ильич');
  await press('Закрыть фото');
  expect(button('Чек: ООО «Стройснаб»')).toBeDisabled();
  expect(buttons('Принять отчёт')).toHaveLength(1);
  server.fail('POST check_receipt/receipts/by-ids', { status: 500 });
  await press('Отклонить отчёт');
  await press('Отклонить');
  await see('Ответ отправлен');
  // A rejection without a typed reason is sent with an empty comment, not without the field.
  const answer = { report_id: 'funds-report-1', report_respond: 'reject', comment: '' };
  expect(await sentBody(server, `${MINE}/financial_report/respond`)).toEqual(answer);
  // The thumbnails stay when they can't be read again.
  await waitFor(() => expect(buttons('Принять отчёт')).toHaveLength(0));
  expect(buttons('Чек: ИП Зайцев Олег Ильич')).toHaveLength(1);
});

test('receipts are attached once, fill only a blank sum, and outlive the sheet until the report is sent', async () => {
  const server = await open(<TransfersScreen />, REPORTS);
  await press('Создать отчёт');
  await scan(CODE);
  await see('Чек распознан');
  await scan(CODE);
  await see('Данный QR-код уже есть в отчёте');
  await photograph(Promise.resolve(PHOTO));
  await press('Добавить чек в отчёт');
  await see('Чек добавлен в отчёт');
  // The scanned receipt filled the blank sum; the photographed one, with a different total, must
  // not replace it.
  expect(screen.getByLabelText('Сумма, ₽')).toHaveDisplayValue('1000.5');
  await photograph(Promise.resolve(PHOTO));
  await press('Добавить чек в отчёт');
  await see('Этот чек уже добавлен в отчёт');
  // Both the receipt's review and the report below it have this button, and the last one closes
  // just the review.
  await pressOne('Отмена', -1);

  await press('Отмена');
  await press('Создать отчёт');
  await press('Чек: ИП Новиков');
  await see('1. Мел');
  await fillReport();
  await press('Отправить отчёт');
  // Reopening starts with an empty sum although the receipts are still attached: only they are
  // kept outside the sheet.
  await see('Укажите сумму');
  await fill('Сумма, ₽', '7');
  await press('Отправить отчёт');
  await see('Отчёт отправлен');
  const receipts = server.db.fiscalReceipts.slice(-2).map(({ id }) => id);
  expect(await sentBody(server, `${MINE}/financial_report/create`)).toMatchObject({ funds_amount: 700, receipts });
  await press('Создать отчёт');
  expect(buttons('Убрать все чеки')).toHaveLength(0);
});

test('a receipt that is recognised after its report was closed stays out of the next one', async () => {
  const late = promised<ExpenseReceiptRecognition>();
  await open(<TransfersScreen />, REPORTS);
  await press('Создать отчёт');
  await photograph(late.promise);
  await see('Распознаю чек…');
  await press('Отмена');
  await press('Создать отчёт');
  // Recognition ends while a second report is open, which must neither offer the receipt nor stay
  // busy because of it.
  await late.resolve(PHOTO);
  expect(buttons('Добавить чек в отчёт')).toHaveLength(0);
  expect(button('Чек по фото')).toBeEnabled();
});

test('a balance that has grown since refuses nothing, and one that has shrunk is told', async () => {
  const server = await open(<TransfersScreen />);
  const [owner] = server.db.users;
  if (!owner) throw new Error('No owner');
  // Changed after the screen was opened, so the sheet shows 50 000,00 ₽ only if it reads the
  // balance itself.
  owner.account_balance = 5_000_000;
  await press('Перевод');
  await see('Мой счёт: 50 000,00 ₽');
  await fillTransfer('50 000,01');
  await press('Отправить');
  await see('На личном счёте доступно 50 000,00 ₽');
  owner.account_balance = 5_000_001;
  // The first press is still judged by 5 000 000 kopecks and refused, but it starts a new read.
  // The second sees 5 000 001, and an amount equal to the balance passes.
  await press('Отправить');
  await press('Отправить');
  await see('Перевод отправлен');
});

test.each([
  ['Переводы', 'Принять перевод', ({ db }: Server) => db.personalTransfers],
  ['Отчёты о тратах', 'Принять отчёт', ({ db }: Server) => db.fundsReports],
])('in «%s» only what was seen is accepted', async (tab, accept, recordsOf) => {
  const server = await open(<TransfersScreen />);
  await press(tab);
  await screen.findByRole('button', { name: accept });
  // Transfers and reports name their sum differently. Setting both fields lets one line change
  // either kind of record behind the user's back.
  for (const record of recordsOf(server)) Object.assign(record, { amount: 90_000_000, funds_amount: 90_000_000 });
  await press(accept);
  await press('Принять');
  await see(/^Пока вы смотрели/);
  expect((await see(/900 000,00 ₽/)).length).toBeGreaterThan(0);
  // The changed record has to stop the answer before anything is posted, not merely show a warning
  // afterwards.
  expect(server.sent('POST users')).toEqual([]);
});
