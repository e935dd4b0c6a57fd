/*
 * Runs the offline queue, the banner and the sheet of unsettled changes together against a test
 * server. The tests queue or send changes, make the server fail in a chosen way, and then press
 * through the sheet as a user would. They tell apart changes that may have arrived, changes that
 * hold up a later step, and changes the server has refused. The last ones check the wording for a
 * stored change without drawing anything.
 */
import { fireEvent, screen, waitFor } from '@testing-library/react-native';
import { draw } from '@tests/draw';
import { freshApp, OWNER, refusal } from '@tests/sandbox';
import { getMaterials } from '@/api/materials/materials';
import { getTaskById, patchTaskStatus, updateMiniTask } from '@/api/work/tasks';
import { enqueue, flushQueue, getQueue } from '@/core/queue/offlineQueue';
import { api } from '@/core/server/http';
import { describeWrite } from './describeWrite';
import { HeldUpStep } from './HeldUpStep';
import { OfflineBanner } from './OfflineBanner';

/**
 * Waits for an enabled button of that name. An index of -1 takes the last match, which the tests
 * use for the confirming "Удалить", as the sheet has a button of the same name.
 */
const press = async (name: string, index = 0) => {
  const button = (await screen.findAllByRole('button', { name, disabled: false })).at(index);
  if (!button) throw new Error(`No button ${name}`);
  fireEvent.press(button);
};

// Three creations are queued and two of them get a 504, which doesn't tell whether the server
// carried them out. Only the third may go again without asking.
test('the button sends what is safe, and leaves to the user what may have arrived', async () => {
  const server = await freshApp(OWNER);
  for (const title of ['Кровля', 'Фасад', 'Окна']) await enqueue('post', 'directions/', { title });
  // The count of 2 is used up by the first two creations, so the POSTs after them succeed.
  server.fail('POST directions/', { status: 504 }, 2);
  await flushQueue();
  await flushQueue({ atOnce: true });
  draw(<OfflineBanner />);
  // The banner's own first run, which finds nothing due.
  await waitFor(() => expect(screen.getByText('Ждут отправки: 3')).toBeTruthy());

  // This sends "Окна" and opens the sheet with the other two, each shown with the time it was
  // entered.
  await press('Отправить изменения сейчас');
  expect(await screen.findAllByText(/^Внесено \d\d\.\d\d\.\d{4}/)).toHaveLength(2);
  // Putting off the decision closes the sheet but keeps both changes in the queue.
  await press('Решить позже');
  expect(screen.queryByText('Кровля')).toBeNull();
  expect(screen.getByText('Ждут отправки: 2')).toBeTruthy();

  await press('Отправить изменения сейчас');
  // Settles "Кровля" by sending it once more; "Фасад" remains and is deleted below.
  await press('Отправить ещё раз');
  await waitFor(() => expect(screen.queryAllByText('Кровля').length).toBe(0));
  await press('Удалить');
  await screen.findByText('Удалить изменение?');
  await press('Удалить', -1);
  await waitFor(() => expect(screen.queryAllByText('Сервер не ответил').length).toBe(0));
  expect(getQueue()).toEqual([]);
  const sent = server.sent('POST').map(({ body }) => JSON.parse(body).title);
  // The slice skips the two POSTs that got a 504. "Фасад" isn't among the rest, so deleting it
  // sent nothing.
  expect(sent.slice(2)).toEqual(['Окна', 'Кровля']);
});

test('whoever is refused a step sees the change that it needs, and can give it up at once', async () => {
  const server = await freshApp(OWNER);
  draw(<HeldUpStep />);
  // The dropped PATCH leaves the checklist item's change unsent, and the 500s set next keep it
  // from getting through when it is tried again.
  server.fail('PATCH', { drop: true });
  await refusal(updateMiniTask('mini-task-6', { organization_id: 'org-1', title: 'Привезти секции', text: '' }));
  server.fail('PATCH mini_tasks', { status: 500 }, 9);
  await getTaskById('task-3');
  // Cancelling the task is refused because that earlier change is still waiting, and the refusal
  // brings up the sheet without a press.
  expect(await refusal(patchTaskStatus('task-3', 'cancel'))).toMatch(/^Прежние изменения/);
  await screen.findByText('Пункт чек-листа: изменение');
  await press('Удалить');
  await screen.findByText('Удалить изменение?');
  await press('Удалить', -1);
  await waitFor(() => expect(screen.queryAllByText('Не удаётся отправить').length).toBe(0));
  // Checks only that the earlier change is no longer the reason; the step may still be refused for
  // another.
  expect(await refusal(patchTaskStatus('task-3', 'cancel'))).not.toMatch(/^Прежние изменения/);
});

