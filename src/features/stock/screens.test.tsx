import { fireEvent, screen } from '@testing-library/react-native';
import { draw, settle } from '@tests/draw';
import { freshApp, OWNER } from '@tests/sandbox';
import type { PropsWithChildren, ReactElement, ReactNode } from 'react';
import { getInventory, postInventory, setInventoryFact } from '@/api/stock/inventory';
import { getBalances } from '@/api/stock/stock';
import { InventoryCardScreen } from '@/features/stock/inventory/InventoryCardScreen';
import { PlacesScreen } from '@/features/stock/places/PlacesScreen';
import { WarehouseHubScreen } from '@/features/stock/places/WarehouseHubScreen';

let mockParams: Record<string, string> = {};
jest.mock('expo-router', () => ({ router: { push: jest.fn() }, useLocalSearchParams: () => mockParams }));
jest.mock('@/features/shell/PageShell', () => ({
  PageShell: ({ children, headerRight }: PropsWithChildren<{ headerRight?: ReactNode }>) => {
    const { createElement, Fragment } = jest.requireActual('react');
    return createElement(Fragment, null, headerRight, children);
  },
}));

const button = (name: string) => screen.getByRole('button', { name });
const press = (name: string) => fireEvent.press(button(name));
const answered = () => settle(() => new Promise((resolve) => setTimeout(resolve, 60)));

async function open(view: ReactElement, query: typeof mockParams = {}, prepare = (_: Server) => {}) {
  const server = await freshApp(OWNER);
  mockParams = query;
  prepare(server);
  draw(view);
  await answered();
  return server;
}
type Server = Awaited<ReturnType<typeof freshApp>>;

describe('the warehouses', () => {
  test('a new one is asked for by the address, needs a name, and stands in the list', async () => {
    const server = await open(<PlacesScreen />, { new: 'place' });
    fireEvent.changeText(screen.getByLabelText('Название'), '  ');
    press('Создать');
    expect(screen.getByText('Укажите название')).toBeTruthy();
    expect(server.sent('POST')).toEqual([]);
    fireEvent.changeText(screen.getByLabelText('Название'), ' Склад на Садовой ');
    press('Создать');
    await answered();
    expect(JSON.parse(server.sent('POST')[0]?.body ?? '')).toEqual({
      title: 'Склад на Садовой',
      address: null,
      comment: null,
    });
    expect(screen.getByText('Склад создан')).toBeTruthy();
    expect(screen.queryByText('Новый склад')).toBeNull();
    expect(screen.getByText('Склад на Садовой')).toBeTruthy();
  });

  test('one goes to the archive and comes back from it', async () => {
    const server = await open(<PlacesScreen />);
    fireEvent.changeText(screen.getByLabelText('Поиск: название, адрес…'), 'лесной');
    press('В архив');
    await answered();
    expect(screen.getByText('Склад в архиве')).toBeTruthy();
    expect(screen.queryByText('Склад на Лесной')).toBeNull();
    press('Архив');
    await answered();
    server.fail('PATCH', { status: 409, body: { detail: 'Склад занят' } });
    press('Вернуть из архива');
    await answered();
    expect(screen.getByText('Склад занят')).toBeTruthy();
    expect(screen.getByText('Склад на Лесной')).toBeTruthy();
  });

  test('the card says what it could not read, and reads it again', async () => {
    await open(<WarehouseHubScreen />, { id: 'warehouse-1' }, (server) =>
      server.fail('GET organizations/org-1/materials/balances', { status: 500 }),
    );
    expect(screen.getByText('Не удалось загрузить остатки')).toBeTruthy();
    expect(screen.queryByText('Стоимость остатков')).toBeNull();
    fireEvent.press(screen.getByText('Повторить'));
    await answered();
    expect(screen.getByText('Стоимость остатков')).toBeTruthy();
    expect(screen.getByText('По средней цене поступлений')).toBeTruthy();
  });
});

describe('a count', () => {
  test('a word is no fact; a refused save keeps what is typed; the posting makes the stock follow', async () => {
    const server = await open(<InventoryCardScreen />, { id: 'inventory-1' });
    const count = await getInventory('org-1', 'inventory-1');
    const title = count.lines?.[0]?.material_title ?? '';
    const fact = () => screen.getByLabelText(`Факт: ${title}`);
    fireEvent.changeText(fact(), '12x');
    press('Сохранить факт');
    expect(screen.getByText(`Введите число: ${title}`)).toBeTruthy();
    expect(server.sent('PATCH')).toEqual([]);

    fireEvent.changeText(fact(), '1 250,5');
    server.fail('PATCH', { status: 500 });
    press('Сохранить факт');
    await answered();
    server.fail('PATCH', { status: 500 });
    press('Сохранить факт');
    await answered();
    expect(screen.getByText('Не удалось сохранить факт')).toBeTruthy();
    expect(screen.queryByText(/^Введите число/)).toBeNull();

    const post = button('Провести (создать движения)');
    fireEvent.press(post);
    fireEvent.press(post);
    expect(fact().props.editable).toBe(false);
    await answered();
    expect(server.sent('POST')).toHaveLength(1);
    expect(screen.getByText('Проведена')).toBeTruthy();
    const balances = await getBalances('org-1', { q: title, warehouse_id: count.location_id });
    expect(balances[0]?.quantity).toBe(1250.5);
  });

  test('typed facts outlive a step back, and a cancelled count can no longer be changed', async () => {
    const server = await open(<InventoryCardScreen />, { id: 'inventory-1' });
    const [first] = (await getInventory('org-1', 'inventory-1')).lines ?? [];
    const fact = () => screen.getByLabelText(`Факт: ${first?.material_title}`);
    fireEvent.changeText(fact(), '77');
    screen.unmount();
    draw(<InventoryCardScreen />);
    await answered();
    expect(fact().props.value).toBe('77');

    // The reload after it fails.
    server.fail('GET organizations/org-1/inventory/', { status: 500 });
    press('Отменить инвентаризацию');
    await answered();
    expect(screen.queryByLabelText(/^Факт/)).toBeNull();
    expect(screen.queryByRole('button', { name: 'Сохранить факт' })).toBeNull();
    expect(screen.getByText('Отменена')).toBeTruthy();
  });

  test('what a colleague saves meanwhile stays, and a count that a colleague has posted shows as posted', async () => {
    await open(<InventoryCardScreen />, { id: 'inventory-1' });
    const [first] = (await getInventory('org-1', 'inventory-1')).lines ?? [];
    await setInventoryFact('org-1', 'inventory-1', [{ id: first?.id ?? '', fact_quantity: 6000 }]);
    press('Сохранить факт');
    await answered();
    expect((await getInventory('org-1', 'inventory-1')).lines?.[0]?.fact_quantity).toBe(6000);
    expect(screen.getByLabelText(`Факт: ${first?.material_title}`).props.value).toBe('6000');

    await postInventory('org-1', 'inventory-1');
    press('Провести (создать движения)');
    await answered();
    expect(screen.getByText('Инвентаризация уже завершена')).toBeTruthy();
    expect(screen.getByText('Проведена')).toBeTruthy();
    expect(screen.queryByLabelText(/^Факт/)).toBeNull();
  });
});
