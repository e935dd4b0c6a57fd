/*
 * Checks purchase orders at two levels: the pure functions that read a draft and build a card, and
 * the screens run against a fake server. The screen tests press and fill by visible text, so a
 * changed label breaks them. They follow a draft through dismissal, refusal and success, and check
 * what was really sent to the server as well as what is seen.
 */
import { screen, waitFor } from '@testing-library/react-native';
import { fill, gone, open, press, pushed, see, sentBody } from '@tests/screen';
import { OrderSheet } from './OrderSheet';
import { buildOrderCardModel } from './orderCard';
import { EMPTY_ORDER, type OrderLineDraft, readOrder } from './orderDraft';
import { PurchaseOrderScreen } from './PurchaseOrderScreen';
import { PurchasesScreen } from './PurchasesScreen';

const ORDERS = 'organizations/org-1/purchase-orders';
/**
 * The material defaults to "m", so a line without one needs an explicit "" as the third argument.
 */
const line = (quantity: string, price = '', materialId = 'm'): OrderLineDraft => ({ materialId, quantity, price });

test.each([
  [[line('', ' ', '')], '', 'Добавьте хотя бы одну строку'],
  [[line('1'), line('', '5', '')], '', 'Выберите материал в строке 2'],
  [[line('1'), line('')], '', 'Укажите количество в каждой строке'],
  [[line('0')], '', 'Укажите количество в каждой строке'],
  [[line('', '', ''), line('1', 'дорого')], '', 'Цена в строке 2: укажите число'],
  [[line('1')], '2025-03-05', 'Ожидаем к: укажите дату в формате ДД.ММ.ГГГГ'],
])('the lines %j with the date "%s" stop the order', (lines, expected, error) =>
  expect(readOrder({ ...EMPTY_ORDER, lines, expected })).toEqual({ error }),
);

// A comma works as the decimal point, a space may split thousands, and 5/3/2025 is the fifth of
// March. The blank middle line leaves no trace in the body.
test('typed numbers and dates are read as people write them', () => {
  const lines = [line('2,5'), line('', '', ''), line('1 000', '0')];
  expect(readOrder({ supplierId: '', comment: ' ', expected: '5/3/2025', lines }).value).toEqual({
    counterparty_id: null,
    expected_date: '2025-03-05',
    comment: null,
    lines: [
      { material_id: 'm', quantity: 2.5, price: null },
      { material_id: 'm', quantity: 1000, price: 0 },
    ],
  });
});

test('a line tells its tax and what has arrived only where there is any', () => {
  // The empty title brings out the fallback label "материал" in both rows.
  const plain = { material_id: 'm', material_title: '', quantity: 10, unit: 'шт', amount: 1500 };
  const lines = [
    { ...plain, price: 150, vat_amount: 330, amount_with_vat: 1830, received_quantity: 4 },
    { ...plain, price: null, vat_amount: 0, received_quantity: 0 },
  ];
  // Section 1 holds the lines; section 0 is the passport. The second row shows that a null price
  // becomes a dash while its amount is still told.
  expect(buildOrderCardModel({ id: 'o', number: 'ЗП-1', status: 'sent', lines }).sections[1]?.rows).toEqual([
    { label: 'материал', value: '10 шт × 150,00 ₽ = 1 500,00 ₽ + НДС 330,00 ₽ = 1 830,00 ₽ · принято 4' },
    { label: 'материал', value: '10 шт × — = 1 500,00 ₽' },
  ]);
});

test('an order keeps its entries when dismissed or refused, and opens once it is made', async () => {
  const server = await open(<PurchasesScreen />);
  // The search is typed in lower case and has to match the status label, which begins with a
  // capital.
  await fill('Поиск: номер, поставщик, статус…', 'частично');
  await gone(/^ЗП-5 · поставщик не указан/);
  await see(/^Частично получен · .* · принято 50%/);

  await press('Заказ поставщику');
  await press(/^Материал 1/);
  await fill('Поиск…', 'Цемент М500');
  await press('Цемент М500');
  await fill('Кол-во', '10');
  await press('Отмена');
  // Nothing is typed again after this, so the quantity of 10 in the body sent below proves that
  // the dismissed draft was kept.
  await press('Заказ поставщику');
  // The refusal is set for one request, so the same button gets through when it is pressed again.
  server.fail(`POST ${ORDERS}`, { status: 409, body: { detail: 'Лимит закупок исчерпан' } }, 1);
  await press('Создать заказ');
  await see('Лимит закупок исчерпан');
  await press('Создать заказ');
  // The new order is expected at the head of the server's list, and its card is the only address
  // opened.
  await waitFor(() => expect(pushed()).toEqual([`/purchases/${server.db.purchaseOrders[0]?.id}`]));
  expect(await sentBody(server, `POST ${ORDERS}`)).toMatchObject({ lines: [{ quantity: 10, price: null }] });

  await press('Заказ поставщику');
  // After a success the next order starts blank, unlike after a dismissal.
  expect(screen.getByLabelText('Кол-во').props.value).toBe('');
});

test('a material that was archived since an order was dismissed is not ordered, however far down its line is', async () => {
  // Stands in for a finished reading, so the sheet can be opened without loading its lists.
  const listOf = <Row,>(data: Row[]) => ({ data, isOld: false, loading: false, error: undefined, reload: jest.fn() });
  const lines = [...Array.from({ length: 29 }, () => line('1')), line('7', '', 'archived')];
  const server = await open(
    <OrderSheet
      start={{ ...EMPTY_ORDER, lines }}
      materials={listOf([{ id: 'm', title: 'Песок', unit: 'т' }])}
      suppliers={listOf([])}
      onClose={jest.fn()}
      onCreated={jest.fn()}
    />,
  );
  await press('Создать заказ');
  await see('Выберите материал в строке 30');
  // An empty list proves that the order was stopped before any request was made.
  expect(server.sent(`POST ${ORDERS}`)).toEqual([]);
});

test('the buttons of a card follow its status, and stay after a refusal', async () => {
  const server = await open(<PurchaseOrderScreen />, { params: { id: 'purchase-order-5' } });
  server.fail(`POST ${ORDERS}`, { status: 409, body: { detail: 'Нет поставщика' } }, 1);
  await press('Отправить поставщику');
  await see('Нет поставщика');
  // The button can be found again only because the refusal left the status, and so the buttons, as
  // they were.
  await press('Отправить поставщику');
  await see('Отправлен');
  await gone('Отправить поставщику');
  await press('Отменить заказ');
  await see('Отменён');
  await gone('Отменить заказ');
});
