/*
 * Checks how the assignment form is read, and how the screen creates assignments and marks them
 * done against a test server. The table calls `readAssignment` directly; the other tests press and
 * type as a user would, then look at the requests sent and the texts shown. Some change the
 * server's data or make it fail while the screen is open.
 */
import { screen } from '@testing-library/react-native';
import { fill, gone, open, press, see, sentBody } from '@tests/screen';
import { AssignmentsScreen } from './AssignmentsScreen';
import { type AssignmentDraft, readAssignment } from './assignmentRules';

/**
 * Valid as it stands, so each row of the table changes only what it is about.
 */
const DRAFT = { title: 'Вывоз', description: '', amount: '100', object: '', kind: 'worker', doer: 'w', date: '' };

// Only the named keys are compared. 1 499,50 rounds up to 1500. The row with both a blank title
// and an empty sum expects the title's message, which fixes the order of the checks.
test.each<[Partial<AssignmentDraft>, object]>([
  [{ amount: '1 499,50' }, { value: { amount: 1500, worker_id: 'w', work_date: null } }],
  [{ amount: '0,5' }, { value: { amount: 1 } }],
  [{ amount: '0,4' }, { error: 'Укажите сумму больше нуля' }],
  [{ amount: '-5' }, { error: 'Укажите сумму больше нуля' }],
  [{ title: ' ', amount: '' }, { error: 'Введите, что поручено' }],
  [{ kind: 'user', doer: ' ' }, { error: 'Выберите исполнителя' }],
  [{ date: '2025-03-01' }, { error: 'Дата работы: укажите дату в формате ДД.ММ.ГГГГ' }],
])('a form with %j', (typed, reading) => expect(readAssignment({ ...DRAFT, ...typed })).toMatchObject(reading));

test('a staff user takes the place of the chosen worker, and the next form keeps the kind and the date', async () => {
  const server = await open(<AssignmentsScreen />);
  await press('Создать поручение');
  await fill('Что поручено', 'Забрать пропуска');
  await fill('Сумма, ₽', '700');
  await fill('Дата работы', '01.03.2025');
  await press(/^Кому поручить/);
  await press('Абрамов Сергей');
  // Switching the kind must drop the worker picked just before; otherwise the form would pass here
  // with that worker's id.
  await press('Сотрудник');
  await press('Создать');
  await see('Выберите исполнителя');
  // The form accepts this id and the server refuses it. The sheet has to stay open with the other
  // fields kept, as only the id is typed again.
  await fill('ID сотрудника', 'user-0');
  await press('Создать');
  await see('Сотрудник не найден');
  await fill('ID сотрудника', ' user-2 ');
  await press('Создать');
  await see('Поручение создано');
  // The whole body is compared, so a leftover `worker_id` would fail the test. The spaces around
  // `user-2` must be gone.
  expect(await sentBody(server, 'POST work_assignments/')).toEqual({
    organization_id: 'org-1',
    title: 'Забрать пропуска',
    amount: 700,
    description: null,
    object_id: null,
    user_id: 'user-2',
    work_date: '2025-03-01',
  });
  await see('Забрать пропуска');

  await press('Создать поручение');
  expect(screen.getByLabelText('ID сотрудника')).toHaveDisplayValue('');
  expect(screen.getByLabelText('Дата работы')).toHaveDisplayValue('01.03.2025');
});

test('one is done only for the sum that is shown, and not again after a colleague', async () => {
  const server = await open(<AssignmentsScreen />);
  await fill(/^Поиск/, 'образцы');
  const assignment = server.db.assignments.find(({ title }) => String(title).startsWith('Отвезти образцы')) ?? {};
  // Changes the record on the server only; the screen still shows the old sum when the button is
  // pressed.
  Object.assign(assignment, { amount: 90_000 });
  await press('Отметить выполненным');
  await see(/90 000/);
  Object.assign(assignment, { status: 'DONE' });
  await press('Отметить выполненным');
  await see('Выполнено');
  // Neither press may send anything: the first met a new sum, the second an assignment already
  // done.
  expect(server.sent('PATCH')).toEqual([]);
  expect(screen.queryByRole('button', { name: 'Отметить выполненным' })).toBeNull();
});

test('one without a status counts as assigned, and stays done when the list cannot be read again', async () => {
  const server = await open(<AssignmentsScreen />);
  await press('Поручено');
  await fill(/^Поиск/, '1500');
  await see(/^Отвезти образцы/);
  await gone(/^Вывезти мусор/);
  // The next read is let through and the one after it fails, so it is the reload after the marking
  // that gets the error.
  server.fail('GET work_assignments/', { pass: true });
  server.fail('GET work_assignments/', { status: 500 });
  await press('Отметить выполненным');
  // The row leaves the «Поручено» filter although the reload failed, and it is found under
  // «Выполнено» below.
  await see('Ничего не найдено по фильтру');
  await press('Выполнено');
  await see(/^Отвезти образцы/);
  expect(screen.queryByRole('button', { name: 'Отметить выполненным' })).toBeNull();
});
