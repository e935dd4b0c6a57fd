/*
 * Turns an expense draft with a receipt into a posting of its goods, and carries that posting
 * through. The draft is first read into a value or an error, with no calls made. The import then
 * saves the receipt, sends the goods, and may repeat them by force if the server reports a
 * duplicate. After that come two optional steps, a retry of the money and the confirmation, whose
 * failures become toasts and don't undo the result. Server and user are reached through the calls
 * passed in, so the sequence can run without a screen.
 */
import type { Id } from '@/api/common/types';
import type { MaterialImportResult, ReceiptImportPayload } from '@/api/materials/materialImport';
import { type PlaceRef, parsePlace } from '@/api/stock/places';
import type { ConfirmOptions } from '@/core/feedback/confirm';
import type { ToastKind } from '@/core/feedback/toasts';
import { detailFromError, errorCode } from '@/core/server/errors';
import type { Reading } from '@/core/text/read';
import { joinParts } from '@/core/text/text';
import { createdCount } from '@/features/materials/import/importDraft';
import { buildReceiptImportPayload, type ReceiptImportInput } from '@/features/materials/import/importPayload';
import { receiptDocNumber } from '@/features/materials/import/receiptItems';
import { isSent, selectedReceiptTotal, validateReceiptLines } from '@/features/materials/import/receiptLines';
import { parseRecipient } from '@/ui/pickers/recipientRefs';
import type { ExpenseDraft } from './expenseDraft';

/**
 * The two omitted fields are known only while the import runs: the id comes from saving the
 * receipt, and `force` from the user's answer.
 */
type Posting = Omit<ReceiptImportInput, 'receiptId' | 'force'>;

/** What the receipt's goods are posted with, or the first thing that is wrong. The typed amount plays no part. */
export function readPosting(
  draft: ExpenseDraft,
  placeRef: PlaceRef | null,
  toolWarehouseId: Id | null,
): Reading<Posting> {
  const { receipt, objectId, category, financeMode } = draft;
  // Nothing when no place is chosen or the reference has no id, as in `warehouse:`. That is
  // reported after the faults of the lines.
  const place = parsePlace(placeRef);
  const nothingChosen = { error: 'Отметьте хотя бы одну позицию чека' };
  if (!objectId) return { error: 'Выберите объект — расход относится к объекту' };
  if (!receipt) return nothingChosen;
  const fault = validateReceiptLines(receipt.lines);
  if (fault) return { error: fault };
  // Lines can all pass the check above because none of them is to be sent, so an empty selection
  // needs its own test.
  if (!receipt.lines.some(isSent)) return nothingChosen;
  if (!place) return { error: 'Выберите склад или объект для прихода' };
  // The category is demanded for a single expense only; with `per_line` it may stay empty and goes
  // out as null.
  if (financeMode === 'single' && !category) return { error: 'Выберите статью расхода' };
  const payee = parseRecipient(draft.recipient);
  return {
    value: {
      items: receipt.lines,
      place,
      workObjectId: objectId,
      counterpartyId: payee?.type === 'counterparty' ? payee.id : null,
      docNumber: receiptDocNumber(receipt.data, receipt.qr),
      financeMode,
      category: category || null,
      comment: draft.comment.trim() || null,
      paymentMethod: draft.payment,
      toolWarehouseId,
      documentTotal: selectedReceiptTotal(receipt.lines),
    },
  };
}

/**
 * A request can succeed while its money fails, so a resolved promise isn't enough: `finance_error`
 * has to be looked at too.
 */
type MoneyReply = { finance_error: string | null };

/** All that a posting asks of the server and of the user. */
export interface PostingCalls {
  /** Never fails: the goods are posted without a receipt in the history too. */
  ensureReceiptSaved: () => Promise<Id | null>;
  importGoods: (payload: ReceiptImportPayload) => Promise<MaterialImportResult>;
  postFinance: (document: Id) => Promise<MoneyReply>;
  /**
   * Has to come before `confirm`; its reply isn't used.
   */
  submit: (document: Id) => Promise<unknown>;
  confirm: (document: Id) => Promise<MoneyReply>;
  ask: (question: ConfirmOptions) => Promise<boolean>;
  toast: (text: string, kind: ToastKind) => void;
  /** The sheet's red line. */
  showError: (text: string) => void;
}

