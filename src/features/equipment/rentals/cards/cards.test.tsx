/*
 * Checks the two document cards in two ways: the views straight from toView, and whole flows on
 * the screens against a test server. The first kind feeds in small records and compares rows,
 * steps and canCancel. The second presses buttons by their text, then looks at the toasts, the
 * requests sent and the server's records. Several flows change those records or make a reading
 * fail between two presses, to play a colleague's edit or a broken connection.
 */
import { screen } from '@testing-library/react-native';
import { fill, gone, open, press, pushed, see, sentBody } from '@tests/screen';
import type { RentalAct } from '@/api/equipment/rentals';
import { rowText } from '@/ui/cards/operationCardModel';
import { RENTAL_ACT } from './actCard';
import { RENTAL_CONTRACT } from './contractCard';
import type { DocumentView } from './documentKind';
import { RentalActScreen } from './RentalActScreen';
import { RentalContractScreen } from './RentalContractScreen';

const BASE = 'organizations/org-1/equipment';
/**
 * Flattens all sections into pairs of label and text. Of two rows with the same label the later
 * one wins, so a test should name labels that occur once.
 */
const rowsOf = ({ model }: DocumentView) =>
  Object.fromEntries(model.sections.flatMap(({ rows }) => rows.map((row) => [row.label, rowText(row)])));
/**
 * Starts from a draft with nothing but an id, so each case names only the fields that it is about.
 */
const actView = (act: Partial<RentalAct>) =>
  RENTAL_ACT.toView({ act: { id: 'a', status: 'draft', ...act } }, jest.fn());

// The only receivable belongs to another contract, so the debt has to read «Нет данных» and not
// borrow its 5. The missing end date gives «бессрочно» and the missing basis gives the hour.
test('a bare contract is endless, by the hour and without VAT', () => {
  const contract = { id: 'c', status: 'closed', date_from: '2025-03-05', rate_value: 1500 };
  const receivables = { rows: [{ contract_id: 'other', accrued: 5, posted: 0, debt: 5 }] };
  const view = RENTAL_CONTRACT.toView({ contract, acts: { items: [] }, receivables }, jest.fn());
  expect(rowsOf(view)).toMatchObject({
    Период: '05.03.2025 — бессрочно',
    Ставка: '1 500,00 ₽ за час',
    НДС: 'Без НДС',
    Долг: 'Нет данных',
    'Актов пока нет': 'Соберите акт из подтверждённых рапортов',
  });
  expect(view).toMatchObject({ steps: [], canCancel: false });
});

// The basis given must win over the hour that a missing one falls back to. The receivables without
// rows must not break the view either.
test('a rate per shift says so', () => {
  const contract = { id: 'c', status: 'active', rate_value: 17500, billing_basis: 'shift' };
  const view = RENTAL_CONTRACT.toView({ contract, acts: { items: [] }, receivables: {} }, jest.fn());
  expect(rowsOf(view)).toMatchObject({ Ставка: '17 500,00 ₽ за смену' });
});

const LINE = { line_date: '2025-03-05', billable_hours: 7.5, amount: 100, source: 'manual' };

// An empty act owes 0,00 ₽ but shows a dash for its VAT, because only the sum due turns missing
// values into 0. In the last case 23:30 at -14:00 is 13:30 UTC on the next day, so the row says
// 06.03 although the text starts with 05.
test.each<[Partial<RentalAct>, object]>([
  [{ amount: 100, vat_amount: 22 }, { 'К оплате': '122,00 ₽' }],
  [{}, { 'К оплате': '0,00 ₽', НДС: '—', 'Проведён в доход': 'нет', 'Строк нет': 'Нажмите «Собрать из рапортов»' }],
  [{ lines: [{ ...LINE, relocation_amount: 0 }] }, { '05.03.2025 · 7.5 ч': '100,00 ₽ · вручную' }],
  [
    { lines: [{ ...LINE, relocation_amount: 1500, source: 'import' }] },
    { '05.03.2025 · 7.5 ч': '100,00 ₽ + перебазировка 1 500,00 ₽ · import' },
  ],
  [{ finance_posted_at: '2025-03-05T23:30:00-14:00' }, { 'Проведён в доход': '06.03.2025' }],
])('an act with %j', (act, rows) => {
  expect(rowsOf(actView(act))).toMatchObject(rows);
});

// toMatchObject wants arrays of equal length, so a step too many fails a case just as a missing
// one does. The third case differs from the second only in its posting date, which takes the
// posting away but leaves cancelling.
test.each([
  ['draft', null, ['build', 'confirm'], true],
  ['confirmed', null, ['post'], true],
  ['confirmed', '2025-03-05T10:00:00', [], true],
  ['posted', '2025-03-05T10:00:00', [], false],
  ['canceled', null, [], false],
])('an act that is %s, posted at %s, offers %j', (status, finance_posted_at, keys, canCancel) => {
  expect(actView({ status, finance_posted_at })).toMatchObject({ steps: keys.map((key) => ({ key })), canCancel });
});

