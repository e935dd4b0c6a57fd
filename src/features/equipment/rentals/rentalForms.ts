/*
 * Supplies the blank contract form and turns its typed texts into terms for the server, or two
 * dates into a period. Bad input comes back as an error inside the reading, and contractTerms
 * passes on what readAll reports. The side only affects the message for a missing machine.
 */
import type { MachineTerms } from '@/api/equipment/rentals';
import { todayRu } from '@/core/text/format';
import { type Reading, readAll, readDate, readNumber } from '@/core/text/read';
import { SIDES, type Side } from './sides';

export type ContractTexts = ReturnType<typeof emptyContract>;

/**
 * A function and not a constant, so that each call takes the current day as the start.
 */
export const emptyContract = () => ({
  equipment_id: '',
  hire_equipment_title: '',
  counterparty_id: '',
  work_object_id: '',
  date_from: todayRu(),
  date_to: '',
  billing_basis: 'hour',
  rate: '',
});

/**
 * A blank field asks for the rate, while any other text that fails, such as '0', is told that it
 * must be above zero.
 */
const readRate = (text: string) =>
  readNumber(text, 'Ставка', {
    required: true,
    positive: true,
    error: text.trim() ? 'Ставка должна быть больше нуля' : 'Укажите ставку',
  });

/** What a contract of either side agrees on. */
export function contractTerms(typed: ContractTexts, side: Side): Reading<MachineTerms> {
  const machine: Reading<string> = typed.equipment_id
    ? { value: typed.equipment_id }
    : { error: SIDES[side].noMachine };
  const { value: terms, error } = readAll({
    equipment_id: machine,
    rate_value: readRate(typed.rate),
    date_from: readDate(typed.date_from, '', { required: true, error: 'Дата начала — в формате ДД.ММ.ГГГГ' }),
    date_to: readDate(typed.date_to, '', { error: 'Дата окончания — в формате ДД.ММ.ГГГГ' }),
  });
  if (!terms) return { error };
  // Anything but 'shift' becomes 'hour', which narrows the form's free text to the two values
  // sent.
  const billing_basis = typed.billing_basis === 'shift' ? 'shift' : 'hour';
  return { value: { ...terms, work_object_id: typed.work_object_id || null, billing_basis } };
}

/** Both ends of a period that can't do without either. */
export function periodDays({ from, to }: { from: string; to: string }) {
  const rule = { required: true, error: 'Период — в формате ДД.ММ.ГГГГ' } as const;
  return { from: readDate(from, '', rule), to: readDate(to, '', rule) };
}
