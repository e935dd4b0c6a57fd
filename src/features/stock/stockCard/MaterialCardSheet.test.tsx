/*
 * Checks the stock card of one material: its heading, search, opening of a movement and empty or
 * refused replies, then the texts under a table row. The screen tests go through openCard, which
 * fixes the server's reply before the sheet is drawn and returns the close callback for checking.
 */
import { screen, waitFor } from '@testing-library/react-native';
import { fill, open, press, pushed, see } from '@tests/screen';
import type { MaterialStockCard } from '@/api/stock/movements';
import { consumeReturnContext } from '@/features/stock/returnContext';
import { MaterialCardSheet } from './MaterialCardSheet';
import { tableDetails, tableWarning } from './stockCardRules';

const SEARCH = 'Поиск: ПН-N, № входящего документа, поставщик…';
const OF_SAND = { material_id: 'sand', material_title: 'Песок', unit: 'т', quantity: 0.1 };
const SALE = { ...OF_SAND, id: 'm2', movement_type: 'sale', cost_amount: 0, margin_amount: 5 } as const;
/**
 * The balance 0.1 + 0.2 is 0.30000000000000004 in floating point, and the row must show it as 0.3.
 * The second movement has neither a date nor a balance.
 */
const CARD: MaterialStockCard = {
  unit: 'т',
  certificate_number: '17',
  certificate_valid_until: '2020-01-01',
  movements: [
    { ...SALE, movement_date: '2025-03-06', running_balance: 0.1 + 0.2 },
    { ...OF_SAND, id: 'm1', movement_type: 'receipt', supplier_doc_number: 'УПД-77', to_location_name: 'База' },
  ],
};

/**
 * Here server.fail also serves successful replies: with status 200 it simply sets the body that
 * the card receives.
 */
async function openCard(body: object, status = 200) {
  const onClose = jest.fn();
  const returnTo = { owner: 'hub', tab: 'balances' };
  await open(<MaterialCardSheet materialId="sand" materialTitle="Песок" returnTo={returnTo} onClose={onClose} />, {
    prepare: (server) => server.fail('GET organizations/org-1/materials/sand/movements', { status, body }),
  });
  return onClose;
}

test('the card is searched by documents and partners, not by places', async () => {
  await openCard(CARD);
  await see('Песок · ед. изм.: т · операций: 2');
  await see('Сертификат № 17 · Сертификат просрочен');
  await see('остаток 0.3 т');
  expect(screen.getAllByText('Сторнировать')).toHaveLength(1);
  // Matches УПД-77 despite the leading space and the small letters. The next search, База, is the
  // name of a place in the same movement, so it must find nothing.
  await fill(SEARCH, ' упд-7');
  await see(/операций: 1 из 2$/);
  await fill(SEARCH, 'База');
  await see('По запросу движений не найдено');
});

test('a movement opens in place of the card, which waits to be opened again', async () => {
  const onClose = await openCard(CARD);
  await press('Открыть движение 2025-03-06');
  await waitFor(() => expect(pushed()).toEqual(['/materials/movements/m2']));
  expect(onClose).toHaveBeenCalled();
  // The card can be opened again only if both parts were stored: the tab from returnTo and the
  // material with its title.
  expect(consumeReturnContext('/materials', 'hub')).toMatchObject({
    tab: 'balances',
    modal: { kind: 'material', id: 'sand', title: 'Песок' },
  });
});

test.each([
  [{}, 200, 'Движений по материалу нет.'],
  [{ detail: 'Нет доступа' }, 403, 'Нет доступа'],
])('the reply %j (%i) leaves nothing to search or sum up', async (body, status, text) => {
  await openCard(body, status);
  await see(text);
  expect(screen.queryByLabelText(SEARCH)).toBeNull();
  expect(screen.queryByText('Операций')).toBeNull();
});

test('under a row of the table the warning of a sale goes before that of its purchase', () => {
  const sale = { ...SALE, purchase_finance_error: 'нет кассы', created_by_name: 'Орлов' };
  expect(tableDetails(sale)).toBe('себестоимость 0,00 ₽ · маржа 5,00 ₽ · провёл: Орлов');
  expect(tableWarning(sale)).toBe('Проводка закупки: нет кассы');
  // Both faults are present now, and only the one of the sale is shown. A cost of zero above is
  // still a known cost and is printed.
  expect(tableWarning({ ...sale, sale_finance_status: 'failed' })).toBe('Финансы не проведены');
});