/** Nothing when the server knows these goods already and the user leaves it at that. */
async function importGoods(posting: Posting, calls: PostingCalls) {
  // Runs once, ahead of both attempts, so a forced repeat carries the same receipt id.
  const receiptId = await calls.ensureReceiptSaved();
  const send = (force: boolean) => calls.importGoods(buildReceiptImportPayload({ ...posting, receiptId, force }));
  try {
    // The `await` matters: without it a rejection would leave this function without passing
    // through the catch below.
    return await send(false);
  } catch (failure) {
    if (errorCode(failure) !== 'DUPLICATE_CONTENT') throw failure;
    const again = await calls.ask({
      title: 'Похоже, чек уже проведён',
      message: detailFromError(failure, 'Такой документ уже есть. Провести ещё раз?'),
      confirmText: 'Провести ещё раз',
      destructive: true,
    });
    // A failure of the forced import isn't caught here, so it reaches the caller and no second
    // question is asked.
    return again ? send(true) : undefined;
  }
}

/** The server counts the lines that it was sent; the user sees them all. */
function refusedLines({ items }: Posting, { errors }: MaterialImportResult) {
  const places = items.flatMap((line, place) => (isSent(line) ? [place] : []));
  return errors.map(({ index, detail }) => `Строка ${(places[index] ?? index) + 1}: ${detail}`).join('; ');
}

async function offerMoneyRetry({ finance_error, receipt_id }: MaterialImportResult, calls: PostingCalls) {
  const again = await calls.ask({
    title: 'Приход проведён, расход не создан',
    message: `${finance_error}. Повторить проводку денег?`,
    confirmText: 'Повторить',
    cancelText: 'Позже',
  });
  if (!again || !receipt_id) return;
  // A reply and a rejection both end up as a text or null, so a failed retry can't stop the steps
  // that follow.
  const error = await calls.postFinance(receipt_id).then(
    (reply) => reply.finance_error,
    (failure: unknown) => detailFromError(failure, 'Не удалось провести расход'),
  );
  if (error) calls.toast(error, 'error');
}

/** Nothing while the document stays unconfirmed. */
async function offerConfirmation({ receipt_id, receipt_number }: MaterialImportResult, calls: PostingCalls) {
  if (!receipt_id) return undefined;
  const now = await calls.ask({
    title: 'Документ создан черновиком',
    message: `${receipt_number || 'Документ поступления'} создан, позиции проведены. Подтвердить документ сейчас, чтобы расход появился в деньгах?`,
    confirmText: 'Подтвердить',
    cancelText: 'Позже',
  });
  if (!now) return undefined;
  try {
    // If submitting fails, confirming is skipped. A failure of either step gives a toast and no
    // reply, so the caller then also reports the document as a draft.
    await calls.submit(receipt_id);
    return await calls.confirm(receipt_id);
  } catch (failure) {
    const fallback = 'Документ создан, но подтвердить не удалось — откройте его в «Материалах»';
    calls.toast(detailFromError(failure, fallback), 'error');
    return undefined;
  }
}

function draftText({ receipt_number, created, created_tools, created_services }: MaterialImportResult) {
  const goods = joinParts(
    [
      created.length > 0 && `материалов: ${created.length}`,
      created_tools.length > 0 && `инструментов: ${created_tools.length}`,
    ],
    ', ',
  );
  // Services are counted only when there are neither materials nor tools: one material and two
  // services read as one material.
  const summary = goods || `позиций: ${created_services.length}`;
  return `Создан документ ${receipt_number ?? ''}: ${summary}. Подтвердите его — расход появится в деньгах.`;
}

/**
 * Posts a receipt's goods as a draft document and offers the steps that bring its expense into the ledger. Answers
 * whether anything was posted; fails only where the import itself does.
 */
export async function doReceiptImport(posting: Posting, calls: PostingCalls): Promise<boolean> {
  const result = await importGoods(posting, calls);
  // Nothing was posted, and the user has chosen that, so no message is shown.
  if (!result) return false;
  const refused = refusedLines(posting, result);
  // With nothing created there is no document to confirm, so the reasons go to the red line and
  // the answer is false.
  if (createdCount(result) === 0) {
    calls.showError(refused || 'Позиции не проведены');
    return false;
  }
  // Shown at once, so that the refused lines can be seen while the questions below are asked.
  if (refused) calls.showError(refused);
  // The goods are already posted at this point; whatever comes of the retry, the confirmation is
  // offered next.
  if (result.finance_error) await offerMoneyRetry(result, calls);

  const confirmed = await offerConfirmation(result, calls);
  const number = result.receipt_number;
  if (!confirmed) calls.toast(draftText(result), 'success');
  else if (confirmed.finance_error)
    calls.toast(`Подтверждено, но проводка не удалась: ${confirmed.finance_error}`, 'error');
  else calls.toast(joinParts(['Расход проведён', number && `${number} подтверждён`]), 'success');
  // The red line goes with the sheet.
  if (refused) calls.toast(refused, 'error');
  // True even when the money or the confirmation failed, since the goods are posted and sending
  // them again would repeat them.
  return true;
}
