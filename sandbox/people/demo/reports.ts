import { sheetUrl } from '../../kit/files';
import { day, rows } from '../../kit/random';
import type { Report } from '../reportRules';

type Demo = [author: string, object: number, order: number | null, age: number, note: string, frames: string];

/** Newest first. A frame is named by its slot; "-" is one outside the checklist. */
const DRAFTS: Demo[] = [
  ['worker-1', 2, 2, 0, 'Выложили перегородки в осях 3–5', 'overview'],
  ['user-2', 7, null, 1, 'Приёмка закладных деталей', ''],
];
const SUBMITTED: Demo[] = [
  ['worker-1', 2, 1, 2, 'Связали верхнюю сетку плиты, выставили фиксаторы', 'overview overview detail video -'],
  ['worker-5', 7, 6, 4, 'Смонтировали и выверили колонны по оси Б', 'overview detail marking'],
  ['worker-7', 9, null, 6, 'Проложили кабель в штробах второго этажа', 'overview detail'],
  ['worker-1', 2, 1, 12, 'Армирование колонн 4-го этажа', 'overview detail marking'],
  ['worker-3', 4, 4, 25, 'Наплавили два слоя гидроизоляции', 'overview detail'],
];

/** Those of which the office has made an act. */
export const PROCESSED = ['report-7', 'report-6'];

export const makeReports = (): Report[] =>
  rows(
    'report',
    [...DRAFTS, ...SUBMITTED].map(([author, object, order, age, note, frames], index, all) => ({
      number: `ОТЧ-${all.length - index}`,
      status: index < DRAFTS.length ? 'draft' : 'submitted',
      report_date: day(-age),
      work_object_id: `object-${object}`,
      work_order_id: order ? `order-${order}` : null,
      [author.startsWith('worker') ? 'author_worker_id' : 'author_user_id']: author,
      note,
      photos: rows(
        `report-${index + 1}-photo`,
        frames
          .split(' ')
          .filter(Boolean)
          .map((slot, place) => ({
            title: null,
            checklist_slot: slot === '-' ? null : slot,
            photo_url: sheetUrl(`Кадр ${place + 1}`),
            is_video: slot === 'video',
          })),
      ),
    })),
  );
