/*
 * The group under "the model" hands plain records to the card's builder and checks the text of the
 * rows that come out, with no server behind it. The test after it mounts the screen with set
 * failures and goes through retry, the notice of unread parts, a folded section and a link. Both
 * rest on the same rule: the machine must be there, while the records beside it may be missing.
 */
import { gone, open, press, pushed, see } from '@tests/screen';
import { rowText, shownRows } from '@/ui/cards/operationCardModel';
import { EquipmentCardScreen } from './EquipmentCardScreen';
import { buildEquipmentCardModel } from './equipmentCardModel';
import { machineFigures } from './moneySections';
import type { MachineRecords } from './readMachineCard';

const card = { id: 'e1', title: 'Каток', inventory_number: null, category: null, rental_available: false };
/**
 * The records are spread last, so a test can replace the card itself, as the rented machine does.
 */
const model = (records: Partial<MachineRecords>) => buildEquipmentCardModel({ card, ...records });
const section = (records: Partial<MachineRecords>, key: string) =>
  model(records).sections.find((one) => one.key === key);

/**
 * Gives undefined, not an empty list, when the model has no such section.
 */
function lines(records: Partial<MachineRecords>, key: string) {
  const found = section(records, key);
  return found && shownRows(found).map((row) => `${row.label} = ${rowText(row)}`);
}

describe('the model', () => {
  test('a bare machine shows only what its record knows', () => {
    expect(model({}).sections.map(({ key }) => key)).toEqual(['registry', 'where']);
    // The model, plate and serial number are undefined on this card and get no row, while the null
    // category keeps its row and shows a dash.
    expect(lines({}, 'registry')).toEqual([
      'Инвентарный № = не указан',
      'Категория = —',
      'Год выпуска = —',
      'Собственность = не указана',
      'Стоимость покупки = —',
      'Документов = 0',
    ]);
    const hired = { ...card, ownership: 'rented', owner_counterparty_name: null };
    expect(lines({ card: hired }, 'registry')).toContain('Арендодатель = —');
  });

  // The columns are the P&L, the sign of the card's amount, the tone of the last strip figure and
  // the margin row. With no income and no costs the amount is absent, yet the margin row still
  // reads 0,00.
  test.each([
    [{ income: 0, total_expenses: 0, margin: 0 }, null, 'income', 'Маржа = 0,00 ₽'],
    [{ income: 500, total_expenses: 500, margin: 0 }, 0, 'income', 'Маржа = 0,00 ₽'],
    [{ income: 0, total_expenses: 1500, margin: -1500 }, -1, 'expense', 'Маржа = -1 500,00 ₽'],
    [{ income: 800, total_expenses: 700, margin: 100, margin_percent: 12.5 }, 1, 'income', 'Маржа = 100,00 ₽ · 12.5%'],
  ])('the margin of %j', (pnl, sign, tone, line) => {
    expect(model({ pnl }).amount?.sign ?? null).toBe(sign);
    expect(machineFigures({ card, pnl }).at(-1)?.tone).toBe(tone);
    expect(lines({ pnl }, 'money')).toContain(line);
  });

  test('cost articles stand against their plan', () => {
    const expenses = [
      { title: 'ГСМ', amount: 900, per_hour: 90 },
      { title: 'ТО', amount: 0, plan_per_hour: 50 },
    ];
    // The second article has a plan but no hourly rate, so its rate is written as 0,00 beside the
    // plan.
    expect(lines({ pnl: { expenses } }, 'articles')).toEqual([
      'ГСМ = 900,00 ₽ · 90,00 ₽/ч',
      'ТО = 0,00 ₽ · 0,00 ₽/ч · план 50,00 ₽',
    ]);
    expect(section({ pnl: { plan_source: 'none' } }, 'articles')).toBeUndefined();
  });

  test('contracts lead to their firms, and a paid debt is no figure of the strip', () => {
    const records = {
      rentalContracts: [{ id: 'r1', status: 'draft' }],
      hireContracts: [{ id: 'h1', number: 'Н-1', status: 'active', rate_value: 2500, supplier_counterparty_id: 'c/1' }],
      receivables: { total_debt: 0, rows: [{ contract_id: 'r1', accrued: 5, posted: 5, debt: 0 }] },
    };
    // A contract without a number leaves two spaces in its label, and one without a firm has no
    // link. The slash in "c/1" is encoded to stay inside one path segment.
    expect(section(records, 'rent')?.rows).toMatchObject([
      { label: 'Аренда  · без арендатора', value: 'Черновик', href: undefined },
      { label: 'Наём Н-1 · без поставщика', value: '2 500,00 ₽/ч · Активен', href: '/counterparty/c%2F1' },
      { value: '0,00 ₽', tone: 'success' },
    ]);
    expect(machineFigures({ card, ...records })).toEqual([]);
  });

  test('the total of refills counts those that are not listed, and a plan amount is in kopecks', () => {
    // The first of the twelve amounts is null, so the total is 11 × 100 = 1 100,00.
    const refills = Array.from({ length: 12 }, (_, index) => ({
      id: `f${index}`,
      quantity: 10,
      amount: index ? 100 : null,
    }));
    expect(section({ refills }, 'fuel')?.title).toBe('ГСМ (12)');
    // Eight refills are listed, so the slice from index 7 leaves the last of them and the total.
    expect(lines({ refills }, 'fuel')?.slice(7)).toEqual(['— · 10 л = 100,00 ₽', 'Итого заправок = 1 100,00 ₽']);
    const orders = [
      { id: 'o1', order_type: 'repair', status: 'done', planned_date: '2026-03-05', plan_amount: 1250050 },
    ];
    expect(lines({ orders }, 'maintenance')).toEqual(['ТО · 05.03.2026 = Закрыт · 12 500,50 ₽']);
  });
});

test('the card opens on a second try, names what it may not read, and leads to the forms', async () => {
  const base = 'GET organizations/org-1/equipment';
  await open(<EquipmentCardScreen />, {
    params: { id: 'equipment-3' },
    // The machine is read before its side records, so the first try ends at the 500 and the other
    // two failures are still waiting for the second try.
    prepare: (server) => {
      server.fail(`${base}/equipment-3/card`, { status: 500 });
      server.fail(`${base}/rental-receivables`, { status: 403 });
      server.fail(`${base}/hire-contracts`, { drop: true });
    },
  });
  await see('Не удалось открыть карточку машины');
  await press('Повторить загрузку');
  await see('договоры найма, задолженность');
  // The rent section starts folded: its contract rows appear after its heading is pressed.
  await gone(/^Аренда .+ · /);
  await press('Аренда и наём');
  await see(/^Аренда .+ · /);
  await press('Заправка');
  expect(pushed()).toEqual(['/equipment?tab=fuel&equipment_id=equipment-3&action=refill']);
});
