/*
 * Drives the two organization settings sheets against a sandbox server and checks what is shown,
 * what is sent and what is kept after a failure. openRecords starts a fresh app as the owner,
 * makes the named reads fail and waits until the record sheet shows its fields or a retry; the
 * requisites tests draw their sheet themselves. Failures are set up on the server before the press
 * they affect.
 */
import { fireEvent, screen } from '@testing-library/react-native';
import { draw } from '@tests/draw';
import { freshApp, OWNER } from '@tests/sandbox';
import { flushQueue, getQueue } from '@/core/queue/offlineQueue';
import { RecordControlSheet } from './RecordControlSheet';
import { SellerRequisitesSheet } from './SellerRequisitesSheet';

const MARKS = 'Свои отметки табеля, дней назад';

const button = (name: string) => screen.getByRole('button', { name });
const press = (name: string) => fireEvent.press(button(name));
const type = (label: string, text: string) => fireEvent.changeText(screen.getByLabelText(label), text);

async function openRecords(...faults: string[]) {
  const server = await freshApp(OWNER);
  for (const read of faults) server.fail(`GET organizations/org-1/${read}`, { status: 500 });
  const onClose = jest.fn();
  draw(<RecordControlSheet onClose={onClose} />);
  // With a failed read the retry button is what shows up; two may appear when both halves fail,
  // hence findAll.
  await screen.findAllByText(faults.length ? 'Повторить' : MARKS);
  return { server, onClose, bodies: (call: string) => server.sent(call).map(({ body }) => JSON.parse(body)) };
}

test('windows that can’t be set are named and not sent', async () => {
  const { server, onClose, bodies } = await openRecords();
  type(MARKS, '31');
  press('Сохранить');
  expect(screen.getByText('Дней на правку табеля — целое число от 0 до 30')).toBeTruthy();
  expect(server.calls.every(({ method }) => method === 'GET')).toBe(true);
  // An emptied field counts as 0 days, so this save passes the check; 30 for the other window is
  // the value that was loaded and not touched.
  type(MARKS, '');
  press('Сохранить');
  await screen.findByText('Настройки сохранены');
  expect(onClose).toHaveBeenCalledTimes(1);
  expect(bodies('PATCH')).toEqual([{ timesheet_edit_window_days: 0, movement_reverse_window_days: 30 }]);
});

test('the spending rules go back with all that was read beside them', async () => {
  const { server, bodies } = await openRecords();
  // Everything else that was read must come back unchanged in the PUT, so the rest is set aside
  // for the comparison.
  const { require_allocation, ...before } = server.db.financeSettings;
  fireEvent.press(screen.getByRole('checkbox', { name: 'Требовать выделение средств' }));
  press('Расход на себя (возмещение сотруднику): Разрешать всем — согласует другой');
  press('Запрещать всем');
  press('Сохранить');
  await screen.findByText('Настройки сохранены');
  expect(bodies('PUT')).toEqual([
    { ...before, require_allocation: !require_allocation, self_expense_policy: 'blocked' },
  ]);
});

test('what could not be read is neither shown nor saved', async () => {
  await openRecords('record-control', 'finance-settings');
  expect(button('Сохранить')).toBeDisabled();
  expect(screen.queryByLabelText(MARKS)).toBeNull();
  // Either retry button reloads both halves, so one press must bring back the fields of each.
  fireEvent.press(screen.getAllByText('Повторить')[0] ?? screen.root);
  await screen.findByLabelText(MARKS);
  expect(screen.getByText('Требовать выделение средств')).toBeTruthy();
  screen.unmount();

  const { server, bodies } = await openRecords('finance-settings');
  expect(screen.getByText('Настройка недоступна: не удалось загрузить finance-settings.')).toBeTruthy();
  type(MARKS, '3');
  press('Сохранить');
  await screen.findByText('Настройки сохранены');
  expect(bodies('PATCH')).toEqual([{ timesheet_edit_window_days: 3, movement_reverse_window_days: 30 }]);
  // The spending rules were not read, so sending them would overwrite settings the user hasn't
  // seen.
  expect(server.sent('PUT')).toEqual([]);
});

