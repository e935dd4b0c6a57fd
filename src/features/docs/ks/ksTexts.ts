/*
 * Puts documents into words for the list and its sheets, and decides which of them pass the
 * filters. The functions work from their arguments alone and keep no state. Acts and certificates
 * part ways in the detail lines, where a certificate also tells its running sums.
 */
import { KS_KIND_LABELS, KS_STATUS_LABELS, type KsDocument, type KsKind } from '@/api/docs/ksDocuments';
import { dateRu, money } from '@/core/text/format';
import { matchesQuery } from '@/core/text/search';
import { joinParts, labelOf } from '@/core/text/text';

/** Of the list and its sheets; the card has a table of its own. */

export const kindOfParam = (param?: string): KsKind => (param === 'ks3' ? 'ks3' : 'ks2');

export const ksName = ({ kind, number }: KsDocument) => `${KS_KIND_LABELS[kind]} ${number}`;

export const statusLabel = ({ status }: KsDocument) => labelOf(KS_STATUS_LABELS, status, '');

export const periodText = ({ period_start, period_end }: KsDocument) =>
  `${dateRu(period_start)} — ${dateRu(period_end)}`;

/**
 * Without a contract number the result is falsy, even if there is a contract date.
 */
export const contractText = ({ contract_number, contract_date }: KsDocument) =>
  contract_number && joinParts([`Договор ${contract_number}`, contract_date && dateRu(contract_date)], ' от ');

/**
 * The status is compared before the search runs, and a document without one counts as a draft. The
 * names of the lines are searched too, so an act can be found by its works.
 */
export function passesFilters(document: KsDocument, status: string, query: string) {
  if (status !== 'all' && (document.status || 'draft') !== status) return false;
  const { number, kind, work_object_title, contract_number, doc_date, period_start, period_end, notes } = document;
  const head = [number, KS_KIND_LABELS[kind], work_object_title, contract_number, doc_date, period_start, period_end];
  const works = (document.items ?? []).map(({ name }) => name);
  return matchesQuery([...head, document.status, notes, ...works], query);
}

type Figure = number | null | undefined;

/**
 * `amount` is shown as stored, not worked out from the other two. A missing quantity reads as 0,
 * which keeps the shape of the formula.
 */
const product = (quantity: Figure, unit: string | null | undefined, price: Figure, amount: Figure) =>
  `${joinParts([quantity ?? 0, unit], ' ')} × ${money(price)} = ${money(amount)}`;

/** The lines of a document as its detail sheet tells them. */
export function detailLines(document: KsDocument): { title: string; cost: string; running?: string }[] {
  // Acts return no `running`; that field is filled for certificates below.
  if (document.kind === 'ks2') {
    return (document.items ?? []).map(({ index, name, quantity, unit, price, amount }) => ({
      title: `${index}. ${name}`,
      cost: product(quantity, unit, price, amount),
    }));
  }
  return (document.items ?? []).map((item) => ({
    title: `${item.index}. ${item.name}`,
    cost: `За период: ${product(item.quantity_period, item.unit, item.price, item.amount_period)}`,
    running: `С начала года: ${money(item.amount_year)} · С начала работ: ${money(item.amount_total)}`,
  }));
}
