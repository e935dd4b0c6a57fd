/*
 * Checks the maintenance tab at two levels. The first tests call the sorting and text functions
 * directly with small rows. The last two open the whole equipment screen on a test server, press
 * its buttons and look at both the requests sent and the texts shown.
 */
import { screen } from '@testing-library/react-native';
import { button, fill, open, press, see, sentBody } from '@tests/screen';
import { EquipmentScreen } from '@/features/equipment/hub/EquipmentScreen';
import { sortPlanRows } from './maintenancePlan';
import { depreciationMessage, planLines, shownCosts } from './maintenanceRows';

const BASE = 'organizations/org-1/equipment';
/**
 * The least a plan row needs; the cases spread their own fields over it.
 */
const RULE = { equipment_id: 'x', rule_id: 'rule', rule_title: 'ТО-500', status: 'ok' };

// Status goes before progress: 'soon' at 0.9 comes after 'overdue' at 0.5, and progress decides
// only between the two overdue rows. The unknown 'new' ends last in spite of its progress of 2. A
// cost of null counts as 0 and comes after 100.
test('the plan begins with what is most urgent, the costs with the dearest', () => {
  const states = [['new', 2], ['ok', 0.2], ['overdue', 0.5], ['no_data'], ['soon', 0.9], ['overdue', 0.95]] as const;
  const plan = sortPlanRows(states.map(([status, progress]) => ({ ...RULE, status, progress })));
  expect(plan.map(({ progress }) => progress)).toEqual([0.95, 0.5, 0.9, 0.2, undefined, 2]);
  const costs = [100, null, 250].map((total_fact) => ({ equipment_id: 'x', total_fact }));
  expect(shownCosts(costs, '').map(({ total_fact }) => total_fact)).toEqual([250, 100, null]);
});

// The two shares guard the rounding. 0.875 gives 87.5 and so 88, while 0.285 * 100 is
// 28.499999999999996 in floating point and would give 28 without the rounding step before. A row
// with neither reading, date nor progress leaves the rule's title alone.
test.each([
  [
    { meter_type: 'odometer', next_at_reading: 500, next_at_date: '2025-06-30', progress: 0.875 },
    ['ТО-500 · при 500 км · до 2025-06-30', 'выполнено 88%'],
  ],
  [{ meter_type: 'hours', next_at_reading: 500, progress: 0.285 }, ['ТО-500 · при 500 м/ч', 'выполнено 29%']],
  [{}, ['ТО-500']],
])('the plan row %j', (row, lines) => {
  expect(planLines({ ...RULE, ...row }).filter(Boolean)).toEqual(lines);
});

// The number of machines is created plus updated, so 3, 0 and 2 give 3 machines with the skipped
// ones told apart. With nothing changed the brackets still hold a text.
test.each([
  [3, 0, 2, 'машин 3 на 900,00 ₽ (создано 3) · пропущено 2'],
  [1, 2, 0, 'машин 3 на 900,00 ₽ (создано 1, обновлено 2)'],
  [0, 0, 0, 'машин 0 на 900,00 ₽ (без изменений)'],
])('a run that created %i, updated %i and skipped %i', (created, updated, skipped, text) => {
  expect(depreciationMessage({ period: '2025-05', created, updated, skipped, total_amount: 900 })).toBe(
    `Начислено за 2025-05: ${text} · деньги не двигаются`,
  );
});

test('an order from the link of an archived machine goes in kopecks, shows back as typed, and is closed', async () => {
  const params = { tab: 'maintenance', equipment_id: 'equipment-4', action: 'maintenance' };
  const server = await open(<EquipmentScreen />, {
    params,
    // Archives the linked machine and no other, so the test shows that a link still reaches a
    // machine that is archived.
    prepare({ db }) {
      for (const one of db.equipment) one.is_archived = one.id === params.equipment_id;
    },
  });
  const machine = server.db.equipment.find(({ id }) => id === params.equipment_id);
  await see(`Только машина: ${machine?.title}`);
  // The link has already chosen the machine in the sheet, so the test never picks one.
  expect(button(`Техника: ${machine?.title}`)).toBeTruthy();
  // An amount that is no number must stop the saving with a message that names the field.
  await fill('Плановая сумма, ₽', 'сто');
  await press('Создать наряд');
  await see('Плановая сумма: укажите число');
  await fill('Плановая сумма, ₽', '125 400,55');
  await fill('Плановая дата', '3.7.2025');
  await press('Создать наряд');
  // The typed 3.7.2025 goes as an ISO date, and 125 400,55 roubles as 12540055 kopecks.
  expect(await sentBody(server, `POST ${BASE}/maintenance-orders`)).toMatchObject({
    equipment_id: 'equipment-4',
    planned_date: '2025-07-03',
    plan_amount: 12540055,
  });
  // The row turns the kopecks and the ISO date back into what a person reads, which checks the
  // conversion in both directions.
  await see(/03\.07\.2025 · 125 400,55 ₽/);
  await press(/^Закрыть наряд/);
  await see('Наряд закрыт');
  // A closed order must not offer the step again.
  expect(screen.queryByRole('button', { name: /^Закрыть наряд/ })).toBeNull();
});

test('one failed reading shows in every view; the depreciation run tells how it went', async () => {
  const server = await open(<EquipmentScreen />, {
    params: { tab: 'maintenance' },
    // Only the costs fail, yet the orders view has to show the error, because the three readings
    // are one load. The text for an empty list must stay away: nothing is known to be empty.
    prepare: ({ fail }) => fail(`GET ${BASE}/cost-summary`, { status: 500 }),
  });
  await see('Не удалось загрузить данные ТО');
  expect(screen.queryByText('Нарядов нет')).toBeNull();
  await press('Себестоимость');
  // The first run is made to fail and the second is expected to pass. The plan's count at the end
  // shows that the reload after the run brought the data that the first reading couldn't.
  server.fail(`POST ${BASE}/depreciation`, { status: 500 });
  await press('Начислить амортизацию за месяц');
  await see('Не удалось начислить амортизацию');
  await press('Начислить амортизацию за месяц');
  await see(/^Начислено за .* деньги не двигаются$/);
  await see('План ТО (2)');
});
