/*
 * Checks how the flat list of objects becomes a tree, how rows are filtered, which parents are
 * offered, and how crew members are named. The tree cases share one list of objects and compare
 * rows drawn as text, with a dash for each level of depth.
 */
import type { WorkObject } from '@/api/work/workObjects';
import { memberName } from './crewTexts';
import { buildTree, filterTree, indentOf, possibleParents, type TreeRow } from './objectTree';

/**
 * The title repeats the id, so the expected rows can be read as either.
 */
const object = (id: string, parent_id?: string, more?: Partial<WorkObject>) => ({ id, title: id, parent_id, ...more });

/**
 * Out of order on purpose: "Секция" and "Корпус 2" come before their parents. "Сирота" names a
 * parent that is not in the list, and the two "Круг" objects are each other's parent.
 */
const OBJECTS = [
  object('Школа', undefined, { status: 'COMPLETED', type: 'TRIP' }),
  object('Корпус 2', 'Квартал', { address: 'Лесная, 14' }),
  object('Квартал'),
  object('Секция', 'Корпус 1', { date_end: '2027-03-01' }),
  object('Корпус 1', 'Квартал'),
  object('Сирота', 'unknown'),
  object('Под сиротой', 'Сирота'),
  object('Круг А', 'Круг Б'),
  object('Круг Б', 'Круг А'),
];

const drawn = (rows: TreeRow[]) => rows.map(({ object, depth }) => '-'.repeat(depth) + object.title);

test('children stand under their parent in either order; orphans and circles are left out', () => {
  expect(drawn(buildTree(OBJECTS, 'title_asc'))).toEqual(['Квартал', '-Корпус 1', '--Секция', '-Корпус 2', 'Школа']);
  expect(drawn(buildTree(OBJECTS, 'title_desc'))).toEqual(['Школа', 'Квартал', '-Корпус 2', '-Корпус 1', '--Секция']);
  // Depth 1 gives 18 and depth 4 gives 72; depth 6 is capped at 4 and gives 72 too.
  expect([1, 4, 6].map(indentOf)).toEqual([18, 72, 72]);
});

// "Корпус 2" keeps its dash although its parent does not match "лесная". "поездка" is found
// through the label of the type TRIP, but the one such object is completed, so the active filter
// leaves nothing.
test.each([
  ['ACTIVE', '  ', ['Квартал', '-Корпус 1', '--Секция', '-Корпус 2']],
  ['COMPLETED', '', ['Школа']],
  ['ACTIVE', 'лесная', ['-Корпус 2']],
  ['ACTIVE', 'поездка', []],
  ['all', 'поездка completed', ['Школа']],
  ['all', '2027-03', ['--Секция']],
] as const)('%s with the search "%s"', (status, query, rows) =>
  expect(drawn(filterTree(buildTree(OBJECTS, 'title_asc'), status, query))).toEqual(rows),
);

// The barred ids are listed in the order of OBJECTS, not of the tree. The circle shows that the
// walk down ends even when an object is its own descendant.
test.each([
  [undefined, []],
  ['Квартал', ['Корпус 2', 'Квартал', 'Секция', 'Корпус 1']],
  ['Секция', ['Секция']],
  ['Круг А', ['Круг А', 'Круг Б']],
])('%s can not be put under %j', (id, barred) => {
  const offered = possibleParents(OBJECTS, id);
  expect(OBJECTS.filter((one) => !offered.includes(one)).map(({ id }) => id)).toEqual(barred);
});

// From the best source to the last resort: the member's own name wins even when the worker is
// known, then the worker's label, then a general word.
test.each([
  [{ name: 'Пётр', worker_id: 'named' }, 'Пётр'],
  [{ worker_id: 'named' }, 'Орлов Иван'],
  [{ worker_id: 'nameless' }, '+79000000000'],
  [{ user_id: 'user' }, 'Пользователь системы'],
  [{ worker_id: 'unknown' }, 'Участник'],
])('the member %j is called %s', (member, name) => {
  const workers = [
    { id: 'named', surname: 'Орлов', name: 'Иван', patronymic: 'Ильич' },
    { id: 'nameless', phone_number: '+79000000000' },
  ];
  expect(memberName({ id: 'member', ...member }, workers)).toBe(name);
});
