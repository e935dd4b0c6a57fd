/*
 * Runs the whole equipment screen against a test server whose data, failures and delays each test
 * sets for itself. The tests act as a user does, by visible text, then check both what is shown
 * and which requests were sent. Much of it is about order: what is read again, what has to wait,
 * and what survives a failed read. A failure or a held answer must be set up before the step that
 * triggers its request.
 */
import { fireEvent, screen, waitFor } from '@testing-library/react-native';
import { settle } from '@tests/draw';
import { button, fill, gone, open, press, reopen, see, sentBody, setParams } from '@tests/screen';
import { pickMedia } from '@/core/files/pickMedia';
import { EquipmentScreen } from './EquipmentScreen';
import { linkKey, parseEquipmentParams } from './equipmentLink';

jest.mock('@/core/files/pickMedia', () => ({ cameraAvailable: true, pickMedia: jest.fn() }));

const BASE = 'organizations/org-1/equipment';
const SEARCH = 'Поиск: название, инв. №, модель…';

/**
 * The answer of the picker is queued for one call only and has to be there before the press.
 * Waiting for the name makes sure that the file is in the form before the test goes on.
 */
async function attach(fileName: string) {
  jest.mocked(pickMedia).mockResolvedValueOnce([{ uri: `file:///${fileName}`, fileName, type: 'image' }]);
  await press('Из галереи');
  await see(fileName);
}

// A repeated parameter counts by its first value, so ['fuel', 'list'] gives 'fuel'. An unknown tab
// and action leave their places empty but keep the machine: '|7|'. With neither a known tab nor a
// machine there is no key, though 'movement' is a known action.
test.each([
  [{ tab: ['fuel', 'list'], equipment_id: '7', action: 'refill' }, 'fuel|7|refill'],
  [{ tab: 'garage', equipment_id: '7', action: 'wash' }, '|7|'],
  [{ tab: 'garage', equipment_id: '', action: 'movement' }, undefined],
])('the link %j', (query, key) => {
  expect(linkKey(parseEquipmentParams(query))).toBe(key);
});

