/*
 * Drives the search sheet against the sandbox server: the pause before a search, late answers, the
 * order of results, failures and reopening. `open` signs in as the owner, draws the sheet and
 * returns the server's controls with `show`, which hides or shows the same overlay. `fail` sets
 * the server's next answer to a search, and `sent` lists the requests that were made.
 */
import { fireEvent, screen, waitFor } from '@testing-library/react-native';
import { draw, promised, settle } from '@tests/draw';
import { freshApp, OWNER } from '@tests/sandbox';
import { router } from 'expo-router';
import { SearchOverlay } from './SearchOverlay';

jest.mock('expo-router', () => ({ router: { push: jest.fn() } }));

const SEARCH = 'GET organizations/org-1/search/';
const HINT = /^Ищите по обрывкам/;

const type = (text: string) => fireEvent.changeText(screen.getByLabelText(/^Материал, техника/), text);
/**
 * A row is told from the other buttons by its label, which has the form "kind: title".
 */
const found = () => screen.queryAllByRole('button', { name: /: / }).map((row) => row.props.accessibilityLabel);
const headings = () => screen.getAllByRole('heading').map((heading) => heading.props.children);

// Done here and not at the end of a test, so that real timers return even after a failed
// expectation.
afterEach(() => jest.useRealTimers());

async function open(onClose = jest.fn()) {
  const server = await freshApp(OWNER);
  const { rerender } = draw(<SearchOverlay visible organizationId="org-1" onClose={onClose} />);
  await settle();
  const show = (visible: boolean) =>
    rerender(<SearchOverlay visible={visible} organizationId="org-1" onClose={onClose} />);
  return { ...server, show, onClose };
}

test('a late answer to an earlier text changes nothing', async () => {
  const { fail, sent } = await open();
  const late = promised<void>();
  // The answer to 'ар' is held back until `late` resolves, which happens after the results for
  // 'арматура' are on the screen.
  fail(SEARCH, { wait: late.promise });
  type('ар');
  await waitFor(() => expect(sent(SEARCH)).toHaveLength(1));
  // Replaced before the 300 ms pause is over, so it is never sent. The next text goes out without
  // its outer spaces.
  type('армат');
  type(' арматура ');
  expect(await screen.findByLabelText(/^Материалы: Арматура А500С 12 мм/)).toBeTruthy();
  const shown = found();
  await late.resolve();
  expect(found()).toEqual(shown);
  expect(sent(SEARCH).map(({ path }) => Object.fromEntries(new URLSearchParams(path.split('?')[1])))).toEqual([
    { q: 'ар', limit_per_type: '5' },
    { q: 'арматура', limit_per_type: '5' },
  ]);
});

test('results stand by kind, unknown kinds first; a press closes the search and opens the record', async () => {
  const { fail, onClose } = await open();
  const row = (type: string, title: string, path?: string) => ({ type, id: title, title, path });
  const body = {
    items: [row('task', 'Б', '/places/warehouse/1'), row('material', 'В'), row('task', 'А'), row('drone', 'Г')],
  };
  fail(SEARCH, { status: 200, body });
  type('х');
  await screen.findByLabelText('Задачи: А');
  // 'drone' is not among the known kinds and gets place -1, ahead of material at 0 and task at 8.
  // The two tasks keep the server's order, Б before А.
  expect(found()).toEqual(['drone: Г', 'Материалы: В', 'Задачи: Б', 'Задачи: А']);
  expect(headings()).toEqual(['Поиск по CRM', 'DRONE', 'МАТЕРИАЛЫ', 'ЗАДАЧИ']);
  fireEvent.press(screen.getByLabelText('Материалы: В'));
  // This row has no path: the press closes the search but opens nothing. That is why `onClose` is
  // expected twice in the end.
  expect(router.push).not.toHaveBeenCalled();
  fireEvent.press(screen.getByLabelText('Задачи: Б'));
  expect(router.push).toHaveBeenCalledWith('/places/warehouse/1');
  expect(onClose).toHaveBeenCalledTimes(2);
});

test('a failure takes the place of earlier results; nothing found is said; a new opening is empty', async () => {
  const { fail, sent, show } = await open();
  // The fake clock also moves along with real time, so the `findBy` queries can still wait.
  jest.useFakeTimers({ advanceTimers: true });
  type('  ');
  // 350 ms is past the pause, so it is the blank text, not the timer, that keeps the request from
  // being sent.
  await settle(() => jest.advanceTimersByTime(350));
  expect(screen.getByText(HINT)).toBeTruthy();
  expect(sent(SEARCH)).toEqual([]);
  type('арматура');
  await screen.findByLabelText(/^Материалы: Арматура А500С 12 мм/);
  fail(SEARCH, { drop: true });
  type('арматура 12');
  await screen.findByText('Поиск недоступен');
  expect(found()).toEqual([]);
  // The text hasn't changed since the failure, so only submitting it sends the search again.
  fireEvent(screen.getByLabelText(/^Материал, техника/), 'submitEditing');
  await screen.findByText(/^Ничего не найдено по запросу «арматура 12»|^Арматура/);
  type('ыыы');
  await screen.findByText('Ничего не найдено по запросу «ыыы».');
  expect(screen.queryByText('Поиск недоступен')).toBeNull();
  // Hiding unmounts the sheet, and its text and results go with it.
  show(false);
  await settle(() => show(true));
  expect(screen.getByText(HINT)).toBeTruthy();
  expect(screen.getByLabelText(/^Материал, техника/).props.value).toBe('');
});
