/*
 * Turns the text typed in the tool form into the bodies that create or change a tool. Both ways go
 * through the same steps: required answers are checked first, then the price, service life and
 * date are read, and only then is the body put together. The result is a Reading, so a caller gets
 * either a value or the message to show. Creating also checks the placement and adds it to the
 * body, while an edit takes no placement at all.
 */
import type { NewToolBody, Tool, ToolBody } from '@/api/tools/tools';
import { dayRu } from '@/core/text/format';
import { type Reading, readAll, readDate, readNumber } from '@/core/text/read';
import { placeId } from '@/features/tools/rules/toolPlaces';
import { canSendSms, parseRecipient, type RecipientRef } from '@/ui/pickers/recipientRefs';

/** The typed fields of the form, as a stored tool fills them. */
export const passportTexts = (tool?: Tool) => ({
  title: tool?.title ?? '',
  article: tool?.article ?? '',
  inventory_number: tool?.inventory_number ?? '',
  price: String(tool?.price ?? ''),
  life: String(tool?.useful_life_months ?? ''),
  commissioned: dayRu(tool?.commissioned_at),
  description: tool?.description ?? '',
  condition: tool?.condition_comment ?? '',
});

/**
 * The mark for "no number" has no counterpart in passportTexts, so the form has to add it itself.
 */
export type Passport = ReturnType<typeof passportTexts> & { noNumber: boolean };

/** Where a new tool goes at once. */
export interface Placement {
  /**
   * Goes through placeId before it is sent; an empty string means that nothing is chosen yet.
   */
  warehouse: string;
  object: string;
  issued: boolean;
  /**
   * Counts only while issued is true.
   */
  recipient: RecipientRef | null;
  sms: boolean;
}

export const NO_PLACEMENT: Placement = { warehouse: '', object: '', issued: false, recipient: null, sms: false };

/**
 * Gives the first fault, or undefined when there is none. Spaces alone count as empty, and
 * noNumber lifts the demand for a number.
 */
function passportFault({ title, inventory_number, noNumber }: Passport) {
  if (!title.trim()) return 'Укажите название';
  if (!noNumber && !inventory_number.trim()) return 'Укажите инвентарный номер или отметьте «номер не присвоен»';
}

function placementFault({ warehouse, issued, recipient }: Placement) {
  if (!warehouse) return 'Выберите склад, куда завести инструмент';
  if (issued && !parseRecipient(recipient)) return 'Выберите, кому выдаётся';
}

/**
 * The fault comes in ready made, so that creating and editing share this code with different
 * checks.
 */
function passportBody(passport: Passport, fault: string | undefined): Reading<ToolBody> {
  if (fault) return { error: fault };
  const { value: figures, error } = readAll({
    price: readNumber(passport.price, 'Цена'),
    useful_life_months: readNumber(passport.life, 'Срок службы'),
    commissioned_at: readDate(passport.commissioned, 'Дата ввода в эксплуатацию'),
  });
  if (!figures) return { error };
  return {
    value: {
      title: passport.title.trim(),
      inventory_number: passport.noNumber ? null : passport.inventory_number.trim(),
      condition_comment: passport.condition.trim() || null,
      article: passport.article.trim() || null,
      description: passport.description.trim() || null,
      ...figures,
    },
  };
}

/** What creates the tool. */
export function newToolBody(passport: Passport, placement: Placement): Reading<NewToolBody> {
  // The order decides which message shows: with both the title and the warehouse empty, the title
  // is asked for first.
  const { value: body, error } = passportBody(passport, passportFault(passport) ?? placementFault(placement));
  if (!body) return { error };
  // A recipient picked before the issue was switched off is dropped here.
  const recipient = placement.issued ? parseRecipient(placement.recipient) : null;
  // Spreading a null recipient adds nothing, so no issue_ field appears unless the tool is issued
  // at once. SMS needs both the wish and a recipient type that can get one.
  return {
    value: {
      ...body,
      warehouse_id: placeId(placement.warehouse),
      assign_object_id: placement.object || undefined,
      ...(recipient && {
        issue_recipient_type: recipient.type,
        issue_recipient_id: recipient.id,
        issue_send_sms: canSendSms(recipient.type) && placement.sms,
      }),
    },
  };
}

/** What changes the tool. */
export const editedToolBody = (passport: Passport) => passportBody(passport, passportFault(passport));
