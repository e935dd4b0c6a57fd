/*
 * Works on an offset, where a sale is paid with services bought from the same counterparty. The
 * amounts stay as typed text keyed by service id: `offsetSum` gives their running sum,
 * `objectNote` words a hint about work objects, and `readOffsetItems` checks them and builds the
 * items to send. That last step returns either an error or a value, and stops at the first fault.
 */
import type { Id, Roubles } from '@/api/common/types';
import type { CounterpartyService } from '@/api/money/counterpartyServices';
import { roundKopecks, sumRoubles } from '@/core/text/numbers';
import { parseNumber } from '@/core/text/parse';
import { type Reading, readNumber } from '@/core/text/read';

/** What is typed for each service, by its id. Only the services on show count: no other amount can be put right. */
export type OffsetAmounts = Readonly<Record<Id, string>>;

type Services = readonly CounterpartyService[];
type OffsetItem = { service_id: Id; amount: Roubles };

export const serviceNumber = ({ id, number }: CounterpartyService) => number || id;

export const offsetSum = (services: Services, amounts: OffsetAmounts) =>
  sumRoubles(services, ({ id }) => parseNumber(amounts[id] ?? ''));

/**
 * Services without an object are left out and repeats collapse, so two services of one object plus
 * one with none give a single id.
 */
export const serviceObjects = (services: Services) => [
  ...new Set(services.flatMap(({ work_object_id }) => work_object_id || [])),
];

/** How the object of the sale stands to those of the services. It never stops a save: the server decides. */
export function objectNote(services: Services, objectId: Id): { text: string; kind: 'muted' | 'danger' } | null {
  const warning = (text: string) => ({ text, kind: 'danger' as const });
  // Two distinct ids are enough to know that the objects are mixed, so the rest are not looked at.
  const [only, another] = serviceObjects(services);
  if (another) return warning('В зачёте услуги разных объектов — выберите услуги одного объекта или разделите зачёт.');
  if (!only) return objectId ? warning('У выбранных услуг нет объекта — уберите объект у продажи.') : null;
  if (objectId) return objectId === only ? null : warning('Объект продажи не совпадает с объектом услуги.');
  const title = services.find(({ work_object_id }) => work_object_id === only)?.work_object_title;
  return { text: `Объект подставится из услуги: ${title || 'выбранный объект услуги'}.`, kind: 'muted' };
}

/**
 * The order of checks decides which message is seen: unreadable text, then nothing chosen, then
 * the sum against the sale, then each service against its own remainder.
 */
export function readOffsetItems(services: Services, amounts: OffsetAmounts, total: Roubles): Reading<OffsetItem[]> {
  const chosen: { service: CounterpartyService; amount: Roubles }[] = [];
  for (const service of services) {
    const typed = readNumber(amounts[service.id] ?? '', `К зачёту по услуге ${serviceNumber(service)}`);
    if (typed.error) return { error: typed.error };
    // A zero or an empty reading leaves the service out of the offset without an error.
    if (typed.value) chosen.push({ service, amount: typed.value });
  }
  if (!chosen.length) return { error: 'Для взаимозачёта укажите сумму хотя бы по одной услуге' };
  const sum = offsetSum(services, amounts);
  if (sum > total) return { error: `Сумма зачёта ${sum.toFixed(2)} ₽ больше суммы продажи ${total.toFixed(2)} ₽` };
  for (const { service, amount } of chosen) {
    // A missing remainder counts as 0, so a positive amount for that service is refused.
    const remaining = roundKopecks(service.remaining ?? 0);
    if (amount <= remaining) continue;
    return {
      error: `По услуге ${serviceNumber(service)} остаток ${remaining.toFixed(2)} ₽, а зачитывается ${amount.toFixed(2)} ₽`,
    };
  }
  return { value: chosen.map(({ service, amount }) => ({ service_id: service.id, amount })) };
}
