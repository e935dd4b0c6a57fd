/*
 * Holds the texts of the refill form from their proposal to the request body. receiptPrefill turns
 * a recognised receipt into a partial prefill, refillStart completes it with defaults and with a
 * likely machine, fuel and object, and withMachine repeats that proposal when the machine is
 * changed in the form. At the end refillBody reads the texts back, and either a body or the first
 * error comes out. Nothing here keeps state or sends anything.
 */
import type { Id } from '@/api/common/types';
import type { Equipment } from '@/api/equipment/equipment';
import type { FuelRefill, FuelRefillBody } from '@/api/equipment/equipmentFuel';
import type { Material } from '@/api/materials/materials';
import type { Counterparty } from '@/api/people/counterparties';
import type { ExpenseReceiptRecognition } from '@/api/recognition/expenseReceipts';
import { parsePlace } from '@/api/stock/places';
import { dayRu, kopecks, todayRu, typedRoubles } from '@/core/text/format';
import { type Reading, readDate, readNumber } from '@/core/text/read';
import { joinParts } from '@/core/text/text';
import { fuelLine, guessMaterial, matchCounterparty } from './fuelMatching';
import { FUEL_PAYMENT_SOURCE_OPTIONS, isWriteOff } from './refillRules';

/**
 * An empty text means "not given". Optional ones become null in the body, and required ones are
 * refused there.
 */
const EMPTY_REFILL = {
  eqId: '',
  material: '',
  qty: '',
  price: '',
  amount: '',
  date: '',
  funding: 'direct',
  place: '',
  object: '',
  /** The object again, while it is only the machine's usual one and not the user's choice. */
  proposedObject: '',
  cp: '',
  doc: '',
  documentType: 'чек',
  payment: 'accountable',
  comment: '',
  // What a recognised receipt told.
  receiptInfo: '',
  seller: '',
  inn: '',
  photo: '',
  fuelTitle: '',
};

export type RefillTexts = typeof EMPTY_REFILL;
/**
 * A prefill can't set the four choices left out here; they begin with the defaults above, so a
 * refill opens as a purchase.
 */
export type RefillPrefill = Partial<Omit<RefillTexts, 'funding' | 'place' | 'documentType' | 'payment'>>;

/** What the proposals are drawn from; a list that isn't read yet proposes nothing. */
interface Known {
  equipment: { data?: readonly Equipment[] };
  refills: { data?: readonly FuelRefill[] };
  materials: { data?: readonly Material[] };
  objects?: { data?: readonly { id: Id }[] };
}

const machineOf = ({ equipment }: Known, machineId?: Id) => equipment.data?.find(({ id }) => id === machineId);

/** The machine that was refilled last, else the only one. */
function likelyMachine(known: Known) {
  const machines = known.equipment.data ?? [];
  // Takes the first match, so the refills must come newest first. Those of machines no longer
  // listed are passed over.
  const last = known.refills.data?.find(({ equipment_id }) => machineOf(known, equipment_id));
  return last?.equipment_id ?? (machines.length === 1 ? machines[0]?.id : undefined);
}

/** Where a machine was refilled last, unless that object is no longer offered. */
function usualObject({ refills, objects }: Known, eqId: Id) {
  // Refills without an object are skipped, so a latest one that has none doesn't hide the object
  // of an earlier one.
  const last = refills.data?.find((refill) => refill.equipment_id === eqId && refill.work_object_id)?.work_object_id;
  // While the objects aren't read, or aren't passed at all, the old object is trusted. A list that
  // was read and is empty offers nothing, and the proposal is dropped.
  const isOffered = objects?.data?.some(({ id }) => id === last) ?? true;
  return last && isOffered ? last : '';
}

/** A machine, with the fuel and the object that are chosen already, or else those that suit it. */
export function withMachine(known: Known, eqId: Id, before: RefillPrefill, fuelTitle = '') {
  const { material } = before;
  // An object equal to the proposal was never picked by the user, so it may be replaced: 'site'
  // with the proposal 'site' counts as no choice, 'site' with an empty proposal as a choice. Two
  // empty texts are no choice either.
  const chosen = before.object === before.proposedObject ? '' : before.object;
  const proposedObject = chosen ? '' : usualObject(known, eqId);
  return {
    eqId,
    material: material || (guessMaterial(known.materials.data ?? [], fuelTitle, machineOf(known, eqId)) ?? ''),
    object: chosen || proposedObject,
    proposedObject,
  };
}

/**
 * The order of the spreads matters: the prefill covers the defaults, and withMachine covers both,
 * having already taken the prefill's own material and object into account. An empty date, not just
 * an absent one, becomes today.
 */
