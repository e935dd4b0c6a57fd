/*
 * Holds the state of an expense sheet and picks the way it is saved. A photo or a scanned code is
 * read, matched against the organization's catalogues and merged into the draft, which the fields
 * then edit. Saving takes one of two paths, chosen from the draft on each render: a plain expense,
 * or a posting of the receipt's goods. Both make sure that the receipt is saved first and remember
 * its id in the draft, so another attempt doesn't save it twice. Both close the sheet only after
 * success.
 */
import { useState } from 'react';
import type { Id } from '@/api/common/types';
import { createManualReceipt, type FiscalReceipt } from '@/api/materials/fiscalReceipts';
import { confirmMaterialImport } from '@/api/materials/materialImport';
import { getMaterials } from '@/api/materials/materials';
import type { FiscalReceiptQr } from '@/api/materials/receiptQr';
import { confirmReceipt, postReceiptFinance, submitReceipt } from '@/api/materials/receipts';
import { createExpense } from '@/api/money/finance';
import { getFinanceSettings } from '@/api/money/financeSettings';
import { type Counterparty, getCounterparties } from '@/api/people/counterparties';
import type { ExpenseReceiptRecognition } from '@/api/recognition/expenseReceipts';
import { getTools } from '@/api/tools/tools';
import type { WorkObject } from '@/api/work/workObjects';
import { useConfirm } from '@/core/feedback/confirm';
import { useToast } from '@/core/feedback/toasts';
import { useAction } from '@/core/screen/useAction';
import { type Choices, useList } from '@/core/screen/useList';
import { useLoad } from '@/core/screen/useLoad';
import { detailFromError } from '@/core/server/errors';
import { useSessionStore } from '@/core/session/sessionStore';
import { matchCounterparty } from '@/features/materials/import/matching';
import { buildReceiptItems } from '@/features/materials/import/receiptItems';
import { photoReceiptBody, scannedReceipt } from '@/features/money/receipt/receiptRules';
import { useReceiptReader } from '@/features/money/receipt/useReceiptReader';
import { serializeRecipient } from '@/ui/pickers/recipientRefs';
import type { ChangeSheetProps } from '@/ui/sheets/useSheetAction';
import { type ExpenseDraft, newExpense, postsGoods, type ReadReceipt, withReceipt } from './expenseDraft';
import { readExpense, selfExpense, sentNotice } from './expenseRules';
import { doReceiptImport, readPosting } from './postReceipt';
import { useReceiptPlace } from './useReceiptPlace';

/**
 * Finds a receipt's seller and goods among the organization's records. The catalogues are read for each receipt, since
 * the one before may have added to them; where one can't be read, its lines count as new.
 */
async function prepareReceipt(org: Id, data: ExpenseReceiptRecognition, known?: Counterparty[]): Promise<ReadReceipt> {
  // The reads run side by side, and each has its own catch, so one failure doesn't discard the
  // other lists. Counterparties already at hand are used without a request.
  const [materials, tools, counterparties] = await Promise.all([
    getMaterials(org).catch(() => []),
    getTools(org).catch(() => []),
    known ?? getCounterparties(org).catch(() => []),
  ]);
  // Without a match the seller stays undefined, while the goods are prepared all the same.
  const match = matchCounterparty(data, counterparties);
  const seller = match ? { ref: serializeRecipient('counterparty', match.id), by: match.by } : undefined;
  return { data, seller, lines: buildReceiptItems(data, materials, tools) };
}

export interface ExpenseOptions extends ChangeSheetProps {
  /** A receipt of the history, whose expense is recorded without its goods. */
  receipt?: FiscalReceipt;
  /**
   * Passed in by the caller, and used here for choosing where the goods arrive.
   */
  objects: Choices<WorkObject>;
}

export type Expense = ReturnType<typeof useExpense>;

