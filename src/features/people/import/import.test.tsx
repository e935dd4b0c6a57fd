/*
 * Tests the import on two levels. The tables check how suggested fields become the record that is
 * sent, and which values stop the import. The sheet tests then drive the whole way against the
 * sandbox server under fake timers: picking, recognizing, correcting, creating, and what becomes
 * of a run when the sheet closes, the screen is covered or the view goes away.
 */
import { act, fireEvent, screen } from '@testing-library/react-native';
import { draw } from '@tests/draw';
import { freshApp, OWNER } from '@tests/sandbox';
import { getDocumentAsync } from 'expo-document-picker';
import { useState } from 'react';
import { Button } from 'react-native';
import { getPendingCount } from '@/core/queue/offlineQueue';
import { ShownContext } from '@/core/screen/shown';
import { candidateToWorker, findUnread, toCandidate } from './candidates';
import { WorkerImportSheet } from './WorkerImportSheet';

jest.mock('expo-document-picker', () => ({ getDocumentAsync: jest.fn() }));

// Blank text becomes null except for the name, which stays an empty string. The last row shows
// that an ISO date survives the turn into the field's form and back. toMatchObject compares only
// the fields named in a row.
test.each([
  [
    { name: '  ', surname: ' ', phone: ' 8 999 ' },
    { name: '', surname: null, phone_number: '8 999' },
  ],
  [
    { birth_year: 'род. 1985 г.', hourly_rate: '350' },
    { birth_year: 1985, hourly_rate: 350, payment_type: 'per_shift' },
  ],
  [
    { passport_issue_date: '5.3.1990', hourly_rate: 'abc' },
    { passport_issue_date: '1990-03-05', hourly_rate: null },
  ],
  [
    { passport_issue_date: '1990-03-05', payment_type: 'piecework' },
    { passport_issue_date: '1990-03-05', payment_type: 'piecework' },
  ],
])('%j is sent as %j', (suggested_fields, sent) => {
  const candidate = toCandidate({ suggested_fields });
  expect(findUnread([candidate])).toBeUndefined();
  expect(candidateToWorker(candidate.fields)).toMatchObject(sent);
});

// 85 has no four digits, 2101 is past the range, and the dashes don't fit D.M.YYYY. 31.02.2020 has
// the right form, so only the later readDate check refuses it.
test.each([
  [{ birth_year: 85 }, 'Год рождения: укажите год от 1900 до 2100'],
  [{ birth_year: 2101 }, 'Год рождения: укажите год от 1900 до 2100'],
  [{ passport_issue_date: '05-03-1990' }, 'Дата выдачи: укажите дату в формате ДД.ММ.ГГГГ'],
  [{ passport_issue_date: '31.02.2020' }, 'Дата выдачи: такой даты нет'],
])('%j stops the import', (fields, error) => {
  expect(findUnread([toCandidate({ suggested_fields: { name: 'Иван', ...fields } })])).toBe(`Иван — ${error}`);
});

