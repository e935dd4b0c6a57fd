/*
 * Makes the demo's building sites from a table of rows. A parent is given by its place in the
 * table, so a row added anywhere but the end would shift the links after it.
 */
import { ORG } from '../settings';
import { day, rows } from './random';

/**
 * Places count from 1: the 5 of «Спортивный блок» means the school in the fifth row, object-5. An
 * undefined parent just holds the place for the type after it.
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

/**
 * Starts run from day -240 to day -75, so each site has begun. Completed ones end at day -20, the
 * others at day 120 or later.
 */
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
      responsible_id: index % 3 === 0 ? 'user-1' : 'user-2',
      date_start: day(-240 + index * 15),
      date_end: status === 'COMPLETED' ? day(-20) : day(120 + index * 10),
      is_blocked: false,
    })),
  );
