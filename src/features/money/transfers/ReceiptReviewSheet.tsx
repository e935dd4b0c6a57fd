/*
 * Lets the user correct the seller and the total read from a receipt's photo, then stores the
 * receipt and hands it to the report. Submitting checks the form with `readReviewedReceipt`,
 * creates the receipt on the server, and only then calls `onAdd` and `onClose`. Every refusal
 * lands in the one `error` shown by the sheet, which stays open for another try.
 */
import { useState } from 'react';
import type { Kopecks } from '@/api/common/types';
import { createManualReceipt, type FiscalReceipt } from '@/api/materials/fiscalReceipts';
import type { ExpenseReceiptRecognition } from '@/api/recognition/expenseReceipts';
import { useAction } from '@/core/screen/useAction';
import { useForm } from '@/core/screen/useForm';
import { dayRu, typedRoubles } from '@/core/text/format';
import { joinParts } from '@/core/text/text';
import { Box } from '@/ui/cards/Box';
import { TextLine } from '@/ui/cards/TextLine';
import { NumberField, TextField } from '@/ui/fields/fields';
import { FormSheet } from '@/ui/sheets/FormSheet';
import { ReceiptLines } from './ReceiptLines';
import { readReviewedReceipt } from './reportRules';

interface ReceiptReviewSheetProps {
  recognised: ExpenseReceiptRecognition;
  /**
   * Asked after the receipt is stored, since the check needs the stored receipt and not what was
   * recognised.
   */
  isAttached: (receipt: FiscalReceipt) => boolean;
  /** Gets the stored receipt, and the total that the user confirmed. */
  onAdd: (receipt: FiscalReceipt, total: Kopecks) => void;
  onClose: () => void;
}

/** What was read from a receipt's photo, to be corrected before it goes into the report. */
export function ReceiptReviewSheet({ recognised, isAttached, onAdd, onClose }: ReceiptReviewSheetProps) {
  // Only these two fields can be edited. The tax number, the date and the goods are shown as they
  // were read, and `recognised` goes into the check next to the form's values.
  const form = useForm({ seller: recognised.seller_title ?? '', total: typedRoubles(recognised.total) });
  const [error, setError] = useState<string>();
  const action = useAction();
  const { seller_inn, receipt_date } = recognised;
  // Recognised goods carry the amount of a line as `sum`.
  const lines = (recognised.goods_list ?? []).map(({ name, sum }) => ({ name, amount: sum }));

  const addPhotoReceipt = () => {
    const { value: body, error } = readReviewedReceipt(form.values, recognised);
    // Without a body nothing is sent, and the reason is shown in the sheet.
    if (!body) return setError(error);
    return action.run({
      send: () => createManualReceipt(body),
      // Gives no success text for a receipt that the report already has, because `then` shows an
      // error for that same case.
      done: (receipt) => !isAttached(receipt) && 'Чек добавлен в отчёт',
      fail: 'Не удалось сохранить чек',
      showError: setError,
      then: (receipt) => {
        if (!receipt) return;
        // Leaves the sheet open and the report untouched, so one receipt cannot stand in the
        // report twice.
        if (isAttached(receipt)) return setError('Этот чек уже добавлен в отчёт');
        // Passes on the total from the checked form, not the one in the stored receipt, so the
        // report can be filled with the figure the user confirmed.
        onAdd(receipt, body.total);
        onClose();
      },
    });
  };

  return (
    <FormSheet
      title="Чек распознан"
      submit="Добавить чек в отчёт"
      onSubmit={addPhotoReceipt}
      onClose={onClose}
      busy={action.busy !== undefined}
      busyText="Сохраняю чек…"
      error={error}
    >
      <TextLine kind="muted" text="Проверьте данные — их можно поправить до добавления в отчёт." />
      <TextField {...form.text('seller')} label="Продавец" required />
      <NumberField {...form.text('total')} label="Сумма чека, ₽" required />
      <TextLine kind="muted" text={joinParts([seller_inn && `ИНН ${seller_inn}`, dayRu(receipt_date)])} />
      <Box>
        <TextLine kind="strong" text={`Позиции (${lines.length})`} />
        <ReceiptLines lines={lines} />
      </Box>
    </FormSheet>
  );
}
