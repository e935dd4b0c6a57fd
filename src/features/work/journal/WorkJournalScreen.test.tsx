/*
 * Checks the journal screen against a test server: writing entries, switching objects, deleting,
 * and working with failed or dropped requests. Each test opens the screen anew and judges it by
 * the texts shown and the bodies sent. Failures are set up on the server just before the step that
 * should meet them.
 */
import { screen } from '@testing-library/react-native';
import { fill, gone, open, press, reopen, see, sentBody } from '@tests/screen';
import { todayIso } from '@/core/text/format';
import { WorkJournalScreen } from './WorkJournalScreen';

const JOURNAL = 'organizations/org-1/work-journal/';

test('an entry needs a description and a date that reads; the date serves the next one, and none means today', async () => {
  const server = await open(<WorkJournalScreen />);
  await see(/^Вынос осей/);
  await press('Добавить запись');
  await press('Добавить');
  await see('Опишите выполненные работы');
  // The spaces around the text must be gone from the body that is checked below.
  await fill('Что выполнено', ' Обратная засыпка ');
  await fill('Дата', '5.3.24');
  await press('Добавить');
  await see(/^Дата: укажите дату/);
  // Both refusals happen in the form, so the server must not have heard of either.
  expect(server.sent('POST')).toEqual([]);

  await fill('Дата', '5/3/2024');
  await fill('Раздел работ', ' ');
  await press('Добавить');
  expect(await sentBody(server, `POST ${JOURNAL}`)).toEqual({
    work_object_id: 'object-1',
    entry_date: '2024-03-05',
    description: 'Обратная засыпка',
    section: null,
    contractor: null,
  });
  await see('№5 · 05.03.2024');

  await press('Добавить запись');
  // Only the year is compared, which is enough to tell the kept date from a reset to today's.
  expect(screen.getByLabelText('Дата')).toHaveDisplayValue(/2024$/);
  expect(screen.getByLabelText('Что выполнено')).toHaveDisplayValue('');
  await fill('Что выполнено', 'Уплотнение');
  // An emptied date is allowed, and the entry is then sent with today's.
  await fill('Дата', '');
  await press('Добавить');
  await see(/^№6/);
  expect(await sentBody(server, `POST ${JOURNAL}`)).toMatchObject({ entry_date: todayIso() });
});

test('the entries of one object never stand under another', async () => {
  const server = await open(<WorkJournalScreen />);
  await see(/^Вынос осей/);
  // Makes the read for the other object fail. The entries of the first must vanish all the same,
  // and the journal must not be called empty either.
  server.fail(`GET ${JOURNAL}`, { status: 500 });
  await press(/^Объект/);
  await press('Корпус 1');
  await see('Не удалось загрузить журнал');
  expect(screen.queryByText(/^Вынос осей|журнал пуст/)).toBeNull();
  await press('Повторить');
  await see(/^Армирование перекрытия/);
});

test('an entry is deleted without a question, and stays when that is refused', async () => {
  // Leaves a single entry, so there is one delete button to press and its removal empties the
  // journal.
  const server = await open(<WorkJournalScreen />, { prepare: ({ db }) => db.workJournal.splice(1) });
  // Fails one request only: the second press goes through and has to take the error text away.
  server.fail('DELETE', { status: 403 });
  await press('Удалить запись');
  await see('Не удалось удалить запись');
  await press('Удалить запись');
  await see('Записей пока нет — журнал пуст.');
  await gone('Не удалось удалить запись');
});

test('without a network an entry is written for an object read before', async () => {
  const server = await open(<WorkJournalScreen />);
  // From here on no read gets an answer, so the reopened screen has only what was read before.
  // Writing still works.
  server.fail('GET', { drop: true }, Infinity);
  await reopen(<WorkJournalScreen />);
  await press(/^Объект/);
  await press('Корпус 1');
  await press('Добавить запись');
  await fill('Что выполнено', 'Уплотнение');
  await press('Добавить');
  expect(await sentBody(server, `POST ${JOURNAL}`)).toMatchObject({ work_object_id: 'object-2' });
});

test('objects that failed to load are not told as none', async () => {
  const server = await open(<WorkJournalScreen />, {
    prepare: ({ fail }) => fail('GET work_objects/', { status: 500 }),
  });
  await see('Не удалось загрузить объекты');
  expect(screen.queryByText('Сначала заведите объект.')).toBeNull();
  // Now there really are no objects, so a successful retry must give the text that the failure
  // above must not.
  server.db.objects.splice(0);
  await press('Повторить');
  await see('Сначала заведите объект.');
});
