/*
 * Checks how names on a receipt find a fuel and a seller, how a receipt becomes a prefill, and how
 * typed texts become a request body or an error. The cases share one small catalogue of materials
 * and one prepared start, so a change to either shifts the expected results of several tests.
 */
import { guessMaterial, matchCounterparty } from './fuelMatching';
import { receiptPrefill, refillBody, refillStart } from './refillForm';

/**
 * The first five must not be taken for a fuel by name: one isn't measured in litres, three are
 * other liquids, and «ДТ» is archived. The units «Л.», «л» and «литры» all have to count as
 * litres.
 */
const MATERIALS = [
  { id: 'roll', title: 'Газоизоляция', unit: 'рулон' },
  { id: 'primer', title: 'Грунтовка для стен', unit: 'л' },
  { id: 'soda', title: 'Вода газированная', unit: 'л' },
  { id: 'oil', title: 'Масло дизельное', unit: 'л' },
  { id: 'old', title: 'ДТ', unit: 'л', is_archived: true },
  { id: '92', title: 'АИ-92', unit: 'Л.' },
  { id: '95', title: 'Бензин АИ 95', unit: 'л' },
  { id: 'diesel', title: 'Дизельное топливо', unit: 'литры' },
  { id: 'propane', title: 'Пропан-бутан', unit: 'л' },
];

// A grade in the name beats the machine's usual fuel: «ДТ летнее» gives diesel although the
// machine takes 92. «Газ» fits nothing and stays open. With no name the machine decides, even for
// the primer; the roll isn't a liquid, so the first fuel, 92, is taken.
test.each([
  ['АИ-95-К5', null, '95'],
  ['ДТ летнее', '92', 'diesel'],
  ['Пропан', null, 'propane'],
  ['Газ', null, undefined],
  ['Вода газированная', null, undefined],
  ['', 'primer', 'primer'],
  ['Мочевина', 'diesel', 'diesel'],
  ['', 'roll', '92'],
])('«%s» for a machine that takes %s is %s', (name, fuel_material_id, id) => {
  expect(guessMaterial(MATERIALS, name, { fuel_material_id })).toBe(id);
});

test('a catalogue may have one material for all fuels', () => {
  const materials = [...MATERIALS.slice(0, 4), { id: 'any', title: 'ГСМ', unit: 'л' }];
  // Neither grade nor title fits here; «ГСМ» is chosen because it is the only fuel left in the
  // list.
  expect(guessMaterial(materials, 'АИ-92-К5')).toBe('any');
});

// The INN goes before the title: the first seller is found as «Нефтебаза», despite a blank and a
// leading zero. An unknown INN falls back to the title, where marks and the added «АЗС № 4» don't
// matter. The firm titled «» must never match.
test.each([
  ['ООО «Сеть»', '0274 051582', 'by-inn'],
  ['АЗС № 4, ООО "Сеть"', '7700000000', 'by-title'],
  ['Другая', null, undefined],
  ['', '', undefined],
])('the seller «%s» with the INN %s is %s', (title, inn, id) => {
  const firms = [
    { id: 'nameless', title: '«»' },
    { id: 'by-title', title: 'ООО «Сеть»' },
    { id: 'by-inn', title: 'Нефтебаза', INN: 274051582 },
  ];
  expect(matchCounterparty(firms, title, inn)).toBe(id);
});

const COFFEE = { name: 'Кофе', quantity: 1, price: 90000, sum: 90000 };

// Sums are in kopecks, so 63525 becomes 635.25. The fuel wins over dearer coffee; without a fuel
// the dearest line is taken, and of two equal ones the first. With no lines the total serves as
// the amount.
test.each([
  [
    [COFFEE, { name: 'Аи 92', quantity: 10.5, price: 6050, sum: 63525 }],
    { fuelTitle: 'Аи 92', qty: '10.5', price: '60.5', amount: '635.25' },
  ],
  [[{ name: 'Вода газированная' }, { name: 'Вода без газа' }, { name: 'ДТ-Л-К5' }], { fuelTitle: 'ДТ-Л-К5' }],
  [[{ name: 'Вода' }, COFFEE, { ...COFFEE, name: 'Чай' }], { fuelTitle: 'Кофе' }],
  [null, { qty: '', price: '', amount: '1535.25', receiptInfo: 'Продавец · 1 535,25 ₽' }],
])('a receipt with the lines %j', (goods_list, prefill) => {
  expect(receiptPrefill({ goods_list, total: 153525 }, [])).toMatchObject(prefill);
});

const machine = (id: string) => ({ id, title: id, inventory_number: null, category: null, rental_available: false });
/**
 * No machine is given, so it is proposed: the latest refill belongs to one no longer listed, and
 * the next gives 'b'. Its object comes from refill 3, since refill 2 has none.
 */
const START = refillStart(
  {
    equipment: { data: [machine('a'), machine('b')] },
    materials: { data: MATERIALS },
    refills: {
      data: [
        { id: '1', equipment_id: 'sold', work_object_id: 'far' },
        { id: '2', equipment_id: 'b', work_object_id: null },
        { id: '3', equipment_id: 'b', work_object_id: 'site' },
      ],
    },
  },
  { qty: '40,5', price: '70', doc: '17', cp: 'station' },
);

// Each row changes a few texts of START. The unreadable amount «много» does no harm in a
// write-off, where purchase fields aren't read.
test.each([
  [{}, { equipment_id: 'b', material_id: '92', work_object_id: 'site', quantity: 40.5, price: 70, amount: null }],
  [
    { funding: 'warehouse', place: 'object:4', amount: 'много' },
    { price: null, amount: null, counterparty_id: null, payment_source: 'cash', from_location_type: 'object' },
  ],
  [{ qty: '0' }, { error: 'Укажите количество литров' }],
  [{ funding: 'warehouse' }, { error: 'Укажите, откуда списывать ГСМ' }],
  [{ date: '31.02.2026' }, { error: 'Дата — в формате ДД.ММ.ГГГГ' }],
  [{ price: '70 р' }, { error: 'Цена за литр: укажите число' }],
  [{ amount: '-2800' }, { error: 'Сумма: не меньше 0' }],
  [{ amount: '1,2,3' }, { error: 'Сумма: укажите число' }],
])('a refill typed as %j', (typed, expected) => {
  const { value, error } = refillBody({ ...START, ...typed });
  expect(value ?? { error }).toMatchObject(expected);
});
