/*
 * Drives the list of plans and the plan's card through the screen against a test server whose data
 * each test can read or change. Tests press and type as a user would, then check the visible text
 * and the requests sent. `fail` makes a request go wrong and `hold` keeps one waiting until its
 * release, so both must be set before the press that sends it. Several tests also change the
 * server's data behind an open card.
 */
import { fireEvent, screen } from '@testing-library/react-native';
import { settle } from '@tests/draw';
import { button, fill, gone, open, press, pushed, type Server, see, sentBody } from '@tests/screen';
import * as ganttLayout from './ganttLayout';
import { PlanDetailScreen } from './PlanDetailScreen';
import { PlansScreen } from './PlansScreen';

const openPlan = (id: string, prepare?: (server: Server) => unknown) =>
  open(<PlanDetailScreen />, { params: { id }, prepare });

/**
 * Gives an empty array when nothing matches, so a test can check that buttons are absent.
 */
const buttons = (name: string | RegExp) => screen.queryAllByRole('button', { name });

// Takes the spy off `layOutGantt`, which would otherwise stay for later tests.
afterEach(() => jest.restoreAllMocks());

test('the list is narrowed by status and by object, and a new plan opens', async () => {
  const server = await open(<PlansScreen />);
  await see('Кровля детского сада');
  await press('Утверждены');
  await gone('Кровля детского сада');
  await see('Ремонт кровли поликлиники');
  await press('Все');
  await fill('Поиск: название, объект…', 'котельной');
  await gone('Ремонт кровли поликлиники');
  await see('Замена котлов');

  await press('Новый план');
  await press('Создать план');
  await see('Укажите название плана');
  await fill('Название', ' Узел ХВС ');
  await press('Создать план');
  // The title goes out trimmed, and an object that wasn't chosen is sent as `null`.
  expect(await sentBody(server, 'POST')).toEqual({ organization_id: 'org-1', title: 'Узел ХВС', work_object_id: null });
  await see('План создан');
  expect(pushed()).toEqual([`/docs/plans/${server.db.plans[0]?.id}`]);
});

test('a work keeps what was typed when its sheet closes, and the next starts on the same day', async () => {
  const server = await openPlan('plan-4');
  await see('Нет работ с датами — диаграмма появится после заполнения сроков.');
  await press('Работы (0)');
  await press('Добавить работу');
  await fill('Название', 'Покраска');
  await fill('Начало', '05.03.2026');
  await press('Отмена');
  // The title and start typed before the cancel must still be there, since nothing is typed again
  // before sending.
  await press('Добавить работу');
  server.fail('POST', { status: 500 });
  await press('Добавить');
  await see('Не удалось добавить работу');
  // The second press succeeds with the same text, so a failed sending has not cleared the form.
  await press('Добавить');
  // The duration was left at its starting "1", hence the same day twice.
  await see('1 дн. · 05.03.2026 — 05.03.2026');
  await press('Добавить работу');
  expect(screen.getByLabelText('Название')).toHaveDisplayValue('');
  expect(screen.getByLabelText('Начало')).toHaveDisplayValue('05.03.2026');
});

test('an added work shows although the plan can not be read anew', async () => {
  const server = await openPlan('plan-4');
  await press('Работы (0)');
  await press('Добавить работу');
  await fill('Название', 'Покраска');
  // Set once the plan is open, so that it hits the read after the addition and not the first one.
  server.fail('GET plans', { status: 500 });
  await press('Добавить');
  // The plan could not be read, so this count can only come from the change made on the screen.
  await see('Работы (1)');
  expect(screen.queryByText(/^Работ пока нет/)).toBeNull();
});

test('a schedule replaces the plan without a second read; neither it nor a status waits offline', async () => {
  const server = await openPlan('plan-2');
  server.fail('POST', { drop: true });
  await press('Пересчитать сроки');
  await see(/^Не удалось пересчитать/);
  server.fail('PATCH', { drop: true });
  await press('Утвердить');
  await see(/^Не удалось изменить статус/);
  // Forgets the reads made on opening, so the check for no `GET` below covers only the successful
  // recalculation.
  server.calls.length = 0;
  await press('Пересчитать сроки');
  await see('Сроки пересчитаны (CPM)');
  expect(server.sent('POST').at(-1)).toMatchObject({ path: 'plans/plan-2/schedule', body: '' });
  expect(server.sent('GET plans')).toHaveLength(0);
});

test("a work's card doesn't draw the chart again, and follows the approval", async () => {
  // The spy has to be in place before the plan opens, or the first drawing would not be counted.
  const layOut = jest.spyOn(ganttLayout, 'layOutGantt');
  const server = await openPlan('plan-2');
  await press('Работа: 2. Ремонт дымовой трубы');
  await fill('Новая задача', 'Заказать вышку');
  // One call is the drawing on opening. Opening the work's card and typing in it must add none.
  expect(layOut).toHaveBeenCalledTimes(1);
  await press('Отклонить');
  expect(await sentBody(server, 'POST')).toEqual({ action: 'reject', comment: expect.stringContaining('мобильном') });
  await press('Отправить повторно');
  await see('Согласовать');
  const approval = server.hold('POST');
  await press('Согласовать');
  await settle(() => approval.arrived);
  // The approval has reached the server but is still held, so this failure meets the read that
  // follows it.
  server.fail('GET plans/plan-2', { status: 500 });
  await settle(approval.release);
  await see('Не удалось загрузить план');
  // The approval itself went through, so only the loading may be reported as failed.
  await gone('Не удалось согласовать');
  await press('Повторить');
  await gone('Согласовать');
});

