/*
 * Drives the import sheet against the sandbox server, from picking files to the confirmed import.
 * The clock is faked, so recognition and timeouts move on only when a test lets time pass with
 * `pass`. `open` takes a test as far as the pressed recognise button; what follows looks at the
 * review, the request sent and whether the sheet stays. Answers to the import are held, dropped or
 * replaced where a test needs a certain outcome.
 */
import { act, fireEvent, screen, within } from '@testing-library/react-native';
import { draw } from '@tests/draw';
import { freshApp, OWNER } from '@tests/sandbox';
import { getDocumentAsync } from 'expo-document-picker';
import { useState } from 'react';
import { RegistryImportSheet } from './ImportSheet';

jest.mock('expo-document-picker', () => ({ getDocumentAsync: jest.fn() }));

const CONFIRM = 'POST organizations/org-1/imports/equipment/confirm';
const onImported = jest.fn();

/**
 * Keeps the open state as a real caller would, so that `onClose` makes the sheet disappear and a
 * test can look for its missing title.
 */
function Screen() {
  const [open, setOpen] = useState(true);
  const close = () => setOpen(false);
  return (
    <RegistryImportSheet
      visible={open}
      organizationId="org-1"
      kind="equipment"
      onClose={close}
      onImported={onImported}
    />
  );
}

const press = (name: string | RegExp) => fireEvent.press(screen.getByRole('button', { name }));
/**
 * Runs the timers inside `act`, along with the promises that wait on them. `pass(0)` moves no time
 * and just lets pending promises settle.
 */
const pass = (ms: number) => act(() => jest.advanceTimersByTimeAsync(ms));

function close() {
  fireEvent.press(screen.getByText('Закрыть'));
  return pass(0);
}

async function pick(...names: string[]) {
  const assets = names.map((name) => ({ name, uri: `file:///${name}`, lastModified: 0 }));
  jest.mocked(getDocumentAsync).mockResolvedValueOnce({ canceled: false, assets });
  press('Выбрать файлы');
  await pass(0);
}

/**
 * Returns as soon as the button is pressed: the recognition is still under way, and the test has
 * to pass the time it takes.
 */
async function open(...files: string[]) {
  const server = await freshApp(OWNER);
  draw(<Screen />);
  await pick(...files);
  press('Распознать');
  return server;
}

beforeEach(() => {
  jest.useFakeTimers();
  onImported.mockClear();
});
afterEach(() => jest.useRealTimers());

test('creates what is left of the records found, and lists the file that could not be read', async () => {
  const server = await freshApp(OWNER);
  draw(<Screen />);
  press('Распознать');
  expect(screen.getByText('Выберите файлы или фото')).toBeTruthy();
  await pick('a.pdf', 'bad.pdf');
  // `a.pdf` is picked a second time and `c.pdf` is removed again, so the progress below counts 2
  // files and not 4.
  await pick('a.pdf', 'c.pdf');
  press('Убрать c.pdf');
  press('Распознать');
  // At 9 s one file is done and the second is being read; 7 s more finish that one too.
  await pass(9000);
  expect(screen.getByText('Распознаём… 1 из 2 · 9 с')).toBeTruthy();
  await pass(7000);
  expect(screen.getByText('Распознано: 3 · выбрано: 3')).toBeTruthy();
  expect(screen.getByText('bad.pdf: Документ не читается: переснимите его')).toBeTruthy();
  expect(screen.getByText('Катки · ВК-3 · 2022 · Собственная · из: a.pdf')).toBeTruthy();

  fireEvent.press(screen.getByRole('checkbox', { name: /Экскаватор/ }));
  // A blank title leaves the record selected, so the button still says 2, yet only one record is
  // created: 3 found, less one unticked, less one without a title.
  fireEvent.changeText(screen.getByDisplayValue('Виброкаток 3 т'), ' ');
  press('Импортировать (2)');
  // The button shows this text while the import runs; pressing it then must not send a second
  // request.
  press('Секунду…');
  await pass(100);
  expect(server.sent(CONFIRM)).toHaveLength(1);
  expect(screen.getByText('Создано записей: 1')).toBeTruthy();
  expect(server.db.equipment[0]).toMatchObject({ title: 'Автовышка 22 м', ownership: 'rented' });
  expect(onImported).toHaveBeenCalledTimes(1);
  expect(screen.queryByText('Импорт техники')).toBeNull();
});

