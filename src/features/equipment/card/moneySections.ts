/*
 * Turns a machine's P&L, contracts and tenant debt into card sections, the card's headline amount
 * and the strip of figures above the card. The card model calls the section builders, while the
 * strip is built separately from the same records, so both show the same margin and debt. Sums are
 * in roubles. A builder with nothing to show gives null, and missing numbers are either replaced
 * by zero or left out of the text, depending on the row.
 */
import type { EquipmentPnl } from '@/api/equipment/equipmentAnalytics';
import type { HireContract } from '@/api/equipment/hires';
import {
  BILLING_BASIS_LABELS,
  RENTAL_STATUS_LABELS,
  type RentalContract,
  type RentalReceivables,
} from '@/api/equipment/rentals';
import { path } from '@/core/server/path';
import { dayRu, money, NONE } from '@/core/text/format';
import { isGiven } from '@/core/text/numbers';
import { joinParts, labelOf } from '@/core/text/text';
import type { CardAmount, CardRow, CardSection } from '@/ui/cards/operationCardModel';
import type { SummaryItem } from '@/ui/lists/SummaryBar';
import type { MachineRecords } from './readMachineCard';

/**
 * Applied to rentals and hires separately, so the section can hold ten contracts and the debt row.
 */
const MOST_CONTRACTS = 5;

const NO_PLAN: CardRow = {
  label: 'План',
  value: 'Плановые ставки не заданы — задайте их в «Техника → Себестоимость», чтобы видеть отклонения.',
  tone: 'muted',
};

const perHour = (roubles: number) => `${money(roubles)}/ч`;

/** None for a machine that neither earned nor cost anything. */
export function marginAmount({ income = 0, total_expenses = 0, margin = 0 }: EquipmentPnl): CardAmount | null {
  // Zero margin alone is no reason to hide the amount: income 500 against costs of 500 still gives
  // 0, while 0 against 0 gives null.
  if (!(income > 0 || total_expenses > 0)) return null;
  // The sign travels apart from the value: a margin of -1500 becomes 1500 with sign -1.
  return { value: Math.abs(margin), sign: margin > 0 ? 1 : margin < 0 ? -1 : 0, caption: 'маржа за период' };
}

/**
 * The hire row is left out when its sum is zero or missing. A missing margin counts as zero and
 * takes the success tone.
 */
export function moneySection(pnl: EquipmentPnl): CardSection {
  const { income, income_acts, hire_amount, margin, margin_percent, cost_per_hour, cost_per_hour_plan } = pnl;
  // False when there is no plan, which drops the part from the joined text. The plan stands beside
  // an actual cost per hour; without that cost the row shows its empty text instead.
  const plan = isGiven(cost_per_hour_plan) && `план ${money(cost_per_hour_plan)}`;
  return {
    key: 'money',
    title: 'Деньги за период',
    icon: 'cash-multiple',
    defaultOpen: true,
    rows: [
      { label: 'Доход аренды', value: joinParts([money(income), income_acts ? `актов: ${income_acts}` : null]) },
      { label: 'Расходы (МДС + наём)', value: money(pnl.total_expenses) },
      ...(Number(hire_amount) ? [{ label: 'в т.ч. наём', value: money(hire_amount) }] : []),
      {
        label: 'Маржа',
        value: joinParts([money(margin), isGiven(margin_percent) && `${margin_percent}%`]),
        tone: (margin ?? 0) >= 0 ? 'success' : 'danger',
      },
      {
        label: 'Себестоимость, ₽/маш-ч',
        value: isGiven(cost_per_hour) ? joinParts([money(cost_per_hour), plan]) : null,
        emptyText: 'нет наработки',
      },
      { label: 'Период', value: `${dayRu(pnl.date_from, NONE)} — ${dayRu(pnl.date_to, NONE)}`, tone: 'muted' },
    ],
  };
}

/**
 * Without expenses there is no section, even when the source says that no plan is set.
 */
