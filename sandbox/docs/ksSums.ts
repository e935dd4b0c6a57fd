/*
 * Works out the money of two kinds of documents, acts (ks2) and certificates (ks3). actLines
 * prices the lines of an act, summarize gathers acts into certificate lines, and totalsOf adds up
 * either kind and puts VAT on top. Amounts are rounded line by line before they are summed, so a
 * total agrees with the lines shown above it.
 */
import type { Ks2Item, Ks3Item, KsCommonBody, NewKs2Item } from '@/api/docs/ksDocuments';
import { roundKopecks, sumOf, sumRoubles } from '@/core/text/numbers';
import { roundThousandths } from '../kit/numbers';

export interface KsHead extends Omit<KsCommonBody, 'vat_rate'> {
  id: string;
  number: string;
  status: string;
  work_object_id: string;
  vat_rate: number | null;
}

type ActLine = Ks2Item & NewKs2Item & { amount: number };

type StoredAct = KsHead & { kind: 'ks2'; items: ActLine[] };
type StoredCertificate = KsHead & { kind: 'ks3'; items: Ks3Item[]; included_document_ids: string[] };
export type StoredKs = StoredAct | StoredCertificate;

export const ksNumber = (kind: string, serial: number) =>
  `${kind === 'ks2' ? 'А' : 'С'}-${String(serial).padStart(4, '0')}`;

export const actLines = (lines: NewKs2Item[]): ActLine[] =>
  lines.map(({ name, unit, quantity, price }, at) => ({
    index: at + 1,
    name,
    unit,
    quantity,
    price,
    amount: roundKopecks(quantity * price),
  }));

export function totalsOf(document: StoredKs) {
  const amounts =
    document.kind === 'ks2'
      ? document.items.map(({ amount }) => amount)
      : document.items.map(({ amount_period }) => amount_period ?? 0);
  const subtotal = sumRoubles(amounts, (amount) => amount);
  // The rate is in percent, so rounding before the division by 100 leaves whole kopecks: 1000.55
  // at 20 gives 20011, then 200.11. A null rate means no VAT.
  const vat_amount = Math.round(subtotal * (document.vat_rate ?? 0)) / 100;
  return { subtotal, vat_amount, total: roundKopecks(subtotal + vat_amount) };
}

/**
 * What a certificate holds: the chosen acts, or those of its period, with a line for each work at each price. The
 * running sums also count the object's acts from before the period.
 */
export function summarize(head: KsHead, documents: StoredKs[], chosen: string[]) {
  const acts = documents.filter(
    (act): act is StoredAct => act.kind === 'ks2' && act.work_object_id === head.work_object_id,
  );
  const standing = acts.filter(({ status }) => status !== 'rejected');
  // Chosen ids keep their order, and an id with no act of this object drops out. Otherwise the end
  // of an act decides its period, both borders included.
  const included = chosen.length
    ? chosen.flatMap((id) => acts.filter((act) => act.id === id))
    : standing.filter((act) => act.period_end >= head.period_start && act.period_end <= head.period_end);
  // A chosen act may itself end before the period; leaving it out here keeps it from being counted
  // twice in the running sums.
  const earlier = standing.filter((act) => act.period_end < head.period_start && !included.includes(act));
  const thisYear = earlier.filter((act) => act.period_end.slice(0, 4) === head.period_end.slice(0, 4));

  // The price is part of the key, so one work at two prices gets two lines.
  const keyOf = ({ name, unit, price }: ActLine) => JSON.stringify([name, unit, price]);
  const works = new Map(included.flatMap(({ items }) => items).map((line) => [keyOf(line), line]));
  const items = [...works].map(([key, { name, unit, price }], at): Ks3Item => {
    const linesOf = (some: StoredAct[]) => some.flatMap((act) => act.items).filter((line) => keyOf(line) === key);
    const costOf = (some: StoredAct[]) => sumRoubles(linesOf(some), ({ amount }) => amount);
    return {
      index: at + 1,
      name,
      unit,
      price,
      quantity_period: roundThousandths(sumOf(linesOf(included), ({ quantity }) => quantity)),
      amount_period: costOf(included),
      amount_year: costOf([...included, ...thisYear]),
      amount_total: costOf([...included, ...earlier]),
    };
  });
  return { items, included_document_ids: included.map(({ id }) => id) };
}
