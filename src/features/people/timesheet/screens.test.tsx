/*
 * Drives the timesheet screens from the outside: each test fills the sandbox server with marks,
 * opens a screen, presses and types by visible text, then checks the text shown and the requests
 * sent. Colleagues are played by changing the server's data directly, and a lost network by
 * scripting requests to fail, drop or wait. The order of these steps is the point of many tests:
 * whether the data changes before or after an editor opens decides what is expected. Texts and
 * sums are matched literally, so a change of wording or format shows up here.
 */
import { act, fireEvent, screen } from '@testing-library/react-native';
import { settle } from '@tests/draw';
import { WORKER } from '@tests/sandbox';
import { fill, gone, open, press, router, type Server, see, sentBody } from '@tests/screen';
import type { WorkDay } from '@/api/people/timesheet';
import { flushQueue, getPendingCount } from '@/core/queue/offlineQueue';
import { lookAgain } from '@/core/screen/outdated';
import { todayRu } from '@/core/text/format';
import { parseDate } from '@/core/text/parse';
import { TimesheetDayRedirect } from './day/TimesheetDayRedirect';
import { TimesheetScreen } from './day/TimesheetScreen';
import { TimesheetReportScreen } from './report/TimesheetReportScreen';
import { WorkerTimesheetScreen } from './worker/WorkerTimesheetScreen';

const MARKS = 'timesheet_service/work_days/';
const NAME = 'Васильев Олег Игоревич';
const ROW = `${NAME} — открыть отметку дня`;
const QUICK = `Отметить 09:00–18:00: ${NAME}`;
/**
 * Spreading an undefined result adds nothing, so the date from 2000 would stay only if today's
 * text didn't parse.
 */
const today = { day: 1, month: 1, year: 2000, ...parseDate(todayRu()) };
/**
 * Nine hours less a 60 minute lunch: the 8 hours that the expected texts are built on.
 */
const shift = { status: 'WORKED', start_time: '09:00:00', end_time: '18:00:00', lunch_minutes: 60 } as const;

/** Leaves the sandbox with only these marks, today's of one hourly worker unless they say otherwise. */
const only =
  (...marks: Partial<WorkDay>[]) =>
  ({ db }: Server) => {
    // Later spreads win, so a mark may override the day and the shift but not its id. Ids follow
    // the place, m0 being the first, and the tests address requests by them.
    const made = marks.map((mark, place) => ({ worker_id: 'worker-3', ...today, ...shift, ...mark, id: `m${place}` }));
    // Empties and refills the same array in place, so it also works on a server that is already
    // running, in the middle of a test.
    db.workDays.splice(0, db.workDays.length, ...made);
  };

/**
 * Three records of one day at 480 an hour: 8 h = 3840, 12 h = 5760 and 10 h = 4800. Only the first
 * counts. Taking in another would change both the end time and the sum, so a mistake can't go
 * unseen.
 */
const CORRECTED = [
  { amount: 3840 },
  { amount: 5760, end_time: '22:00:00', is_superseded: true },
  { amount: 4800, end_time: '20:00:00', deleted_at: '2025-01-01' },
];

/**
 * Narrows the list to one person and waits for that row, so that the tests can press and match
 * texts without meeting another person's.
 */
async function openDay(marks: Partial<WorkDay>[], user?: typeof WORKER) {
  const server = await open(<TimesheetScreen />, { user, prepare: only(...marks) });
  await fill('Поиск: ФИО, статус, время…', NAME);
  await see(`${NAME} (внештатный)`);
  return server;
}

