/*
 * Adds up a counterparty's services and offsets into one set of totals, after dropping the
 * canceled ones from both lists.
 */
import type { Roubles } from '@/api/common/types';
import type { CounterpartyOffset, CounterpartyService } from '@/api/money/counterpartyServices';
import { sumRoubles } from '@/core/text/numbers';

/** What the services bought from a counterparty leave owing. Canceled services and offsets count nowhere. */
export interface ObligationTotals {
  total: Roubles;
  offset: Roubles;
  paid: Roubles;
  remaining: Roubles;
  /**
   * Services with something left to settle, judged by the sum and not by the status.
   */
  openCount: number;
  /**
   * Taken from the offset records themselves, unlike `offset`, which adds up what the services say
   * of themselves.
   */
  offsetsAmount: Roubles;
  offsetsCount: number;
}

/**
 * A record without a status counts as standing.
 */
const stands = ({ status }: { status?: string }) => status !== 'canceled';

export function summarizeObligations(
  allServices: CounterpartyService[] = [],
  allOffsets: CounterpartyOffset[] = [],
): ObligationTotals {
  const services = allServices.filter(stands);
  const offsets = allOffsets.filter(stands);
  // The rest is added up from the services' own `remaining` and not worked out from the other
  // sums, so a service without it adds nothing.
  return {
    total: sumRoubles(services, (service) => service.amount),
    offset: sumRoubles(services, (service) => service.offset_amount),
    paid: sumRoubles(services, (service) => service.paid_amount),
    remaining: sumRoubles(services, (service) => service.remaining),
    openCount: services.filter((service) => (service.remaining ?? 0) > 0).length,
    offsetsAmount: sumRoubles(offsets, (offset) => offset.amount),
    offsetsCount: offsets.length,
  };
}
