/*
 * Runs the whole task screen against a fake server and checks what is asked of it and what is
 * shown. The tests cover reading again on return, a failed read, and the stored order along with
 * the reset.
 */
import AsyncStorage from '@react-native-async-storage/async-storage';
import { act, screen } from '@testing-library/react-native';
import { cover, fill, gone, open, press, pushed, see, uncover } from '@tests/screen';
import { postTaskComment } from '@/api/work/tasks';
import { TasksScreen } from './TasksScreen';

const MINE = 'Согласовать график поставки бетона';

test('opens on my active tasks, searches them, and is read again on return after a write', async () => {
  const server = await open(<TasksScreen />);
  await see(MINE);
  // The organization is cut out of the path, so that only the filter is compared. The default
  // status 'active' sends no status at all.
  expect(server.sent('GET tasks/').map(({ path }) => path.replace(/organization_id=[^&]+&/, ''))).toEqual([
    'tasks/?executor_id=user-1',
  ]);
  expect(screen.queryByText('Проверить смету на кровлю')).toBeNull();

  // The surname isn't in the title, so the words of one search may match different fields.
  await fill(/^Поиск: название/, 'кравцов бетон');
  await see('Найдено: 1');
  await press(`Задача: ${MINE}`);
  expect(pushed()).toEqual(['/tasks/task-2']);

  // Nothing was written in between, so coming back must not cost a second request.
  await cover();
  await uncover();
  expect(server.sent('GET tasks/')).toHaveLength(1);

  await cover();
  await act(() => postTaskComment({ text: 'Нет бетона', task_id: 'task-2', organization_id: 'org-1' }));
  // Changed straight in the fake server's data, so the new badge and date can only come from a
  // fresh read.
  Object.assign(server.db.tasks.find(({ id }) => id === 'task-2') ?? {}, {
    successful: false,
    deadline: '2026-05-05T18:00:00',
  });
  await uncover();
  await see('Отклонено');
  await see('до 05 мая');
});

test('a task stands once among those I take part in; one failed read of the three fails the list', async () => {
  const server = await open(<TasksScreen />);
  await see(MINE);
  // The screen must show its own fixed message, not the words in this reply.
  server.fail('GET tasks/', { status: 400, body: { detail: 'Слова сервера' } });
  await press('С участием');
  await see('Не удалось загрузить задачи');
  expect(screen.queryByText(MINE)).toBeNull();
  await press('Повторить');
  await fill(/^Поиск: название/, 'бытовок');
  await see('Найдено: 1');
});

test('a stored order shows as a chip that the reset leaves alone', async () => {
  // The value is stored as JSON, hence the inner quotes.
  await open(<TasksScreen />, { prepare: () => AsyncStorage.setItem('crm_sort_tasks', '"title_asc"') });
  await press('Снять фильтр: Активные (новые и в работе)');
  await see('Проверить смету на кровлю');
  await press(/Сбросить/);
  await gone('Проверить смету на кровлю');
  await press('Снять фильтр: Порядок: По алфавиту А–Я');
  // Removing the chip stores the default order; it doesn't delete the key.
  expect(await AsyncStorage.getItem('crm_sort_tasks')).toBe('"created_desc"');
});