export function articlesSection({ expenses, plan_source }: EquipmentPnl): CardSection | null {
  if (!expenses?.length) return null;
  // An article with a plan shows a rate in any case, with 0 for a missing one, so that the two can
  // be compared. Amount 900 at 90 an hour without a plan reads "900,00 ₽ · 90,00 ₽/ч".
  const rows = expenses.map(
    ({ title, amount, per_hour, plan_per_hour }): CardRow => ({
      label: title,
      value: isGiven(plan_per_hour)
        ? joinParts([money(amount), perHour(per_hour ?? 0), `план ${money(plan_per_hour)}`])
        : joinParts([money(amount), isGiven(per_hour) && perHour(per_hour)]),
      tone: amount > 0 ? undefined : 'muted',
    }),
  );
  return {
    key: 'articles',
    title: 'Статьи МДС: план и факт',
    icon: 'chart-bar',
    defaultOpen: false,
    rows: plan_source === 'none' ? [...rows, NO_PLAN] : rows,
  };
}

/**
 * Rentals and hires share this row; the caller picks the firm, its fallback text and its id.
 * Without an id the row has no link.
 */
function contractRow(kind: string, contract: RentalContract | HireContract, firm: string, firmId?: string | null) {
  const { number, rate_value, billing_basis, status } = contract;
  const basis = BILLING_BASIS_LABELS[billing_basis ?? ''];
  // A known billing basis adds its label after a space, an unknown one is shown as its own code
  // after a slash, and a missing one becomes "/ч": a rate of 2500 reads "2 500,00 ₽/ч".
  const unit = basis ? ` ${basis}` : `/${billing_basis || 'ч'}`;
  return {
    label: `${kind} ${number ?? ''} · ${firm}`,
    value: joinParts([isGiven(rate_value) && money(rate_value) + unit, labelOf(RENTAL_STATUS_LABELS, status, '')]),
    href: firmId ? path`/counterparty/${firmId}` : undefined,
    tone: 'primary',
  } satisfies CardRow;
}

export function rentSection(
  rentals: RentalContract[] = [],
  hires: HireContract[] = [],
  receivables?: RentalReceivables,
): CardSection | null {
  const debt = receivables?.total_debt ?? 0;
  // The row appears when there are receivable rows, not when the total is above zero, so a settled
  // debt is shown as 0,00 in the success tone.
  const debtRow: CardRow = { label: 'Долг арендаторов', value: money(debt), tone: debt > 0 ? 'danger' : 'success' };
  const rentalRow = (one: RentalContract) =>
    contractRow('Аренда', one, one.customer_counterparty_name || 'без арендатора', one.customer_counterparty_id);
  const hireRow = (one: HireContract) =>
    contractRow('Наём', one, one.supplier_counterparty_name || 'без поставщика', one.supplier_counterparty_id);
  const rows = [
    ...rentals.slice(0, MOST_CONTRACTS).map(rentalRow),
    ...hires.slice(0, MOST_CONTRACTS).map(hireRow),
    ...(receivables?.rows?.length ? [debtRow] : []),
  ];
  if (!rows.length) return null;
  return { key: 'rent', title: 'Аренда и наём', icon: 'truck-delivery-outline', defaultOpen: false, rows };
}

/**
 * Makes a new array on each call, which lets the strip push further figures onto it without
 * touching shared data.
 */
const pnlFigures = ({ worked_hours, cost_per_hour, margin }: EquipmentPnl): SummaryItem[] => [
  { key: 'hours', label: 'Наработка', value: isGiven(worked_hours) ? `${worked_hours} ч` : NONE },
  { key: 'cost', label: 'Себестоимость', value: isGiven(cost_per_hour) ? perHour(cost_per_hour) : NONE },
  { key: 'margin', label: 'Маржа', value: money(margin), tone: (margin ?? 0) >= 0 ? 'income' : 'expense' },
];

/** The strip above the card. */
export function machineFigures({ pnl, receivables, denied = [] }: MachineRecords): SummaryItem[] {
  const debt = receivables?.total_debt ?? 0;
  const figures = pnl ? pnlFigures(pnl) : [];
  // The strip leaves out a zero debt, although the rent section may still show it.
  if (debt > 0) figures.push({ key: 'debt', label: 'Долг арендатора', value: money(debt), tone: 'warning' });
  // The names arrive in a fixed order and are joined into one figure; without refusals there is
  // none.
  if (denied.length)
    figures.push({ key: 'denied', label: 'Нет доступа', value: denied.join(', '), tone: 'warning', lines: 4 });
  return figures;
}
