/*
 * Drives the materials screen with a receipt's card open, against a test server whose `db` the
 * tests read and change directly. They check what the screen shows, what was sent and what the
 * server holds. A change of `db` behind the open card plays a colleague, and held, failed or
 * dropped replies play a poor connection. The order of these steps matters: a change made before a
 * form opens and one made after it test different things.
 */
import { fireEvent, screen, waitFor } from '@testing-library/react-native';
import { button, fill, gone, open, press, pushed, type Server, see, sentBody } from '@tests/screen';
import { addReceiptLine, type ReceiptLineBody, recallReceipt, updateReceiptLine } from '@/api/materials/receipts';
import { MaterialsScreen } from '@/features/materials/hub/MaterialsScreen';

const RECEIPTS = 'organizations/org-1/materials/receipts';
/**
 * `prepare` sets up what the server has to hold or answer when the card is first read.
 */
const openCard = (number: number, prepare?: (server: Server) => unknown) =>
  open(<MaterialsScreen />, { params: { receipt: `receipt-${number}` }, prepare });

test('a draft goes through approval into stock and is reversed; the list and the tools follow', async () => {
  const server = await openCard(33);
  await see('Чек: ООО «Стройснаб»');
  await press('Отправить на согласование');
  await press('Подтвердить');
  await see('Расход проведён');
  // This is the second text of a `ReceiptRow`, so the list has followed the card without being
  // reopened.
  await see(/^Позиций: 2 · Подтверждён · Чек/);
  // Kept for the end of the test, where the same record must have become retired.
  const [tool] = server.db.tools;
  expect(tool).toMatchObject({ title: 'Болгарка 125 мм', status: 'available' });

  await press('Отменить (сторно)');
  // Trimmed, this is two characters long, one short of the minimum.
  await fill('Причина', ' не ');
  await press('Отменить');
  await see('Укажите причину (не короче 3 символов)');
  await fill('Причина', ' Брак ');
  await press('Отменить');
  await press('История');
  await see('Причина: Брак');
  await see('сторнировано проводок: 1');
  expect(tool).toMatchObject({ status: 'retired' });
});

test("a document is confirmed only as it was shown, and a colleague's approval is not cancelled as a draft", async () => {
  const server = await openCard(31);
  await see('Отозвать на доработку');
  const receipt = server.db.receipts.find(({ id }) => id === 'receipt-31');
  // Added behind the open card, so what the user saw is no longer what would be confirmed. The
  // press has to show the new line and send nothing.
  receipt?.service_lines.push({ title: 'Аренда крана', quantity: 1, price: 900_000, amount: 900_000 });
  await press('Подтвердить');
  await see(/^Пока вы смотрели, запись изменили/);
  await see('Услуга: Аренда крана');
  expect(server.sent('POST')).toEqual([]);
  await press('Отменить документ');
  await fill('Причина', 'не то');
  // The approval comes in while the cancel form of a waiting document is open. That press must not
  // go through: cancelling a confirmed document is a reversal, which has a button of its own.
  Object.assign(receipt ?? {}, { status: 'confirmed' });
  await press('Отменить');
  await see('Отменить (сторно)');
  expect(receipt?.status).toBe('confirmed');
});

test('money that is not posted is said to be so', async () => {
  await openCard(27);
  await press('Провести расход');
  // No expense object is set, so the posting stops here and the card still calls the expense due.
  await see('Укажите объект расхода');
  await see('Расход не проведён — укажите объект и повторите');
  expect(screen.queryByText('Расход проведён')).toBeNull();
});

test('a confirmed document shows as such when it cannot be read again, and offers no step until it is', async () => {
  const server = await openCard(31);
  await see('Отозвать на доработку');
  const confirmation = server.hold(`POST ${RECEIPTS}/receipt-31/confirm`);
  await press('Подтвердить');
  await confirmation.arrived;
  // Set only once the confirmation has arrived. The press on confirm reads the document before it
  // sends anything, and an earlier setting would hit that reading instead of the one that follows
  // the confirmation.
  server.fail(`GET ${RECEIPTS}/receipt-31`, { status: 500 });
  confirmation.release();
  await see('Не удалось загрузить документ');
  await gone('Отозвать на доработку');
  // The card already offers the step of a confirmed document, but whatever changes the document
  // waits for a good reading. Looking at its movements doesn't have to.
  expect(button('Отменить (сторно)')).toBeDisabled();
  expect(button('Движения документа')).toBeEnabled();
});

