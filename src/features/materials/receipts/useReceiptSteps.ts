/*
 * Turns the server calls that move a material receipt from one state to another into actions that
 * a card can bind to its buttons. The steps share one `useAction` and one error text, so a card
 * has a single busy flag and a single message to show. An action goes through `run`, which adds
 * the common error handling and the rereading by `changed`. `REASON_STEPS` holds the texts of the
 * two steps that need a written reason, and `withReason` looks them up by key.
 */
import { useState } from 'react';
import type { Id } from '@/api/common/types';
import {
  cancelReceipt,
  confirmReceipt,
  type MaterialReceipt,
  postReceiptFinance,
  recallReceipt,
  submitReceipt,
} from '@/api/materials/receipts';
import { useToast } from '@/core/feedback/toasts';
import { asShown } from '@/core/screen/asShown';
import { type Change, useAction } from '@/core/screen/useAction';
import type { Loaded } from '@/core/screen/useLoad';
import { receiptSeen } from './receiptTexts';

/** The steps that ask for a written reason. */
export const REASON_STEPS = {
  recall: {
    done: 'Документ отозван на доработку',
    fail: 'Не удалось отозвать документ',
    sheet: {
      title: 'Отозвать на доработку',
      message: 'Документ вернётся в черновик, правки станут доступны. Причина сохранится в истории.',
      submit: 'Отозвать',
    },
  },
  cancel: {
    done: 'Документ отменён, движения и деньги сторнированы',
    fail: 'Не удалось отменить документ',
    sheet: {
      title: 'Отменить документ (сторно)',
      message:
        'Движения, деньги и инструменты будут сторнированы, документ станет недоступен для правок. Причина сохранится в истории.',
      submit: 'Отменить',
    },
  },
};

/**
 * Follows the keys of the table, so a new entry there widens this type too. `withReason` sends
 * whatever isn't `cancel` as a recall, so such an entry also needs its own branch there.
 */
export type ReasonStep = keyof typeof REASON_STEPS;

/**
 * The steps of a receipt's life, one at a time, over the card's reading of it. Each stays busy until `changed` has read
 * the document again.
 */
export function useReceiptSteps(id: Id, load: Loaded<MaterialReceipt>, changed: () => Promise<void>) {
  const action = useAction();
  const toast = useToast();
  const [error, setError] = useState<string>();

  // Called without a text it clears the message and raises no toast; with one it does both.
  const showError = (text?: string) => {
    setError(text);
    if (text) toast(text, 'error');
  };
  // The step's own fields are spread last, so they win over the defaults: `expenseOnly` puts its
  // own `then` in place of `changed`, and `withReason` replaces both `then` and `showError`.
  const run = <T>(change: Change<T>) => action.run({ showError, then: changed, ...change });
  /** What gives up a draft would take a confirmed document back with its goods and money. */
  const cancel = (org: Id, reason: string) =>
    asShown(
      load,
      ({ status }) => status,
      () => cancelReceipt(org, id, reason),
    );

  return {
    busy: action.busy !== undefined,
    error,
    clearError: () => setError(undefined),
    submit: () =>
      run({
        send: (org) => asShown(load, receiptSeen, () => submitReceipt(org, id)),
        done: 'Документ отправлен на согласование',
        fail: 'Не удалось отправить на согласование',
      }),
    confirm: () =>
      run({
        // The receipt may be confirmed while its posting failed, and the reply then carries
        // `finance_error`. The message is therefore chosen from the reply: the confirmation
        // stands, but the text is shown as an error.
        send: (org) => asShown(load, receiptSeen, () => confirmReceipt(org, id)),
        done: ({ finance_error }) =>
          finance_error
            ? { text: `Подтверждено, но проводка не удалась: ${finance_error}`, kind: 'error' }
            : 'Документ подтверждён',
        fail: 'Не удалось подтвердить документ',
      }),
    postFinance: () =>
      run({
        send: (org) => asShown(load, receiptSeen, () => postReceiptFinance(org, id)),
        done: ({ finance_error }) => (finance_error ? { text: finance_error, kind: 'error' } : 'Расход проведён'),
        fail: 'Не удалось провести расход',
      }),
    /** Gives up a draft made from a till receipt, so that the purchase is entered as an expense alone. */
    expenseOnly: (then: () => void) =>
      run({
        ask: {
          title: 'Оформить только расходом?',
          message:
            'Черновик ПН будет отменён, материалы не приходуются. Откроется расход в «Деньгах» с привязанным чеком.',
          confirmText: 'Отменить ПН и открыть расход',
          destructive: true,
        },
        // Uses the same `cancel` as the step with a reason, with a fixed text for the reason.
        send: (org) => cancel(org, 'Оформление только расходом (без прихода)'),
        fail: 'Не удалось отменить черновик',
        then,
      }),
    withReason: (step: ReasonStep, reason: string, close: () => void) => {
      const { done, fail } = REASON_STEPS[step];
      // Closes the reason sheet first, then returns the promise of the rereading, so the action
      // can wait for it.
      const then = () => {
        close();
        return changed();
      };
      const send = (org: Id) => (step === 'cancel' ? cancel(org, reason) : recallReceipt(org, id, reason));
      // With the bare `setError` a failure is kept in `error` and this hook raises no toast for
      // it.
      return run({ send, done, fail, showError: setError, then });
    },
  };
}

export type ReceiptSteps = ReturnType<typeof useReceiptSteps>;
