/*
 * Drives the materials screen against a fake server, from filling in a sale to posting, retrying
 * and paying it. Helpers fill in the form, and the tests then read the screen, the request bodies
 * and the server's records. Several of them make a request fail or hold its answer, to see what
 * the form does in between. The standard sale is 2 pieces at 1 000 ₽, which comes to 2 440 ₽ with
 * 22% VAT.
 */
import { fireEvent, screen, waitFor } from '@testing-library/react-native';
import { settle } from '@tests/draw';
import { button, cover, fill, gone, open, press, pushed, type Server, see, sentBody, uncover } from '@tests/screen';
import { createSaleDocument, getSaleDocument } from '@/api/materials/saleDocuments';
import { MaterialsScreen } from '@/features/materials/hub/MaterialsScreen';

const SALES = 'organizations/org-1/materials/sale-documents';
const textOf = (label: string) => screen.getByLabelText(label).props.value;
/**
 * Money operations that the fake server booked for one document, used to prove that a sale brought
 * its income exactly once.
 */
const incomeOf = ({ db }: Server, id?: string) => db.operations.filter(({ document }) => document?.id === id);

async function choose(field: RegExp, option: string | RegExp) {
  await press(field);
  await press(option);
}

/**
 * For pickers with a search box: the text is typed first, then the option that starts with it is
 * pressed. Warehouses carry the prefix «Склад: », so the pattern allows for it.
 */
async function find(field: RegExp, search: string) {
  await press(field);
  await fill('Поиск…', search);
  await press(new RegExp(`^(Склад: )?${search}`));
}

/**
 * Leaves the form ready to be saved but not sent, so a test can still change a field or prepare
 * the server's answer.
 */
async function startSale(buyer: string, warehouse: string) {
  await press(/^Продажа( материала)?$/);
  await find(/^Контрагент:/, buyer);
  await find(/^Откуда/, warehouse);
  await find(/^Материал:/, 'Гипсокартон 12,5');
  await fill('Количество', '2');
  await fill('Цена за ед., ₽', '1 000');
}

// The sale is refused for want of stock, goods are received from within the form, and the same
// sale is then sent again.
test('goods that are not in transit yet are received first, and the sale goes on under the same key', async () => {
  const server = await open(<MaterialsScreen />, { params: { tab: 'lots' } });
  await startSale('ООО «ПМК-17»', 'В пути');
  await fill('Комментарий', 'на дачу');
  await see(/^Остаток на «Склад: В пути.*»: 0 /);
  await press('Провести продажу');
  await screen.findByRole('alert');
  // The refused body is kept to be compared with the second one, key included.
  const refused = await sentBody(server, `POST ${SALES}/`);

  await press('Оформить поступление в «В пути»');
  // Cancelling and opening again shows that the receipt can be dropped and still comes up filled
  // from the sale.
  await press('Отмена');
  await press('Оформить поступление в «В пути»');
  expect([textOf('Количество'), textOf('Комментарий')]).toEqual(['2', 'Закупка для продажи']);
  await fill('Цена за единицу, ₽', '700');
  await press('Провести');

  await see(/^Остаток на «Склад: В пути.*»: 2 /);
  await press('Провести продажу');
  await see('Продажа проведена');
  await see('Итого 2 440,00 ₽');
  // Equal bodies mean that the receipt changed neither the fields nor the idempotency key, so the
  // server can tell a repeat from a new sale.
  expect(await sentBody(server, `POST ${SALES}/`)).toEqual(refused);
  // The server counts in kopecks: 2 440 ₽ is 244000. Matching against a list of one also fails if
  // a second income was booked.
  expect(incomeOf(server, server.db.sales.at(-1)?.id)).toMatchObject([{ amount: 244000, transaction_type: 'income' }]);
});

test('services that fail to load are asked for again, and give their object to the offset', async () => {
  const server = await open(<MaterialsScreen />, { params: { tab: 'lots' } });
  await startSale('ИП Ковалёва', 'Центральный');
  server.fail('GET organizations/org-1/counterparty-services', { status: 500, body: { detail: 'Услуги недоступны' } });
  await choose(/^Оплата:/, /^Взаимозачёт/);
  await see('Услуги недоступны');
  // A failed load must not be shown as a buyer without open services.
  expect(screen.queryByText(/нет открытых услуг/)).toBeNull();
  await press('Повторить');
  await fill('К зачёту, ₽', '440');
  // 2 440 less the 440 of the offset leaves 2 000 for the buyer to pay.
  await see('Сумма продажи 2 440,00 ₽ · остаток покупателя 2 000,00 ₽');
  await press('Провести продажу');
  await see('Зачтено 440.00 ₽, к оплате 2000.00 ₽');
  // No object was chosen in the form, so `object-2` comes from the service that is being offset.
  expect(await sentBody(server, `POST ${SALES}/`)).toMatchObject({
    work_object_id: 'object-2',
    offset_items: [{ service_id: 'service-4', amount: 440 }],
  });
});

test('a pickup drops the money of a delivery, and a price that does not read stops the save', async () => {
  const server = await open(<MaterialsScreen />, { params: { tab: 'lots' } });
  await startSale('ООО «ПМК-17»', 'Центральный');
  await press('Доставка покупателю', 'checkbox');
  // The letter makes the price unreadable, and the save has to stop with a message instead of
  // taking the 50.
  await fill('Стоимость доставки покупателю, ₽', '50 р');
  await press('Провести продажу');
  await see('Стоимость доставки покупателю: укажите число');
  await fill('Стоимость доставки покупателю, ₽', '50');
  // The delivery is taxed like the goods: 50 plus 22% is 61.
  await see('Товар 2 440,00 ₽ + доставка 61,00 ₽ · себестоимость неизвестна');
  // Going to pickup and back shows that the price is really cleared, not just hidden while pickup
  // is chosen.
  await choose(/^Способ доставки/, 'Самовывоз покупателем');
  await choose(/^Способ доставки/, 'Свой транспорт');
  expect(textOf('Стоимость доставки покупателю, ₽')).toBe('');
  expect(server.sent(`POST ${SALES}`)).toHaveLength(0);
});

