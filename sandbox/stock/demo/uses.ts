/*
 * Derives the later life of a delivered demo line as unposted movements, each paired with its age
 * in days. The turn number picks the site, the author and the kind of use, so the same input leads
 * to the same choices.
 */
import { day, moment } from '../../kit/random';
import type { Movement } from '../movements';

/** Where materials go, with the work order of that site. */
export const SITES = [
  ['object-2', 'order-1'],
  ['object-3', 'order-3'],
  ['object-4', 'order-4'],
  ['object-7', 'order-6'],
  ['object-8', 'order-8'],
  ['object-9', 'order-9'],
] as const;

/** What becomes of a delivered line: a part goes to a site, is handed out there, or breaks. */
export function usesOf(line: Movement, age: number, turn: number): { age: number; entry: Movement }[] {
  // Three turns in a row share a site: 0 to 2 take the first, 3 to 5 the second, and turn 18
  // starts over.
  const [site, work_order_id] = SITES[Math.floor(turn / 3) % SITES.length] ?? SITES[0];
  // A line delivered 10 days ago and used 2 days later gets age 8. At least 1 is taken: 0.01 of 40
  // rounds to 0 and becomes 1. Details come last, so they can replace the source place.
  const use = (later: number, movement_type: Movement['movement_type'], part: number, details: Partial<Movement>) => ({
    age: age - later,
    entry: {
      id: `${line.id}-${movement_type}`,
      movement_type,
      posted: false,
      material_id: line.material_id,
      quantity: Math.max(1, Math.round(line.quantity * part)),
      movement_date: moment(later - age, 11 + later),
      created_at: `${day(later - age)}T16:30:00`,
      created_by_name: turn % 2 ? 'Кравцов Илья' : 'Воронцов Андрей',
      from_location_type: line.to_location_type,
      from_location_id: line.to_location_id,
      comment: null,
      ...details,
    },
  });
  if (line.to_location_type === 'object') return [use(1, 'write_off', 0.8, { comment: 'Уложено в дело' })];
  if (turn % 3 === 0) {
    const comment = 'Израсходовано по наряду';
    const there = { from_location_type: 'object', from_location_id: site, work_object_id: site } as const;
    // The transfer comes three days before the write-off and brings twice the share, so the site
    // has the material before it is used up.
    return [
      use(2, 'transfer', 0.4, { to_location_type: 'object', to_location_id: site }),
      use(5, 'write_off', 0.2, { ...there, work_order_id, comment }),
    ];
  }
  if (turn % 3 === 1) {
    const recipient = { recipient_type: 'worker', recipient_id: `worker-${1 + (turn % 20)}` } as const;
    return [use(3, 'issue', 0.2, { ...recipient, work_object_id: site, work_order_id })];
  }
  // Breakage befalls turns 2, 11, 20 and so on; the other lines of this branch stay untouched.
  return turn % 9 === 2 ? [use(1, 'write_off', 0.01, { comment: 'Бой при разгрузке' })] : [];
}
