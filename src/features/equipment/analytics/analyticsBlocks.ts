/*
 * Turns the analytics replies into titled blocks of label and value pairs, ready to draw. The
 * overview and comparison have fixed rows and amounts in kopecks; the machine's report takes its
 * rows from the reply itself, with amounts in roubles. Using the wrong formatter would put a sum
 * out by a factor of a hundred. All of it is pure, so absent parts of a reply are handled here by
 * optional access and defaults.
 */
import {
  EQUIPMENT_FIGURE_LABELS,
  type EquipmentAnalyticsOverview,
  type EquipmentPnl,
  type FleetShare,
  type OwnVsHired,
} from '@/api/equipment/equipmentAnalytics';
import { kopecks, money } from '@/core/text/format';
import { labelOf } from '@/core/text/text';
import type { Figure, Figures } from '@/features/equipment/hub/FigureBlock';

const MOST_OBJECTS = 12;
const CHEAPER: Record<string, string> = { own: 'Своя техника', hired: 'Наёмная' };
const PNL_HEAD = ['equipment_id', 'equipment_title'];
/**
 * Numbers under these keys are printed plainly; a new numeric field of the machine's report is
 * shown as money unless it is added here.
 */
const PNL_NOT_MONEY = ['worked_hours', 'margin_percent', 'income_acts'];

const nameOf = (key: string) => labelOf(EQUIPMENT_FIGURE_LABELS, key, '');

/**
 * Fixed rows come first in the order written, then the variable ones. `more` may be undefined when
 * a reply has no such list, and the default then adds nothing.
 */
const block = (title: string, fixed: Record<string, Figure['value']>, more: Figure[] = []): Figures => ({
  title,
  figures: [...Object.entries(fixed).map(([label, value]) => ({ label, value })), ...more],
});

export function overviewBlocks(overview: EquipmentAnalyticsOverview): Figures[] {
  const { fleet, workload, expenses, income, cost, downtime, objects } = overview;
  const statuses = fleet?.by_status?.map(({ title, count }) => ({ label: title, value: count }));
  const faults = downtime?.by_fault_party?.map(({ title, hours, payable_hours }) => ({
    label: `${title}: ч / оплачиваемые`,
    value: `${hours} / ${payable_hours}`,
  }));
  // The first twelve in the server's order; nothing is sorted here. Missing expenses count as 0,
  // so the row shows a zero sum and not a dash.
  const sites = objects?.slice(0, MOST_OBJECTS).map((site) => ({
    label: `${site.title} · ${site.worked_hours} ч`,
    value: kopecks(site.expenses ?? 0),
  }));
  // The first five blocks are there even for an empty reply, with their values missing. The
  // objects' block has no fixed rows, so it is added when there is at least one object.
  return [
    block('Парк', { 'Всего единиц': fleet?.total, Собственных: fleet?.own, Наёмных: fleet?.hired }, statuses),
    block('Загрузка', {
      'Отработано, ч': workload?.worked_hours,
      'План, ч': workload?.planned_hours,
      'Загрузка, %': workload?.utilization_percent,
      'Машин с наработкой': workload?.machines_with_hours,
    }),
    block('Расходы', {
      'ТО и ремонты': kopecks(expenses?.maintenance),
      ГСМ: kopecks(expenses?.fuel),
      'Наёмная техника': kopecks(expenses?.hire),
      Водители: kopecks(expenses?.driver),
      Итого: kopecks(expenses?.total),
    }),
    block('Доходы и себестоимость', {
      Аренда: kopecks(income?.rental),
      'Итого доход': kopecks(income?.total),
      'Маш-час факт': kopecks(cost?.cost_per_hour_fact),
      'Маш-час план': kopecks(cost?.cost_per_hour_plan),
      'Затраты факт': kopecks(cost?.total_fact),
    }),
    block('Простои', { 'Всего, ч': downtime?.total_hours, 'Оплачиваемые, ч': downtime?.payable_hours }, faults),
    ...(sites?.length ? [block('По объектам', {}, sites)] : []),
  ];
}

const shareBlock = (share: FleetShare) =>
  block(
    share.title,
    {
      Машин: share.machines_count,
      'Отработано, ч': share.worked_hours,
      'Загрузка, %': share.utilization_percent,
      Расходы: kopecks(share.expenses),
      'Стоимость часа': kopecks(share.cost_per_hour),
    },
    Object.entries(share.expenses_breakdown ?? {}).map(([article, amount]) => ({
      label: `в т.ч. ${nameOf(article)}`,
      value: kopecks(amount),
    })),
  );

/**
 * An absent side yields no block, while the comparison block is always last. A `cheaper` value
 * that is missing or not in `CHEAPER` gives an undefined figure.
 */
export const comparisonBlocks = (comparison: OwnVsHired): Figures[] => [
  ...[comparison.own, comparison.hired].flatMap((share) => (share ? [shareBlock(share)] : [])),
  block('Сравнение', {
    Дешевле: CHEAPER[comparison.cheaper ?? ''],
    'Разница расходов': kopecks(comparison.delta_expenses),
    'Разница стоимости часа': kopecks(comparison.delta_cost_per_hour),
    'Записей найма': comparison.hire_logs,
    'Актов найма': comparison.hire_acts,
  }),
];

/**
 * Each part of a dotted key is named by itself: `plan.fuel` becomes "plan.ГСМ", and its 12 becomes
 * "12,00 ₽". Null and undefined become empty text; other values are turned into strings.
 */
const pnlFigure = (key: string, value: unknown): Figure => ({
  label: key.split('.').map(nameOf).join('.'),
  value: typeof value === 'number' && !PNL_NOT_MONEY.includes(key) ? money(value) : String(value ?? ''),
});

/**
 * Gives a list so that one field can yield no row, one, or several, which `flatMap` then joins in
 * order. Ids, titles, arrays and flags yield none.
 */
function pnlFigures([key, value]: [string, unknown]): Figure[] {
  if (PNL_HEAD.includes(key) || Array.isArray(value) || typeof value === 'boolean') return [];
  if (key === 'plan_source' && value === 'none') return [pnlFigure(key, 'не заданы')];
  // The test for an empty value has to come first: null is also of type "object", and
  // `Object.entries` would throw on it. Zero takes this path too and keeps its row.
  if (!value || typeof value !== 'object') return [pnlFigure(key, value)];
  // Unfolds one level: `{ plan: { fuel: 12, basis: 'норма' } }` gives two rows, `plan.fuel` and
  // `plan.basis`.
  return Object.entries(value).map(([part, figure]) => pnlFigure(`${key}.${part}`, figure));
}

/** Whatever the server tells of a machine, in its order. Unlike the fleet's figures, these are roubles. */
export const pnlBlock = (pnl: EquipmentPnl): Figures => ({
  title: pnl.equipment_title || 'Машина',
  figures: Object.entries(pnl).flatMap(pnlFigures),
});
