/*
 * Plays whole user journeys through the orders list and the order card against a test server:
 * creating an order, changing its team and sub-works, closing it and answering for its execution.
 * Each test opens a screen, acts by the visible labels, and then checks both the texts shown and
 * the requests sent. Several make the server fail, hold a request or change its data midway,
 * because those moments are what the screens have rules for.
 */
import { fireEvent, screen } from '@testing-library/react-native';
import { settle } from '@tests/draw';
import { button, fill, gone, open, press, pushed, type Server, see, sentBody } from '@tests/screen';
import { getPendingCount } from '@/core/queue/offlineQueue';
import { WorkOrderCardScreen } from './WorkOrderCardScreen';
import { WorkOrdersScreen } from './WorkOrdersScreen';

const TITLE = 'Монолит 4-го этажа';

/**
 * Leaves the list searched and one order unfolded. Waiting for the sub-works matters, as the panel
 * shows only a loading line until its detail has been answered.
 */
async function unfolded(prepare?: (server: Server) => unknown) {
  const server = await open(<WorkOrdersScreen />, { prepare });
  await fill(/^Поиск/, 'монолит');
  await press(`Развернуть: ${TITLE}`);
  await see(/^Подработы/);
  return server;
}

// One mistake is mended at a time, so each message is seen alone. An amount of "1,2,3" is refused,
// while "-1 500,5" is read as -1500.5; 31.02.2025 is refused, while "1.2.2025" becomes 2025-02-01.
test('a linked form saves only a title, an amount and dates that read', async () => {
  const server = await open(<WorkOrdersScreen />, { params: { new: 'order' } });
  await press('Создать');
  await see('Укажите название');
  await fill('Название', ' Анкеровка ');
  await fill('Сумма, ₽ (справочно)', '1,2,3');
  await press('Создать');
  await see('Сумма: укажите число');
  await fill('Сумма, ₽ (справочно)', '-1 500,5');
  await fill('Срок с', '31.02.2025');
  await press('Создать');
  await see('Срок с: такой даты нет');
  // Three presses have failed by now, and none of them may have reached the server.
  expect(server.sent('POST')).toEqual([]);

  await fill('Срок с', '1.2.2025');
  await press('Требуется фотофиксация', 'checkbox');
  await press('Создать');
  // The title goes out without its outer spaces, and fields left empty go as null.
  expect(await sentBody(server, 'POST work_orders/')).toEqual({
    organization_id: 'org-1',
    title: 'Анкеровка',
    object_id: null,
    description: null,
    total_budget: -1500.5,
    payment_mode: 'fixed',
    start_date: '2025-02-01',
    end_date: null,
    requires_photo_fixation: true,
    requires_execution_confirmation: false,
  });
  await see('Анкеровка');
  await gone('Новый наряд');
});

test('a foreman is added, and removed only after a yes', async () => {
  // The order's team is emptied beforehand, so the only member on the screen is the one added
  // here.
  const server = await unfolded(({ db }) => db.workOrders[0]?.team.splice(0));
  await press('старший (прораб)', 'checkbox');
  await press(/^Добавить участника/);
  await press('Абрамов Сергей');
  await press('Добавить в бригаду');
  await see('• Абрамов Сергей (старший)');
  // The mark is cleared after adding, or the next member would become a foreman unasked.
  expect(await screen.findByRole('checkbox', { name: 'старший (прораб)' })).not.toBeChecked();
  await press('Снять старшего');
  await see('• Абрамов Сергей');
  await press('Убрать из бригады');
  await press('Отмена');
  // Declining the question must leave the server untouched.
  expect(server.sent('DELETE')).toEqual([]);
  await press('Убрать из бригады');
  await press('Убрать');
  await see('Бригада: 0');
});

