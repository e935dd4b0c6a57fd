import type { Id } from '@/api/common/types';
import { createFuelRefill, type FuelRefillBody, postFuelRefillToFinance } from '@/api/equipment/equipmentFuel';
import { createCounterparty, getCounterparties, readInn } from '@/api/people/counterparties';
import type { Notice } from '@/core/screen/useAction';
import { detailFromError } from '@/core/server/errors';
import { normalizeInn } from '@/features/materials/import/matching';
import { matchCounterparty } from './fuelMatching';
import type { RefillTexts } from './refillForm';
import { isWriteOff, postingOf } from './refillRules';

type Seller = Pick<RefillTexts, 'seller' | 'inn'>;

/** A colleague may have created the seller since the receipt was read. */
async function findOrCreateSeller(organization_id: Id, { seller, inn }: Seller) {
  const found = matchCounterparty(await getCounterparties(organization_id), seller, inn);
  if (found) return found;
  const body = { organization_id, title: seller.trim(), INN: readInn(normalizeInn(inn)).value ?? null };
  return (await createCounterparty(body, { now: true }))?.id;
}

/**
 * Writes a refill down and sends a purchase with an object to approval; gives the toasts of how far it came.
 * `onSeller` gets the counterparty of the receipt's seller at once, since the refill itself may still fail.
 */
export async function saveRefill(
  org: Id,
  body: FuelRefillBody,
  receipt: Seller,
  onSeller: (id: Id) => void,
): Promise<Notice[]> {
  if (isWriteOff(body)) {
    await createFuelRefill(org, body);
    return ['Заправка списана со склада и записана'];
  }
  const lacksSeller = !body.counterparty_id && receipt.seller.trim();
  // The refill matters more than its seller, so a failure here stops nothing.
  const seller = lacksSeller ? await findOrCreateSeller(org, receipt).catch(() => undefined) : undefined;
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
