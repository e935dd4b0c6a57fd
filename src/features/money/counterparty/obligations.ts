import type { Roubles } from '@/api/common/types';
import type { CounterpartyOffset, CounterpartyService } from '@/api/money/counterpartyServices';
import { roundKopecks } from '@/core/text/numbers';

/** What the services bought from a counterparty leave owing. Canceled services and offsets count nowhere. */
export interface ObligationTotals {
  total: Roubles;
  offset: Roubles;
  paid: Roubles;
  remaining: Roubles;
  openCount: number;
  offsetsAmount: Roubles;
  offsetsCount: number;
}

const stands = ({ status }: { status?: string }) => status !== 'canceled';

const sum = (amounts: (Roubles | undefined)[]) =>
  roundKopecks(amounts.reduce<number>((total, amount) => total + (amount ?? 0), 0));

export function summarizeObligations(
  allServices: CounterpartyService[] = [],
  allOffsets: CounterpartyOffset[] = [],
): ObligationTotals {
  const services = allServices.filter(stands);
  const offsets = allOffsets.filter(stands);
  return {
    total: sum(services.map((service) => service.amount)),
    offset: sum(services.map((service) => service.offset_amount)),
    paid: sum(services.map((service) => service.paid_amount)),
    remaining: sum(services.map((service) => service.remaining)),
    openCount: services.filter((service) => (service.remaining ?? 0) > 0).length,
    offsetsAmount: sum(offsets.map((offset) => offset.amount)),
    offsetsCount: offsets.length,
  };
}