test('a sub-work goes out once, and stays a success when the order cannot be read again', async () => {
  const server = await unfolded();
  await fill('Новая подработа', ' Уход за бетоном ');
  // Set only after the order was unfolded, so it strikes the reading that follows the saving, not
  // the first one.
  server.fail('GET work_orders/order-1', { status: 500 });
  const add = button('Добавить подработу');
  // Both presses are fired with no wait between them, as in a quick double tap; a single POST is
  // expected at the end.
  await settle(() => {
    fireEvent.press(add);
    fireEvent.press(add);
  });
  await see('Подработа добавлена');
  await press('Повторить');
  await see('• Уход за бетоном');
  expect(server.sent('POST')).toHaveLength(1);
});

test('the last answer stands, and the team outlives a list that comes without teams', async () => {
  const server = await unfolded();
  await press('Подтвердить');
  await see(/исполнение подтверждено$/);
  await press('Отклонить');
  await see(/исполнение отклонено$/);
  // Neither order brings a team or sub-works, so the count of 4 seen later cannot come from this
  // answer.
  const body = [
    { id: 'order-1', title: 'Кладка', status: 'CLOSED' },
    { id: 'order-99', title: 'Монолит', status: 'OPEN' },
  ];
  // Status 200 makes this a replaced answer of the list, not a failure.
  server.fail('GET work_orders/?', { status: 200, body });
  await press('Закрыть');
  await see('Монолит');
  await see('Подработы: 4');
  // Closing the order must not wipe the last answer about its execution.
  expect(server.db.workOrders[0]).toMatchObject({ status: 'CLOSED', execution_status: 'rejected' });
});

test('an execution is confirmed only as it is shown', async () => {
  const server = await unfolded();
  // Changes the budget on the server alone, while the screen still shows the old one.
  Object.assign(server.db.workOrders[0] ?? {}, { total_budget: 900_000 });
  await press('Подтвердить');
  await see(/^Пока вы смотрели/);
  await see(/900 000/);
  // The first press only brings the new figure to the screen; the second is accepted because the
  // user has now seen it.
  expect(server.sent('PATCH')).toEqual([]);
  await press('Подтвердить');
  await see(/исполнение подтверждено$/);
});

test('the user’s own change of the team is no reason to refuse the execution', async () => {
  const server = await unfolded();
  // Holding the request keeps the change of the team unfinished for as long as the check of the
  // button needs.
  const change = server.hold('PATCH work_orders/order-1/team');
  // The pattern fits the button that appoints a foreman as well as the one that dismisses him, so
  // the test does not depend on which comes first.
  const [star] = screen.getAllByRole('button', { name: /старшего|старшим/ });
  if (star) fireEvent.press(star);
  await change.arrived;
  expect(button('Подтвердить')).toBeDisabled();
  change.release();
  await press('Подтвердить');
  await see(/исполнение подтверждено$/);
});

// A lost connection must end in a plain failure: nothing may be left in the offline queue to be
// sent later, when the order may have changed.
test.each(['Закрыть', 'Подтвердить'])('"%s" never waits for a connection', async (step) => {
  const server = await unfolded();
  server.fail('PATCH', { drop: true });
  await press(step);
  await see(/^Не удалось изменить/);
  expect(getPendingCount()).toBe(0);
});

test('an order whose detail fails unfolds with what the list holds, and is confirmed by it', async () => {
  // Infinity makes every reading of the detail fail, so the panel has only the list's row to go
  // by.
  await unfolded((server) => server.fail('GET work_orders/order-1', { status: 500 }, Infinity));
  await see('Подработы: 4');
  // The row brings its team, so there is nothing the user would need to retry for.
  expect(screen.queryByText('Повторить')).toBeNull();
  await press('Подтвердить');
  await see(/исполнение подтверждено$/);
});

test('a card that failed is read again, and leads to its object', async () => {
  await open(<WorkOrderCardScreen />, {
    params: { id: 'order-1' },
    // The failure is set before the screen opens, so it meets the very first reading of the card.
    prepare: (server) => server.fail('GET work_orders/order-1/card', { status: 500 }),
  });
  await see('Не удалось открыть карточку наряда');
  await press('Повторить');
  await see('Себестоимость');
  await press('Объект: Корпус 1');
  expect(pushed()).toEqual(['/objects/object-2']);
});
