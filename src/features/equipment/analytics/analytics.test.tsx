/*
 * Checks the block builders directly on small replies, then walks through the whole tab against a
 * fake server. The first three tests fix the units, the limits and what is left out; the last one
 * compares the queries sent with what the user typed and pressed.
 */
import { screen } from '@testing-library/react-native';
import { button, fill, open, press, see } from '@tests/screen';
import { EquipmentScreen } from '@/features/equipment/hub/EquipmentScreen';
import type { Figures } from '@/features/equipment/hub/FigureBlock';
import { comparisonBlocks, overviewBlocks, pnlBlock } from './analyticsBlocks';

const GET = 'GET organizations/org-1/equipment/analytics';
/**
 * Flattens blocks into one label-to-value object, which drops the block titles; if two blocks
 * shared a label, the later value would win.
 */
const read = (blocks: Figures[]) =>
  Object.fromEntries(blocks.flatMap(({ figures }) => figures.map(({ label, value }) => [label, value])));

test('the fleet is counted in kopecks, and shows twelve objects at most', () => {
  const blocks = overviewBlocks({
    expenses: { fuel: 150 },
    workload: { utilization_percent: 62.5 },
    downtime: { by_fault_party: [{ title: 'Поломка', hours: 8, payable_hours: 0 }] },
    objects: Array.from({ length: 13 }, (_, n) => ({ work_object_id: `${n}`, title: `Дом ${n}`, worked_hours: 4 })),
  });
  // 150 kopecks read as 1,50 ₽, and a cost that is missing reads as a dash. An object without
  // expenses reads as zero instead.
  expect(read(blocks)).toMatchObject({
    ГСМ: '1,50 ₽',
    Водители: '—',
    'Загрузка, %': 62.5,
    'Поломка: ч / оплачиваемые': '8 / 0',
    'Дом 11 · 4 ч': '0,00 ₽',
  });
  // Thirteen objects are numbered 0 to 12, so the cut at twelve ends with "Дом 11". Objects form
  // the last block, and with no objects that block is absent, which leaves downtime last.
  expect(blocks.at(-1)?.figures).toHaveLength(12);
  expect(overviewBlocks({}).at(-1)?.title).toBe('Простои');
});

test('a comparison shows the sides that it has', () => {
  const blocks = comparisonBlocks({ own: { kind: 'own', title: 'Своя', expenses_breakdown: { ГСМ: 5000 } } });
  expect(blocks.map(({ title }) => title)).toEqual(['Своя', 'Сравнение']);
  // No `cheaper` came in the reply, so its row stays with an undefined value.
  expect(read(blocks)).toMatchObject({ 'в т.ч. ГСМ': '50,00 ₽', Дешевле: undefined });
});

test('a machine is counted in roubles; its hours and counts are no money', () => {
  const extra = { plan: { fuel: 12, basis: 'норма' }, is_hired: true };
  const pnl = { equipment_id: 'x', margin: 250, worked_hours: 120, income_acts: 0, plan_source: 'none', notes: [] };
  // An exact match, unlike the partial ones above: it also proves that the id, the empty notes and
  // the `is_hired` flag give no rows. The margin of 250 is money, while 120 hours and 0 acts stay
  // plain numbers as text.
  expect(read([pnlBlock({ ...pnl, ...extra })])).toEqual({
    Маржа: '250,00 ₽',
    'Отработано, ч': '120',
    Актов: '0',
    'Плановые ставки': 'не заданы',
    'plan.ГСМ': '12,00 ₽',
    'plan.basis': 'норма',
  });
  expect(pnlBlock({})).toEqual({ title: 'Машина', figures: [] });
});

test('each view is built for the typed period, and shows no figures of another when that fails', async () => {
  const server = await open(<EquipmentScreen />, { params: { tab: 'analytics' } });
  // Keeps what follows the question mark, so a request without a query gives undefined.
  const asked = (name: string) => server.sent(`${GET}/${name}`).map(({ path }) => path.split('?')[1]);
  await see('Парк');

  await fill('С даты', '5.3.2025');
  await fill('По дату', '5 марта');
  await press('Построить');
  await see('По дату: укажите дату в формате ДД.ММ.ГГГГ');
  await fill('По дату', '');
  // Set after the first load has succeeded, so that there are old figures on the screen for the
  // failure to remove.
  server.fail(`${GET}/overview`, { status: 500 });
  await press('Построить');
  await see('Не удалось загрузить аналитику');
  expect(screen.queryByText('Парк')).toBeNull();
  // Two requests, not three: the press with the unreadable end date sent nothing. The cleared end
  // date is left out of the query.
  expect(asked('overview')).toEqual([undefined, 'date_from=2025-03-05']);

  // No press of the build button here: choosing this view is enough to request it.
  await press('Своя vs наёмная');
  await see('Сравнение');
  await press('P&L машины');
  expect(button('Показать P&L')).toBeDisabled();
  await press(/^Машина: /);
  await press('Автокран 25 т');
  await press('Показать P&L');
  await see('Доход аренды');
  expect(asked('equipment-pnl')).toEqual(['equipment_id=equipment-3&date_from=2025-03-05']);
  await press('Экспорт XLSX');
  await see('Экспорт доступен в веб-версии');
  expect(asked('export')).toEqual(['date_from=2025-03-05']);
});