test('a plan and its work are approved only as they are shown', async () => {
  const server = await openPlan('plan-2');
  const work = server.db.plans.find(({ id }) => id === 'plan-2')?.works[1];
  await press('Работа: 2. Ремонт дымовой трубы');
  // Changes the work on the server while the card still shows the old duration.
  Object.assign(work ?? {}, { duration_days: 200 });
  await press('Согласовать');
  await see(/^Пока вы смотрели/);
  await see(/^200 дн\./);
  // A new resource must stop the approval just as a changed figure does.
  work?.resources.push({ id: 'crane', category: 'machinery', title: 'Кран' });
  await press('Согласовать');
  await see('Техника: Кран');
  // Two presses have sent nothing so far: each met data that differed from the card and only
  // showed it. The third finds no difference and goes out.
  expect(server.sent('POST')).toEqual([]);
  await press('Согласовать');
  await see('Готово');
  await press('Закрыть карточку работы');

  // The same rule for the whole plan, whose status is sent by `PATCH`: a renamed work is enough to
  // stop it.
  Object.assign(work ?? {}, { title: 'Снос трубы' });
  await press('Утвердить');
  await see('2. Снос трубы');
  expect(server.sent('PATCH')).toEqual([]);
});

test('an approval pressed while a task is being removed waits for that, and goes out', async () => {
  const server = await openPlan('plan-2', ({ db }) =>
    db.plans
      .find(({ id }) => id === 'plan-2')
      ?.works[1]?.tasks.push({ id: 'task', title: 'Перекрыть воду', done: false, activated: false }),
  );
  await press('Работа: 2. Ремонт дымовой трубы');
  const removal = server.hold('DELETE');
  await press('Удалить задачу');
  await press('Согласовать');
  // The approval was pressed while the removal was held, and must go out after this without a
  // second press.
  await settle(removal.release);
  expect(await sentBody(server, 'POST')).toMatchObject({ action: 'approve' });
});

test('in a frozen plan nothing is added, while tasks are still ticked', async () => {
  // The first read of the tasks fails, so the test also covers the retry line inside the work's
  // card.
  const server = await openPlan('plan-3', ({ fail }) =>
    fail('GET plans/plan-3/works/plan-3-work-3/tasks', { status: 500 }),
  );
  await press('Работы (3)');
  expect(buttons(/Пересчитать|Добавить|Удалить/)).toEqual([]);
  await press('Открыть работу: Наплавляемое покрытие');
  await see('Не удалось загрузить задачи');
  await press('Повторить');
  await press('Провести инструктаж бригады', 'checkbox');
  expect(await sentBody(server, 'PATCH')).toEqual({ done: true });
  await screen.findByRole('checkbox', { name: 'Провести инструктаж бригады', checked: true });
  // Checked with the work's card open, where both sections would otherwise have an add row.
  expect(buttons('Добавить')).toEqual([]);
  await see('Люди: Бригада — 4 чел.');
});

test('a ticked task leaves the approval on while the tasks are read anew', async () => {
  const server = await openPlan('plan-2');
  await press('Работа: 2. Ремонт дымовой трубы');
  await fill('Новая задача', 'Перекрыть воду');
  // Sends from the keyboard, the other way to add besides the button.
  fireEvent(screen.getByLabelText('Новая задача'), 'submitEditing');
  await see('Перекрыть воду');
  // Held only after the new task has shown, so it catches the read that follows the tick and not
  // the one after the addition.
  const reread = server.hold('GET plans/plan-2/works/plan-2-work-2/tasks');
  await press('Перекрыть воду', 'checkbox');
  await settle(() => reread.arrived);
  expect(button('Согласовать')).toBeEnabled();
  await settle(reread.release);
});

test('what is typed while the last task is sent stays in the field', async () => {
  const server = await openPlan('plan-2');
  await press('Работа: 2. Ремонт дымовой трубы');
  // The space at the end matters: the task is sent without it, while the field is compared with
  // the text as typed.
  await fill('Новая задача', 'Каски ');
  const post = server.hold('POST');
  fireEvent(screen.getByLabelText('Новая задача'), 'submitEditing');
  await settle(() => post.arrived);
  await fill('Новая задача', 'Каски Страховочные пояса');
  await settle(post.release);
  await see('Каски');
  // Only what was typed after the sending is left, without the part already sent.
  expect(screen.getByLabelText('Новая задача').props.value).toBe('Страховочные пояса');
});

test('a refused removal of a resource is told, and the resource stays', async () => {
  const server = await openPlan('plan-2');
  await press('Работа: 2. Ремонт дымовой трубы');
  await fill('Ресурс', ' вышка ');
  // Tasks and resources each have a button with this name. The resources are drawn second.
  const [, addResource] = buttons('Добавить');
  if (addResource) fireEvent.press(addResource);
  // No category was picked, so the resource goes under the one the form starts with.
  await see('Люди: вышка');
  server.fail('DELETE', { status: 500 });
  await press('Удалить ресурс');
  await see('Не удалось удалить ресурс');
  // The button can be pressed again only because the refused removal left the row in place.
  await press('Удалить ресурс');
  await gone('Люди: вышка');
});
