/*
 * Builds the demo sites, the people assigned to them and their budgets. Sites are known by their
 * position in the list, and parents, crews and budgets refer to them as object-1, object-2 and so
 * on. Dates are offsets from the current day, so the data doesn't age.
 */
import type { Row } from '../../kit/db';
import { day, rows } from '../../kit/random';
import { ORG } from '../../kit/settings';

/**
 * The parent is a position counted from 1: a 5 makes the row a part of object-5. Inserting a row
 * in the middle would shift every later reference, here and in other demo records.
 */
const SITES: [title: string, address: string, parent?: number, type?: string, status?: string][] = [
  ['ЖК «Сосновый берег»', 'г. Калуга, ул. Лесная, 14'],
  ['Корпус 1', 'г. Калуга, ул. Лесная, 14, корп. 1', 1],
  ['Корпус 2', 'г. Калуга, ул. Лесная, 14, корп. 2', 1],
  ['Подземная парковка', 'г. Калуга, ул. Лесная, 14', 1],
  ['Школа на 550 мест', 'г. Обнинск, пр. Ленина, 201'],
  ['Спортивный блок', 'г. Обнинск, пр. Ленина, 201, стр. 2', 5],
  ['Склад «Логопарк Юг»', 'Калужская обл., д. Воротынск, 7-й км'],
  ['Реконструкция котельной № 3', 'г. Калуга, ул. Заводская, 9', undefined, 'TRIP'],
  ['Поликлиника, капитальный ремонт', 'г. Таруса, ул. Чехова, 5'],
  ['База и гараж', 'г. Калуга, Грабцевское ш., 47', undefined, 'PERMANENT'],
  ['Детский сад «Ромашка»', 'г. Малоярославец, ул. Парковая, 3', undefined, 'TEMPORARY', 'COMPLETED'],
  ['Мост через реку Яченку', 'г. Калуга, Яченская наб.', undefined, 'TRIP', 'COMPLETED'],
];

export const makeObjects = () =>
  rows(
    'object',
    SITES.map(([title, address, parent, type = 'TEMPORARY', status = 'ACTIVE'], index) => ({
      organization_id: ORG,
      title,
      address,
      type,
      status,
      parent_id: parent ? `object-${parent}` : null,
      responsible_id: `worker-${index + 1}`,
      date_start: day(-240 + index * 15),
      date_end: status === 'COMPLETED' ? day(-20) : day(120 + index * 10),
      is_blocked: false,
    })),
  );

/** Who works where: the places of the twenty-four workers in turn, then those of the staff users. */
const CREWS = ['object-2', 'object-3', 'object-4', 'object-6', 'object-7', 'object-8', 'object-9'];
/**
 * Here one user may stand at several objects, so these are pairs and not a list taken in turn like
 * the crews.
 */
const FOREMEN = [
  ['user-2', 'object-1'],
  ['user-2', 'object-2'],
  ['user-2', 'object-3'],
  ['user-6', 'object-6'],
  ['user-7', 'object-8'],
] as const;

/**
 * Workers go round the seven crew sites: worker-8 has index 7, and 7 % 7 = 0 brings it back to
 * object-2. Start dates are set after the two lists are joined, so worker-1 starts at day -100 and
 * the first foreman, at index 24, at day -76.
 */
export const makeObjectMembers = (): Row[] =>
  rows('member', [
    ...Array.from({ length: 24 }, (_, index) => ({
      worker_id: `worker-${index + 1}`,
      object_id: CREWS[index % CREWS.length],
    })),
    ...FOREMEN.map(([user_id, object_id]) => ({ user_id, object_id })),
  ]).map((member, index) => ({ ...member, date_start: day(-100 + index), date_end: null }));

/**
 * The amounts come to 4380000. Each later budget adds 40000 more to each line: object-3, at index
 * 1, plans 4580000 by lines against a total of 6200000. The last one has no total, so its plan is
 * the sum of its lines, 4980000.
 */
const BUDGET = {
  Стройматериалы: 2400000,
  'Бетон и раствор': 650000,
  Металлопрокат: 900000,
  'Аренда техники': 280000,
  'Оплата работ': 150000,
};

/** Plans in roubles, by articles of the ledger, which tells what was spent. */
export const makeBudgets = () =>
  ['object-2', 'object-3', 'object-7', 'object-8'].map((object_id, index) => ({
    object_id,
    total_budget: index === 3 ? null : 5400000 + index * 800000,
    lines: Object.entries(BUDGET).map(([category, amount]) => ({ category, amount: amount + index * 40000 })),
  }));
