/*
 * Turns the server's card of a work order into what the screen draws: a title, a badge, a headline
 * amount, sections of rows and a short bar of figures. Each section has its own builder, and
 * buildWorkOrderCardModel puts them in order and leaves out those with nothing to tell. Everything
 * here is computed from the given card alone, without loading or state. A missing number and a
 * zero are mostly told apart, since a margin of 0 is a result and a null margin means there is
 * none.
 */
import { PAYMENT_MODE_LABELS, type WorkOrder, type WorkOrderCard } from '@/api/work/workOrders';
import { addressOf } from '@/core/screen/addresses';
import { dayRu, knownMoney, money } from '@/core/text/format';
import { isGiven } from '@/core/text/numbers';
import { joinParts, labelOf } from '@/core/text/text';
import type { CardAmount, CardBadge, CardRow, CardSection, OperationCardModel } from '@/ui/cards/operationCardModel';
import type { SummaryItem } from '@/ui/lists/SummaryBar';
import { EXECUTION_LABELS } from './orderRules';

/**
 * Spread into a row where the value would stand, so the sum of the order and its margin word a
 * missing budget alike.
 */
const NO_BUDGET = { value: null, emptyText: 'бюджет не задан', tone: 'muted' } as const;

/**
 * Without an object the row simply gets no link. The id is encoded on the way: "a/b" gives
 * /objects/a%2Fb.
 */
const objectHref = ({ object_id }: WorkOrder) =>
  object_id ? addressOf('/objects/[id]', { id: object_id }) : undefined;

/**
 * Missing hours read as 0. The number is put in as it is, so 7.5 gives "7.5 ч" with a point.
 */
const hoursText = ({ order }: WorkOrderCard) => `${order.total_hours ?? 0} ч`;

/**
 * Zero is not a loss and keeps the usual tone.
 */
const lossTone = (amount: number) => (amount < 0 ? 'danger' : undefined);

/**
 * Gives an array of one item or none, to be spread into a list of rows or sections. The item is
 * built before the condition is looked at, so building it must not fail when the condition does
 * not hold. Conditions such as 0, null and an empty string leave it out.
 */
const only = <T>(condition: unknown, item: T): T[] => (condition ? [item] : []);

/**
 * The status is judged before the execution: a closed order reads "Закрыт" even if its execution
 * was confirmed. An order without a status counts as closed here too.
 */
function badgeOf({ status, execution_status }: WorkOrder): CardBadge {
  if (status !== 'OPEN') return { label: 'Закрыт', tone: 'neutral' };
  if (execution_status === 'confirmed') return { label: 'Исполнение подтверждено', tone: 'success' };
  if (execution_status === 'rejected') return { label: 'Исполнение отклонено', tone: 'danger' };
  return { label: 'Открыт', tone: 'primary' };
}

/**
 * The margin goes first, and even a margin of 0 wins over the budget. Size and sign are kept
 * apart: -5000 gives value 5000 with sign -1, so the value itself is never negative here.
 */
function headlineOf({ margin, order }: WorkOrderCard): CardAmount | null {
  if (isGiven(margin)) {
    const sign = margin < 0 ? -1 : margin > 0 ? 1 : 0;
    return { value: Math.abs(margin), sign, caption: 'маржа: бюджет − себестоимость' };
  }
  // A budget without a margin is shown with sign 0, being neither gain nor loss. With neither
  // number there is no headline at all.
  return isGiven(order.total_budget) ? { value: order.total_budget, sign: 0, caption: 'бюджет наряда' } : null;
}

/**
 * Rows with an empty value stay in place, apart from the confirmation and the description, which
 * appear only when the order asks for one or has one. One date is enough for the term: a start of
 * 2025-03-01 with no end reads "01.03.2025 — …". An execution not yet answered reads "ожидает".
 */
function passport({ order, object_title, responsible_name }: WorkOrderCard): CardSection {
  const { total_budget, payment_mode, start_date, end_date, execution_status, description } = order;
  return {
    key: 'passport',
    title: 'Паспорт наряда',
    icon: 'clipboard-text-outline',
    collapsible: false,
    rows: [
      { label: 'Объект', value: object_title, href: objectHref(order), tone: 'primary' },
      { label: 'Сумма наряда', ...(isGiven(total_budget) ? { value: money(total_budget) } : NO_BUDGET) },
      { label: 'Оплата', value: payment_mode && labelOf(PAYMENT_MODE_LABELS, payment_mode) },
      {
        label: 'Сроки',
        value: start_date || end_date ? `${dayRu(start_date, '…')} — ${dayRu(end_date, '…')}` : null,
        emptyText: 'не указаны',
      },
      { label: 'Ответственный', value: responsible_name },
      { label: 'Фотофиксация', value: order.requires_photo_fixation ? 'обязательна' : 'не требуется', tone: 'muted' },
      ...only<CardRow>(order.requires_execution_confirmation, {
        label: 'Подтверждение исполнения',
        value: (execution_status && EXECUTION_LABELS[execution_status]) || 'ожидает',
        tone: execution_status === 'rejected' ? 'danger' : undefined,
      }),
      ...only(description, { label: 'Описание', value: description }),
    ],
  };
}

