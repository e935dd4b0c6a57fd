/*
 * Runs the whole materials screen against a fake server, through the labels and texts that a user
 * meets. A test opens the screen with address parameters, acts on it, and then checks what is
 * shown or what was sent. Test data is changed in the server's db, either before the first
 * reading, through prepare, or in the middle of a test to imitate a change made elsewhere.
 * Failures are set up with server.fail before the step that should run into them.
 */
import { fireEvent, screen, waitFor } from '@testing-library/react-native';
import { settle } from '@tests/draw';
import { button, cover, fill, gone, open, press, reopen, type Server, see, sentBody, uncover } from '@tests/screen';
import { todayIso } from '@/core/text/format';
import { MaterialsScreen } from './MaterialsScreen';

// Replaces the device's picker with one that hands over a file at once. The camera has to count as
// available here, because MaterialFiles decides on its button when the module loads.
jest.mock('@/core/files/pickMedia', () => ({
  cameraAvailable: true,
  pickMedia: async () => [{ uri: 'file:///x', fileName: 'a.jpg' }],
}));

const MATERIALS = 'organizations/org-1/materials';
const BALANCE_SEARCH = 'Поиск: материал, артикул или объект/склад…';
const textOf = (label: string) => screen.getByLabelText(label).props.value;

/**
 * The first press opens the choice and the second takes an option from it.
 */
async function choose(field: RegExp, option: string | RegExp) {
  await press(field);
  await press(option);
}

// Restores the clock even when the test that replaced it fails halfway.
afterEach(() => jest.useRealTimers());

describe('the catalogue', () => {
  test('a material is created by the address, edited and archived', async () => {
    const server = await open(<MaterialsScreen />, { params: { new: 'material' } });
    // The spaces around the title check the trimming: the body below has none.
    await fill('Название', ' Ящик тарный ');
    await fill('Минимальный остаток', 'мало');
    await press('Создать');
    await see('Минимальный остаток: укажите число');
    await fill('Минимальный остаток', '1,5');
    await press('Из галереи');
    // This button appears only once the form has the photo's address, so the upload is over before
    // the form is submitted.
    await see('Убрать фото');
    await press('Создать');
    await see('Материал создан');
    const created = await sentBody(server, `POST ${MATERIALS}/`);
    // The unit wasn't touched and goes out as the default, the comma is read as a decimal point,
    // and the blank article becomes null.
    expect(created).toMatchObject({ title: 'Ящик тарный', unit: 'шт', min_quantity: 1.5, article: null });

    await fill('Поиск материала…', 'тарный');
    await see('Найдено: 1');
    await press('Изменить');
    await fill('Артикул', 'Я-1');
    await press('Сохранить');
    await see('шт · арт. Я-1 · остаток 0');
    // Only the article was edited, yet the photo and the minimum are sent again, since an update
    // carries the whole form.
    expect(await sentBody(server, 'PATCH')).toMatchObject({ photo_url: expect.any(String), min_quantity: 1.5 });

    await press('Архив');
    // The search is still on, so the count drops from 1 to 0 as the archived material leaves the
    // list.
    await see('Найдено: 0');
  });

  test('a late photo does not land in the form that was opened after it', async () => {
    const server = await open(<MaterialsScreen />, { params: { new: 'material' } });
    // The promise runs its function at once, so arrive is already the real resolver when the
    // upload begins.
    let arrive = () => {};
    server.fail(`POST ${MATERIALS}/uploads`, { wait: new Promise<void>((resolve) => (arrive = resolve)) });
    await press('Снять фото');
    await see('Загружаем файл…');
    expect(button('Создать')).toBeDisabled();
    // The form is closed with its upload still waiting, and another material's form is opened
    // before the answer is let through.
    await press('Отмена');
    await fill('Поиск материала…', 'цемент м500');
    await see('Найдено: 1');
    await press('Изменить');
    await settle(() => arrive());
    await press('Сохранить');
    // The null shows that the late address went nowhere: this material had no photo and still has
    // none.
    expect(await sentBody(server, 'PATCH')).toMatchObject({ title: 'Цемент М500', photo_url: null });
  });
});

