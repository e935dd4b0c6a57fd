/*
 * Prepares workers and counterparties for their lists: the name and the line under it, the order,
 * the search and the choice for the pass list. The functions hold no state and leave the given
 * arrays as they are. Sorting and searching both use workerName, so a worker is placed and found
 * by the very name on the row.
 */
import { type Counterparty, innText } from '@/api/people/counterparties';
import { personName, type TimesheetWorker } from '@/api/people/workers';
import { money, NONE } from '@/core/text/format';
import { matchesQuery } from '@/core/text/search';
import { joinParts } from '@/core/text/text';
import { sortByTitle, type TitleSort } from '@/ui/lists/titleSort';

/**
 * A payment type without an entry here gives undefined, and the worker's line then leaves that
 * part out.
 */
const PAYMENT_NOTES: Record<string, string> = { per_shift: 'за смену', per_hour: '₽/час', piecework: 'сдельно' };

/**
 * The phone stands in for a missing name, and the fixed text for both.
 */
export const workerName = (worker: TimesheetWorker) => personName(worker) || worker.phone_number || 'Без имени';

/**
 * Parts that are empty or false drop out, so a rate of 0 is not shown. A blocked worker paid 4200
 * per shift reads: phone · за смену · 4 200,00 ₽ · заблокирован.
 */
export const workerLine = (worker: TimesheetWorker) =>
  joinParts([
    worker.phone_number || 'телефон не указан',
    PAYMENT_NOTES[worker.payment_type ?? ''],
    Boolean(worker.hourly_rate) && money(worker.hourly_rate),
    worker.is_blocked && 'заблокирован',
    worker.is_archived && 'в архиве',
  ]);

export function counterpartyLine({ INN, phone, comment }: Counterparty) {
  const inn = innText(INN);
  return joinParts([inn && `ИНН ${inn}`, phone, comment]) || NONE;
}

/** By the name that is shown; between equal ones the first name decides. */
export function sortWorkers(workers: readonly TimesheetWorker[], sort: TitleSort) {
  const firstNameFirst = ({ name, surname, patronymic }: TimesheetWorker) =>
    joinParts([name, surname, patronymic], ' ');
  // The inner sort settles the ties and the outer one the order that is seen. This holds only
  // while sortByTitle keeps equal titles in the order they came in.
  return sortByTitle(sortByTitle(workers, firstNameFirst, 'title_asc'), workerName, sort);
}

export const filterWorkers = (workers: readonly TimesheetWorker[], query: string, payment: string) =>
  workers.filter((worker) => {
    const { phone_number, email, payment_type, hourly_rate } = worker;
    // An empty payment means no choice and lets every type through.
    if (payment && payment_type !== payment) return false;
    return matchesQuery([workerName(worker), phone_number, email, payment_type, hourly_rate], query);
  });

/**
 * The INN is searched as the text innText gives, the same one that the row shows.
 */
export const filterCounterparties = (counterparties: readonly Counterparty[], query: string) =>
  counterparties.filter(({ title, phone, INN, comment }) => matchesQuery([title, phone, innText(INN), comment], query));

/** Who may be let onto a site. */
export const passListIds = (workers: readonly TimesheetWorker[]) =>
  workers.filter(({ is_archived, is_blocked }) => !is_archived && !is_blocked).map(({ id }) => id);
