/*
 * Drives the warehouse and count screens against a test server, and checks both what the user sees
 * and what was sent or stored. Each test opens a screen, acts on it by its visible Russian labels
 * and waits for the outcome. A failure has to be set with server.fail before the press or load
 * that should meet it. The count tests also read or change the server's data directly, which
 * stands for another user or proves what was saved.
 */
import { fireEvent, screen, waitFor } from '@testing-library/react-native';
import { draw } from '@tests/draw';
import { button, fill, gone, open, press, see, sentBody } from '@tests/screen';
import { getInventory, setInventoryFact } from '@/api/stock/inventory';
import { getBalances } from '@/api/stock/stock';
import { api } from '@/core/server/http';
import { InventoryCardScreen } from '@/features/stock/inventory/InventoryCardScreen';
import { PlacesScreen } from '@/features/stock/places/PlacesScreen';
import { WarehouseHubScreen } from '@/features/stock/places/WarehouseHubScreen';

describe('the warehouses', () => {
  test('a new one is asked for by the address, needs a name, and stands in the list', async () => {
    const server = await open(<PlacesScreen />, { params: { new: 'place' } });
    await fill('Название', '  ');
    await press('Создать');
    await see('Укажите название');
    // A name of two spaces is stopped on the form, so no request may leave. The next attempt shows
    // that the name is trimmed and that fields left blank go as null.
    expect(server.sent('POST')).toEqual([]);
    await fill('Название', ' Склад на Садовой ');
    await press('Создать');
    expect(await sentBody(server, 'POST')).toEqual({
      title: 'Склад на Садовой',
      address: null,
      comment: null,
    });
    await see('Склад создан');
    await gone('Новый склад');
    await see('Склад на Садовой');
  });

  test('one goes to the archive and comes back from it', async () => {
    const server = await open(<PlacesScreen />);
    await fill('Поиск: название, адрес…', 'лесной');
    await press('В архив');
    await see('Склад в архиве');
    await gone('Склад на Лесной');
    await press('Архив');
    await see('Склад на Лесной');
    // Set only now, because the first PATCH, which archived the warehouse, had to succeed. The
    // reply's own detail must reach the user, and the warehouse must stay among the archived ones.
    server.fail('PATCH', { status: 409, body: { detail: 'Склад занят' } });
    await press('Вернуть из архива');
    await see('Склад занят');
    await see('Склад на Лесной');
  });

  test('the card says what it could not read, and reads it again', async () => {
    await open(<WarehouseHubScreen />, {
      params: { id: 'warehouse-1' },
      // The failure has to be in place before the screen first loads. It is not set again, so the
      // retry gets through and the figures appear.
      prepare: (server) => server.fail('GET organizations/org-1/materials/balances', { status: 500 }),
    });
    await see('Не удалось загрузить остатки');
    await gone('Стоимость остатков');
    fireEvent.press(screen.getByText('Повторить'));
    await see('Стоимость остатков');
    await see('По средней цене поступлений');
  });
});

