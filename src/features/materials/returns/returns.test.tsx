/*
 * Checks returns at two levels. The first tests call the draft functions directly with one line of
 * sand; the later ones drive the materials screen against a test server whose database they read
 * and sometimes alter. Those follow a return through its form, approval, recall and cancellation,
 * and make requests or postings fail on the way to see what the screen then offers.
 */
import { fireEvent, screen } from '@testing-library/react-native';
import { button, fill, gone, open, press, type Server, see } from '@tests/screen';
import { type ReturnableLine, recallReturn } from '@/api/materials/returns';
import { MaterialsScreen } from '@/features/materials/hub/MaterialsScreen';
import { type ReturnLineDraft, readReturn, returnPreview } from './returnDraft';

/**
 * 3 received and 1 already returned leave 2, and the cost of 100 belongs to all 3.
 */
const SAND: ReturnableLine = {
  original_movement_id: 'm',
  material_title: 'Песок',
  unit: 'т',
  received_quantity: 3,
  returned_quantity: 1,
  remaining_quantity: 2,
  amount_with_vat: 100,
};
/**
 * Keyed by 'm', the movement of `SAND`; under another key the reader would take the line as
 * untouched.
 */
const typed = (draft: Partial<ReturnLineDraft>) => ({
  m: { quantity: '', sourceType: 'warehouse' as const, sourceId: 'w', ...draft },
});
/**
 * The reason and the comment carry spaces on purpose: the first has to arrive trimmed, the second
 * has to vanish from the body.
 */
const read = (draft: Partial<ReturnLineDraft>) =>
  readReturn({ receiptId: 'r', reason: ' брак ', comment: ' ', drafts: typed(draft) }, [SAND], {
    warehouse: [{ id: 'w', title: 'Основной' }],
    object: [],
  });

// Each draft breaks one rule. The last is just over the 2 that remain, and its decimal comma has
// to be read as a number for that message to appear.
test.each([
  [{ quantity: '0' }, 'Укажите количество хотя бы по одной строке'],
  [{ quantity: 'две' }, 'Количество «Песок»: укажите число'],
  [{ quantity: '1', sourceId: '' }, 'Выберите место возврата для «Песок»'],
  [{ quantity: '2,01' }, '«Песок»: доступно к возврату только 2 т'],
])('a line of %j is refused', (draft, error) => expect(read(draft)).toEqual({ error }));

test('all that remains may go back, and its place is named where it is known', () => {
  const line = { original_movement_id: 'm', quantity: 2, source_location_type: 'warehouse' };
  expect(read({ quantity: '2' }).value).toEqual({
    receipt_id: 'r',
    reason: 'брак',
    lines: [{ ...line, source_location_id: 'w', source_location_name: 'Основной' }],
  });
  // The place 'old' is not in the list, so the line goes out with its id and no name. `toEqual`
  // treats the undefined name as absent.
  expect(read({ quantity: '2', sourceId: 'old' }).value?.lines).toEqual([{ ...line, source_location_id: 'old' }]);
});

test('the preview takes a share of what was received', () => {
  // 100 × 2 / 3, rounded to kopecks.
  expect(returnPreview([SAND], typed({ quantity: '2' }))).toEqual({ quantity: 2, amount: 66.67 });
  expect(returnPreview([{ ...SAND, received_quantity: 0 }], typed({ quantity: '2' })).amount).toBe(0);
});

/**
 * Finds ledger entries by the end of their comment, where the number of the return stands.
 */
const entriesOf = ({ db }: Server, number: string) => db.operations.filter(({ comment }) => comment?.endsWith(number));

async function confirm() {
  await press('Подтвердить');
  await see('Подтвердить возврат?');
  // The card behind the dialog has a button of the same name, so the last match is taken.
  const inDialog = screen.getAllByRole('button', { name: 'Подтвердить' }).at(-1);
  if (inDialog) fireEvent.press(inDialog);
  await see('Возврат подтверждён');
}

test('a return goes from its form through approval into the ledger, and is taken back with a reason', async () => {
  const server = await open(<MaterialsScreen />, { params: { tab: 'returns' } });
  await press('Оформить возврат');
  await press(/^Поступление/);
  await press(/^ПН-25 /);
  await see(/^Принято: /);
  const [first] = screen.getAllByLabelText(/^Количество/);
  if (first) fireEvent.changeText(first, '1');
  await fill('Причина возврата', 'брак');
  await press('Создать черновик');
  await see('Возврат ВП-4 создан');
  await press('Отправить на согласование');
  await confirm();
  // The approval alone has put one reversal into the ledger.
  expect(entriesOf(server, 'ВП-4')).toMatchObject([{ transaction_type: 'reversal' }]);

  await press('Отменить возврат (сторно)');
  await fill('Причина', ' ой ');
  // The text is four characters long with its spaces but only two without them, so it is still too
  // short.
  expect(button('Отменить возврат')).toBeDisabled();
  await fill('Причина', 'ошиблись');
  // The failure is served once: the first press shows its text, and the same press repeated goes
  // through with the reason still filled in.
  server.fail('POST organizations/org-1/materials/returns', { status: 409, body: { detail: 'Период закрыт' } });
  await press('Отменить возврат');
  await see('Период закрыт');
  await press('Отменить возврат');
  await see(/Отменён \(сторно\) · .* · ошиблись/);
  await gone('Отменить возврат (сторно)');
  // Cancelling adds an expense of the same amount as the reversal, and the expense comes first in
  // the list.
  const [charged, refunded] = entriesOf(server, 'ВП-4');
  expect(charged).toMatchObject({ transaction_type: 'expense', amount: refunded?.amount });
});

test('the reason of a recall whose reply was lost does not become that of a cancellation', async () => {
  const server = await open(<MaterialsScreen />, { params: { tab: 'returns' } });
  await press('Возврат ВП-2, открыть');
  await press('Отозвать на доработку');
  await fill('Причина', 'не то');
  // The recall is done on the server behind the screen's back, and then the screen's own request
  // gets a 504. This stands for a request that worked but whose reply was lost.
  await recallReturn('org-1', 'return-2', 'не то');
  server.fail('POST organizations/org-1/materials/returns', { status: 504 });
  await press('Отозвать');
  await see('Отправить на согласование');
  // The return is a draft again, and the cancelling form must not be left open with the reason
  // typed for the recall.
  await gone('Отменить возврат');
});

test('a return whose money fails is confirmed all the same, and its posting is repeated', async () => {
  const server = await open(<MaterialsScreen />, { params: { tab: 'returns' } });
  const receipt = server.db.receipts.find(({ id }) => id === 'receipt-13') ?? { finance_transaction_id: null };
  const { finance_transaction_id } = receipt;
  // Without this id the stock part of the confirmation succeeds and the money part fails. It is
  // put back before the posting is repeated.
  receipt.finance_transaction_id = null;
  await fill('№ ВП, № ПН или поставщик…', ' вп-2 ');
  await gone(/^ВП-1 /);
  await press('Возврат ВП-2, открыть');
  await confirm();
  await see('Склад проведён, но расход не сторнирован — см. карточку');
  receipt.finance_transaction_id = finance_transaction_id;
  await press('Повторить проводку');
  await gone(/^Расход не сторнирован/);
  // The failed attempt left no entry, and the repeated one made just one.
  expect(entriesOf(server, 'ВП-2')).toHaveLength(1);
});