describe('the movement form', () => {
  test('keeps its entries when refused or dismissed, and the route after a posting', async () => {
    const server = await open(<MaterialsScreen />, { params: { tab: 'lots' } });
    await press('Провести движение');
    await press('Списание');
    await choose(/^Материал:/, /^Арматура А500С 8 мм \(т\) · СТ-1001/);
    await see('Сертификат просрочен');
    // More than the warehouse holds, so the write-off is refused and the entries can be checked
    // after a refusal.
    await fill('Количество', '9 000 000');
    await choose(/^Откуда/, 'Склад: Центральный склад');
    await fill('Причина списания', 'бой');
    await press('Провести');
    await see(/а нужно 9000000/);
    await press('Отмена');

    await press('Провести движение');
    // The text comes back as typed, with its spaces, while the message of the refusal is gone.
    expect(textOf('Количество')).toBe('9 000 000');
    await gone(/а нужно/);
    // As a receipt the same quantity can be posted, since nothing has to be in stock for it.
    await press('Поступление');
    await choose(/^Куда/, 'Склад: Склад на Лесной');
    // Forgets the earlier requests, so that the counts below cover only what the posting sets off:
    // one new reading of each list.
    server.calls.length = 0;
    await press('Провести');
    await see('Движение проведено');
    await waitFor(() => {
      expect(server.sent(`GET ${MATERIALS}/balances`)).toHaveLength(1);
      expect(server.sent(`GET ${MATERIALS}/?`)).toHaveLength(1);
    });

    await press('Провести движение');
    // The quantity and the comment are used up by the posting, while the destination stays for the
    // next movement.
    expect([textOf('Количество'), textOf('Комментарий')]).toEqual(['', '']);
    expect(button('Куда: Склад: Склад на Лесной')).toBeTruthy();
  });

  test('forgets a kept material that was archived since', async () => {
    const server = await open(<MaterialsScreen />, { params: { tab: 'lots' } });
    await press('Провести движение');
    await choose(/^Материал:/, /^Арматура А500С 8 мм/);
    await choose(/^Куда/, 'Склад: Склад на Лесной');
    await fill('Количество', '1');
    // Archives the material behind the screen's back; the form learns of it from the lists read
    // after the posting.
    for (const one of server.db.materials) one.is_archived ||= one.title.startsWith('Арматура А500С 8 мм');
    await press('Провести');
    await see('Движение проведено');

    await press('Провести движение');
    await see('Выберите…');
    await fill('Количество', '1');
    await press('Провести');
    // The material is asked for again although it was chosen earlier, and the destination is still
    // kept.
    await see('Выберите материал');
    expect(button('Куда: Склад: Склад на Лесной')).toBeTruthy();
  });

  test('offers without a network what was read before', async () => {
    const server = await open(<MaterialsScreen />);
    // Every reading fails from here on, but sending still works. The reopened screen has only what
    // was read the first time.
    server.fail('GET', { drop: true }, Infinity);
    await reopen(<MaterialsScreen />);
    await see('Не удалось загрузить данные');
    await press('Провести движение');
    await choose(/^Материал:/, /^Арматура А500С 8 мм/);
    await choose(/^Куда/, 'Склад: Склад на Лесной');
    await choose(/^Наряд/, /^Монолит/);
    await fill('Количество', '1');
    await press('Провести');
    await see('Движение проведено');
  });

  test('opens at the present minute, until the user has set a time', async () => {
    // The clock starts at 09:30 on 5 March, as months count from 0. It keeps moving by itself,
    // because the waiting inside the helpers would otherwise hang.
    jest.useFakeTimers({ advanceTimers: true, now: new Date(2026, 2, 5, 9, 30) });
    await open(<MaterialsScreen />, { params: { tab: 'lots' } });
    const reopenAt = async (minute: number) => {
      await press('Отмена');
      jest.setSystemTime(new Date(2026, 2, 5, 9, minute));
      await press('Провести движение');
      return textOf('Время');
    };
    await press('Провести движение');
    // An untouched time follows the clock from 09:30 to 09:35, but 08:00 set by hand is still
    // there at 09:40.
    expect(await reopenAt(35)).toBe('09:35');
    await fill('Время', '08:00');
    expect(await reopenAt(40)).toBe('08:00');
  });

  test('shows the object that a work order brings along, and both can be taken off', async () => {
    const server = await open(<MaterialsScreen />, { params: { tab: 'lots' } });
    // The order must be open and have an object of its own, or it would bring nothing along.
    const order = server.db.workOrders.find(({ status, object_id }) => status !== 'CLOSED' && object_id);
    await press('Провести движение');
    await choose(/^Материал:/, /^Арматура А500С 8 мм/);
    await fill('Количество', '1');
    await press(/^Куда/);
    await fill('Поиск…', `Объект: ${server.db.objects[0]?.title}`);
    await press(`Объект: ${server.db.objects[0]?.title}`);
    // With an object as the destination there is no separate field for the object of use; it is
    // back once the order is chosen.
    await gone('Объект расхода (закупка)');
    await choose(/^Наряд/, String(order?.title));
    await choose(/^Объект расхода/, 'Без объекта (на организацию)');
    await choose(/^Наряд/, 'Без наряда');
    await press('Провести');
    const body = await sentBody(server, `POST ${MATERIALS}/movements`);
    // Once both are taken off, the body has no work order field at all, not even an empty one.
    expect(Object.keys(body).filter((field) => field.startsWith('work_'))).toEqual([]);
  });
});

test('a reservation needs a quantity, stands in the list and is closed', async () => {
  await open(<MaterialsScreen />, {
    params: { tab: 'reservations' },
    // Starts without reservations and with 5 in the warehouse, enough to cover the 2.5 reserved
    // later.
    prepare: ({ db }) => {
      db.reservations.length = 0;
      const place = { to_location_type: 'warehouse', to_location_id: 'warehouse-1' } as const;
      db.movements.push({
        id: 'm',
        movement_type: 'receipt',
        posted: true,
        material_id: 'material-1',
        quantity: 5,
        ...place,
      });
    },
  });
  await see('Активных резервов нет.');
  await press('Зарезервировать материал');
  await choose(/^Материал:/, 'Арматура А500С 8 мм');
  await choose(/^Где лежит/, 'Склад: Центральный склад');
  await press('Зарезервировать');
  // The first attempt has no quantity and is refused by the form.
  await see('Количество больше нуля');
  await fill('Количество', '2,5');
  await press('Зарезервировать');
  await see('Арматура А500С 8 мм · 2.5');
  await press('Закрыть резерв');
  await see('Активных резервов нет.');
});