test('a recall whose reply was lost is not asked for again', async () => {
  const server = await openCard(31);
  await press('Отозвать на доработку');
  await fill('Причина', 'не то');
  // Carries out the recall directly, which leaves the server as a request with a lost reply would.
  // The 504 then answers the screen's own request.
  await recallReceipt('org-1', 'receipt-31', 'не то');
  server.fail(`POST ${RECEIPTS}`, { status: 504 });
  await press('Отозвать');
  // The draft's button shows that the screen took the recall as done instead of reporting a
  // failure.
  await see('Изменить черновик');
  await gone('Отозвать');
});

test('a draft of a till receipt becomes an expense alone', async () => {
  const server = await openCard(33);
  await press('Только расход (без прихода)');
  await press('Отменить ПН и открыть расход');
  await waitFor(() => expect(pushed()).toEqual(['/money?receipt=fiscal-3']));
  // The document is cancelled with a fixed reason that the user doesn't type, and the id of the
  // till receipt goes on to the money screen.
  expect(await sentBody(server, `POST ${RECEIPTS}/receipt-33/cancel`)).toEqual({
    reason: 'Оформление только расходом (без прихода)',
  });
});

test('a document without a status waits for approval', async () => {
  // With status 200 `fail` simply replaces the reply, here by a document that has only an id and a
  // number.
  await openCard(1, ({ fail }) =>
    fail(`GET ${RECEIPTS}/receipt-1`, { status: 200, body: { id: 'receipt-1', number: 'ПН-1' } }),
  );
  await see('Отозвать на доработку');
  expect(button('Подтвердить')).toBeEnabled();
});

