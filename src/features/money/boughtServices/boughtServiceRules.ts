/*
 * Turns a bought service into the texts, colours and rights that its row needs, and the text of
 * its form into a request body. Nothing here sends a request or keeps state. `serviceForm` and
 * `readService` are the two ends of one form: the first fills it with strings, the second checks
 * them and converts them back. Services count in roubles while the finance summary counts in
 * kopecks, and `availability` is where the two meet.
 */
import type { Id, Roubles } from '@/api/common/types';
import {
  type CounterpartyService,
  type CounterpartyServiceBody,
  SERVICE_STATUS_LABELS,
} from '@/api/money/counterpartyServices';
import type { FinanceSummary } from '@/api/money/financeRecords';
import { dateRu, money, nowIsoLocal } from '@/core/text/format';
import { isGiven, sumOf } from '@/core/text/numbers';
import { parseNumber } from '@/core/text/parse';
import type { Reading } from '@/core/text/read';
import { joinParts, labelOf } from '@/core/text/text';
import { summarizeTargetLimit } from '@/features/money/rules/operationTotals';
import { DEFAULT_VAT_RATE, formToVat } from '@/features/stock/rules/vat';

export const SERVICE_STATUS_COLORS = {
  open: '#B26A00',
  partially_offset: '#7A4E00',
  closed: '#2E7D32',
  paid: '#2E7D32',
  canceled: '#9E9E9E',
};

export function totalsText(services: CounterpartyService[]): string {
  // Each total differs only in the amount it takes from a service, so adding and formatting are
  // shared here.
  const sum = (amountOf: (service: CounterpartyService) => Roubles | undefined) => money(sumOf(services, amountOf));
  // Only services still open to offsetting add their rest. With 100 left on an open service and 50
  // on a canceled one, the open total is 100.
  const open = sum(({ status, remaining }) => (status === 'open' || status === 'partially_offset' ? remaining : 0));
  const offset = sum(({ offset_amount }) => offset_amount);
  const paid = sum(({ paid_amount }) => paid_amount);
  return `Открыто к зачёту: ${open} · зачтено: ${offset} · оплачено: ${paid}`;
}

/** What may be done to a service. It is changed or canceled only while nothing of it is offset or paid. */
export function serviceRights(service: CounterpartyService) {
  const { status, remaining, offset_amount, paid_amount, tryton_invoice_state } = service;
  // Missing sums count as zero, so a service without `remaining` can't be paid, and one without
  // offsets or payments may be changed. An offset of 0.01 is enough to forbid a change. The retry
  // looks at the invoice alone, so a canceled service whose invoice failed still offers it.
  return {
    retry: tryton_invoice_state === 'failed',
    pay: status !== 'canceled' && status !== 'paid' && (remaining ?? 0) > 0,
    change: status !== 'canceled' && !offset_amount && !paid_amount,
  };
}

/** What the journal says of a service, but for its invoice, which changes by itself. */
export function serviceTexts(service: CounterpartyService) {
  // `useServiceActions` also passes these texts on as what the user has seen of the service. A
  // field added here therefore takes part in that check before a payment or a canceling.
  const { status, vat_rate, offset_amount, paid_amount, remaining } = service;
  const vat = isGiven(vat_rate) ? `НДС ${vat_rate}%` : 'без НДС';
  return {
    title: joinParts([service.number, money(service.amount)]),
    status: labelOf(SERVICE_STATUS_LABELS, status, ''),
    about: joinParts([service.counterparty_name, service.work_object_title, dateRu(service.service_date)]),
    description: service.description,
    sums: `Зачтено ${money(offset_amount)} · оплачено ${money(paid_amount)} · остаток ${money(remaining)} · ${vat}`,
  };
}

/** What the outside accounting system made of the invoice; nothing while it is under way. */
export function invoiceText(service: CounterpartyService): string | undefined {
  const { tryton_invoice_state: state, tryton_invoice_number, tryton_invoice_id, tryton_invoice_error } = service;
  // A failure is told even without a reason from the accounting system, with a general word in its
  // place.
  if (state === 'failed') return `Tryton: ${tryton_invoice_error || 'ошибка'}`;
  if (state !== 'posted' && state !== 'paid') return undefined;
  // The number is preferred; the id stands in when the number is missing or empty.
  return `Tryton: счёт ${tryton_invoice_number || (tryton_invoice_id ?? '')}`;
}

/** How a typed amount stands to an object's budget, which unlike its limit includes its own incomes. */
export function availability(summary: FinanceSummary | null | undefined, objectId: Id, amount: string) {
  const limit = summarizeTargetLimit(summary, 'object', objectId);
  // Without a limit for the object there is nothing to compare with, so the form gets no line at
  // all.
  if (!limit) return undefined;
  // Incomes of other objects and of other levels are left out, and a missing total adds nothing.
  const income = (summary?.income_by_target ?? [])
    .filter(({ level, ref_id }) => level === 'object' && ref_id === objectId)
    .reduce((sum, { total }) => sum + Number(total ?? 0), 0);
  // Both terms are in kopecks. An income of 50000 and a limit with 50000 left give 100000 / 100 =
  // 1000 roubles.
  const available = (income + limit.available) / 100;
  // Spending exactly what is available is no excess: 1000 passes and 1000.01 warns. An amount that
  // can't be read counts as 0, so it warns only if the budget is already below zero.
  const exceeded = available < (parseNumber(amount) ?? 0);
  const text = `Доступно по объекту: ${money(available)}. Услуга уменьшит бюджет объекта.`;
  return { exceeded, text: exceeded ? `${text} Внимание: сумма превышает доступное.` : text };
}

/**
 * A new service starts with the current time and the default VAT rate. An existing one keeps its
 * gaps: no date stays empty and no rate becomes 'none', so opening an old service and saving it
 * doesn't fill in today's defaults.
 */
export const serviceForm = (service?: CounterpartyService, now = nowIsoLocal()) => ({
  counterparty: service?.counterparty_id ?? '',
  object: service?.work_object_id ?? '',
  number: service?.number ?? '',
  date: service ? (service.service_date ?? '') : now,
  /** Why the typed date or time doesn't read. */
  dateProblem: '',
  amount: String(service?.amount ?? ''),
  vat: String(service ? (service.vat_rate ?? 'none') : DEFAULT_VAT_RATE),
  description: service?.description ?? '',
});

/**
 * Reports the first problem found, in the order counterparty, amount, date, and gives a body only
 * when none is left.
 */
export function readService(form: ReturnType<typeof serviceForm>): Reading<CounterpartyServiceBody> {
  // An amount that can't be read becomes 0, and the check for a positive sum then refuses it.
  const amount = parseNumber(form.amount) ?? 0;
  if (!form.counterparty) return { error: 'Выберите контрагента' };
  if (amount <= 0) return { error: 'Укажите сумму больше нуля' };
  // An empty date is no problem in itself and is sent as an empty string.
  if (form.dateProblem) return { error: `Дата услуги: ${form.dateProblem}` };
  // Optional fields left blank, or holding only spaces in the case of the texts, are sent as null.
  return {
    value: {
      counterparty_id: form.counterparty,
      work_object_id: form.object || null,
      number: form.number.trim() || null,
      service_date: form.date,
      amount,
      vat_rate: formToVat(form.vat),
      description: form.description.trim() || null,
    },
  };
}
