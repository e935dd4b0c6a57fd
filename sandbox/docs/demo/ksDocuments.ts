import { day } from '../../kit/random';
import { actLines, type KsHead, ksNumber, type StoredKs, summarize } from '../ksSums';

type Line = [name: string, unit: string, quantity: number, price: number];
/** The period is thirty days long and ended so many days ago. */
type Head = [object: number, ended: number, status: string, vat: number | null, notes?: string];

const slabs = (quantity: number): Line => ['Устройство монолитных перекрытий', 'м3', quantity, 7800];
const walls = (quantity: number): Line => ['Кладка наружных стен из газобетона', 'м3', quantity, 3450.5];

// biome-ignore format: a table reads best with a line for each act
const ACTS: [Head, Line[]][] = [
  [[2, 62, 'signed', 20], [slabs(186), ['Монтаж лестничных маршей', 'шт', 12, 9400]]],
  [[2, 32, 'signed', 20], [slabs(204.5), walls(96)]],
  [[6, 20, 'rejected', 20, 'Заказчик не принял объём стяжки'], [['Устройство стяжки пола', 'м2', 840, 620]]],
  [[8, 9, 'draft', null], [['Демонтаж котла', 'шт', 2, 48000], ['Прокладка трубопровода Ду 100', 'м', 64, 2150]]],
  [[2, 2, 'draft', 20, 'Объёмы сверены с технадзором'], [slabs(98), walls(142.25)]],
];

const CERTIFICATES: Head[] = [
  [2, 32, 'signed', 20],
  [2, 2, 'draft', 20],
];

const headOf = (kind: string, at: number, [object, ended, status, vat_rate, notes]: Head): KsHead => ({
  id: `${kind}-${at + 1}`,
  number: ksNumber(kind, at + 1),
  status,
  work_object_id: `object-${object}`,
  doc_date: day(-ended),
  period_start: day(-ended - 29),
  period_end: day(-ended),
  contract_number: vat_rate === null ? null : `${object + 12}-СМР`,
  contract_date: vat_rate === null ? null : day(-180),
  vat_rate,
  notes: notes ?? null,
});

/** The newest first. */
export function makeKsDocuments(): StoredKs[] {
  const acts = ACTS.map(
    ([head, lines], at): StoredKs => ({
      ...headOf('ks2', at, head),
      kind: 'ks2',
      items: actLines(lines.map(([name, unit, quantity, price]) => ({ name, unit, quantity, price }))),
    }),
  );
  const certificates = CERTIFICATES.map((fields, at): StoredKs => {
    const head = headOf('ks3', at, fields);
    return { ...head, kind: 'ks3', ...summarize(head, acts, []) };
  });
  return [...acts, ...certificates].reverse();
}
