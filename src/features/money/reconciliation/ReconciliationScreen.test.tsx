/*
 * Runs the reconciliation screen against a fake server whose answers each test sets for itself.
 * One test checks which items of a report reach the screen, the other what a later failed request
 * does to a report that is already shown.
 */
import { screen } from '@testing-library/react-native';
import { open, press, see } from '@tests/screen';
import { ReconciliationScreen } from './ReconciliationScreen';

const CHECK = 'GET organizations/org-1/finance/reconciliation';
const IN_ORDER = 'Проблемных проводок нет — документы и ledger сходятся.';
const OK = { kind: 'hire_act', document_id: 'a', number: 'АНТ-1', verdict: 'ok' };

const report = (items: object[]) => ({
  status: 200,
  body: { checked: 9, problems: 5, date_from: '2026-03-01', date_to: '2026-03-31', waiting_days_limit: 7, items },
});

test('only the problems are listed, under the server’s counts', async () => {
  // The counts in the report (9 and 5) disagree with these three items, so the heading can only
  // pass if it prints the server's figures. The refill has an age of 0, which must still be shown,
  // and the lease and its verdict appear under their raw codes.
  const items = [
    OK,
    { kind: 'fuel_refill', document_id: 'b', number: '17', verdict: 'failed', age_days: 0, amount: 1500.5 },
    { kind: 'lease', document_id: 'c', verdict: 'frozen' },
  ];
  await open(<ReconciliationScreen />, { prepare: (server) => server.fail(CHECK, report(items)) });
  await see('Проверено документов: 9 · проблем: 5');
  for (const text of ['Заправка ГСМ · 17', 'Ошибка проводки · 0 дн. · 1 500,50 ₽', 'lease', 'frozen']) await see(text);
  expect(screen.queryByText(/АНТ-1|Проблемных проводок нет/)).toBeNull();
});

test('a failed check takes the earlier all-clear away', async () => {
  const server = await open(<ReconciliationScreen />, { prepare: ({ fail }) => fail(CHECK, report([OK])) });
  await see(IN_ORDER);
  server.fail(CHECK, { drop: true });
  await press('Обновить');
  await see('Не удалось выполнить сверку');
  expect(screen.queryByText(IN_ORDER)).toBeNull();
  // The next request gets an answer again: the error must not stick, and the new report is drawn
  // in its place.
  await press('Обновить');
  await see(/Проводка не найдена/);
});
