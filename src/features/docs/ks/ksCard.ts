/*
 * Turns a document into plain data for its card: a title, a badge, an amount and sections of
 * labelled rows. The rows of the items are made first, because the heading of their section counts
 * them and the section is left out when there are none. The figures of the summary are built apart
 * from this model.
 */
import type { Roubles } from '@/api/common/types';
import { KS_KIND_LABELS, KS_STATUS_LABELS, type KsDocument } from '@/api/docs/ksDocuments';
import { addressOf } from '@/core/screen/addresses';
import { dateRu, money } from '@/core/text/format';
import { isGiven } from '@/core/text/numbers';
import { joinParts, labelOf } from '@/core/text/text';
import type { CardRow, CardSection, OperationCardModel } from '@/ui/cards/operationCardModel';
import type { BadgeTone } from '@/ui/controls/Badge';
import type { SummaryItem } from '@/ui/lists/SummaryBar';

/**
 * A status that isn't listed here gets the tone 'neutral' in `buildKsCardModel`.
 */
const STATUS_TONES: Record<string, BadgeTone> = { active: 'success', canceled: 'danger' };

export const ksFigures = ({ items, subtotal, vat_amount, total }: KsDocument): SummaryItem[] => [
  { key: 'items', label: 'Позиций', value: String(items?.length ?? 0) },
  { key: 'subtotal', label: 'Без НДС', value: money(subtotal) },
  { key: 'vat', label: 'НДС', value: money(vat_amount) },
  { key: 'total', label: 'Итого', value: money(total) },
];

/**
 * A rate of 0 and a missing rate read differently: "0%" for the first and "без НДС" for the
 * second.
 */
function passport(document: KsDocument): CardSection {
  const { work_object_id: id, period_start, period_end, vat_rate } = document;
  // A missing end becomes "…", as in "01.03.2026 — …". With both missing the row takes null
  // instead, and its `emptyText` shows.
  const period = [period_start, period_end].map((date) => (date ? dateRu(date) : '…')).join(' — ');
  // Spreading the empty object adds neither link nor tone, so a document without an object id
  // keeps a plain row.
  const link: Partial<CardRow> = id ? { href: addressOf('/objects/[id]', { id }), tone: 'primary' } : {};
  return {
    key: 'passport',
    title: 'Паспорт документа',
    icon: 'file-document-outline',
    collapsible: false,
    rows: [
      { label: 'Номер', value: document.number },
      { label: 'Дата', value: dateRu(document.doc_date) },
      { label: 'Объект', value: document.work_object_title ?? null, ...link },
      { label: 'Период', value: period_start || period_end ? period : null, emptyText: 'не указан' },
      { label: 'Договор', value: document.contract_number },
      { label: 'НДС', value: isGiven(vat_rate) ? `${vat_rate}%` : 'без НДС', tone: 'muted' },
    ],
  };
}

/**
 * Zero counts as given and shows as "0,00 ₽". A missing amount gives false, which `joinParts`
 * leaves out together with the prefix.
 */
const figure = (amount?: Roubles | null, before = '') => isGiven(amount) && `${before}${money(amount)}`;

function itemRows(document: KsDocument): CardRow[] {
  // A quantity of 0 is dropped by `|| null`, while an amount of 0 stays: unit "м3", price 5 and
  // amount 0 give "м3 · 5,00 ₽ · 0,00 ₽".
  if (document.kind === 'ks2') {
    return (document.items ?? []).map(({ index, name, quantity, unit, price, amount }) => ({
      label: `${index}. ${name}`,
      value: joinParts([joinParts([quantity || null, unit], ' '), money(price), figure(amount)]),
    }));
  }
  // The sums carry their own prefixes, so that one can be absent without the rest being misread.
  return (document.items ?? []).map(({ index, name, amount_period, amount_year, amount_total }) => ({
    label: `${index}. ${name}`,
    value: joinParts([figure(amount_period, 'период '), figure(amount_year, 'год '), figure(amount_total, 'всего ')]),
  }));
}

export function buildKsCardModel(document: KsDocument): OperationCardModel {
  const { kind, number, status, total } = document;
  const rows = itemRows(document);
  const items: CardSection = { key: 'items', title: `Позиции (${rows.length})`, icon: 'format-list-numbered', rows };
  return {
    title: `${KS_KIND_LABELS[kind]} № ${number}`,
    subtitle: document.work_object_title,
    badge: status ? { label: labelOf(KS_STATUS_LABELS, status), tone: STATUS_TONES[status] ?? 'neutral' } : null,
    amount: isGiven(total) ? { value: total, sign: 0, caption: 'итого с НДС' } : null,
    sections: rows.length > 0 ? [passport(document), items] : [passport(document)],
    note: document.notes,
  };
}
