/*
 * Runs the operation card and its rules at two levels. The tables feed small, partly filled
 * operations to the pure functions and compare labels, links, rows and permitted actions. The
 * later tests open the whole screen against a sandbox server, where a request is named by its
 * method and path, both to make it fail and to read back the body it sent. Steps on the screen are
 * awaited in order, since each works on what the one before has drawn.
 */
import { screen } from '@testing-library/react-native';
import { refusal, WORKER } from '@tests/sandbox';
import { button, fill, gone, open, press, see, sentBody } from '@tests/screen';
import { createExpense, respondExpense } from '@/api/money/finance';
import type { FinanceOperation, OperationDocument } from '@/api/money/financeRecords';
import { OPERATION_KIND_FALLBACK } from '@/api/money/operationKinds';
import { rowText, shownRows } from '@/ui/cards/operationCardModel';
import { MoneyOperationScreen } from './MoneyOperationScreen';
import { cardActions, feedActions, isReversible } from './operationActions';
import { buildOperationCardModel, documentHref, documentLabel } from './operationCard';

// The number is added only where the title lacks it: "РН" gains "№ 7", while "ПН-7" already holds
// the 7. The movement's link takes `movement_id` before `id`, and the slash in "../b" must come
// out as %2F, or the id would change the path. The last case has no counterparty, so it gets no
// link.
test.each<[OperationDocument, string, string | undefined]>([
  [{ kind: 'material_receipt', id: 'r', title: 'ПН-7', number: '7' }, 'ПН-7', '/materials?tab=receipts&receipt=r'],
  [{ kind: 'material_sale_doc', id: 's', title: 'РН', number: '7' }, 'РН № 7', '/materials?tab=sales&sale=s'],
  [{ kind: 'material_movement', id: 'a', movement_id: '../b', number: '7' }, '7', '/materials/movements/..%2Fb'],
  [{ kind: 'counterparty_service', counterparty_id: 'c' }, 'Документ', '/counterparty/c'],
  [{ kind: 'supplier_invoice', id: 'i' }, 'Документ', undefined],
])('the document %j is "%s" at %s', (document, label, href) =>
  expect([documentLabel(document), documentHref(document)]).toEqual([label, href]),
);

// Rows left undefined drop out, and null ones print a dash. That is why an empty operation still
// shows its recipient, while the worker appears only once the server sends null for it. The amount
// of 150 is in kopecks and reads 1,50 ₽.
test.each<[string, Partial<FinanceOperation>, string[]]>([
  ['who', {}, ['Получатель: —']],
  ['who', { resolved: { counterparty_worker_name: null } }, ['Работник: —', 'Получатель: —']],
  [
    'who',
    { recipient_id: 'u', created_by: 'u', self_approved: true, resolved: { recipient_name: 'Иван' } },
    ['Получатель: Иван · на себя', 'Согласование: проведено владельцем без второго согласующего'],
  ],
  [
    'document',
    { resolved: { note: 'Вручную', original_operation: { id: 'o', amount: 150 } } },
    ['Документ-основание: Нет документа', 'Сторно к операции: Операция · 1,50 ₽'],
  ],
  ['history', { status_history: [{ status: 'waiting' }], resolved: { status_history: [] } }, ['Ожидает: —']],
])('the section "%s" of %j', (key, fields, expected) => {
  // The spread comes after `_id`, so a case need name only the fields it is about.
  const { sections } = buildOperationCardModel({ _id: 'x', ...fields }, OPERATION_KIND_FALLBACK);
  const rows = sections.filter((section) => section.key === key).flatMap(shownRows);
  expect(rows.map((row) => `${row.label}: ${rowText(row)}`)).toEqual(expected);
});