describe('the sheet', () => {
  const IMPORT = 'POST timesheet_workers/import';
  const onImported = jest.fn();
  // Moves the fake clock inside `act`, so that the replies and state updates that fall due are
  // applied before the next check.
  const pass = (ms: number) => act(() => jest.advanceTimersByTimeAsync(ms));
  const press = (text: string) => {
    fireEvent.press(screen.getByText(text));
    return pass(100);
  };

  // `shown` plays the part of the screen being in sight. The sheet stays mounted when `visible`
  // turns false, and the + button opens it again.
  function Screen({ shown = true }) {
    const [visible, setVisible] = useState(true);
    return (
      <ShownContext value={shown}>
        <Button title="+" onPress={() => setVisible(true)} />
        <WorkerImportSheet visible={visible} onClose={() => setVisible(false)} onImported={onImported} />
      </ShownContext>
    );
  }

  // Returns just after the run has started, so each test decides how far the clock goes on.
  async function recognize(...names: string[]) {
    const server = await freshApp(OWNER);
    draw(<Screen />);
    const assets = names.map((name) => ({ name, uri: `file:///${name}`, lastModified: 0 }));
    jest.mocked(getDocumentAsync).mockResolvedValueOnce({ canceled: false, assets });
    await press('Выбрать документы (doc, excel, pdf)');
    await press('Распознать');
    return server;
  }

  beforeEach(() => {
    jest.useFakeTimers();
    // findPeople logs each file, which would fill the test output.
    jest.spyOn(console, 'info').mockImplementation(() => {});
    onImported.mockClear();
  });
  afterEach(() => jest.useRealTimers());

  test('after a refused row only that one is sent again', async () => {
    const server = await recognize('a-1.jpg', 'a-2.jpg', 'bad.jpg', 'b.jpg', 'c.jpg');
    // The five files give three cards: a-1 and a-2 are merged into one, and bad.jpg fails.
    await pass(40_000);
    expect(screen.getByText('Из файлов: a-1.jpg, a-2.jpg')).toBeTruthy();
    expect(screen.getByText('bad.jpg: Документ не читается: переснимите его')).toBeTruthy();
    const typePhone = (card: number, phone: string) =>
      fireEvent.changeText(screen.getAllByLabelText('Телефон').at(card) ?? screen.root, phone);
    typePhone(0, '+79990000001');
    fireEvent.press(screen.getByRole('checkbox', { name: 'Создать: Яковлев Степан' }));
    // The first and third cards are sent. The refused row 2 counts only the sent ones, so it means
    // the third card, whose phone is filled in below.
    await press('Создать работников (2)');
    expect(screen.getByText('Строка 2: Укажите телефон')).toBeTruthy();
    expect(onImported).toHaveBeenCalledTimes(1);

    typePhone(2, '+79990000002');
    server.fail(`${IMPORT}/confirm`, { drop: true });
    await press('Создать работников (1)');
    expect(screen.getByText(/^Не удалось создать работников/)).toBeTruthy();
    // A failed creation isn't left in the offline queue, where it could be sent again beside the
    // user's own second press.
    expect(getPendingCount()).toBe(0);
    await press('Создать работников (1)');
    expect(screen.getByText('Создано работников: 1')).toBeTruthy();
    // No surname repeats and the unticked Яковлев is absent: the person accepted the first time
    // was not sent again.
    expect(server.db.workers.slice(0, 3).map(({ surname }) => surname)).toEqual(['Чернов', 'Юсупов', 'Абрамов']);
    // Success closed the sheet and cleared the picked files.
    await press('+');
    expect(screen.getByText('Файлы не выбраны.')).toBeTruthy();
  });

  test('a failed grouping keeps the files; a run outlasts the closing', async () => {
    const server = await recognize('list.xlsx');
    server.fail(`${IMPORT}/group`, { status: 502 });
    await pass(8000);
    expect(screen.getByText('Не удалось сгруппировать данные (HTTP 502)')).toBeTruthy();
    // Works without picking again, since the failed grouping left the files in place. The closing
    // then comes while this run is still going.
    await press('Распознать');
    await press('Закрыть');
    await pass(8000);
    await press('+');
    expect(screen.getByText('Создать работников (3)')).toBeTruthy();
  });

  test('a run rests under another screen, also past its deadline, and goes on at the return', async () => {
    const server = await recognize('list.xlsx');
    await pass(3000);
    screen.rerender(<Screen shown={false} />);
    // The count is taken once the screen is covered; ten minutes later it must be the same.
    const made = server.calls.length;
    await pass(600_000);
    expect(server.calls).toHaveLength(made);
    screen.rerender(<Screen />);
    await pass(8000);
    expect(screen.getByText('Создать работников (3)')).toBeTruthy();
  });

  test('a run ends with the screen', async () => {
    const server = await recognize('a.jpg', 'b.jpg');
    await pass(3000);
    screen.unmount();
    // Leaving the view aborts the run, so no further file or grouping request may follow.
    const made = server.calls.length;
    await pass(30_000);
    expect(server.calls).toHaveLength(made);
  });
});
