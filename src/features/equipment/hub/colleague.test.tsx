/*
 * Checks that a step on a record is refused when its figures changed on the server after the
 * screen had read them. Each case opens the equipment screen on one tab with a single prepared
 * record, changes that record behind the screen's back and presses the step twice. The first press
 * must send nothing and show the new figure, the second must send one request.
 */
import { open, press, type Server, see } from '@tests/screen';
import { EquipmentScreen } from './EquipmentScreen';

type Db = Server['db'];

/** The tab and the chips that lead to the row, the records, the state of the one that is left, its step, its call. */
type Step = [tab: string, chips: string[], rows: (db: Db) => object[], state: object, step: RegExp, call: string];

const STEPS: Step[] = [
  ['reports', [], (db) => db.workReports, { status: 'draft' }, /^Подтвердить рапорт/, 'work-reports'],
  ['maintenance', [], (db) => db.maintenanceOrders, { status: 'draft' }, /^Закрыть наряд/, 'maintenance-orders'],
  ['rental', [], (db) => db.rentalContracts, { status: 'draft' }, /^Активировать договор/, 'rental-contracts'],
  ['rental', ['Акты'], (db) => db.rentalActs, { status: 'draft' }, /^Подтвердить акт/, 'rental-acts'],
  ['rental', ['Нанимаем технику', 'Акты'], (db) => db.hireActs, { status: 'confirmed' }, /^Провести акт/, 'hire-acts'],
  ['fuel', [], (db) => db.fuelRefills, { finance_status: null }, /^Отправить заправку/, 'fuel-refills'],
  ['fuel', [], (db) => db.fuelRefills, { finance_status: 'accepted' }, /^Возместить водителю/, 'withdraw_funds'],
];

test.each(STEPS)(
  '%s %j: a step is taken only for the figures that were shown',
  async (tab, chips, rows, state, step, call) => {
    const server = await open(<EquipmentScreen />, {
      params: { tab },
      prepare({ db }) {
        const paid = { payment_source: 'accountable', created_by_id: 'user-2', reimbursed_at: null, amount: 100 };
        const open = { finance_posted_at: null, finance_transaction_id: null, equipment_id: 'equipment-3', ...paid };
        // The first record is taken before the splice empties the array. The splice works in
        // place, so the database keeps the same array, and `state` is spread last to win over the
        // defaults before it.
        const [one] = rows(db);
        rows(db).splice(0, Infinity, { ...one, ...open, funding: 'direct', work_object_id: 'object-2', ...state });
      },
    });
    // A function, so that each call reads the requests sent up to that moment.
    const posts = () => server.sent('POST').filter(({ path }) => path.includes(`/${call}`));
    for (const chip of chips) await press(chip);
    const figures = ['worked_hours', 'plan_amount', 'rate_value', 'amount', 'total_amount'];
    // Changed only after the chips are pressed, so that a list read on a chip can't already hold
    // 4321.
    for (const figure of figures) Object.assign(rows(server.db)[0] ?? {}, { [figure]: 4321 });
    await press(step);
    await see(/запись изменили/);
    // The same number in three spellings: plain, grouped, and divided by 100 as 43,21.
    await see(/4321|4 321,00|43,21/);
    expect(posts()).toEqual([]);
    await press(step);
    expect(posts()).toHaveLength(1);
  },
);