describe('the day timesheet', () => {
  test('a quick mark is sent once and shows without another reading', async () => {
    const server = await openDay([]);
    // The answer is held back until both presses have been made, so the second one lands while the
    // first request is still open.
    const { release } = server.hold('POST');
    const quick = screen.getByRole('button', { name: QUICK });
    fireEvent.press(quick);
    fireEvent.press(quick);
    release();
    await see('09:00–18:00 · 8 ч · обед 60 мин · 3 840,00 ₽');
    expect(await sentBody(server, 'POST')).toEqual({
      organization_id: 'org-1',
      worker_id: 'worker-3',
      ...today,
      ...shift,
      object_id: null,
      rate: null,
      payment_type: 'per_hour',
    });
    // One reading in all: the row was filled from the answer to the POST.
    expect([server.sent('POST').length, server.sent(`GET ${MARKS}`).length]).toEqual([1, 1]);
  });

  test('a quick mark that comes back after a step to another day stays off that day', async () => {
    const server = await openDay([]);
    let answer = () => {};
    // A promise runs its function at once, so answer is already the real resolver when it is
    // called below, after the step to the next day.
    server.fail('POST', { wait: new Promise<void>((resolve) => (answer = resolve)) });
    await press(QUICK);
    await press('Следующий день');
    answer();
    await see(`Отметка 09:00–18:00 создана: ${NAME}`);
    // The message names the mark that was created, yet the row of the day now shown must stay
    // empty.
    await see('не отмечено');
  });

  test('a refused quick mark shows the mark that exists, or takes the buttons of a closed month away', async () => {
    const server = await openDay([]);
    // The first refusal is about the closed month, so the quick button goes away. Stepping to the
    // next day and back brings it up again for the second case.
    server.fail('POST', { status: 409, body: { detail: 'Период закрыт' } });
    await press(QUICK);
    await gone('09–18');
    await press('Следующий день');
    await press('Предыдущий день');
    await see('09–18');
    // Puts a mark on the server behind the screen's back, so the next press meets a day that is
    // already taken.
    only({ status: 'REST' })(server);
    await press(QUICK);
    await see('Отдых');
  });

  test('shows the corrected mark, not the replaced or the deleted one', async () => {
    await openDay(CORRECTED);
    // Anchored at both ends: the times must open the line and the sum must close it, with no state
    // text after it.
    await see(/^09:00–18:00 .* 3 840,00 ₽$/);
  });

  test('people that failed to load are no empty list, and objects that failed stop nothing', async () => {
    await open(<TimesheetScreen />, {
      prepare: (server) => {
        // Two different sources fail at once. Only the people have an error to show, and the retry
        // must bring them in.
        server.fail('GET users/organization', { status: 500 });
        server.fail('GET work_objects', { status: 500 });
      },
    });
    await see('Не удалось загрузить список людей');
    // An empty list would claim that nobody exists, when the truth is that nobody could be read.
    expect(screen.queryByText('Людей не найдено')).toBeNull();
    await press('Повторить');
    await see('Воронцов Андрей');
  });

  test("a foreman gets no period button and can't open the mark of another object", async () => {
    // The mark lies on an object called elsewhere and the screen is opened as WORKER, so pressing
    // the row gives the refusal in place of the editor.
    await openDay([{ object_id: 'elsewhere' }], WORKER);
    await press(ROW);
    await see(/^Недостаточно прав: чужие отметки/);
    expect(screen.queryByText('Сохранить отметку')).toBeNull();
    expect(screen.queryByLabelText('Закрыть или открыть период')).toBeNull();
  });

  test('its old address leads to it', async () => {
    await open(<TimesheetDayRedirect />);
    expect(router.replace).toHaveBeenCalledWith('/timesheet');
  });
});