export const refillStart = (known: Known, prefill: RefillPrefill): RefillTexts => ({
  ...EMPTY_REFILL,
  ...prefill,
  ...withMachine(known, prefill.eqId ?? likelyMachine(known) ?? '', prefill, prefill.fuelTitle),
  date: prefill.date || todayRu(),
});

export function receiptPrefill(
  receipt: ExpenseReceiptRecognition,
  counterparties: readonly Counterparty[],
): RefillPrefill {
  const { seller_title, seller_inn, total } = receipt;
  // A receipt without lines gives no fuel line, and the fuel's name, quantity and price stay
  // empty.
  const line = fuelLine(receipt.goods_list ?? []);
  const date = dayRu(receipt.receipt_date);
  // Money arrives in kopecks and is turned into typed roubles: a price of 6050 reads 60.5. The
  // amount is the sum of the fuel line, so other goods don't count; the total steps in only if
  // that sum is missing or zero.
  return {
    fuelTitle: line?.name ?? '',
    qty: String(line?.quantity || ''),
    price: typedRoubles(line?.price),
    amount: typedRoubles(line?.sum || total),
    date,
    cp: matchCounterparty(counterparties, seller_title, seller_inn) ?? '',
    doc: receipt.document_number ?? '',
    receiptInfo: joinParts([seller_title || 'Продавец', date, Boolean(total) && kopecks(total)]),
    seller: seller_title ?? '',
    inn: seller_inn ?? '',
    photo: receipt.photo_url ?? '',
  };
}

/**
 * The part of the body that depends on the funding. The fields left out are common to both kinds
 * and are filled in by refillBody.
 */
type Source = Omit<
  FuelRefillBody,
  'equipment_id' | 'material_id' | 'quantity' | 'refill_date' | 'work_object_id' | 'comment'
>;

/** Stock has its price already, so what the hidden fields of a purchase hold doesn't count. */
function writeOffOf({ place }: RefillTexts): Reading<Source> {
  if (!place) return { error: 'Укажите, откуда списывать ГСМ' };
  // A place is one text that holds type and id, such as 'object:4'; one that can't be parsed gets
  // its own message.
  const from = parsePlace(place);
  if (!from) return { error: 'Выберите склад или объект' };
  return {
    value: {
      funding: 'warehouse',
      price: null,
      amount: null,
      counterparty_id: null,
      supplier_doc_number: null,
      receipt_photo_url: null,
      document_type: null,
      payment_source: 'cash',
      from_location_type: from.type,
      from_location_id: from.id,
    },
  };
}

function purchaseOf(texts: RefillTexts): Reading<Source> {
  // Price and amount may both be left empty and are then sent as null, but a text that isn't a
  // number stops the saving. The price is read first, so its error is the one shown if both are
  // wrong.
  const price = readNumber(texts.price, 'Цена за литр');
  if (price.error !== undefined) return price;
  const amount = readNumber(texts.amount, 'Сумма');
  if (amount.error !== undefined) return amount;
  // The form keeps the payment as a plain text. Looking it up among the options yields a value of
  // the right type, with 'cash' for one that isn't there.
  return {
    value: {
      funding: 'direct',
      price: price.value,
      amount: amount.value,
      counterparty_id: texts.cp || null,
      supplier_doc_number: texts.doc.trim() || null,
      receipt_photo_url: texts.photo || null,
      document_type: texts.documentType,
      payment_source: FUEL_PAYMENT_SOURCE_OPTIONS.find(({ value }) => value === texts.payment)?.value ?? 'cash',
      from_location_type: null,
      from_location_id: null,
    },
  };
}

export function refillBody(texts: RefillTexts): Reading<FuelRefillBody> {
  if (!texts.eqId) return { error: 'Выберите технику' };
  if (!texts.material) return { error: 'Выберите топливо (материал ГСМ)' };
  // The one message covers a missing, unreadable or zero quantity, so no field name is passed for
  // it.
  const litres = readNumber(texts.qty, '', { required: true, positive: true, error: 'Укажите количество литров' });
  if (litres.error !== undefined) return litres;
  // Only the chosen kind is read, so a leftover in the fields of the other can't block the saving.
  const source = isWriteOff(texts) ? writeOffOf(texts) : purchaseOf(texts);
  if (source.error !== undefined) return source;
  const date = readDate(texts.date, '', { required: true, error: 'Дата — в формате ДД.ММ.ГГГГ' });
  if (date.error !== undefined) return date;
  return {
    value: {
      equipment_id: texts.eqId,
      material_id: texts.material,
      quantity: litres.value,
      refill_date: date.value,
      work_object_id: texts.object || null,
      comment: texts.comment.trim() || null,
      ...source.value,
    },
  };
}