test('stays open when nothing was created, and is never sent again by itself', async () => {
  const server = await open('a.pdf');
  await pass(8000);
  server.hold(CONFIRM);
  press('Импортировать (3)');
  await pass(10_000);
  // The sheet is locked during an import, so this press neither closes it nor brings up the
  // question.
  await close();
  expect(screen.queryByText('Закрыть без импорта?')).toBeNull();
  // With the 10 s before, the request has now hung for 130 s and has timed out. The count below
  // shows that it was not repeated.
  await pass(120_000);
  expect(screen.getByText(/^Не удалось создать записи\. .*проверьте.* \(ECONNABORTED\)$/)).toBeTruthy();
  expect(server.sent(CONFIRM)).toHaveLength(1);

  server.fail(CONFIRM, { status: 200, body: { created: [], errors: [{}, {}, {}] } });
  press('Импортировать (3)');
  await pass(100);
  expect(screen.getByText('Создано: 0, ошибок: 3')).toBeTruthy();
  expect(onImported).not.toHaveBeenCalled();

  // One record created is enough for the sheet to close, although two were refused.
  server.fail(CONFIRM, { status: 200, body: { created: [{}], errors: [{}, {}] } });
  press('Импортировать (3)');
  await pass(100);
  expect(screen.getByText('Создано: 1, ошибок: 2')).toBeTruthy();
  expect(screen.queryByText('Импорт техники')).toBeNull();
});

test('without a connection the import fails, and the sheet keeps what was recognised', async () => {
  const server = await open('a.pdf');
  await pass(8000);
  server.fail(CONFIRM, { drop: true });
  press('Импортировать (3)');
  await pass(100);
  expect(screen.getByText(/^Не удалось создать записи/)).toBeTruthy();
  expect(screen.getByText('Импортировать (3)')).toBeTruthy();
  expect(onImported).not.toHaveBeenCalled();
});

test('an import without an answer is told once to be checked', async () => {
  const server = await open('a.pdf');
  await pass(8000);
  const reply = server.hold(CONFIRM);
  press('Импортировать (3)');
  await pass(100);
  reply.drop();
  await pass(100);
  // The lookahead lets the text pass only if the sentence about the missing answer does not turn
  // up a second time.
  expect(screen.getByText(/^Не удалось создать записи\. Ответ сервера не пришёл:((?!Ответ сервера).)+$/)).toBeTruthy();
});

test('closing asks first, and ends the recognition', async () => {
  const server = await open('a.pdf', 'b.pdf');
  await pass(3000);
  await close();
  press('Подождать');
  await pass(6000);
  await close();
  // Both the sheet and the question have a button with this text, so the search is kept within the
  // question.
  fireEvent.press(within(screen.getByLabelText('Распознавание ещё идёт')).getByText('Закрыть'));
  await pass(0);
  // The count is taken once the sheet is closed; a minute later it must be the same, or the
  // recognition would still be running.
  const sent = server.calls.length;
  await pass(60_000);
  expect(screen.queryByText('Импорт техники')).toBeNull();
  expect(server.calls).toHaveLength(sent);
});

test('files that all fail lead to an empty review', async () => {
  const server = await open('bad.pdf', 'b.pdf');
  server.fail('POST organizations/org-1/imports', { status: 200, body: {} }, 2);
  await pass(20_000);
  expect(screen.getByText('Распознано: 0 · выбрано: 0')).toBeTruthy();
  expect(screen.getByText('Ничего не распознано — проверьте качество файлов')).toBeTruthy();
  // The button can be pressed with nothing selected; the answer is a message in the sheet.
  press('Импортировать (0)');
  expect(screen.getByText('Отметьте хотя бы одну запись')).toBeTruthy();
});