describe('the editor', () => {
  test('keeps the typed header while a line is saved', async () => {
    const server = await openCard(33);
    await press('Изменить черновик');
    // Left unsaved while the line below is edited and saved. The header sent at the end must still
    // hold it, trimmed.
    await fill('Комментарий', ' до обеда ');
    await press('Изменить Доставка до объекта');
    await fill('Количество', '2');
    await press('Сохранить');
    await see('Услуга · 2 усл. · цена 600');
    expect(server.sent(`PATCH ${RECEIPTS}/receipt-33/lines/service:0`)).toHaveLength(1);

    await fill('Дата документа', '5.3.2024');
    await press('Сохранить шапку');
    // Two, because requests are matched by the start of their address: the PATCH of the line
    // counts along with that of the header.
    await waitFor(() => expect(server.sent(`PATCH ${RECEIPTS}`)).toHaveLength(2));
    expect(await sentBody(server, `PATCH ${RECEIPTS}`)).toMatchObject({
      receipt_date: '2024-03-05T12:00:00',
      comment: 'до обеда',
      vat_rate: null,
    });
  });

  test('sends the newest state in all that the user leaves alone', async () => {
    const server = await openCard(33);
    await see('Изменить черновик');
    const receipt = server.db.receipts.find(({ id }) => id === 'receipt-33');
    // Changed after the card was read, so the screen holds the old VAT values when the editor
    // opens.
    Object.assign(receipt ?? {}, { vat_rate: 10, vat_mode: 'inclusive' });
    const reading = server.hold(`GET ${RECEIPTS}/receipt-33`);
    await press('Изменить черновик');
    await fill('Комментарий', 'до обеда');
    await press('Сохранить шапку');
    // The save waits for the held reading. Sent at once, it would write the old VAT over the new
    // one.
    expect(server.sent('PATCH')).toEqual([]);
    reading.release();
    const header = { comment: 'до обеда', vat_rate: 10, vat_mode: 'inclusive' };
    expect(await sentBody(server, 'PATCH')).toMatchObject(header);

    Object.assign(receipt?.tool_items[0] ?? {}, { price: 5 });
    await press('Изменить Болгарка 125 мм');
    // The price changed before the form of the line was opened, the quantity after it. The user
    // typed neither, so both have to be sent as they are now, next to the typed article.
    Object.assign(receipt?.tool_items[0] ?? {}, { quantity: 3 });
    await fill('Артикул', 'Б-125');
    await press('Сохранить');
    await waitFor(() => expect(server.sent('PATCH')).toHaveLength(2));
    expect(await sentBody(server, 'PATCH')).toMatchObject({ article: 'Б-125', price: 5, quantity: 3 });
  });

  test('removes no other line that stands in the place of the chosen one by now', async () => {
    const drill: ReceiptLineBody = { item_type: 'tool', title: 'Перфоратор', quantity: 1, inventory_numbers: [] };
    const server = await openCard(33, () => addReceiptLine('org-1', 'receipt-33', drill));
    await press('Изменить черновик');
    await see('Перфоратор');
    // With the first tool gone, `tool:0`, which the screen still shows as the chosen line, names
    // the other tool. A DELETE by that reference would remove the wrong one.
    server.db.receipts.find(({ id }) => id === 'receipt-33')?.tool_items.shift();
    await press('Удалить Болгарка 125 мм');
    await see(/^Пока вы смотрели, запись изменили/);
    await gone('Болгарка 125 мм');
    await see('Перфоратор');
    expect(server.sent('DELETE')).toEqual([]);
  });

  test('saves a line again after a failure, but not once another stands in its place', async () => {
    const drill: ReceiptLineBody = { item_type: 'tool', title: 'Перфоратор', quantity: 1, inventory_numbers: [] };
    const server = await openCard(33, () => addReceiptLine('org-1', 'receipt-33', drill));
    await press('Изменить черновик');
    await press('Изменить Болгарка 125 мм');
    // Turns the tool into a service. Once the server has carried this out, the line leaves the
    // tools and the other tool moves up to `tool:0`.
    await press('Услуга');
    server.fail(`PATCH ${RECEIPTS}`, { status: 422, body: { detail: 'Проверьте цену' } });
    await press('Сохранить');
    await see('Проверьте цену');
    // The 422 was a plain refusal, but a 500 doesn't tell whether the change was made, so the next
    // save can't take the old place for granted.
    server.fail(`PATCH ${RECEIPTS}`, { status: 500 });
    await press('Сохранить');
    await see(/^Не удалось сохранить строку/);
    // The server carries it out all the same.
    await updateReceiptLine('org-1', 'receipt-33', 'tool:0', await sentBody(server, `PATCH ${RECEIPTS}`));

    await press('Сохранить');
    await see(/^Позиции документа изменились/);
    // Two come from the failed saves on the screen and one from the direct call above. The last
    // press adds none, because the place now belongs to another tool.
    expect(server.sent(`PATCH ${RECEIPTS}`)).toHaveLength(3);
    await press('Отмена');
    await see('Перфоратор');
  });

  test('a line that is named by its place is saved although the first look at it gets no reply', async () => {
    const server = await openCard(33);
    await press('Изменить черновик');
    await press('Изменить Болгарка 125 мм');
    await fill('Артикул', 'Б-125');
    const reading = server.hold(`GET ${RECEIPTS}/receipt-33`);
    await press('Сохранить');
    // A look that gets no reply is no proof that the line has moved, so the save goes on with what
    // the screen already knows.
    reading.drop();
    expect(await sentBody(server, 'PATCH')).toMatchObject({ article: 'Б-125' });
  });

  test('takes no press on a line until the lines are read again', async () => {
    const server = await openCard(33);
    await press('Изменить черновик');
    const removal = server.hold(`DELETE ${RECEIPTS}`);
    await press('Удалить Болгарка 125 мм');
    await removal.arrived;
    // The removal succeeds but the reading after it fails, so the screen keeps showing the removed
    // line. A press on it would use a reference that no longer names it, which is why the line
    // buttons stay disabled.
    server.fail(`GET ${RECEIPTS}/receipt-33`, { status: 500 });
    expect(button('Удалить Доставка до объекта')).toBeDisabled();
    removal.release();
    await see('Не удалось загрузить документ');
    expect(button('Удалить Болгарка 125 мм')).toBeDisabled();
    expect(button('Добавить строку')).toBeDisabled();
    expect(button('Готово')).toBeEnabled();

    // More than one retry button may be on the screen, and only the last of them is pressed.
    for (const retry of screen.getAllByRole('button', { name: /Повторить/ }).slice(-1)) fireEvent.press(retry);
    await gone('Болгарка 125 мм');
    expect(button('Добавить строку')).toBeEnabled();
  });
});