test('a lot is added; of seven materials that run low five are named', async () => {
  await open(<MaterialsScreen />, {
    params: { tab: 'lots' },
    prepare: ({ db }) => {
      db.lots.length = 0;
      // The first seven materials get a minimum far above any stock and the rest get none, so
      // exactly seven run low.
      for (const [index, material] of db.materials.entries()) material.min_quantity = index < 7 ? 999_999 : null;
    },
  });
  await see('Ниже минимального остатка: 7');
  // The heading counts all seven, while the list below it names five.
  expect(await see(/ из 999999 /)).toHaveLength(5);
  await press('Добавить партию');
  await choose(/^Материал:/, 'Арматура А500С 8 мм');
  await fill('Номер партии', 'А-7');
  await press('Сохранить партию');
  await see('Арматура А500С 8 мм · партия А-7');
});

describe('the balances', () => {
  test('are read once for the hub and the tab, on entering and at a return', async () => {
    const server = await open(<MaterialsScreen />, { params: { tab: 'balances' } });
    await see(/^Позиций/);
    // The hub and the tab both need the balances without a filter, and they share one reading.
    expect(server.sent(`GET ${MATERIALS}/balances`)).toHaveLength(1);
    await cover();
    // Set while the screen is covered, so the reading made on the return is the one that fails.
    server.fail(`GET ${MATERIALS}/balances`, { status: 500, body: { detail: 'SQL' } });
    await uncover();
    await see('Не удалось загрузить остатки');
    expect(server.sent(`GET ${MATERIALS}/balances`)).toHaveLength(2);
  });

  test('a link narrows them to its object, and the search goes to the server', async () => {
    // The address names both an object and a warehouse; the requests below show that the object
    // wins.
    const server = await open(<MaterialsScreen />, { params: { object: 'object-2', warehouse: 'warehouse-1' } });
    await see(`Объект: ${server.db.objects.find(({ id }) => id === 'object-2')?.title}`);
    await fill(BALANCE_SEARCH, ' zzz ');
    await see(/^Ничего не найдено — измените запрос/);
    // The search text is sent without its spaces and added to the object filter instead of
    // replacing it.
    expect(server.sent(`GET ${MATERIALS}/balances?`).map(({ path }) => path.split('?')[1])).toEqual([
      'location_type=object&object_id=object-2',
      'q=zzz&location_type=object&object_id=object-2',
    ]);
  });

  test('follow a reversal made on the stock card over them', async () => {
    const prepare = ({ db }: Server) => {
      const entry = {
        posted: true,
        movement_type: 'receipt',
        material_id: 'material-1',
        to_location_type: 'warehouse',
        to_location_id: 'warehouse-1',
      } as const;
      // Replaces all the movements with two receipts a minute apart, so the balance is 10 + 4 =
      // 14.
      db.movements.splice(
        0,
        Infinity,
        { ...entry, id: 'movement-1', quantity: 10, movement_date: `${todayIso()}T00:00:00` },
        { ...entry, id: 'movement-2', quantity: 4, movement_date: `${todayIso()}T00:01:00` },
      );
      db.reservations.length = 0;
    };
    await open(<MaterialsScreen />, { params: { tab: 'balances' }, prepare });
    await see('Остаток: 14 т');
    await press(/^Остаток: /);
    const [newest] = await screen.findAllByLabelText('Сторнировать движение');
    await settle(() => fireEvent.press(newest ?? screen.root));
    await fill('Причина', 'дубль');
    // The same word stands on the screen more than once, and the last one is the button that
    // confirms.
    await settle(() => fireEvent.press(screen.getAllByText('Сторнировать').at(-1) ?? screen.root));
    await see('Сторно проведено');
    // Neither the reversed movement nor its reversal can be taken back.
    await waitFor(() => expect(screen.getAllByLabelText('Сторнировать движение')).toHaveLength(1));
    await press('Закрыть карточку М-17');
    // The 4 are taken back and the tab under the card shows the remaining 10 without being opened
    // anew.
    await see('Остаток: 10 т');
  });

  test('a failed read is no empty list', async () => {
    await open(<MaterialsScreen />, {
      params: { warehouse: 'warehouse-1' },
      // Only the filtered reading fails, as its address has a question mark. The link to a
      // warehouse makes the tab use it.
      prepare: ({ fail }) => fail(`GET ${MATERIALS}/balances?`, { status: 500, body: { detail: 'SQL' } }),
    });
    await see('Не удалось загрузить остатки');
    // The counter of positions must be absent, or a failure would look like a warehouse with
    // nothing in it.
    await gone(/^Позиций/);
    await press('Повторить');
    await see(/^Позиций/);
  });
});
