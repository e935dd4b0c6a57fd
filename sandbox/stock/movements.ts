import type { PlaceType } from '@/api/common/types';
import type { MaterialMovement } from '@/api/stock/movements';
import { nowIsoLocal } from '@/core/text/format';
import { roundKopecks } from '@/core/text/numbers';
import type { Row } from '../kit/db';
import { Refusal } from '../kit/errors';
import { roundThousandths } from '../kit/numbers';

/**
 * An entry of the stock journal. What lies where is never kept: it follows from the posted entries. The lines of a
 * document are entries too, and wait here until it is confirmed.
 */
export type Movement = Omit<MaterialMovement, 'material_title'> & {
  posted: boolean;
  return_id?: string;
  /** On a return: the entry that brought the goods. */
  original_movement_id?: string;
};

export interface Stock {
  materials: Row[];
  movements: Movement[];
  reservations: Row[];
}

interface Place {
  material_id: string;
  location_type?: PlaceType | null;
  location_id?: string | null;
}

interface Balance extends Place {
  quantity: number;
  cost: number;
}

const sum = (rows: (Row | Balance)[]) => roundThousandths(rows.reduce((all, row) => all + Number(row.quantity), 0));

const placeAt = (end: 'from' | 'to', movement: Movement): Place => ({
  material_id: movement.material_id,
  location_type: movement[`${end}_location_type`],
  location_id: movement[`${end}_location_id`],
});
const keyOf = ({ material_id, location_type, location_id }: Place | Row) =>
  `${material_id} ${location_type}:${location_id}`;

export const costOf = ({ cost_amount, amount }: Movement) => cost_amount ?? amount ?? 0;

/** What lies at every place, with what it cost. */
export function balancesOf(movements: Movement[]): Balance[] {
  const balances = new Map<string, Balance>();
  const change = (place: Place, sign: number, movement: Movement) => {
    if (!place.location_id) return;
    const before = balances.get(keyOf(place)) ?? { quantity: 0, cost: 0 };
    balances.set(keyOf(place), {
      ...place,
      quantity: roundThousandths(before.quantity + sign * movement.quantity),
      cost: roundKopecks(before.cost + sign * costOf(movement)),
    });
  };
  for (const movement of movements) {
    if (!movement.posted) continue;
    change(placeAt('from', movement), -1, movement);
    change(placeAt('to', movement), 1, movement);
  }
  return [...balances.values()].filter(({ quantity }) => quantity);
}

/** All that there is of a material, wherever it lies. */
export const totalOf = (movements: Movement[], material_id: unknown) =>
  sum(balancesOf(movements.filter((movement) => movement.material_id === material_id)));

const averagePrice = ({ quantity, cost }: Balance) => (cost > 0 ? roundKopecks(cost / quantity) : null);

/** What of a material is free at its place: reserved goods are not. */
export function freeAt({ movements, reservations }: Stock, place: Place) {
  const itsOwn = movements.filter(({ material_id }) => material_id === place.material_id);
  const balance = balancesOf(itsOwn).find((one) => keyOf(one) === keyOf(place));
  const reserved = sum(reservations.filter((row) => keyOf(row) === keyOf(place)));
  return {
    reserved,
    free: roundThousandths((balance?.quantity ?? 0) - reserved),
    price: balance ? averagePrice(balance) : null,
  };
}

/**
 * Posts entries together: all of them, or none when one takes more than its place has to give. That is what is free
 * there, or all that lies there.
 */
export function post(stock: Stock, entries: Movement[], gives: 'free' | 'all' = 'free') {
  const leaving = entries.filter(({ from_location_id }) => from_location_id);
  for (const entry of leaving) {
    const place = placeAt('from', entry);
    const { free, reserved, price } = freeAt(stock, place);
    const given = gives === 'all' ? roundThousandths(free + reserved) : free;
    const wanted = sum(leaving.filter((other) => keyOf(placeAt('from', other)) === keyOf(place)));
    if (wanted > given) {
      const material = stock.materials.find(({ id }) => id === entry.material_id);
      throw new Refusal(409, `«${material?.title}»: свободно ${given} ${material?.unit}, а нужно ${wanted}`);
    }
    if (entry.reversal_of_id) continue;
    entry.cost_amount = price ? roundKopecks(price * entry.quantity) : null;
    entry.cost_source = price ? 'location_avg' : 'missing';
  }
  for (const entry of entries) {
    entry.posted = true;
    entry.created_at ??= new Date().toISOString();
    if (!stock.movements.includes(entry)) stock.movements.push(entry);
  }
}

export const reversalOf = ({ movements }: Stock, { id }: Pick<Movement, 'id'>) =>
  movements.find(({ reversal_of_id }) => reversal_of_id === id);

/** Takes entries back by their opposites. Those that were taken back before stay as they are. */
export function reverse(stock: Stock, entries: Movement[], reason: string, movement_date = nowIsoLocal()) {
  const stands = (entry: Movement) => entry.posted && !reversalOf(stock, entry);
  const standing = entries.filter(stands);
  const returned = stock.movements.filter((row) => row.original_movement_id && !row.reversal_of_id && stands(row));
  if (standing.some(({ id }) => returned.some(({ original_movement_id }) => original_movement_id === id))) {
    throw new Refusal(409, 'Часть товара уже возвращена поставщику');
  }
  const opposites = standing.map((entry) => ({
    ...entry,
    id: `${entry.id}-back`,
    from_location_type: entry.to_location_type,
    from_location_id: entry.to_location_id,
    to_location_type: entry.from_location_type,
    to_location_id: entry.from_location_id,
    price: null,
    amount: entry.amount && -entry.amount,
    vat_amount: entry.vat_amount && -entry.vat_amount,
    amount_with_vat: entry.amount_with_vat && -entry.amount_with_vat,
    cost_amount: costOf(entry),
    cost_source: 'reversal',
    // The device that dated the entry may live in a later time zone.
    movement_date: entry.movement_date && entry.movement_date > movement_date ? entry.movement_date : movement_date,
    created_at: undefined,
    comment: null,
    reversal_of_id: entry.id,
    reversal_reason: reason,
  }));
  post(stock, opposites);
}