test('a draft that the server won’t activate is cancelled, with a reason', async () => {
  const server = await open(<RentalContractScreen />, { params: { id: 'rental-contract-5' } });
  await press('Активировать');
  await see('Машина не отмечена как доступная для сдачи в аренду');
  await press('Отменить');
  // Two letters and spaces are turned down as if no reason were given. The longer reason further
  // down is accepted and must reach the server without its outer spaces.
  await fill('Причина', 'не  ');
  await press('Отменить договор');
  await see('Укажите причину отмены');
  await fill('Причина', ' передумали ');
  await press('Отменить договор');
  await see('Отменён');
  const cancel = `POST ${BASE}/rental-contracts/rental-contract-5/cancel`;
  expect(await sentBody(server, cancel)).toEqual({ reason: 'передумали' });
  await press('PDF договора');
  await see('PDF договора доступен в веб-версии');
});

test('a contract that a colleague has cancelled is no longer offered for that', async () => {
  const server = await open(<RentalContractScreen />, { params: { id: 'rental-contract-5' } });
  await press('Отменить');
  await fill('Причина', 'передумали');
  // Changed in the server's records after the sheet has opened, so the screen still offers to
  // cancel a draft.
  Object.assign(server.db.rentalContracts.find(({ id }) => id === 'rental-contract-5') ?? {}, { status: 'canceled' });
  await press('Отменить договор');
  // The refusal has to lead to a fresh reading: the new status appears, and both the sheet and the
  // button go.
  await see('Документ уже в другом статусе');
  await see('Отменён');
  await gone('Отменить договор?');
  expect(screen.queryByRole('button', { name: 'Отменить' })).toBeNull();
});

test('an act is confirmed only with the lines that were shown', async () => {
  const draft = { id: 'rental-act-77', status: 'draft', contract_id: 'rental-contract-1' };
  const server = await open(<RentalActScreen />, {
    params: { id: draft.id },
    // Copies the first act as a draft and puts it at the front, which is why the test finds it at
    // rentalActs[0].
    prepare: ({ db }) => db.rentalActs.unshift(...db.rentalActs.slice(0, 1).map((act) => ({ ...act, ...draft }))),
  });
  await see('Итоги');
  const line = { line_date: '2026-12-20', billable_hours: 7, amount: 900000, source: 'manual' };
  Object.assign(server.db.rentalActs[0] ?? {}, { lines: [line] });
  await press('Подтвердить');
  await see(/запись изменили/);
  await see('900 000,00 ₽ · вручную');
  // The first press only brought the new line onto the screen. The second one agrees to what is
  // now shown and goes through.
  expect(server.sent('POST')).toEqual([]);
  await press('Подтвердить');
  await see('Акт подтверждён');
});

test('acts that couldn’t be read don’t pass for none', async () => {
  await open(<RentalContractScreen />, {
    params: { id: 'rental-contract-1' },
    // Only the acts fail. The contract and its debt must still be drawn, and the section must not
    // claim that there are no acts.
    prepare: ({ fail }) => fail(`GET ${BASE}/rental-acts`, { status: 500 }),
  });
  await see('Долг арендатора');
  expect(screen.queryByText('Актов пока нет')).toBeNull();
  // The row that tells of the failure is also the button that reads again, after which the acts
  // can be opened.
  await press(/^Не удалось загрузить акты/);
  await press(/^АНР-001/);
  expect(pushed()).toEqual([expect.stringMatching(/^\/equipment\/rental-acts\/rental-act-\d+$/)]);
});

test('an act is rebuilt, confirmed and posted with its VAT; a failed reading doesn’t offer that again', async () => {
  const draft = { id: 'rental-act-77', status: 'draft', contract_id: 'rental-contract-1' };
  const server = await open(<RentalActScreen />, {
    params: { id: draft.id },
    prepare: ({ db }) => db.rentalActs.unshift(...db.rentalActs.slice(0, 1).map((act) => ({ ...act, ...draft }))),
  });
  await press('Собрать из рапортов');
  await see(/^Строк собрано: [1-9]/);
  await press('Подтвердить');
  await screen.findByRole('button', { name: 'Провести в доход', disabled: false });
  // Two readings of the act surround the posting: the check before it and the reload after it. The
  // first is let through and the second fails, so the income is posted but the fresh state can't
  // be shown.
  server.fail(`GET ${BASE}/rental-acts`, { pass: true });
  server.fail(`GET ${BASE}/rental-acts`, { status: 500 });
  await press('Провести в доход');
  await see('Доход проведён в «Деньги»');
  await see('Не удалось открыть акт аренды');
  // Offering the step again from the old data would invite the user to post the same income twice.
  expect(screen.queryByText('Провести в доход')).toBeNull();
  // The operation holds the sum with VAT in hundredths: an act of 100 gives 12200, which is
  // 122,00.
  expect(server.db.operations[0]).toMatchObject({
    transaction_type: 'income',
    amount: Number(server.db.rentalActs[0]?.amount) * 122,
  });
});
