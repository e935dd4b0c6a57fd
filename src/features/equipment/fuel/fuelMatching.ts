import type { Id } from '@/api/common/types';
import type { Equipment } from '@/api/equipment/equipment';
import type { Material } from '@/api/materials/materials';
import type { Counterparty } from '@/api/people/counterparties';
import type { RecognizedGood } from '@/api/recognition/expenseReceipts';
import { innKey } from '@/features/materials/import/matching';

const PETROL = /аи[\s-]?(\d{2,3})/;
const GRADES = [
  ['дт', /дт|дизел/],
  ['суг', /суг/],
  ['газ', /газ/],
] as const;
const FUEL_NAME =
  /дизел|бензин|топлив|солярк|пропан|метан(?![а-я])|керосин|автогаз|(^|[^а-я])(дт|аи[\s-]?\d{2,3}|(газ|суг|гсм)(?![а-я]))/;
/** What stands on the same shelves, and may have a fuel in its name. */
const NO_FUEL = /масл|присадк|антигел|очистит|фильтр|пропанол|(^|[^а-я])вода|напит/;
const LITRES = /^(л\.?$|литр)/;

const folded = (text?: string | null) => (text ?? '').toLowerCase().replace(/ё/g, 'е');
const compact = (text?: string | null) => folded(text).replace(/[^a-zа-я0-9]/g, '');
const isFuel = (name?: string | null) => FUEL_NAME.test(folded(name)) && !NO_FUEL.test(folded(name));

/** "95" for a petrol, "дт" for any diesel. */
const gradeKey = (name: string) =>
  PETROL.exec(folded(name))?.[1] ?? GRADES.find(([, sign]) => sign.test(folded(name)))?.[0];

/** The first whose title holds the name or stands in it, whatever their case, blanks and marks. */
function findAlike<Titled extends { title: string }>(records: readonly Titled[], name?: string | null) {
  const wanted = compact(name);
  return records.find((record) => {
    const title = compact(record.title);
    return wanted && title && (title.includes(wanted) || wanted.includes(title));
  });
}

/** The fuel of a refill, by its name on a receipt or else by its machine. A name that fits nothing gets no blind guess. */
export function guessMaterial(
  materials: readonly Material[],
  name: string,
  machine?: Pick<Equipment, 'fuel_material_id'>,
): Id | undefined {
  const liquids = materials.filter(({ unit, is_archived }) => !is_archived && LITRES.test(folded(unit).trim()));
  const fuels = liquids.filter(({ title }) => isFuel(title));
  const key = isFuel(name) && gradeKey(name);
  const found =
    fuels.find(({ title }) => key && gradeKey(title) === key) ??
    findAlike(fuels, name) ??
    liquids.find(({ id }) => id === machine?.fuel_material_id);
  return (found ?? (fuels.length === 1 || !name.trim() ? fuels[0] : undefined))?.id;
}

/** A filling station prints its name in many ways, so a part of the title is enough. */
export function matchCounterparty(counterparties: readonly Counterparty[], title?: string | null, inn?: string | null) {
  const key = innKey(inn);
  return (counterparties.find(({ INN }) => key && innKey(INN) === key) ?? findAlike(counterparties, title))?.id;
}

/** The line of a receipt that names a fuel, else its dearest. */
export const fuelLine = (goods: readonly RecognizedGood[]): RecognizedGood | undefined =>
  goods.find(({ name }) => isFuel(name)) ?? [...goods].sort((a, b) => (b.sum ?? 0) - (a.sum ?? 0))[0];