test('spending rules that the server leaves out are saved as they are shown', async () => {
  const server = await freshApp(OWNER);
  // This answer succeeds but holds neither rule, so the sheet must fall back to false and
  // 'approval' and still return confirmation_mode.
  server.fail('GET organizations/org-1/finance-settings', { status: 200, body: { confirmation_mode: 'all' } }, 2);
  draw(<RecordControlSheet onClose={jest.fn()} />);
  expect(await screen.findByRole('checkbox', { name: 'Требовать выделение средств' })).not.toBeChecked();
  press('Сохранить');
  await screen.findByText('Настройки сохранены');
  expect(server.sent('PUT').map(({ body }) => JSON.parse(body))).toEqual([
    { confirmation_mode: 'all', require_allocation: false, self_expense_policy: 'approval' },
  ]);
});

test('without a connection both halves wait, and the sheet starts from them; a refusal leaves it open', async () => {
  const { server, onClose } = await openRecords();
  press('Расход на себя (возмещение сотруднику): Разрешать всем — согласует другой');
  press('Запрещать всем');
  // A refusal is no offline error: it stops the save, its detail is shown and the sheet stays open
  // with the choice kept for the next try.
  server.fail('PUT', { status: 422, body: { detail: 'Не сейчас' } });
  press('Сохранить');
  await screen.findByText('Не сейчас');
  expect(onClose).not.toHaveBeenCalled();
  type(MARKS, '7');
  // 'P' matches PATCH and PUT alike, so both changes of the next save are dropped and queued.
  server.fail('P', { drop: true }, 2);
  press('Сохранить');
  await screen.findByText(/^Нет сети/);
  expect(getQueue().map(({ method }) => method)).toEqual(['patch', 'put']);
  expect(onClose).toHaveBeenCalledTimes(1);
  screen.unmount();
  draw(<RecordControlSheet onClose={onClose} />);
  // The server has received neither of the two queued changes yet, but the reopened sheet must
  // already show 7 and the blocked policy.
  expect((await screen.findByLabelText(MARKS)).props.value).toBe('7');
  expect(button('Расход на себя (возмещение сотруднику): Запрещать всем')).toBeTruthy();
});

test('requisites are saved only over those that were read, blank ones as none', async () => {
  const server = await freshApp(OWNER);
  Object.assign(server.db.organization, { signatory_position: undefined });
  server.fail('GET organizations/org-1', { drop: true });
  const onClose = jest.fn();
  draw(<SellerRequisitesSheet onClose={onClose} />);
  await screen.findByText('Не удалось загрузить реквизиты');
  expect(button('Сохранить')).toBeDisabled();
  press('Повторить');
  await screen.findByLabelText('КПП');
  type('КПП', ' 402701999 ');
  type('Банк', '   ');
  server.fail('PUT', { status: 500 });
  press('Сохранить');
  await screen.findByText('Не удалось сохранить реквизиты');
  // A failed save leaves the text as typed; the spaces are cut from what is sent, not from the
  // field.
  expect(screen.getByLabelText('КПП').props.value).toBe(' 402701999 ');
  // Taken out before the save, so that `others` holds the requisites that must come through
  // unchanged.
  const { kpp, bank_name, signatory_position, ...others } = server.db.organization;
  press('Сохранить');
  await screen.findByText('Реквизиты сохранены');
  expect(onClose).toHaveBeenCalledTimes(1);
  expect(server.db.organization).toEqual({ ...others, kpp: '402701999', bank_name: null, signatory_position: null });
});

test('requisites saved without a connection are not undone by the next save', async () => {
  const server = await freshApp(OWNER);
  server.fail('PUT', { drop: true });
  for (const [label, text] of [
    ['Расчётный счёт', '40702810900000000001'],
    ['Банк', 'Северный банк'],
  ] as const) {
    draw(<SellerRequisitesSheet onClose={jest.fn()} />);
    await screen.findByLabelText(label);
    type(label, text);
    press('Сохранить');
    await screen.findByText(/^(Нет сети|Изменение сохранено)/);
    screen.unmount();
  }
  // Both saves were queued, each with the whole form. The second would wipe the account number set
  // by the first if its sheet had started from the server's old values.
  expect(await flushQueue()).toMatchObject({ sent: 2, left: 0 });
  expect(server.db.organization).toMatchObject({
    bank_account: '40702810900000000001',
    bank_name: 'Северный банк',
  });
});
