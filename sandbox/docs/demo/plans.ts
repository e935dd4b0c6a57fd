import { day, moment, rows } from '../../kit/random';
import { buildPlan, type WorkDraft } from '../planDraft';
import type { StoredPlan, StoredWork } from '../planSchedule';

type Line = [title: string, days: number, after: number[], quantity?: number, unit?: string, lag?: number];

const WAREHOUSE: Line[] = [
  ['Разбивка осей', 2, []],
  ['Временные дороги и ограждение', 4, [], 320, 'м'],
  ['Разработка котлована', 5, [1], 1450, 'м³'],
  ['Песчаная подготовка', 2, [2, 3], 180, 'м³'],
  ['Армирование и опалубка фундаментов', 6, [4], 14.5, 'т'],
  ['Бетонирование фундаментов', 3, [5], 210, 'м³'],
  ['Наружные сети водопровода и канализации', 12, [3], 260, 'м'],
  ['Гидроизоляция фундаментов', 3, [6], 540, 'м²', 3],
  ['Обратная засыпка', 3, [7, 8], 620, 'м³'],
  ['Монтаж колонн', 6, [9], 36, 'шт'],
  ['Монтаж ферм и прогонов', 8, [10], 48, 'т'],
  ['Монтаж кровли', 9, [11], 2160, 'м²'],
  ['Стеновые сэндвич-панели', 7, [11], 1580, 'м²'],
  ['Ворота и окна', 4, [13], 22, 'шт'],
  ['Промышленные полы', 8, [12, 13], 2100, 'м²'],
  ['Электромонтаж и освещение', 10, [12]],
  ['Отопление и вентиляция', 9, [14]],
  ['Пожарная сигнализация', 5, [16]],
  ['Благоустройство', 10, [13], 1900, 'м²'],
  ['Пусконаладка', 4, [15, 17, 18]],
  ['Сдача заказчику', 2, [19, 20]],
];

const BOILER: Line[] = [
  ['Демонтаж котлов', 4, [], 2, 'шт'],
  ['Ремонт дымовой трубы', 6, []],
  ['Монтаж котлов', 7, [1], 2, 'шт'],
  ['Обвязка и опрессовка', 5, [2, 3], 84, 'м'],
];

const ROOF: Line[] = [
  ['Демонтаж старой кровли', 5, [], 780, 'м²'],
  ['Утепление и стяжка', 8, [1], 780, 'м²'],
  ['Наплавляемое покрытие', 6, [2], 780, 'м²', 2],
];

const toDraft = ([title, days, after, quantity, unit, lag]: Line): WorkDraft => ({
  title,
  days,
  after,
  quantity,
  unit,
  lag,
});

/** How far a work has come by today. The approvals of those ahead take turns, so that every state is there. */
function bringUpToDate(work: StoredWork, index: number) {
  const isOver = String(work.end_date) < day(0);
  const hasBegun = String(work.start_date) <= day(0);
  if (hasBegun) work.status = isOver ? 'done' : 'in_progress';
  work.approval_status = hasBegun ? 'approved' : ['not_submitted', 'submitted', 'rejected'][index % 3];
  if (index % 2 === 1) return;
  work.tasks = rows(`${work.id}-task`, [
    { title: 'Получить рабочие чертежи', done: true, activated: false },
    { title: 'Провести инструктаж бригады', done: isOver, activated: hasBegun && !isOver },
  ]);
  work.resources = rows(`${work.id}-resource`, [
    { category: 'people', title: 'Бригада', quantity: 4, unit: 'чел.' },
    { category: 'documentation', title: 'Технологическая карта' },
  ]);
}

const PLANS: [title: string, object: number | null, start: number, lines: Line[], more: Partial<StoredPlan>][] = [
  ['Склад: от котлована до сдачи', 7, -14, WAREHOUSE, {}],
  ['Замена котлов', 8, 5, BOILER, { status: 'review', version: 2 }],
  ['Ремонт кровли поликлиники', 9, -8, ROOF, { status: 'approved', is_baseline: true }],
  ['Весенние работы на базе', null, 0, [], {}],
  ['Кровля детского сада', 11, -90, ROOF, { status: 'archived' }],
];

export const makePlans = () =>
  PLANS.map(([title, object, start, lines, more], index): StoredPlan => {
    const work_object_id = object ? `object-${object}` : null;
    const plan = buildPlan(`plan-${index + 1}`, {
      title,
      work_object_id,
      start: day(start),
      works: lines.map(toDraft),
    });
    plan.works.forEach(bringUpToDate);
    return { ...plan, created_at: moment(Math.min(start, 0) - 6), ...more };
  });
