import type { Id } from '@/api/common/types';
import { createFuelRefill, type FuelRefillBody, postFuelRefillToFinance } from '@/api/equipment/equipmentFuel';
import { type Counterparty, createCounterparty, getCounterparties } from '@/api/people/counterparties';
import type { Notice } from '@/core/screen/useAction';
import { detailFromError } from '@/core/server/errors';
import { normalizeInn } from '@/features/materials/import/matching';
import { matchCounterparty } from './fuelMatching';
import type { RefillTexts } from './refillForm';
import { isWriteOff, postingOf } from './refillRules';

type Seller = Pick<RefillTexts, 'seller' | 'inn'>;

/** The list may have been unread when the receipt came, and a seller is created only once it is known to be missing. */
async function findOrCreateSeller(organization_id: Id, { seller, inn }: Seller, known?: readonly Counterparty[]) {
  const found = matchCounterparty(known ?? (await getCounterparties(organization_id)), seller, inn);
  if (found) return found;
  const body = { organization_id, title: seller.trim(), INN: Number(normalizeInn(inn)) || null };
  return (await createCounterparty(body, { queue: false }))?.id;
}

/**
 * Writes a refill down and sends a purchase with an object to approval; gives the toasts of how far it came.
 * `onSeller` gets the counterparty of the receipt's seller at once, since the refill itself may still fail.
 */
export async function saveRefill(
  org: Id,
  body: FuelRefillBody,
  receipt: Seller,
  counterparties: readonly Counterparty[] | undefined,
  onSeller: (id: Id) => void,
): Promise<Notice[]> {
  if (isWriteOff(body)) {
    await createFuelRefill(org, body);
    return ['Заправка списана со склада и записана'];
  }
  const lacksSeller = !body.counterparty_id && receipt.seller.trim();
  // The refill matters more than its seller, so a failure here stops nothing.
  const seller = lacksSeller
    ? await findOrCreateSeller(org, receipt, counterparties).catch(() => undefined)
    : undefined;
  if (seller) onSeller(seller);
  const refill = await createFuelRefill(org, { ...body, counterparty_id: seller ?? body.counterparty_id });
  if (!body.work_object_id)
    return [{ text: 'Заправка записана — укажите объект, чтобы отправить на согласование', kind: 'info' }];
  try {
    await postFuelRefillToFinance(org, refill.id, postingOf(body.payment_source));
    return ['Заправка отправлена на согласование'];
  } catch (failure) {
    return [
      { text: detailFromError(failure, 'Заправка сохранена, но отправить на согласование не удалось'), kind: 'error' },
      { text: 'Заправка записана', kind: 'info' },
    ];
  }
}