// The recipient '7' is a string and the user 7 a number, so the second case holds only if ids are
// compared regardless of type. The last case is accepted, so its false can come only from the kind
// worked out of its type and source.
test.each<[Partial<FinanceOperation>, answers: number, reversible: boolean]>([
  [{ transaction_type: 'expense', transaction_status: 'waiting', recipient_id: '8' }, 2, false],
  [{ transaction_type: 'expense', transaction_status: 'waiting', recipient_id: '7' }, 0, false],
  [{ operation_kind: 'transfer_to_report', transaction_status: 'waiting' }, 0, false],
  [{ transaction_type: 'income', transaction_status: 'accepted' }, 0, true],
  [{ transaction_type: 'reversal', transaction_status: 'accepted' }, 0, false],
  [
    { transaction_type: 'внесение', transaction_source: 'user_to_organization', transaction_status: 'accepted' },
    0,
    false,
  ],
])('the feed offers on %j', (fields, answers, reversible) => {
  const operation = { _id: 'x', ...fields };
  expect([feedActions(operation, 7).length, isReversible(operation)]).toEqual([answers, reversible]);
});

// 'constructor' is inherited by every plain object, so a lookup with `in` would let it through;
// only own keys count.
test('the card drops actions that it doesn’t know', () =>
  expect(cardActions(['constructor', 'reject_expense', 'print'])).toEqual(['reject_expense']));

test('a refused rejection keeps its reason; the next try goes through', async () => {
  const respond = 'POST organizations/org-1/finance/expenses/operation-own/respond';
  const server = await open(<MoneyOperationScreen />, { params: { id: 'operation-own' }, user: WORKER });
  // Meant for the first confirmation alone: the second one below has to succeed.
  server.fail(respond, { status: 403, body: { detail: 'Нет права согласования' } });
  await press('Отклонить');
  // Spaces alone are no reason, so the sheet can't be confirmed yet.
  await fill('Комментарий', '   ');
  expect(button('Подтвердить')).toBeDisabled();
  await fill('Комментарий', ' Нет чека ');
  await press('Подтвердить');
  await see('Нет права согласования');

  // Nothing is typed again here: this passes only if the sheet stayed open with its comment after
  // the refusal.
  await press('Подтвердить');
  await see('Отклонено');
  await gone('Причина отклонения');
  // The spaces around the typed reason are cut off before it is sent.
  expect(await sentBody(server, respond)).toEqual({ response: 'reject', comment: 'Нет чека' });
});

test('a card that can’t be read is tried again, and shows its receipt', async () => {
  await open(<MoneyOperationScreen />, {
    params: { id: 'operation-receipt' },
    // The path stops before the id, and the failure is set up ahead of the first reading, so that
    // the screen opens on its error.
    prepare: (server) => server.fail('GET organizations/org-1/finance/operations/', { status: 500 }),
  });
  await see('Не удалось открыть операцию');
  await press('Повторить загрузку');
  await press('Открыть фото чека');
  await see('Фото чека');
});

test('an expense to oneself follows the organization’s policy, and its recipient can’t accept it', async () => {
  const { db } = await open(<MoneyOperationScreen />, { params: { id: 'operation-own' } });
  await see('Ожидает');
  // Checked after the status has appeared; before that the button would be missing simply because
  // nothing was loaded.
  expect(screen.queryByRole('button', { name: 'Принять расход' })).toBeNull();
  // Calls the API past the screen, to show that the server refuses it too and not just the hidden
  // button.
  expect(await refusal(respondExpense('o', 'operation-own', 'accept'))).toBe('Свою заявку согласовать нельзя');

  const send = (policy: string) => {
    // The policy is shared by the whole sandbox, so the calls below must be awaited one by one.
    db.financeSettings.self_expense_policy = policy;
    const nobody = { counterparty_worker_id: null, counterparty_id: null, comment: null, receipt_id: null };
    const body = { ...nobody, amount: 1, category: 'ГСМ', work_object_id: 'object-2', recipient_id: 'user-1' };
    return createExpense('o', { ...body, payment_method: 'cash' });
  };
  expect(await send('approval')).toMatchObject({ transaction_status: 'waiting', approver_is_author: true });
  expect(await send('owner_auto')).toMatchObject({ transaction_status: 'accepted', self_approved: true });
  expect(await refusal(send('blocked'))).toMatch('запрещён');
});
