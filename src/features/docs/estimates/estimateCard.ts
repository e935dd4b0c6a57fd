/*
 * Turns an estimate and its items into the model that the card draws, and into the figures above
 * it. The items are summed up once; that summary feeds both the headline amount and the figures,
 * so the two agree. The sections are the document's details and, if there are items, a numbered
 * list of them. Nothing is requested here, and missing values become a fallback text, a dash or a
 * left-out row.
 */
import { ESTIMATE_STATUS_LABELS, type EstimateDocument, type EstimateItem } from '@/api/docs/estimates';
import { addressOf } from '@/core/screen/addresses';
import { dateRu, knownMoney, money, NONE } from '@/core/text/format';
import { isGiven } from '@/core/text/numbers';
import { joinParts } from '@/core/text/text';
import type { CardAmount, CardRow, CardSection, OperationCardModel } from '@/ui/cards/operationCardModel';
import type { SummaryItem } from '@/ui/lists/SummaryBar';
import {
  type EstimateSummary,
  estimateItemAmount,
  estimateItemTitle,
  summarizeEstimate,
  volumeText,
} from './estimateItems';
import { statusBadge } from './estimateTexts';

/**
 * Limits the rows, while the title and the summary count everything: 75 items give 'Позиции (75)'
 * over 50 rows.
 */
const MOST_ROWS = 50;

export const ITEMS_SECTION = { key: 'items', title: 'Позиции', icon: 'format-list-numbered' } as const;

interface EstimateCardModel extends OperationCardModel {
  summary: EstimateSummary;
  /**
   * What went wrong in parsing the document, not in loading the card; the screen shows it as a
   * note.
   */
  error: string | null;
}

function amountOf({ total_amount }: EstimateDocument, { total }: EstimateSummary): CardAmount | null {
  // The sum of the lines goes first; a sum of 0 gives way to the document's amount. With lines of
  // 4800 and a document of 5000 the value is 4800, and the caption names the lines. With lines of
  // 0 it is 5000 under the plain caption.
  const value = total || total_amount;
  if (!isGiven(value)) return null;
  // Without an amount in the document there is nothing to differ from, so the plain caption is
  // used.
  const differs = isGiven(total_amount) && value !== total_amount;
  return { value, sign: 0, caption: differs ? `смета · строки ${money(total)}` : 'сумма сметы' };
}

/**
 * A missing id gives a muted row without a link, so the reader sees that nothing is attached.
 */
const linkRow = (label: string, value: string, address: string, id?: string | null): CardRow =>
  id
    ? { label, value, tone: 'primary', href: addressOf(address, { id }) }
    : { label, value: null, emptyText: 'не привязан', tone: 'muted' };

/**
 * The object and the work order keep their rows even when not attached, whereas the hourly rate
 * and the plan appear just when they are there.
 */
function passportOf(estimate: EstimateDocument): CardSection {
  const { total_amount, hour_rate, plan_id } = estimate;
  const rows: CardRow[] = [
    { label: 'Сумма по документу', value: knownMoney(total_amount), emptyText: 'не распознана' },
    { label: 'Файл', value: estimate.source_file_name },
    { label: 'Загружена', value: dateRu(estimate.created_at) },
    ...(isGiven(hour_rate) ? [{ label: 'Ставка часа', value: `${money(hour_rate)}/ч` }] : []),
    linkRow('Объект', 'Открыть объект', '/objects/[id]', estimate.work_object_id),
    linkRow('Наряд', 'Открыть наряд', '/work-orders/[id]', estimate.work_order_id),
    ...(plan_id ? [linkRow('План работ', 'Открыть план', '/docs/plans/[id]', plan_id)] : []),
  ];
  return { key: 'passport', title: 'Паспорт документа', icon: 'file-document-outline', collapsible: false, rows };
}

function itemRow(item: EstimateItem, index: number): CardRow {
  // An empty amount both brings in 'без цены' and mutes the row.
  const amount = knownMoney(estimateItemAmount(item));
  return {
    label: `${index + 1}. ${estimateItemTitle(item)}`,
    value: joinParts([volumeText(item), knownMoney(item.price), amount || 'без цены']),
    tone: amount ? undefined : 'muted',
  };
}

export function buildEstimateCardModel(estimate: EstimateDocument, items: EstimateItem[]): EstimateCardModel {
  // Taken from the full list, before the rows are cut to the limit; otherwise the total of a long
  // estimate would be too small.
  const summary = summarizeEstimate(items);
  const badge = statusBadge(estimate, ESTIMATE_STATUS_LABELS);
  const lines = { ...ITEMS_SECTION, title: `Позиции (${items.length})`, rows: items.slice(0, MOST_ROWS).map(itemRow) };
  return {
    title: estimate.title,
    subtitle: joinParts([estimate.source_file_name, badge.label]) || null,
    badge: badge.label ? badge : null,
    amount: amountOf(estimate, summary),
    sections: items.length ? [passportOf(estimate), lines] : [passportOf(estimate)],
    summary,
    error: estimate.error_message ?? null,
  };
}

/** The figures above the card; dashes without a summary, when the items couldn't be read. */
export function summaryFigures(summary?: EstimateSummary): SummaryItem[] {
  const figures: SummaryItem[] = [
    { key: 'positions', label: 'Позиций', value: summary ? String(summary.positions) : NONE },
    { key: 'total', label: 'Сумма по строкам', value: money(summary?.total) },
  ];
  // Without a summary, or with no unpriced items, two figures are enough. Three unpriced items add
  // a warning of '3 поз.'.
  if (!summary?.noPrice) return figures;
  return [...figures, { key: 'noprice', label: 'Без цены', value: `${summary.noPrice} поз.`, tone: 'warning' }];
}