describe('the machines', () => {
  test('a new one gets its files after its creation, and the one that fails is named', async () => {
    const server = await open(<EquipmentScreen />, { params: { new: 'equipment' } });
    await press('Создать');
    await see('Укажите название');
    // The spaces around the name have to go, as the machine is looked up below by the bare title.
    // The price is typed the Russian way and must arrive as 1500000.5.
    await fill('Название', ' Автовышка ');
    await fill('Цена покупки, ₽', '1 500 000,50');
    await attach('first.jpg');
    await attach('second.jpg');
    // Files picked for a machine that doesn't exist yet are only kept in the form; they need its
    // id to be sent.
    expect(server.sent('POST')).toEqual([]);
    // Fails one upload, the first. The second must still go through, which leaves one document
    // with the machine.
    server.fail(`POST ${BASE}/equipment-new`, { status: 500 });
    await press('Создать');
    await see('Не удалось загрузить файл «first.jpg»');
    await see('Единица техники заведена');
    const machine = server.db.equipment.find(({ title }) => title === 'Автовышка');
    expect(machine).toMatchObject({ purchase_price: 1500000.5, year_of_manufacture: null, ownership: 'own' });
    const documents = server.db.equipmentDocuments.filter(({ equipment_id }) => equipment_id === machine?.id);
    expect(documents.map(({ title }) => title)).toEqual(['second.jpg']);
    await see('без номера · собственная · На складе · документов: 1');
  });

  test('files of a machine that came back without an id are named as lost', async () => {
    const server = await open(<EquipmentScreen />, { params: { new: 'equipment' } });
    await fill('Название', 'Автовышка');
    await attach('first.jpg');
    // The creation succeeds, but the empty body gives no id to hang the file on. The form closes
    // all the same, since the machine does exist.
    server.fail(`POST ${BASE}/`, { status: 201, body: '' });
    await press('Создать');
    await see('Не удалось загрузить файл «first.jpg»');
    await gone('Новая единица техники');
  });

  test('a price that does not read never wipes the stored one; documents change at once', async () => {
    const server = await open(<EquipmentScreen />);
    await fill(SEARCH, 'т гусеничный');
    await see('Найдено: 1');
    await press('Изменить');
    // Text that isn't a number must stop the save with a message. Sent as an empty price, it would
    // erase the stored one.
    await fill('Цена покупки, ₽', '12 млн');
    await press('Сохранить');
    await see('Цена покупки: укажите число');
    expect(server.sent('PATCH')).toEqual([]);
    // With a machine that already exists, adding and deleting files doesn't wait for the save
    // button.
    await attach('cab.jpg');
    await press('Удалить Паспорт машины');
    await gone('Паспорт машины');
    await fill('Цена покупки, ₽', '12 000 000');
    await press('Сохранить');
    expect(await sentBody(server, 'PATCH')).toMatchObject({ purchase_price: 12000000, model: 'ЭГ-210' });
    await see('цена покупки: 12 000 000,00 ₽');
  });

  test('an edit saved at once keeps the price and the mark that a colleague has set since', async () => {
    const server = await open(<EquipmentScreen />);
    await fill(SEARCH, 'т гусеничный');
    await see('Найдено: 1');
    // Changes the stored machine behind the back of the list, which still holds the old price and
    // mark.
    Object.assign(server.db.equipment[0] ?? {}, { purchase_price: 777000, rental_available: true });
    // Holds back the card of the machine, so the save is pressed before the form has the fresh
    // values. The PATCH may leave only after the release, and it must carry the colleague's price
    // next to the new model.
    const { release } = server.hold(`GET ${BASE}/equipment-1/card`);
    await press('Изменить');
    await fill('Модель', 'ЭГ-220');
    await press('Сохранить');
    expect(server.sent('PATCH')).toEqual([]);
    release();
    const saved = { model: 'ЭГ-220', purchase_price: 777000, rental_available: true };
    expect(await sentBody(server, 'PATCH')).toMatchObject(saved);
  });

  test('late documents of one machine stay out of the next form', async () => {
    // The promise runs its function at once, so `answer` is the real resolver by the time it's
    // called; the empty function only gives the variable a type and a first value.
    let answer = () => {};
    const wait = new Promise<void>((resolve) => {
      answer = resolve;
    });
    const server = await open(<EquipmentScreen />);
    // The documents of the first machine stay on their way until `answer` is called, when the form
    // of a new machine is already open.
    server.fail(`GET ${BASE}/equipment-1/documents`, { wait });
    await fill(SEARCH, 'гусеничный');
    await see('Найдено: 1');
    await press('Изменить');
    await press('Отмена');
    await press('Завести технику');
    answer();
    // Attaching a file takes a few turns, which gives the late answer time to land. The check
    // after it doesn't wait, so without this step it could pass too early.
    await attach('own.jpg');
    expect(screen.queryByText('Паспорт машины')).toBeNull();
  });

  test.each([
    ['fuel', 'ГСМ', 'Заправить'],
    ['rental', 'Аренда', 'Собрать акт'],
  ])('are read once for the %s tab, by a link and from a list with or without a filter', async (tab, chip, text) => {
    const server = await open(<EquipmentScreen />, { params: { tab } });
    // Counts the reads of the machine list alone; the query mark keeps out the card, documents and
    // journals.
    const reads = () => server.sent(`GET ${BASE}/?`).length;
    // A filter of the list has the name of a tab.
    const enter = () => settle(() => fireEvent.press(screen.getAllByRole('button', { name: chip })[0] ?? screen.root));
    await see(text);
    // The link changes the tab while the first read is under way, and that must not start another.
    expect(reads()).toBe(1);
    await press('Техника');
    await see(/^Найдено/);
    await enter();
    // Going to the list and back with no filter adds one read each way: 1, 2, 3.
    expect(reads()).toBe(3);
    await press('Техника');
    await fill(SEARCH, 'каток');
    await waitFor(() => expect(reads()).toBe(5));
    await enter();
    // The return to the list made the fourth read and the search the fifth. Entering the tab drops
    // the search, and the changed query is read once, not once more by a reload.
    expect(reads()).toBe(6);
  });

  test.each(['ГСМ', 'Движения', 'ТО'])(
    '«%s» chooses from the whole fleet, and the list gets its filter back',
    async (tab) => {
      const server = await open(<EquipmentScreen />);
      // Looks at the latest list request only, decoded so that the Russian search text can be
      // compared as written.
      const asked = (query: string) =>
        waitFor(() => expect(decodeURI(server.sent(`GET ${BASE}/?`).at(-1)?.path ?? '')).toBe(`${BASE}/?${query}`));
      await fill(SEARCH, ' каток ');
      await asked('archived=false&search=каток');
      await press(tab);
      // The form of another tab needs all machines, so the search is dropped there and comes back
      // with the list.
      await asked('archived=false');
      await press('Техника');
      await asked('archived=false&search=каток');
      await press('Архив');
      await see('Ничего не найдено по фильтру');
    },
  );
});

test('a link opens a movement for its machine, and refused firms leave the places', async () => {
  const params = { tab: 'movements', equipment_id: 'equipment-7', action: 'movement' };
  const server = await open(<EquipmentScreen />, {
    params,
    // Set before the first render, so the very first read of the counterparties is refused. The
    // warehouses and objects must still be there to choose from.
    prepare: ({ fail }) => fail('GET counterparties', { status: 403 }),
  });
  const [warehouse, object] = [server.db.warehouses[0], server.db.objects[0]];
  await press(/^Откуда/);
  await press(`Склад: ${warehouse?.title}`);
  await press(/^Куда/);
  await press(`Объект: ${object?.title}`);
  // An amount that doesn't read stops the sending; corrected to '125 400' it goes out as 125400,
  // while the untouched price goes as null.
  await fill('Сумма, ₽', 'много');
  await press('Провести');
  await see('Сумма: укажите число');
  await fill('Сумма, ₽', '125 400');
  await press('Провести');
  expect(await sentBody(server, 'POST')).toMatchObject({
    equipment_id: 'equipment-7',
    movement_type: 'transfer',
    to_location_id: object?.id,
    price: null,
    amount: 125400,
  });
  await see(/^Перемещение · из: /);
  await see('Только машина: Каток грунтовый 12 т');
  expect(server.sent(`GET ${BASE}/movements`).at(-1)?.path).toContain('equipment_id=equipment-7&limit=200');

  await press('Показать все машины');
  // A new object with the same values is still the same link, so the filter that the user has just
  // lifted must not come back.
  setParams({ ...params });
  await gone(/Только машина/);
  await waitFor(() => expect(server.sent(`GET ${BASE}/movements`).at(-1)?.path).toBe(`${BASE}/movements?limit=200`));
});

