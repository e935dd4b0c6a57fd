import type { Ks2Item, KsCommonBody, KsDocument, NewKs2Item } from '@/api/docs/ksDocuments';
import { isSame } from '@/core/screen/mergeChange';
import { dayRu, money, todayRu } from '@/core/text/format';
import { newKey } from '@/core/text/ids';
import { roundKopecks } from '@/core/text/numbers';
import { parseNumber } from '@/core/text/parse';
import { type Reading, readAll, readDate, readNumber } from '@/core/text/read';
import { textOf } from '@/core/text/text';

const USUAL_VAT = 20;
const NO_PERIOD = 'Укажите период: с и по';

export interface KsItemDraft {
  /** The server gives its lines none: a stored one goes by the name that it came with. */
  id: string;
  name: string;
  unit: string;
  quantity: string;
  price: string;
}

const FIRST_ITEM: KsItemDraft = { id: 'first', name: '', unit: '', quantity: '', price: '' };

export const emptyItem = (): KsItemDraft => ({ ...FIRST_ITEM, id: newKey() });

type KsFields = ReturnType<typeof startFields>;

const withIds = (items: Ks2Item[]) =>
  items.map((item, at) => ({
    item,
    id: `${item.name} ${items.slice(0, at).filter(({ name }) => name === item.name).length}`,
  }));

const figuresOf = ({ unit, quantity, price }: Ks2Item) => [unit, quantity, price];

/** The lines of an act as it is by now, for a form that was `opened` over an earlier state and has `sent` its own. */
export function startItems(document?: KsDocument, opened = document, sent: KsItemDraft[][] = []): KsItemDraft[] {
  if (document?.kind !== 'ks2' || opened?.kind !== 'ks2') return [FIRST_ITEM];
  const former = withIds(opened.items ?? []);
  const items = withIds(document.items ?? []).map(({ id, item }, at, all) => {
    const old = former[at];
    // Taken for a new line, one that only got another name would be charged beside the one that is changed here.
    const isRenamed =
      old && old.id !== id && isSame(figuresOf(old.item), figuresOf(item)) && !all.some((other) => other.id === old.id);
    return {
      id: isRenamed ? old.id : id,
      name: textOf(item.name),
      unit: textOf(item.unit),
      quantity: textOf(item.quantity),
      price: textOf(item.price),
    };
  });
  // A save may fail after it was carried out: taken for a colleague's, the lines that it added would be charged twice.
  return sent.find((own) => isSame(readItems(own), readItems(items))) ?? items;
}

/** The texts that the form opens with, for a new document or over a stored one. */
export function startFields(document?: KsDocument, today = todayRu()) {
  return {
    object: document?.work_object_id ?? '',
    date: document ? dayRu(document.doc_date) : today,
    start: document ? dayRu(document.period_start) : `01${today.slice(2)}`,
    end: document ? dayRu(document.period_end) : today,
    contract: document?.contract_number ?? '',
    contractDate: dayRu(document?.contract_date),
    // A document without VAT must not gain it by being corrected.
    vat: String(document ? (document.vat_rate ?? 0) : USUAL_VAT),
    notes: document?.notes ?? '',
    /** Ticked for a certificate. */
    acts: (document?.kind === 'ks3' && document.included_document_ids) || [],
  };
}

/** The only line is emptied in place of being removed. */
export const withoutItem = (items: KsItemDraft[], id: string) =>
  items.length > 1 ? items.filter((item) => item.id !== id) : [emptyItem()];

/** A line with something typed into it that can't be sent. */
export const lacksName = ({ name, unit, quantity, price }: KsItemDraft) =>
  !name.trim() && Boolean(`${unit}${quantity}${price}`.trim());

/** The rate of the preview and of the body alike, so that the sum that is approved is the sum that is saved. */
const readVat = (text: string): Reading<number> =>
  text.trim() ? readNumber(text, 'НДС, %', { required: true }) : { value: USUAL_VAT };

export function previewText(items: KsItemDraft[], vatText: string) {
  const sum = items.reduce(
    (total, item) => total + (parseNumber(item.quantity) ?? 0) * (parseNumber(item.price) ?? 0),
    0,
  );
  // A rate that doesn't read gives dashes in place of figures.
  const vat = Math.round(sum * (readVat(vatText).value ?? Number.NaN)) / 100;
  return `Без НДС: ${money(roundKopecks(sum))} · НДС: ${money(vat)} · Всего: ${money(roundKopecks(sum + vat))}`;
}

/** The fields that both kinds send. */
export function readCommon(fields: KsFields): Reading<KsCommonBody> {
  const { value: dates, error } = readAll({
    doc_date: readDate(fields.date, 'Дата документа', { required: true, error: 'Укажите дату документа' }),
    period_start: readDate(fields.start, 'Период с', { required: true, error: NO_PERIOD }),
    period_end: readDate(fields.end, 'Период по', { required: true, error: NO_PERIOD }),
  });
  if (!dates) return { error };
  if (dates.period_start > dates.period_end) return { error: 'Начало периода позже конца' };
  const terms = readAll({
    contract_date: readDate(fields.contractDate, 'Дата договора'),
    vat_rate: readVat(fields.vat),
  });
  if (!terms.value) return { error: terms.error };
  const texts = { contract_number: fields.contract.trim() || null, notes: fields.notes.trim() || null };
  return { value: { ...dates, ...terms.value, ...texts } };
}

/** All lines but the empty ones, in the order of the form. Those of a correcting act may be below zero. */
export function readItems(items: KsItemDraft[]): Reading<NewKs2Item[]> {
  const lines: NewKs2Item[] = [];
  for (const [at, item] of items.entries()) {
    const { value: figures, error } = readAll({
      quantity: readNumber(item.quantity, `Позиция ${at + 1}, количество`, { signed: true }),
      price: readNumber(item.price, `Позиция ${at + 1}, цена`, { signed: true }),
    });
    if (!figures) return { error };
    if (lacksName(item)) return { error: `Позиция ${at + 1}: укажите наименование` };
    const name = item.name.trim();
    if (name)
      lines.push({ name, unit: item.unit.trim() || null, quantity: figures.quantity ?? 0, price: figures.price ?? 0 });
  }
  return lines.length > 0 ? { value: lines } : { error: 'Добавьте хотя бы одну позицию с наименованием' };
}