describe('the mark editor', () => {
  test('a day off that is switched to worked gets the usual shift, and a wrong rate stops the save', async () => {
    // The times that a day off carries. They must not survive the switch to WORKED, or the shift
    // would last one minute.
    const off = { start_time: '00:00:00', end_time: '00:01:00', lunch_minutes: 0 };
    const server = await openDay([{ status: 'REST', ...off, rate: 500, object_id: 'object-1' }]);
    await press(ROW);
    await press('Работал');
    // Letters stand where zeros should. The rate typed next, with a space and a comma, must be
    // read as 1200.5.
    await fill('Ставка, ₽', '5оо');
    await press('Сохранить отметку');
    await see('Ставка: укажите число');
    await fill('Ставка, ₽', '1 200,50');
    await press('Сохранить отметку');
    expect(await sentBody(server, `PATCH ${MARKS}m0`)).toEqual({
      organization_id: 'org-1',
      ...today,
      ...shift,
      lunch_minutes: 0,
      object_id: 'object-1',
      rate: 1200.5,
      payment_type: 'per_hour',
    });
    // The lunch of the day off, 0, is kept while the times are replaced, hence 9 hours and not 8.
    await see(/^09:00–18:00 · 9 ч/);
  });

  test('a mark is approved only as the editor shows it', async () => {
    const server = await openDay([{ rate: 500 }]);
    await press(ROW);
    // Changes the server's record directly, without a request from the screen.
    const colleague = (mark: Partial<WorkDay>) => Object.assign(server.db.workDays[0] ?? {}, mark);
    colleague({ end_time: '23:00:00', rate: 5000 });
    // This typed time is given up: after the warning the editor shows the colleague's 23:00 and
    // 5000, and no approval has gone out. The second press approves what is then on view.
    await fill('Время ухода', '20:00');
    await press('Утвердить отметку');
    await see(/^Пока вы смотрели, запись изменили/);
    expect(screen.getByLabelText('Время ухода')).toHaveDisplayValue('23:00');
    expect(screen.getByLabelText('Ставка, ₽')).toHaveDisplayValue('5000');
    expect(server.sent(`POST ${MARKS}`)).toEqual([]);
    await press('Утвердить отметку');
    await see('Отметка утверждена');
  });

  test('an edit leaves what a colleague has changed since the day was read', async () => {
    const server = await openDay([{ rate: 500 }]);
    // Changed after the day was read but before the editor opens. The body must carry the
    // colleague's 20:00 and 30 minutes; the 18:00 and 60 of the first reading would undo them.
    Object.assign(server.db.workDays[0] ?? {}, { status: 'WORKED', end_time: '20:00:00', lunch_minutes: 30 });
    await press(ROW);
    await fill('Ставка, ₽', '600');
    await press('Сохранить отметку');
    expect(await sentBody(server, `PATCH ${MARKS}m0`)).toMatchObject({
      end_time: '20:00:00',
      lunch_minutes: 30,
      rate: 600,
    });
  });

  test('an edit of a mark that a colleague approves meanwhile asks for the reason of a correction', async () => {
    const server = await openDay([{}]);
    await press(ROW);
    // Approved while the editor is open. The save must stop before any PATCH and keep the typed
    // 20:00, so that only the reason is left to add.
    Object.assign(server.db.workDays[0] ?? {}, { approval_status: 'approved' });
    await fill('Время ухода', '20:00');
    await press('Сохранить отметку');
    await see(/^Укажите причину корректировки/);
    expect(server.sent(`PATCH ${MARKS}`)).toEqual([]);
    expect(screen.getByLabelText('Время ухода')).toHaveDisplayValue('20:00');
  });

  test('a mark that a colleague has deleted stays as it was opened, and is not entered anew', async () => {
    const server = await openDay([{ rate: 500 }]);
    await press(ROW);
    server.db.workDays.splice(0);
    // Saved twice because the first refusal must not turn the editor into one for a new mark; the
    // second try would then send a POST.
    for (const rate of ['600', '700']) {
      await fill('Ставка, ₽', rate);
      await press('Сохранить отметку');
      await see('Не найдено');
      expect(screen.getByLabelText(/^Обед/)).toHaveDisplayValue('60');
    }
    expect(server.sent('POST')).toEqual([]);
  });

  test('an edit that waits offline is what the editor opens with next', async () => {
    const server = await openDay([{}]);
    // Dropped up to 9 times, so that repeated tries don't deliver the edit before the editor is
    // opened again.
    server.fail('PATCH', { drop: true }, 9);
    await press(ROW);
    await fill('Время ухода', '20:00');
    await press('Сохранить отметку');
    await gone('Сохранить отметку');
    expect(getPendingCount()).toBe(1);
    await press(ROW);
    // The server still holds 18:00, so 20:00 can only come from the waiting edit.
    expect(screen.getByLabelText('Время ухода')).toHaveDisplayValue('20:00');
  });

  test('a mark that waits shows in its row, and a later one for that day replaces it', async () => {
    const server = await openDay([]);
    server.fail('POST', { drop: true });
    await press(QUICK);
    // No sum yet: the line of a waiting mark ends with its state.
    await see('09:00–18:00 · 8 ч · обед 60 мин · ждёт отправки');
    expect(screen.queryByRole('button', { name: QUICK })).toBeNull();
    await press(ROW);
    await press('Прогул');
    await press('Сохранить отметку');
    await see('Отсутствие · ждёт отправки');
    // Delivers the queue inside act, because the mounted screen is drawn again as marks arrive.
    await act(() => flushQueue());
    await see('Отсутствие');
    // A single record shows that the later mark took the place of the waiting one and didn't
    // follow it.
    expect(server.db.workDays).toMatchObject([{ status: 'ABSENCE' }]);
  });

  test('a second correction starts from the one that waits', async () => {
    const server = await openDay([{ approval_status: 'approved' }]);
    server.fail('POST', { drop: true });
    // Each round changes one field. The result needs both: 09:00 to 22:00 less lunch is 12 h, and
    // 12 × 600 = 7200. A second correction based on the server's copy would end at 18:00 and give
    // 4800.
    for (const [field, text] of [
      ['Время ухода', '22:00'],
      ['Ставка, ₽', '600'],
    ] as const) {
      await press(ROW);
      await fill(field, text);
      await fill(/^Причина корректировки/, 'Сверка');
      await press('Сохранить корректировку');
      await gone('Сохранить корректировку');
    }
    await act(() => flushQueue());
    await see('09:00–22:00 · 12 ч · обед 60 мин · 7 200,00 ₽ · утверждено');
  });

  test('a new mark, its deletion and a closed month show although the day is never read again', async () => {
    const server = await openDay([]);
    // Set after the first reading, so whatever shows from here on comes from the answers to the
    // writes.
    server.fail(`GET ${MARKS}`, { status: 500 }, 9);
    await press(ROW);
    await press('Сохранить отметку');
    // The editor enters a new mark without a lunch, so it is 9 hours; the quick mark takes off 60
    // minutes.
    await see(/^09:00–18:00 · 9 ч/);
    await press(ROW);
    await press('Удалить с причиной');
    await fill('Причина удаления', 'Не тот');
    await press('Удалить');
    await press(QUICK);
    await press('Закрыть или открыть период');
    await press('Закрыть месяц');
    await see(/· период закрыт$/);
  });

  test('a waiting mark that is delivered under the open editor is edited, not entered again', async () => {
    const server = await openDay([]);
    server.fail('POST', { drop: true });
    await press(QUICK);
    await see(/ждёт отправки$/);
    await press(ROW);
    await press('Прогул');
    // The waiting mark reaches the server while the editor is open. The approve button that
    // follows is the sign that the editor now holds a delivered mark.
    await act(() => flushQueue());
    await see('Утвердить отметку');
    await press('Сохранить отметку');
    await see('Отсутствие');
    // A save that still took the mark for a new one would not leave one changed record.
    expect(server.db.workDays).toMatchObject([{ status: 'ABSENCE' }]);
  });

  test("a colleague's mark that turns up under a new one is not written over", async () => {
    const server = await openDay([]);
    await press(ROW);
    await press('Прогул');
    only({})(server);
    // Makes the screen read again with the editor open, so the colleague's mark is already known
    // when the save comes.
    await settle(lookAgain);
    await press('Сохранить отметку');
    await see('Отметка за этот день уже существует');
    expect(server.sent('PATCH')).toEqual([]);
  });

  test('a locked mark can only be corrected, with a reason', async () => {
    const server = await openDay([{ is_locked: true }]);
    await press(ROW);
    expect(screen.queryByText(/Утвердить отметку|Удалить с причиной/)).toBeNull();
    await press('Прогул');
    // Trimmed, this is 2 characters and too short. The later reason is sent without its outer
    // spaces.
    await fill('Причина корректировки', ' ой ');
    await press('Сохранить корректировку');
    await see('Укажите причину корректировки — минимум 3 символа');
    await fill('Причина корректировки', ' Не был ');
    await press('Сохранить корректировку');
    // An absence goes out with the times of a day off and no lunch, whatever the shift was before.
    expect(await sentBody(server, `POST ${MARKS}m0/correction`)).toEqual({
      reason: 'Не был',
      status: 'ABSENCE',
      start_time: '00:00:00',
      end_time: '00:01:00',
      lunch_minutes: 0,
      object_id: null,
      rate: null,
      payment_type: 'per_hour',
    });
    await see('Отсутствие · период закрыт');
  });

  test('a mark deleted without a network leaves its day to a new one, which follows the deletion', async () => {
    const server = await openDay([{}]);
    server.fail('DELETE', { drop: true });
    await press(ROW);
    await press('Удалить с причиной');
    await fill('Причина удаления', 'Не тот');
    await press('Удалить');
    await see(/удаление ждёт отправки$/);
    await press(ROW);
    await fill('Время ухода', '20:00');
    await press('Сохранить отметку');
    await see(/^09:00–20:00/);
    // The order is what counts: the lost DELETE, its repeat, then the POST. A POST ahead of the
    // deletion would meet the old mark.
    await flushQueue({ atOnce: true });
    expect(server.calls.filter(({ method }) => method !== 'GET').map(({ method }) => method)).toEqual([
      'DELETE',
      'DELETE',
      'POST',
    ]);
  });

  test('a refused deletion keeps its reason for the next try', async () => {
    const server = await openDay([{ approval_status: 'approved' }]);
    await press(ROW);
    await press('Удалить с причиной');
    await fill('Причина удаления', 'oops');
    // Refused once. The second press types nothing, so the equal addresses show that the form kept
    // the reason.
    server.fail('DELETE', { status: 403 });
    await press('Удалить');
    await see('Не удалось удалить отметку');
    await press('Удалить');
    await see('не отмечено');
    expect(server.sent(`DELETE ${MARKS}m0?reason=oops`)).toHaveLength(2);
  });
});