/**
 * The margin's row is there even when the margin is null, and then says that no budget is set.
 * Unlike the headline, the row shows a negative margin with its minus.
 */
const cost = ({ materials_cost, payroll_cost, cost_total, margin }: WorkOrderCard): CardSection => ({
  key: 'cost',
  title: 'Себестоимость наряда',
  icon: 'chart-donut',
  rows: [
    { label: 'Материалы', value: money(materials_cost) },
    { label: 'ФОТ (табель)', value: money(payroll_cost) },
    { label: 'Итого себестоимость', value: money(cost_total) },
    { label: 'Маржа', ...(isGiven(margin) ? { value: money(margin), tone: lossTone(margin) } : NO_BUDGET) },
  ],
});

/**
 * Takes the money already checked for presence, so the caller must do that check. The row of sums
 * awaiting approval appears only above zero.
 */
const cash = (moved: NonNullable<WorkOrderCard['money']>): CardSection => ({
  key: 'money',
  title: 'Деньги наряда (cash)',
  icon: 'cash-multiple',
  rows: [
    { label: 'Поступления', value: money(moved.income), tone: moved.income > 0 ? undefined : 'muted' },
    { label: 'Расходы (факт)', value: money(moved.expense) },
    { label: 'Баланс', value: money(moved.balance), tone: lossTone(moved.balance) },
    ...only<CardRow>(moved.waiting > 0, { label: 'На согласовании', value: money(moved.waiting), tone: 'muted' }),
    { label: 'Проводок', value: String(moved.operations_count), tone: 'muted' },
  ],
});

const work = (card: WorkOrderCard): CardSection => ({
  key: 'work',
  title: 'Работы',
  icon: 'account-hard-hat',
  rows: [
    { label: 'Часы по табелю', value: hoursText(card) },
    { label: 'Бригада', value: `${card.team_count} чел.` },
    { label: 'Подвиды работ', value: `${card.sub_works_done} из ${card.sub_works_total}` },
  ],
});

/**
 * The last row leads to the object, so it is left out when the order has none.
 */
const materials = ({ order, materials_count, materials_positions }: WorkOrderCard): CardSection => ({
  key: 'materials',
  title: 'Материалы объекта',
  icon: 'package-variant-closed',
  rows: [
    { label: 'Движений на объект', value: String(materials_count) },
    { label: 'Позиций', value: String(materials_positions) },
    ...only<CardRow>(order.object_id, {
      label: 'Детали',
      value: 'Материалы объекта →',
      href: objectHref(order),
      tone: 'primary',
    }),
  ],
});

/**
 * The number of estimates decides the first row: 2 estimates worth 0 read "2 · 0,00 ₽", while none
 * read "нет" whatever the amount. Both links stay even when there is nothing to count.
 */
const documents = ({ estimates_count, estimates_amount, reports_count }: WorkOrderCard): CardSection => ({
  key: 'documents',
  title: 'Документы',
  icon: 'file-document-outline',
  rows: [
    {
      label: 'Сметы',
      value: estimates_count ? joinParts([estimates_count, knownMoney(estimates_amount)]) : null,
      emptyText: 'нет',
      href: '/docs/estimates',
      tone: estimates_count ? 'primary' : 'muted',
    },
    {
      label: 'Отчёты работников',
      value: String(reports_count),
      href: '/worker-reports',
      tone: reports_count ? 'primary' : 'muted',
    },
  ],
});

/**
 * The sections appear in the order written here. Money is left out when the card brings none, and
 * materials when both of their counts are zero; the remaining sections are always present.
 */
export function buildWorkOrderCardModel(card: WorkOrderCard): Omit<OperationCardModel, 'note'> & { notes: string[] } {
  const { order } = card;
  return {
    title: order.title,
    subtitle: joinParts([card.object_title, labelOf(PAYMENT_MODE_LABELS, order.payment_mode, '')]) || null,
    badge: badgeOf(order),
    amount: headlineOf(card),
    sections: [
      passport(card),
      cost(card),
      ...(card.money ? [cash(card.money)] : []),
      work(card),
      ...only(card.materials_count || card.materials_positions, materials(card)),
      documents(card),
    ],
    notes: card.notes ?? [],
  };
}

/**
 * A null margin reads "—" yet takes the tone of 0, which is "income". The tests find the margin by
 * its place, third in this array.
 */
export const orderFigures = (card: WorkOrderCard): SummaryItem[] => [
  { key: 'budget', label: 'Бюджет', value: money(card.order.total_budget) },
  { key: 'cost', label: 'Себестоимость', value: money(card.cost_total), tone: 'expense' },
  { key: 'margin', label: 'Маржа', value: money(card.margin), tone: (card.margin ?? 0) < 0 ? 'expense' : 'income' },
  { key: 'hours', label: 'Часы', value: hoursText(card) },
];
