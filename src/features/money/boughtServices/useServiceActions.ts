/*
 * Gives a row of the journal its steps: marking as paid, retrying the invoice and canceling. Each
 * runs through `useAction` under the id of its service and sends its request by way of `checked`,
 * which holds the row against a fresh reading. The two steps that touch money ask for confirmation
 * first. All of them hand on `then`, with which the caller refreshes what it shows.
 */
import type { Id } from '@/api/common/types';
import {
  type CounterpartyService,
  cancelCounterpartyService,
  getCounterpartyService,
  markCounterpartyServicePaid,
  retryCounterpartyServiceTryton,
} from '@/api/money/counterpartyServices';
import { rowAsShown } from '@/core/screen/asShown';
import { useAction } from '@/core/screen/useAction';
import type { Loaded } from '@/core/screen/useLoad';
import { money } from '@/core/text/format';
import { joinParts } from '@/core/text/text';
import { invoiceText, serviceTexts } from './boughtServiceRules';

const RETRY_FAILED = 'Не удалось повторить счёт Tryton';

/** The steps that a bought service takes from its row. */
export function useServiceActions(services: Loaded<CounterpartyService[]>, then: () => unknown) {
  const { run } = useAction();
  // `seen` picks what the user's decision rested on. Paying and canceling use the row's texts, so
  // an amount changed meanwhile stops them.
  const checked = <T>(
    org: Id,
    row: CounterpartyService,
    seen: (service: CounterpartyService) => unknown,
    step: (org: Id, id: Id) => Promise<T>,
  ) => rowAsShown(org, { row, seen, list: services, read: getCounterpartyService }, step);

  const markPaid = (service: CounterpartyService) =>
    run({
      record: service.id,
      ask: {
        title: 'Отметить услугу оплаченной?',
        message: `${joinParts([service.number, money(service.remaining)])}. Деньги спишутся отдельно, бюджет объекта уже учтён.`,
        confirmText: 'Оплачено',
      },
      send: (org) => checked(org, service, serviceTexts, markCounterpartyServicePaid),
      done: 'Услуга отмечена оплаченной',
      fail: 'Не удалось отметить оплату',
      then,
    });

  const retryTryton = (service: CounterpartyService) =>
    run({
      record: service.id,
      // Only the text of the invoice matters for a retry, so a change in the description of the
      // service is no reason to stop it.
      send: (org) => checked(org, service, invoiceText, retryCounterpartyServiceTryton),
      // The call goes through also when the accounting system refuses again.
      done: (reply) =>
        reply?.tryton_invoice_state === 'failed'
          ? { text: reply.tryton_invoice_error || RETRY_FAILED, kind: 'error' }
          : 'Счёт услуги отправлен в Tryton',
      fail: RETRY_FAILED,
      then,
    });

  const cancel = (service: CounterpartyService) =>
    run({
      record: service.id,
      ask: {
        title: 'Отменить услугу?',
        message: `${joinParts([service.number, money(service.amount)])}. Расход по объекту будет сторнирован.`,
        confirmText: 'Отменить услугу',
        destructive: true,
      },
      // Wrapped because canceling takes a reason as its third argument, which the common shape of
      // a step has no place for.
      send: (org) =>
        checked(org, service, serviceTexts, (_, id) => cancelCounterpartyService(org, id, 'Отмена услуги из журнала')),
      done: 'Услуга отменена',
      fail: 'Не удалось отменить услугу',
      then,
    });

  return { markPaid, retryTryton, cancel };
}
