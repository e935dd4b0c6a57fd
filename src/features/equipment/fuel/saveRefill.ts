import type { Id } from '@/api/common/types';
import { createFuelRefill, type FuelRefillBody, postFuelRefillToFinance } from '@/api/equipment/equipmentFuel';
import { type Counterparty, createCounterparty } from '@/api/people/counterparties';
import type { Notice } from '@/core/screen/useAction';
import { detailFromError } from '@/core/server/errors';
import { normalizeInn } from '@/features/materials/import/matching';
import type { RefillTexts } from './refillForm';
import { isWriteOff, postingOf } from './refillRules';

type Seller = Pick<RefillTexts, 'seller' | 'inn'>;

/** The refill matters more than its seller, so a failure gives nothing and stops nothing. */
const createSeller = (organization_id: Id, { seller, inn }: Seller) =>
  createCounterparty(
    { organization_id, title: seller.trim(), INN: Number(normalizeInn(inn)) || null },
    { queue: false },
  ).catch(() => undefined);

/**
 * Writes a refill down and sends a purchase with an object to approval; gives the toasts of how far it came.
 * `onSeller` gets a counterparty made of the receipt's seller at once, since the refill itself may still fail.
 */
export async function saveRefill(
  org: Id,
  body: FuelRefillBody,
  receipt: Seller,
  onSeller: (seller: Counterparty) => void,
): Promise<Notice[]> {
  if (isWriteOff(body)) {
    await createFuelRefill(org, body);
    return ['Заправка списана со склада и записана'];
  }
  const seller = !body.counterparty_id && receipt.seller.trim() ? await createSeller(org, receipt) : undefined;
  if (seller) onSeller(seller);
  const refill = await createFuelRefill(org, { ...body, counterparty_id: seller?.id ?? body.counterparty_id });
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