describe('a count', () => {
  test('a word is no fact; a refused save keeps what is typed; the posting makes the stock follow', async () => {
    const server = await open(<InventoryCardScreen />, { params: { id: 'inventory-1' } });
    await screen.findAllByLabelText(/^Факт/);
    const count = await getInventory('org-1', 'inventory-1');
    const title = count.lines?.[0]?.material_title ?? '';
    // A function, so that the field is looked up afresh at each use and its current props are
    // read.
    const fact = () => screen.getByLabelText(`Факт: ${title}`);
    fireEvent.changeText(fact(), '12x');
    await press('Сохранить факт');
    await see(`Введите число: ${title}`);
    expect(server.sent('PATCH')).toEqual([]);

    fireEvent.changeText(fact(), '1 250,5');
    server.fail('PATCH', { status: 500 });
    await press('Сохранить факт');
    await see('Не удалось сохранить факт');
    // Set again for the second save. That this save fails at the server, and not on the form,
    // shows that the typed text is still there and still counts as a number.
    server.fail('PATCH', { status: 500 });
    await press('Сохранить факт');
    await see('Не удалось сохранить факт');
    await gone(/^Введите число/);

    const post = button('Провести (создать движения)');
    // Pressed twice without waiting: only one POST may go out, and the fact is locked meanwhile.
    // Both saves before it were refused, so a stock of 1250.5 proves that posting takes the typed
    // fact along.
    fireEvent.press(post);
    fireEvent.press(post);
    expect(fact().props.editable).toBe(false);
    await see('Проведена');
    expect(server.sent('POST')).toHaveLength(1);
    const balances = await getBalances('org-1', { q: title, warehouse_id: count.location_id });
    expect(balances[0]?.quantity).toBe(1250.5);
  });

  test('typed facts outlive a step back, and a cancelled count can no longer be changed', async () => {
    const server = await open(<InventoryCardScreen />, { params: { id: 'inventory-1' } });
    await screen.findAllByLabelText(/^Факт/);
    const [first] = (await getInventory('org-1', 'inventory-1')).lines ?? [];
    const fact = () => screen.getByLabelText(`Факт: ${first?.material_title}`);
    fireEvent.changeText(fact(), '77');
    // The new drawing shares no component state with the old one, so the typed 77 must be kept
    // outside the screen.
    screen.unmount();
    draw(<InventoryCardScreen />);
    await screen.findAllByLabelText(/^Факт/);
    expect(fact().props.value).toBe('77');

    // The reload after it fails.
    server.fail('GET organizations/org-1/inventory/', { status: 500 });
    // With the reload refused, the cancelled status can't come from a fresh read of the count, yet
    // the fields and the save button must still go.
    await press('Отменить инвентаризацию');
    await see('Отменена');
    expect(screen.queryByLabelText(/^Факт/)).toBeNull();
    expect(screen.queryByRole('button', { name: 'Сохранить факт' })).toBeNull();
  });

  test('what a colleague saves meanwhile stays and is posted only once it was seen; their posting shows', async () => {
    const server = await open(<InventoryCardScreen />, { params: { id: 'inventory-1' } });
    await screen.findAllByLabelText(/^Факт/);
    const [first] = (await getInventory('org-1', 'inventory-1')).lines ?? [];
    // Written past the screen, which still shows the old fact. The save that follows must not send
    // that old value back over 6000, since nothing was typed here.
    await setInventoryFact('org-1', 'inventory-1', [{ id: first?.id ?? '', fact_quantity: 6000 }]);
    await press('Сохранить факт');
    await waitFor(() => expect(screen.getByLabelText(`Факт: ${first?.material_title}`).props.value).toBe('6000'));
    expect((await getInventory('org-1', 'inventory-1')).lines?.[0]?.fact_quantity).toBe(6000);

    const count = server.db.inventories.find(({ id }) => id === 'inventory-1');
    // Changes the second line straight in the server's data. The slice gives one line or none, so
    // no index check is needed.
    for (const line of count?.lines.slice(1, 2) ?? []) line.fact_quantity = 7;
    await press('Провести (создать движения)');
    await see(/^Пока вы смотрели, запись изменили/);
    expect(screen.getAllByLabelText(/^Факт/)[1]?.props.value).toBe('7');
    // The first press may only bring the change into view: line two now shows 7 and the count is
    // still a draft. Posting needs another press, after the user has seen it.
    expect(count?.status).toBe('draft');

    // Unknown to this device, as a colleague's write is.
    await api.post('organizations/org-1/inventory/inventory-1/post', {}, { harmless: true });
    await press('Провести (создать движения)');
    await see('Инвентаризация уже завершена');
    await see('Проведена');
    expect(screen.queryByLabelText(/^Факт/)).toBeNull();
  });
});