/** The life of one expense, from the opening of its sheet until it is sent. */
export function useExpense({ receipt: linked, objects, onClose, onSaved }: ExpenseOptions) {
  // An empty string stands in while the session has no organization.
  const org = useSessionStore((session) => session.organizationId) ?? '';
  const userId = useSessionStore((session) => session.userId);
  const isConvener = useSessionStore((session) => session.isConvener);
  const toast = useToast();
  const ask = useConfirm();
  const action = useAction();
  // The linked receipt is read on the first render only; a later change of the prop doesn't alter
  // the draft.
  const [draft, setDraft] = useState(() => newExpense(linked));
  const [error, setError] = useState<string>();
  const settings = useLoad([], getFinanceSettings, '');
  const counterparties = useList([], getCounterparties, 'Не удалось загрузить контрагентов');
  // The warehouses are loaded once the draft holds a receipt with goods; a linked receipt of the
  // history comes without them.
  const stock = useReceiptPlace(objects, draft.receipt !== undefined);
  // Worked out anew on each render, so it follows the draft, the session and the loaded policy.
  const self = selfExpense(draft, { userId, isConvener }, settings.data?.self_expense_policy);

  // Merges into the latest draft rather than the rendered one, so changes made in a row, or after
  // an await, don't overwrite each other.
  const put = (some: Partial<ExpenseDraft>) => setDraft((before) => ({ ...before, ...some }));
  // Does nothing to a draft without a receipt, so a late edit can't create a partial one.
  const putReceipt = (some: Partial<ReadReceipt>) =>
    setDraft((before) => ({ ...before, receipt: before.receipt && { ...before.receipt, ...some } }));

  async function take(data: ExpenseReceiptRecognition, signal: AbortSignal, scan?: { id: Id; qr: FiscalReceiptQr }) {
    // An old list of counterparties is passed as undefined, which makes the preparation read a new
    // one. The same happens while the list hasn't loaded.
    const receipt = await prepareReceipt(org, data, counterparties.isOld ? undefined : counterparties.data);
    // Reading the catalogues takes time, and the reading may have been aborted meanwhile. Without
    // this check its receipt would still land in the draft.
    if (signal.aborted) return;
    // A scanned receipt brings its id. A photo has none, and the null makes the receipt be saved
    // when the expense is sent.
    setDraft((before) => withReceipt(before, { ...receipt, qr: scan?.qr }, scan?.id ?? null));
    setError(undefined);
    toast(scan ? 'Чек распознан' : 'Чек распознан — проверьте позиции', 'success');
  }
  const reader = useReceiptReader({
    onPhoto: take,
    onQr: (receipt, qr, signal) => take(scannedReceipt(receipt), signal, { id: receipt.id, qr }),
  });

  async function ensureReceiptSaved() {
    // Nothing to save: either the receipt has an id already, or the draft has no receipt and the
    // answer is null.
    if (draft.receiptId || !draft.receipt) return draft.receiptId;
    // A failure becomes a toast and a null id, so the expense or the goods still go out. The next
    // attempt then tries to save again.
    const receiptId = await createManualReceipt(photoReceiptBody(draft.receipt.data)).then(
      ({ id }) => id,
      (failure: unknown) => {
        toast(detailFromError(failure, 'Чек не сохранился в истории'), 'error');
        return null;
      },
    );
    // Kept even if the sending that follows fails, so a retry reuses this id instead of creating a
    // second receipt.
    put({ receiptId });
    return receiptId;
  }

  // Closes the sheet first, then hands back what `onSaved` returns.
  function finish() {
    onClose();
    return onSaved();
  }

  function sendExpense() {
    const { value: body, error } = readExpense(draft, self);
    if (!body) {
      // The ban on paying oneself may be lifted by now.
      if (self) void settings.reload();
      return setError(error);
    }
    // The receipt is saved inside `send`, after the draft has passed its checks, so a faulty draft
    // leaves no receipt behind.
    return action.run({
      send: async (org) => createExpense(org, { ...body, receipt_id: await ensureReceiptSaved() }),
      done: sentNotice,
      fail: 'Не удалось отправить расход',
      showError: setError,
      then: finish,
    });
  }

  function postGoods() {
    // Checked before any call is made; the first fault goes to the red line and the sheet stays
    // open.
    const { value: posting, error } = readPosting(draft, stock.place, stock.toolWarehouseId);
    if (!posting) return setError(error);
    return action.run({
      send: (org) =>
        doReceiptImport(posting, {
          ensureReceiptSaved,
          importGoods: (payload) => confirmMaterialImport(org, payload),
          postFinance: (id) => postReceiptFinance(org, id),
          submit: (id) => submitReceipt(org, id),
          confirm: (id) => confirmReceipt(org, id),
          ask,
          toast,
          showError: setError,
        }),
      fail: 'Не удалось провести приход',
      showError: setError,
      // False means that nothing was posted. The sheet then stays open with its draft, so the user
      // can correct the lines and try again.
      then: (posted) => posted && finish(),
    });
  }

  return {
    org,
    draft,
    put,
    putReceipt,
    self,
    reader,
    stock,
    counterparties,
    error,
    busy: action.busy !== undefined,
    saveExpense: postsGoods(draft) ? postGoods : sendExpense,
  };
}
