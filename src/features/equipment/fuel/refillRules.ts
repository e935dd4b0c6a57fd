/*
 * Works out from a fuel refill what may be done with it and how it is shown. One group of
 * functions decides whether it can go to finance and builds the bodies for that posting and for
 * paying the driver back. The other makes its badge, its list row and its search match. Nothing
 * here reads or writes outside its arguments. The test for a write-off from a warehouse underlies
 * both groups: it bars posting, and it decides whether a place is named.
 */
import type { FuelRefill, FuelRefillBody, RefillPosting } from '@/api/equipment/equipmentFuel';
import { dayRu, money, NONE } from '@/core/text/format';
import { inKopecks, isGiven } from '@/core/text/numbers';
import { matchesQuery } from '@/core/text/search';
import { joinParts } from '@/core/text/text';
import type { BadgeProps } from '@/ui/controls/Badge';
import type { RecordRowProps } from '@/ui/lists/RecordRow';

type PaymentSource = FuelRefillBody['payment_source'];
type Titled = { id: string; title: string };

export const FUEL_PAYMENT_SOURCE_OPTIONS = [
  { value: 'accountable', label: 'Свои деньги водителя (возмещение)' },
  { value: 'card', label: 'Корпоративная карта' },
  { value: 'cash', label: 'Наличные организации' },
] as const;

const FINANCE_COMMENTS = {
  accountable: 'Оплачено водителем из своих средств — требуется возмещение',
  card: 'Оплачено корпоративной картой',
  cash: null,
};

/**
 * Only a card keeps its own method. The driver's own money goes in as 'cash' too, so in the
 * posting just the comment tells it from the organization's cash.
 */
const financePaymentMethod = (source?: PaymentSource) => (source === 'card' ? 'card' : 'cash');
const financeComment = (source?: PaymentSource) => FINANCE_COMMENTS[source ?? 'cash'] ?? null;

/**
 * A missing source posts exactly as 'cash' does, with a null comment. Approval is forced whatever
 * the source.
 */
export const postingOf = (source?: PaymentSource): RefillPosting => ({
  payment_method: financePaymentMethod(source),
  comment: financeComment(source),
  force_approval: true,
});

/**
 * Asks for nothing but `funding`, so a stored refill and a body not yet sent both fit. A missing
 * value counts as a purchase.
 */
export const isWriteOff = ({ funding }: { funding?: string }) => funding === 'warehouse';

/** Why a refill can't become an expense, as a toast; nothing when it can. */
export function postingRefusal(refill: FuelRefill) {
  // Tested before the object, so a write-off without an object is told that its cost is already
  // counted, not that an object is lacking.
  if (isWriteOff(refill))
    return { text: 'Заправка со склада не проводится в расходы — стоимость уже в материалах', kind: 'info' } as const;
  if (!refill.work_object_id)
    return { text: 'У заправки не указан объект — отправка на согласование невозможна', kind: 'error' } as const;
  return undefined;
}

/**
 * A transaction id bars a second posting, even where finance has rejected the first.
 */
export const canPost = (refill: FuelRefill) => !refill.finance_transaction_id && !postingRefusal(refill);

/**
 * The debt starts with acceptance by finance and ends with `reimbursed_at`. The amount isn't
 * looked at, so `reimbursementOf` may still give nothing for a refill that passes here.
 */
export const isOwedToDriver = ({ payment_source, finance_status, created_by_id, reimbursed_at }: FuelRefill) =>
  payment_source === 'accountable' && finance_status === 'accepted' && Boolean(created_by_id) && !reimbursed_at;

/** Nothing when it isn't known whom to pay, or how much. */
export function reimbursementOf({ id, created_by_id, amount, equipment_title, quantity }: FuelRefill) {
  // An amount of zero stops here as well as a missing one.
  if (!created_by_id || !amount) return undefined;
  return {
    recipient_id: created_by_id,
    amount: inKopecks(amount),
    comment: `Возмещение за ГСМ: ${equipment_title || 'Техника'}, ${quantity ?? NONE} л`,
    fuel_refill_id: id,
  };
}

export function financeBadge({ finance_status, finance_transaction_id }: FuelRefill): BadgeProps | undefined {
  // The status goes before the id: a waiting refill that already has a transaction shows as
  // waiting. The id alone counts only when the status is neither waiting nor rejected.
  if (finance_status === 'waiting') return { label: 'На согласовании', tone: 'warning' };
  if (finance_status === 'rejected') return { label: 'Отклонено', tone: 'danger' };
  return finance_status === 'accepted' || finance_transaction_id ? { label: 'В расходах', tone: 'success' } : undefined;
}

interface Places {
  warehouses?: readonly Titled[];
  objects?: readonly Titled[];
}

/** Where a write-off took its fuel from; nothing for a purchase. */
function placeOf(refill: FuelRefill, { warehouses, objects }: Places) {
  if (!isWriteOff(refill)) return undefined;
  // Every location type but 'object' is looked up among the warehouses. A list not loaded yet, an
  // id not found and an empty title all end in the general word, so a write-off is never without a
  // place.
  const [places, unknown] = refill.from_location_type === 'object' ? [objects, 'Объект'] : [warehouses, 'Склад'];
  return places?.find(({ id }) => id === refill.from_location_id)?.title || unknown;
}

function refillLines(refill: FuelRefill, places: Places) {
  const { quantity, price, amount, supplier_doc_number } = refill;
  const place = placeOf(refill, places);
  // A line with nothing to say stays in the array as an empty value instead of being left out.
  return [
    joinParts([
      `${quantity ?? NONE} л`,
      refill.material_title,
      dayRu(refill.refill_date),
      isGiven(price) && `${money(price)}/л`,
      isGiven(amount) && money(amount),
      refill.work_object_title,
    ]),
    place && `Со склада: ${place}`,
    joinParts([refill.counterparty_name, supplier_doc_number && `док. ${supplier_doc_number}`]),
    refill.payment_source === 'accountable' &&
      (refill.reimbursed_at
        ? 'Возмещение водителю проведено'
        : 'Оплачено водителем из своих средств — нужно возмещение'),
    refill.comment,
  ];
}

/** What its row says of a refill. */
export const refillRow = (refill: FuelRefill, places: Places): RecordRowProps => ({
  title: refill.equipment_title || 'Техника',
  badges: [financeBadge(refill)],
  texts: refillLines(refill, places),
});

/**
 * The date, quantity and amount are matched as stored, not as the row prints them. The place is
 * matched by the name the row shows, the general word included.
 */
export const refillMatches = (refill: FuelRefill, places: Places, search: string) =>
  matchesQuery(
    [
      refill.equipment_title,
      refill.material_title,
      refill.work_object_title,
      refill.counterparty_name,
      refill.supplier_doc_number,
      refill.comment,
      refill.refill_date,
      refill.quantity,
      refill.amount,
      placeOf(refill, places),
    ],
    search,
  );