test('the sheet goes when what it asks about has got through by itself', async () => {
  const server = await freshApp(OWNER);
  draw(<HeldUpStep />);
  await enqueue('patch', 'directions/direction-1', { title: 'Кровля' });
  // A single failure: it stops the change when the confirmation first needs it, and the flush
  // below then succeeds and closes the sheet with no press from the user.
  server.fail('PATCH', { status: 500 }, 1);
  expect(await refusal(api.post('directions/direction-1/confirm', {}))).toMatch(/^Прежние изменения/);
  await screen.findByText('Не удаётся отправить');
  await flushQueue({ atOnce: true });
  await waitFor(() => expect(screen.queryAllByText('Решить позже').length).toBe(0));
});

test('a refused change stays with its names and the reason, holds up nothing, and goes when removed', async () => {
  const server = await freshApp(OWNER);
  const [material] = await getMaterials('org-1');
  const sale = { sale_date: '2026-07-03T10:00:00', lines: [{ material_id: material?.id, quantity: 4, price: 250 }] };
  await enqueue('post', 'organizations/org-1/materials/sale-documents/', sale);
  server.fail('POST', { status: 409, body: { detail: 'Не хватает остатка' } });
  await flushQueue();
  // All zeros: the refused change has left the queue, so a forced run neither sends it nor counts
  // it as waiting. The single POST below confirms that it wasn't tried twice.
  expect(await flushQueue({ atOnce: true })).toEqual({ sent: 0, dropped: 0, left: 0 });
  expect(server.sent('POST')).toHaveLength(1);

  draw(<OfflineBanner />);
  await press('Показать отклонённые изменения');
  // The sum is worked out from the line, 4 × 250 = 1 000,00 ₽, and the material appears by its
  // title although the change holds just its id.
  await screen.findByText(`${material?.title} × 4 · 1 000,00 ₽ · 03.07.2026`);
  await screen.findByText('Причина: Не хватает остатка');
  // A refused change can be removed but not sent again from here.
  expect(screen.queryByText('Отправить ещё раз')).toBeNull();
  await press('Удалить');
  await screen.findByText('Удалить изменение?');
  await press('Удалить', -1);
  await waitFor(() => expect(screen.queryAllByText(/Отклонено сервером|Сервер отклонил/).length).toBe(0));
});

// Units differ by kind: an expense of 25_050 and a plan_amount of 15_050 are in hundredths, giving
// 250,50 ₽ and 150,50 ₽, while a machine's price of 900 is shown as 900,00 ₽. The timesheet case
// also shows that a query string in the address does no harm, and the expense that a null comment
// adds nothing.
test.each([
  [
    'Расход',
    'organizations/o/finance/expenses',
    { amount: 25_050, category: 'Такси', comment: null },
    'Такси · 250,50 ₽',
  ],
  [
    'Движение материала',
    'organizations/o/materials/movements',
    { movement_type: 'write_off', quantity: 2.5 },
    'Списание · количество 2.5',
  ],
  ['Отметка в табеле', 'timesheet_service/work_days/?x=1', { day: 3, month: 7, year: 2026 }, '03.07.2026'],
  [
    'Показание счётчика',
    'organizations/o/equipment/meter-readings',
    { meter_type: 'hours', value: 12.5 },
    'Моточасы: 12.5',
  ],
  [
    'Движение техники',
    'organizations/o/equipment/movements',
    { movement_type: 'sale', price: 900, amount: 900 },
    'Продажа · 900,00 ₽',
  ],
  [
    'Обслуживание техники',
    'organizations/o/equipment/maintenance-orders',
    { plan_amount: 15_050, planned_date: '2026-07-03' },
    '150,50 ₽ · 03.07.2026',
  ],
])('a waiting %s is told with what was typed', (kind, url, data, details) =>
  expect(describeWrite({ method: 'post', kind, url, data })).toEqual({ kind, details }),
);

// With no kind stored the general word "Изменение" is used, while the details are still worked out
// from the address and the data.
test('a change that an earlier version of the app has stored is told too', () => {
  const [url, data] = ['organizations/o/finance/expenses', { amount: 25_050, category: 'Такси' }];
  expect(describeWrite({ method: 'post', url, data })).toEqual({ kind: 'Изменение', details: 'Такси · 250,50 ₽' });
});
