import type { ExecutionStatus, WorkOrderStatus } from '@/api/work/workOrders';
import { day, rows } from '../../kit/random';
import { ORG } from '../../kit/settings';
import { makeWorkers } from '../../people/demo/people';
import { makeObjectMembers } from './objects';

/** Title, number of the object, budget in roubles, payment mode, days from the start until the end, sub-works. */
const ORDERS: [title: string, object: number, budget: number | null, mode: string, days: number, works: string][] = [
  ['Монолит 4-го этажа', 2, 1850000, 'by_scope', 30, 'Опалубка, Армирование, Бетонирование, Распалубка'],
  ['Кладка перегородок, секция А', 2, 640000, 'by_scope', 25, 'Разметка, Кладка, Перемычки'],
  ['Утепление фасада', 3, 980000, 'by_scope', 40, 'Леса, Крепление плит, Армирующий слой'],
  ['Гидроизоляция парковки', 4, 420000, 'fixed', 18, 'Подготовка основания, Праймер, Наплавление'],
  ['Стяжка спортивного зала', 6, 380000, 'fixed', 14, 'Маяки, Заливка, Шлифовка'],
  ['Монтаж колонн склада', 7, 2300000, 'by_scope', 35, 'Разбивка осей, Монтаж, Выверка'],
  ['Кровля склада, первая очередь', 7, 1450000, 'by_scope', 28, 'Прогоны, Профлист, Примыкания'],
  ['Демонтаж старых котлов', 8, 260000, 'daily', 10, 'Отключение, Резка, Вывоз'],
  ['Замена электропроводки', 9, 540000, 'hourly', 30, 'Штробление, Кабель, Щиты'],
  ['Покраска палат', 9, 210000, 'by_scope', 16, 'Подготовка стен, Грунт, Покраска'],
  ['Уборка территории базы', 10, null, 'hourly', 5, ''],
  ['Благоустройство площадки', 11, 730000, 'fixed', 20, 'Бордюр, Плитка, Озеленение'],
];

export const makeWorkOrders = () => {
  const workers = makeWorkers();
  const members = makeObjectMembers();
  return rows(
    'order',
    ORDERS.map(([title, object, total_budget, payment_mode, days, works], index) => {
      const start = -70 + index * 6;
      const isClosed = index === 3 || index === 11;
      const status: WorkOrderStatus = isClosed ? 'CLOSED' : 'OPEN';
      const execution_status: ExecutionStatus | null = isClosed ? 'confirmed' : index === 4 ? 'rejected' : null;
      const crew = members
        .filter(({ object_id }) => object_id === `object-${object}`)
        .map(({ worker_id }) => worker_id);
      const team = crew.length ? workers.filter(({ id }) => crew.includes(id)) : workers.slice(index, index + 2);
      return {
        organization_id: ORG,
        title,
        object_id: `object-${object}`,
        description: index % 4 === 0 ? 'Работы вести по проекту, скрытые работы снимать на фото до закрытия.' : null,
        total_budget,
        payment_mode,
        start_date: day(start),
        end_date: day(start + days),
        status,
        requires_photo_fixation: index % 3 === 0,
        requires_execution_confirmation: index % 2 === 0 || isClosed,
        execution_status,
        execution_comment: null,
        team: rows(
          `order-${index + 1}-member`,
          team.map(({ id, surname, name }, place) => ({ worker_id: id, surname, name, is_foreman: place === 0 })),
        ),
        sub_works: rows(
          `order-${index + 1}-work`,
          works
            .split(', ')
            .filter(Boolean)
            .map((work, place) => ({ title: work, is_done: isClosed || place <= 2 - index / 5 })),
        ),
      };
    }),
  );
};
