/*
 * Turns a queued write into a short title and a line of details for people to read. The URL is
 * split into steps that tell the kind of record and the deed, while the values come from the body,
 * with the target record as a fallback. Values are looked up by lists of field names, so one
 * function serves many record types and absent fields simply yield nothing. Names stored with the
 * write stand in for the ids in it.
 */
import { EQUIPMENT_MOVEMENT_LABELS, METER_LABELS } from '@/api/equipment/equipment';
import { WORK_DAY_STATUS_LABELS } from '@/api/people/timesheet';
import { MOVEMENT_LABELS } from '@/api/stock/movements';
import { TOOL_STATUS_LABELS } from '@/api/tools/tools';
import type { QueuedRequest } from '@/core/queue/offlineQueue';
import { idsInBody, isFields } from '@/core/queue/writeSubjects';
import { dayRu, kopecks, money, quantityText, two } from '@/core/text/format';
import { sumRoubles } from '@/core/text/numbers';
import { joinParts, labelOf } from '@/core/text/text';

/**
 * Rows beyond this number aren't listed; a total of the positions is added instead. With 7 rows, 5
 * are written out, followed by the total 7.
 */
const ROWS_SHOWN = 5;
/**
 * The order here is the order in the details. Every field that has a value is used, not just the
 * first, and a value found twice is shown once.
 */
const NAMES = [
  'title',
  'tool_title',
  'surname',
  'name',
  'full_name',
  'recipient_name',
  'from_who',
  'object',
  'number',
  'category',
];
/**
 * Also in order of display, and again each date that is present is shown.
 */
const DATES = [
  'date',
  'doc_date',
  'refill_date',
  'entry_date',
  'work_date',
  'movement_date',
  'reading_date',
  'service_date',
  'return_date',
  'sale_date',
  'planned_date',
  'date_from',
  'start_date',
  'deadline',
];
const NOTES = ['comment', 'description', 'text', 'info', 'reason', 'return_comment', 'works_text'];

/** What is done to a record, by the last word of the path or by the method. */
const DEEDS: Record<string, string> = {
  archive: 'в архив',
  unarchive: 'из архива',
  block: 'блокировка',
  unblock: 'снятие блокировки',
  delete: 'удаление',
  patch: 'изменение',
  put: 'изменение',
};

/**
 * Only the parts of a queued request that the description reads, so a caller needs no complete
 * queue entry.
 */
type Described = Pick<QueuedRequest, 'method' | 'url' | 'data' | 'kind' | 'target' | 'names'>;

/**
 * Gives text for strings and numbers and undefined for anything else, including null, booleans and
 * nested objects. The number 0 becomes "0", which is truthy, so a zero still counts as a present
 * value in the checks below.
 */
function fieldOf(record: unknown, name: string) {
  const value = isFields(record) ? record[name] : undefined;
  return typeof value === 'string' || typeof value === 'number' ? String(value) : undefined;
}

/**
 * Quantity 3 at price 250 gives 750. If either is missing or not numeric, the product is NaN and
 * the line counts as 0, so it can't spoil the sum.
 */
const costOf = (line: unknown) => Number(fieldOf(line, 'quantity')) * Number(fieldOf(line, 'price')) || 0;

/** The figures and choices that only the records of machines and tools have. */
function fleetFacts(steps: string[], data: unknown) {
  // Compares whole path steps, so other records that happen to have a status or a price don't get
  // these labels.
  if (!steps.includes('equipment') && !steps.includes('tools')) return [];
  const field = (name: string) => fieldOf(data, name);
  // A plain price is shown only without a quantity and an amount; with them, describeWrite already
  // gives the quantity and a sum. A purchase price is shown regardless.
  const price = field('purchase_price') ?? (!field('quantity') && !field('amount') && field('price'));
  return [
    labelOf(EQUIPMENT_MOVEMENT_LABELS, field('movement_type'), ''),
    labelOf(TOOL_STATUS_LABELS, field('status'), ''),
    field('value') && `${labelOf(METER_LABELS, field('meter_type'), 'Норма, л')}: ${quantityText(field('value'))}`,
    field('driver_name'),
    field('worked_hours') && `${quantityText(field('worked_hours'))} ч`,
    field('plan_amount') && kopecks(field('plan_amount')),
    price && money(price),
  ];
}

