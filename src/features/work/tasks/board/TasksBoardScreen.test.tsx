/*
 * Drives the board as a worker would, against a test server whose data and failures each test
 * sets. The tests cover moving a task through the sheet, a status that changed after the load, and
 * how filters and failed loads show.
 */
import { screen, within } from '@testing-library/react-native';
import { WORKER } from '@tests/sandbox';
import { fill, gone, open, press, see } from '@tests/screen';
import { TasksBoardScreen } from './TasksBoardScreen';

const FENCE = 'Выставить ограждение котлована';

test('a task moves one column on; a refused move leaves the sheet open', async () => {
  const server = await open(<TasksBoardScreen />, { user: WORKER });
  await press(`Задача: ${FENCE}`);
  // The task already stands in this column, so the press only closes the sheet, as the empty PATCH
  // list confirms.
  await press('Новые');
  await gone('Перенести в колонку:');
  expect(server.sent('PATCH')).toEqual([]);

  await press(`Задача: ${FENCE}`);
  expect(screen.queryByRole('button', { name: 'На проверке' })).toBeNull();
  // The failure hits one request, so the same press works the second time.
  server.fail('PATCH tasks/task-3/work?time=2', { status: 500 });
  await press('В работе');
  await see('Не удалось перенести');
  await press('В работе');
  await see(`«${FENCE}» → В работе`);
  await within(screen.getByLabelText('Колонка: В работе')).findByText(FENCE);
});

test('the sheet offers the step that is next by now', async () => {
  const server = await open(<TasksBoardScreen />, { user: WORKER });
  // Changes the stored task behind the loaded board, which still holds it as new.
  Object.assign(server.db.tasks[2] ?? {}, { status: 'working' });
  await press(`Задача: ${FENCE}`);
  await press('На проверке');
  await see(`«${FENCE}» → На проверке`);
});

test('a declined task is counted and stands in no column; a failed load gives way to the next', async () => {
  await open(<TasksBoardScreen />, { prepare: (server) => server.fail('GET tasks/', { status: 500 }) });
  await see('Не удалось загрузить задачи');
  await press('Снять фильтр: Только мои');
  await see(FENCE);
  await fill(/^Поиск: название/, 'мусор');
  await see('Найдено: 1');
  // The one task found is declined: it is counted, yet all four columns stay empty.
  expect(screen.getAllByText('пусто')).toHaveLength(4);
});