describe("one worker's timesheet", () => {
  const params = { id: 'worker-3' };

  test('lists the marks that count, newest first', async () => {
    // Four records, two of which count. The one of 2020 comes first in the data and must be shown
    // last; 9 h less 90 minutes is 7.5.
    const prepare = only({ year: 2020, lunch_minutes: 90 }, ...CORRECTED);
    await open(<WorkerTimesheetScreen />, { params, prepare });
    await see('Рабочие дни (2)');
    expect(screen.getAllByText(/^09:00–/).map(({ props }) => props.children)).toEqual([
      '09:00–18:00 · 8 ч · обед 60 мин',
      '09:00–18:00 · 7.5 ч · обед 90 мин',
    ]);
  });

  test('a saved day stays saved when the list fails to be read again', async () => {
    const server = await open(<WorkerTimesheetScreen />, { params, prepare: only() });
    // An end at 00:00 is taken as 23:59 of the same day: 14 h 59 min, shown as 15.
    await fill('Время ухода', '00:00');
    // Set after the first reading, so it hits the one that follows the save. The error of the list
    // and the note of success must stand side by side.
    server.fail(`GET ${MARKS}`, { status: 500 });
    await press('Сохранить день');
    await see('Не удалось загрузить данные табеля');
    await see('День сохранён');
    await press('Повторить');
    await see('09:00–23:59 · 15 ч');
    await press('Сохранить день');
    await see('Отметка за этот день уже существует');
    // A failed save takes the earlier note away, or both outcomes would show at once.
    await gone('День сохранён');
  });

  test('without a network a free day waits in the list, and a marked one is not taken', async () => {
    const server = await open(<WorkerTimesheetScreen />, { params, prepare: only({}) });
    await see('Рабочие дни (1)');
    server.fail('POST', { drop: true }, 9);
    // Today already has a mark, so this save has to fail at once and leave the queue empty. The
    // free day of 2020 may wait.
    await press('Отсутствие');
    await press('Сохранить день');
    await see(/^Не удалось сохранить день/);
    expect(getPendingCount()).toBe(0);
    await fill('ДД.ММ.ГГГГ', '01.02.2020');
    await press('Сохранить день');
    await see('Отсутствие · ждёт отправки');
  });
});

