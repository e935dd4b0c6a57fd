import type { Id } from '@/api/common/types';
import {
  type CounterpartyService,
  cancelCounterpartyService,
  markCounterpartyServicePaid,
  retryCounterpartyServiceTryton,
} from '@/api/money/counterpartyServices';
import { asShown } from '@/core/screen/asShown';
import { useAction } from '@/core/screen/useAction';
import type { Loaded } from '@/core/screen/useLoad';
import { money } from '@/core/text/format';
import { joinParts } from '@/core/text/text';
import { invoiceText, serviceTexts } from './boughtServiceRules';

const RETRY_FAILED = 'Не удалось повторить счёт Tryton';

/** The steps that a bought service takes from its row. */
export function useServiceActions(services: Loaded<CounterpartyService[]>, then: () => unknown) {
  const { run } = useAction();
  const checked = <T>(id: Id, seen: (service: CounterpartyService) => unknown, step: () => Promise<T>) =>
    asShown(services, (rows) => rows.filter((one) => one.id === id).map(seen), step);

  const markPaid = ({ id, number, remaining }: CounterpartyService) =>
    run({
      record: id,
      ask: {
        title: 'Отметить услугу оплаченной?',
        message: `${joinParts([number, money(remaining)])}. Деньги спишутся отдельно, бюджет объекта уже учтён.`,
        confirmText: 'Оплачено',
      },
      send: (org) => checked(id, serviceTexts, () => markCounterpartyServicePaid(org, id)),
      done: 'Услуга отмечена оплаченной',
      fail: 'Не удалось отметить оплату',
      then,
    });

  const retryTryton = ({ id }: CounterpartyService) =>
    run({
      record: id,
      send: (org) => checked(id, invoiceText, () => retryCounterpartyServiceTryton(org, id)),
      // The call goes through also when the accounting system refuses again.
      done: (reply) =>
        reply?.tryton_invoice_state === 'failed'
          ? { text: reply.tryton_invoice_error || RETRY_FAILED, kind: 'error' }
          : 'Счёт услуги отправлен в Tryton',
      fail: RETRY_FAILED,
      then,
    });

  const cancel = ({ id, number, amount }: CounterpartyService) =>
    run({
      record: id,
      ask: {
        title: 'Отменить услугу?',
        message: `${joinParts([number, money(amount)])}. Расход по объекту будет сторнирован.`,
        confirmText: 'Отменить услугу',
        destructive: true,
      },
      send: (org) => checked(id, serviceTexts, () => cancelCounterpartyService(org, id, 'Отмена услуги из журнала')),
      done: 'Услуга отменена',
      fail: 'Не удалось отменить услугу',
      then,
    });

  return { markPaid, retryTryton, cancel };
}
