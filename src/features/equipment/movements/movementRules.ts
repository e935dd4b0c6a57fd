/*
 * Rules for the form of an equipment movement: which fields a type of movement uses, what a draft
 * must hold, and what is sent. One table of types drives it all: the check, the clearing of a
 * draft when its type changes and the payload read the same field set, so a type's rules are
 * altered in one place. The payload clears the draft once more under its own type, so a value the
 * type doesn't use isn't sent even if the form still holds it.
 */
import type { Id, LocalDateTime, Roubles } from '@/api/common/types';
import type { EquipmentMovementPayload } from '@/api/equipment/equipment';
import { type PlaceRef, parsePlace } from '@/api/stock/places';

/** What one type of movement uses. Places and the counterparty are required where they are used; money never is. */
interface MovementFieldSet {
  from: boolean;
  to: boolean;
  counterparty: boolean;
  counterpartyLabel: string;
  money: boolean;
  commentRequired: boolean;
}

/** The empty text stands for what isn't chosen. */
export interface EquipmentMovementDraft {
  equipment_id: Id;
  movement_type: string;
  movement_date: LocalDateTime;
  from: PlaceRef;
  to: PlaceRef;
  counterparty_id: Id;
  price: Roubles | null;
  amount: Roubles | null;
  comment: string;
}

const NO_FIELDS: MovementFieldSet = {
  from: false,
  to: false,
  counterparty: false,
  counterpartyLabel: 'Контрагент',
  money: false,
  commentRequired: false,
};

/**
 * Each entry names only what differs from NO_FIELDS. The keys are plain strings, so the compiler
 * reports neither a missing nor a misspelt type.
 */
const FIELDS: Record<string, Partial<MovementFieldSet>> = {
  receipt: { to: true, money: true },
  transfer: { from: true, to: true, money: true },
  to_repair: { from: true },
  from_repair: { to: true },
  rental_out: { from: true, counterparty: true, counterpartyLabel: 'Арендатор' },
  rental_return: { to: true, counterparty: true, counterpartyLabel: 'Арендатор' },
  write_off: { from: true, commentRequired: true },
  sale: { from: true, counterparty: true, counterpartyLabel: 'Покупатель', money: true },
};

/**
 * The later spread wins: to_repair gives from: true and leaves the rest off. A type outside the
 * table spreads undefined, which adds nothing, so it uses no fields and requires none.
 */
export const movementFields = (type: string): MovementFieldSet => ({ ...NO_FIELDS, ...FIELDS[type] });

/** The first thing that is wrong with a draft. */
export function validateMovementDraft(draft: EquipmentMovementDraft): string | null {
  const uses = movementFields(draft.movement_type);
  if (!draft.equipment_id) return 'Выберите технику';
  if (!draft.movement_date.trim()) return 'Укажите дату и время';
  if (uses.from && !draft.from) return 'Укажите «Откуда»';
  if (uses.to && !draft.to) return 'Укажите «Куда»';
  // The label serves in mid-sentence here, hence the lower case: for a sale the text is «Укажите:
  // покупатель».
  if (uses.counterparty && !draft.counterparty_id) return `Укажите: ${uses.counterpartyLabel.toLowerCase()}`;
  if (uses.commentRequired && !draft.comment.trim()) return 'Укажите причину движения';
  // Both places are known to be filled by now, so two empty ones can't count as equal. Only a
  // transfer has both ends to compare.
  return draft.movement_type === 'transfer' && draft.from === draft.to ? '«Откуда» и «Куда» совпадают' : null;
}

/** The draft as one of another type, without what that type doesn't use. */
export function clearHiddenFields(draft: EquipmentMovementDraft, type: string): EquipmentMovementDraft {
  // The field set is that of the new type, not of draft.movement_type. Going from sale to
  // to_repair keeps the place «Откуда» and empties the buyer, price and amount; the comment stays
  // for every type.
  const uses = movementFields(type);
  return {
    ...draft,
    movement_type: type,
    from: uses.from ? draft.from : '',
    to: uses.to ? draft.to : '',
    counterparty_id: uses.counterparty ? draft.counterparty_id : '',
    price: uses.money ? draft.price : null,
    amount: uses.money ? draft.amount : null,
  };
}

export function buildMovementPayload(draft: EquipmentMovementDraft): EquipmentMovementPayload {
  const { equipment_id, movement_type, movement_date, price, amount, comment } = draft;
  const used = clearHiddenFields(draft, movement_type);
  const [from, to] = [parsePlace(used.from), parsePlace(used.to)];
  // Empty texts go out as null. Price and amount are different: for a type without money,
  // spreading false leaves both keys out, while a type with money sends them even when they are
  // null.
  return {
    equipment_id,
    movement_type,
    movement_date: movement_date || null,
    from_location_type: from?.type ?? null,
    from_location_id: from?.id ?? null,
    to_location_type: to?.type ?? null,
    to_location_id: to?.id ?? null,
    counterparty_id: used.counterparty_id || null,
    comment: comment.trim() || null,
    ...(movementFields(movement_type).money && { price, amount }),
  };
}
