import {
  type CounterpartyService,
  cancelCounterpartyService,
  markCounterpartyServicePaid,
  retryCounterpartyServiceTryton,
} from '@/api/money/counterpartyServices';
import { useAction } from '@/core/screen/useAction';
import { money } from '@/core/text/format';
import { joinParts } from '@/core/text/text';

const RETRY_FAILED = 'Не удалось повторить счёт Tryton';

/** The steps that a bought service takes from its row, one at a time. */
export function useServiceActions(then: () => unknown) {
  const { run, busy } = useAction();

  const markPaid = ({ id, number, remaining }: CounterpartyService) =>
    run({
      ask: {
        title: 'Отметить услугу оплаченной?',
        message: `${joinParts([number, money(remaining)])}. Деньги спишутся отдельно, бюджет объекта уже учтён.`,
        confirmText: 'Оплачено',
      },
      send: (org) => markCounterpartyServicePaid(org, id),
      done: 'Услуга отмечена оплаченной',
      fail: 'Не удалось отметить оплату',
      then,
    });

  const retryTryton = ({ id }: CounterpartyService) =>
    run({
      send: (org) => retryCounterpartyServiceTryton(org, id),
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
      ask: {
        title: 'Отменить услугу?',
        message: `${joinParts([number, money(amount)])}. Расход по объекту будет сторнирован.`,
        confirmText: 'Отменить услугу',
        destructive: true,
      },
      send: (org) => cancelCounterpartyService(org, id, 'Отмена услуги из журнала'),
      done: 'Услуга отменена',
      fail: 'Не удалось отменить услугу',
      then,
    });

  return { markPaid, retryTryton, cancel, locked: busy !== undefined };
}