/** Names a write so that its user knows it again: what it makes or changes, and what they typed into it. */
export function describeWrite({ method, url, data, kind, target, names = {} }: Described) {
  // "materials/7/archive?x=1" gives the steps materials, 7 and archive; empty steps from leading
  // or trailing slashes are dropped.
  const steps = url.replace(/\?.*$/, '').split('/').filter(Boolean);
  // What was typed wins over the record being changed. Only an undefined value falls through to
  // the target, so a field that the user emptied stays empty.
  const field = (name: string) => fieldOf(data, name) ?? fieldOf(target, name);
  // An id without a stored name gives undefined, so no raw id appears in the details.
  const namesIn = (record: unknown) => idsInBody(record).map(([, id]) => names[id]);
  // The rows are taken out of the head so that the head can be costed as a line of its own and its
  // ids named apart from theirs. A body that isn't a plain record counts as empty.
  const { lines, items, ...head } = isFields(data) ? data : {};
  const rows: unknown[] = [lines, items].filter(Array.isArray).flat();
  const rowText = (row: unknown) =>
    joinParts(
      [
        fieldOf(row, 'name') ?? fieldOf(row, 'category'),
        ...namesIn(row),
        fieldOf(row, 'quantity') && `× ${quantityText(fieldOf(row, 'quantity'))}`,
      ],
      ' ',
    );
  const amount = field('amount') ?? field('funds_amount') ?? field('total_budget');
  // Includes the head, so a write without rows still gets its cost from its own quantity and
  // price. It is shown only when no explicit amount exists and it is above zero.
  const cost = sumRoubles([head, ...rows], costOf);
  // Only the ledger and the personal accounts count in kopecks.
  const sumText = steps.includes('finance') || steps.includes('financial_transactions') ? kopecks : money;
  const quantity = field('quantity');
  const rate = field('rate') ?? field('hourly_rate') ?? field('rate_value');
  // The day of a timesheet mark comes as three separate fields and is shown only if all three are
  // present.
  const markedDay = [field('day'), field('month'), field('year')];
  const isMark = steps.includes('work_days');
  // For a worked day the times are cut to hours and minutes: "08:00:00" and "17:00:00" give
  // "08:00–17:00". For any other status this is false, and the label of the status is shown
  // instead.
  const shift =
    field('status') === 'WORKED' && [field('start_time'), field('end_time')].map((time) => time?.slice(0, 5));
  // The last step of the path goes before the method: a post to ".../archive" is an archiving, a
  // patch to "people/7" a change. A post with an ordinary path has no deed.
  const deed = DEEDS[steps.at(-1) ?? ''] ?? DEEDS[method];
  return {
    // An earlier version of the app stored no names.
    kind: joinParts([kind ?? (deed ? 'Запись' : 'Изменение'), deed], ': '),
    details: joinParts([
      ...new Set([...NAMES.map(field), ...namesIn({ ...target, ...head })]),
      ...fleetFacts(steps, data),
      steps.includes('materials') && labelOf(MOVEMENT_LABELS, field('movement_type'), ''),
      ...rows.slice(0, ROWS_SHOWN).map(rowText),
      rows.length > ROWS_SHOWN && `всего позиций: ${rows.length}`,
      quantity && `количество ${quantityText(quantity)}`,
      amount ? sumText(amount) : cost > 0 && money(cost),
      rate && `ставка ${money(rate)}`,
      ...DATES.map((name) => dayRu(field(name))),
      markedDay.every(Boolean) && markedDay.map((part) => two(Number(part))).join('.'),
      isMark && (shift ? shift.join('–') : labelOf(WORK_DAY_STATUS_LABELS, field('status'), '')),
      ...NOTES.map(field),
    ]),
  };
}