describe('the period report', () => {
  test('pays a corrected day once, and its search narrows the totals', async () => {
    // 3840 for the corrected day and 4200 of another worker make 8040; the two records that don't
    // count would add 10560.
    await open(<TimesheetReportScreen />, { prepare: only(...CORRECTED, { worker_id: 'worker-1', amount: 4200 }) });
    await see('Сумма: 8 040,00 ₽');
    await fill('Поиск по сотруднику…', 'васильев');
    await see('Сумма: 3 840,00 ₽');
    await see('Часов: 8 ч');
  });

  test('asks for no export of a period that is reversed or too long', async () => {
    const server = await open(<TimesheetReportScreen />, { prepare: only() });
    await see('За выбранный период отметок нет');
    await press('Открыть фильтры');
    // The start is still later than this end, so the period is reversed, and the message is
    // expected in two places.
    await fill('Дата по', '01.01.2020');
    await press('Excel');
    expect(await see('Проверьте даты: «С» не позже «По»')).toHaveLength(2);
    // 1 January 2019 to 1 January 2020 is 366 days with both ends, over the limit of 62. From 1
    // December it is 32, which passes the checks and gets as far as the platform's own message.
    await fill('Дата с', '01.01.2019');
    await press('Excel');
    await see('Период больше 62 дней — сузьте его для выгрузки');
    expect(server.sent('GET organizations/org-1/timesheet/export')).toEqual([]);
    await fill('Дата с', '01.12.2019');
    await press('Excel');
    await see('Выгрузка Excel доступна в веб-версии');
  });
});