test('a failed sale is found, posted again and marked as paid once', async () => {
  const server = await open(<MaterialsScreen />, { params: { tab: 'sales' } });
  await press('С ошибкой');
  await gone('Счёт оплачен');
  await press(/^Продажа РН-/);
  await see('Счёт: Не найден договор покупателя');
  expect(button('УПД PDF')).toBeDisabled();
  await press('Повторить проводку');
  // The repaired sale no longer fits the filter for failures, so the list is empty while the card
  // stays open and its PDF becomes available.
  await see('Ничего не найдено по фильтру');
  expect(button('УПД PDF')).toBeEnabled();

  // `arrive` is set when the promise is built, and calling it later lets the payment request
  // through. Until then the card is busy.
  let arrive = () => {};
  server.fail(`POST ${SALES}/sale-5/mark-paid`, { wait: new Promise<void>((resolve) => (arrive = resolve)) });
  await choose(/^Оплата:/, 'Банк');
  await press('Отметить оплату');
  await press('Оплачено');
  await see('Секунду…');
  // Pressed while the payment is still under way: the refresh must be ignored, which the count of
  // zero requests below confirms.
  fireEvent.press(button('Обновить реквизиты'));
  await settle(() => arrive());
  await see('Оплата отмечена');
  await gone('Отметить оплату');
  expect(server.sent(`POST ${SALES}/sale-5/refresh`)).toHaveLength(0);
  expect(incomeOf(server, 'sale-5')).toMatchObject([{ payment_method: 'bank' }]);
});

test('a failed offset is sent again, and the card is back after a visit to the buyer', async () => {
  await open(<MaterialsScreen />, { params: { sale: 'sale-2' } });
  await press('Повторить зачёт Tryton');
  await see('Tryton: проведён');
  await press(/^Открыть контрагента/);
  await waitFor(() => expect(pushed()).toEqual(['/counterparty/counterparty-15']));
  await gone('Взаимозачёты');
  // Another screen covers this one and goes away again, after which the card has to be back.
  await cover();
  await uncover();
  await see('Взаимозачёты');
});

// After an error the form can't know whether the sale was made. If it was, a changed field must
// lead to a warning that the earlier variant stands; with nothing changed, or no sale made, the
// second save is a plain success.
test.each([
  ['made', 'Количество', '3', /^Продажа РН-\d+ уже проведена в прежнем варианте/],
  ['made', 'Комментарий', 'на дачу', /^Продажа РН-\d+ уже проведена в прежнем варианте/],
  ['made', 'Количество', '2', 'Продажа проведена'],
  ['not made', 'Количество', '3', 'Продажа проведена'],
])('a sale that was %s under an error is sent again with %s «%s»', async (outcome, field, text, told) => {
  const server = await open(<MaterialsScreen />, { params: { tab: 'lots' } });
  await startSale('ООО «ПМК-17»', 'Центральный');
  server.fail(`POST ${SALES}/`, { status: 500 });
  await press('Провести продажу');
  await see(/^Не удалось создать документ продажи/);
  // Creates the sale behind the form's back from the very body it sent, key included, as if only
  // the answer had been lost.
  if (outcome === 'made') await createSaleDocument('org-1', await sentBody(server, `POST ${SALES}/`));
  await fill(field, text);
  await press('Провести продажу');
  await see(told);
  // Exactly one of the two messages may be shown, so a warning can't come together with a success.
  expect(screen.queryAllByText(/Продажа проведена|в прежнем варианте/)).toHaveLength(1);
});

test('a retry that fails again is no success', async () => {
  const server = await open(<MaterialsScreen />, { params: { sale: 'sale-5' } });
  // The answer is 200 but holds the sale as it is, still failed. Success has to be judged by the
  // state in the body, not by the status code.
  server.fail(`POST ${SALES}/sale-5/retry`, { status: 200, body: await getSaleDocument('org-1', 'sale-5') });
  await press('Повторить проводку');
  await see('Повтор: Не найден договор покупателя');
});

test('neither is that of an offset', async () => {
  const server = await open(<MaterialsScreen />, { params: { sale: 'sale-2' } });
  const body = { tryton_state: 'failed', tryton_error: 'Период закрыт' };
  // Here too the request itself goes through, and only `tryton_state` tells of the failure.
  server.fail('POST organizations/org-1/counterparty-offsets', { status: 200, body });
  await press('Повторить зачёт Tryton');
  await see('Повтор: Период закрыт');
});

test('a sale is marked paid only after its offset has been sent again', async () => {
  const server = await open(<MaterialsScreen />, {
    params: { sale: 'sale-2' },
    // The stored sale is turned into an unpaid credit sale before the screen opens, so that
    // marking it as paid is on offer beside the failed offset.
    prepare: ({ db }) => {
      const sale = db.sales.find(({ id }) => id === 'sale-2');
      Object.assign(sale ?? {}, { payment_mode: 'credit', payment_status: 'unpaid' });
    },
  });
  // The answer is held back to look at the card midway: paying stays disabled until the retry is
  // released.
  const retry = server.hold('POST organizations/org-1/counterparty-offsets');
  await press('Повторить зачёт Tryton');
  await retry.arrived;
  expect(button('Отметить оплату')).toBeDisabled();
  retry.release();
  await press('Отметить оплату');
  await see('Отметить оплату?');
});