test('a reading needs a machine and a number, takes zero, and is annulled only after a yes', async () => {
  const server = await open(<EquipmentScreen />, { params: { tab: 'readings' } });
  await see('Выберите технику');
  // The journal of readings belongs to one machine, so nothing is asked until one is chosen.
  expect(server.sent(`GET ${BASE}/meter-readings`)).toEqual([]);
  // With the journal emptied, the zero seen below can only be the reading entered here.
  server.db.meterReadings.length = 0;
  setParams({ tab: 'readings', equipment_id: 'equipment-7', action: 'reading' });
  await fill('Значение', 'сто');
  await press('Внести');
  await see('Укажите значение счётчика');
  // Zero is a valid reading and must not be taken for an empty field.
  await fill('Значение', '0');
  await press('Внести');
  await see('Моточасы: 0');

  await press('Аннулировать');
  await press('Отмена');
  // Cancelling the question sends nothing.
  expect(server.sent(`POST ${BASE}/meter-readings/`)).toEqual([]);
  await press('Аннулировать');
  await see('Аннулировать показание?');
  fireEvent.press(screen.getByText('Аннулировать'));
  await see(/ · аннулировано$/);
  expect(screen.queryByRole('button', { name: 'Аннулировать' })).toBeNull();
});

test('without a network a machine is moved by the lists read before', async () => {
  const server = await open(<EquipmentScreen />);
  // From here every GET fails with no answer, while a POST still works, so the movement itself can
  // be saved.
  server.fail('GET', { drop: true }, Infinity);
  await reopen(<EquipmentScreen />);
  await see('Не удалось загрузить данные');
  await press('Движения');
  await press('Провести движение');
  // All three pickers have to offer what was read before the screen was opened again.
  for (const [picker, option] of [
    [/^Техника: /, /^Каток/],
    [/^Откуда/, 'Склад: Центральный склад'],
    [/^Куда/, 'Объект: Корпус 2'],
  ] as const) {
    await press(picker);
    await press(option);
  }
  await press('Провести');
  await see('Движение проведено');
});

test('a search in the list narrows no form, also once the line is dead', async () => {
  const server = await open(<EquipmentScreen />);
  await fill(SEARCH, 'каток');
  // The narrowed list has to be asked for and received before the network goes, so that it is the
  // last one read.
  await waitFor(() => expect(decodeURI(server.sent('GET').at(-1)?.path ?? '')).toContain('search=каток'));
  await settle();
  server.fail('GET', { drop: true }, Infinity);
  await press('Движения');
  await press('Провести движение');
  await press(/^Техника: /);
  // The excavator doesn't match the search, so seeing it shows that the form chooses from the
  // whole fleet.
  await see(/^Экскаватор гусеничный/);
});

describe('when the reading after a change fails', () => {
  test('the next meter reading can still be entered', async () => {
    const params = { tab: 'readings', equipment_id: 'equipment-1', action: 'reading' };
    const server = await open(<EquipmentScreen />, { params });
    await see(/^Моточасы: /);
    await fill('Значение', '99999');
    // The form is already filled in, so the save goes through and only the reading after it fails.
    server.fail('GET', { drop: true }, Infinity);
    await press('Внести');
    await see('Не удалось загрузить данные');
    await settle();
    expect(button('Внести показание')).toBeEnabled();
  });

  test('a deleted file is gone, and the form can still be saved', async () => {
    const server = await open(<EquipmentScreen />);
    await fill(SEARCH, server.db.equipment[0]?.inventory_number ?? '');
    // Pressing by name needs a single such button, hence the wait until the list is down to one
    // machine.
    await waitFor(() => expect(screen.getAllByRole('button', { name: 'Изменить' })).toHaveLength(1));
    await press('Изменить');
    await see('Паспорт машины');
    // The deletion itself succeeds; only the documents can't be read again. The file must vanish
    // all the same, and the failed read must not block the save.
    server.fail('GET', { drop: true }, Infinity);
    await press('Удалить Паспорт машины');
    await see('Не удалось загрузить документы');
    await gone('Паспорт машины');
    await press('Сохранить');
    await see('Техника обновлена');
  });
});
