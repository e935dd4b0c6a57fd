/*
 * Collects a report on spent money: title, amount, description and receipts added by QR code or by
 * photo. A QR receipt is attached at once, while a photo first opens `ReceiptReviewSheet`, whose
 * result comes back through the same `attach`. Receipts live with the parent through `attached`
 * and `onAttached`; the typed fields, the expanded receipt and the recognised photo live here.
 * After a successful send the receipts are cleared.
 */
import { useState } from 'react';
import type { Kopecks } from '@/api/common/types';
import type { FiscalReceipt } from '@/api/materials/fiscalReceipts';
import { createFundsReport } from '@/api/money/transfers';
import type { ExpenseReceiptRecognition } from '@/api/recognition/expenseReceipts';
import { useToast } from '@/core/feedback/toasts';
import { useForm } from '@/core/screen/useForm';
import { typedRoubles } from '@/core/text/format';
import { useReceiptReader } from '@/features/money/receipt/useReceiptReader';
import { TextLine } from '@/ui/cards/TextLine';
import { PrimaryButton } from '@/ui/controls/PrimaryButton';
import { TextLink } from '@/ui/controls/TextLink';
import { NumberField, TextField } from '@/ui/fields/fields';
import { FormSheet } from '@/ui/sheets/FormSheet';
import { useSheetAction } from '@/ui/sheets/useSheetAction';
import { AttachedReceipt } from './ReceiptLines';
import { ReceiptReviewSheet } from './ReceiptReviewSheet';
import { readReport } from './reportRules';

interface ReportSheetProps {
  /** The screen holds them, so that closing the sheet loses no receipt. One that is still being read goes with it. */
  attached: FiscalReceipt[];
  /**
   * Gets the whole new list, not just the added receipt.
   */
  onAttached: (receipts: FiscalReceipt[]) => void;
  onClose: () => void;
  onSent: () => unknown;
}

export function ReportSheet({ attached, onAttached, onClose, onSent }: ReportSheetProps) {
  const toast = useToast();
  const form = useForm({ title: '', amount: '', text: '' });
  // One id rather than a flag for each receipt, so opening one closes the other.
  const [expandedId, setExpandedId] = useState<string>();
  // Set when a photo has been read; while it is set, the review sheet is mounted.
  const [recognised, setRecognised] = useState<ExpenseReceiptRecognition>();
  const { run, setError, sheet } = useSheetAction({ onClose, onSaved: onSent });

  // Sameness is judged by id, both for QR receipts and for those coming from the review sheet.
  const isAttached = (receipt: FiscalReceipt) => attached.some(({ id }) => id === receipt.id);
  // The sum is the user's figure: a receipt only fills a blank one.
  const attach = (receipt: FiscalReceipt, total?: Kopecks) => {
    onAttached([...attached, receipt]);
    // A first receipt of 125000 kopecks fills a blank amount with 1250 roubles; a second of 30000
    // leaves it alone. Amounts are not added up, and a typed figure is not overwritten.
    if (!form.values.amount.trim()) form.put({ amount: typedRoubles(total) });
  };
  // Serves both the link under the receipts and a sent report. The expanded id is dropped too, or
  // the same receipt would come back already open if attached again.
  const detachAll = () => {
    onAttached([]);
    setExpandedId(undefined);
  };
  const handleQr = (receipt: FiscalReceipt) => {
    // Returns before `attach`, so a repeated code changes neither the list nor the amount.
    if (isAttached(receipt)) return toast('Данный QR-код уже есть в отчёте', 'error');
    attach(receipt, receipt.total);
    toast('Чек распознан', 'success');
  };
  // `reading` names the kind in progress, which lets one button show its spinner while both are
  // disabled.
  const { reading, scan, readPhoto, scanner } = useReceiptReader({ onQr: handleQr, onPhoto: setRecognised });

  const saveReport = () => {
    // Takes the form and the attached receipts together; if they give no body, the error goes to
    // the sheet and nothing is sent.
    const { value: body, error } = readReport(form.values, attached);
    if (!body) return setError(error);
    // `detachAll` is needed because the parent holds the receipts: without it the next report
    // would open with those of the one just sent.
    return run({
      send: () => createFundsReport(body),
      done: 'Отчёт отправлен',
      fail: 'Не удалось создать отчёт',
      then: detachAll,
    });
  };

  // The scanner and the review sheet stand beside the form and not inside it. Unmounting the
  // review on close means that the next photo starts with a new form and no old error. Pressing an
  // expanded receipt clears the id and so folds it.
  return (
    <>
      <FormSheet {...sheet} title="Отчёт о тратах" submit="Отправить отчёт" onSubmit={saveReport}>
        <TextField {...form.text('title')} label="Название" required placeholder="например: бензин за смену" />
        <NumberField {...form.text('amount')} label="Сумма, ₽" required placeholder="0,00" />
        <TextField {...form.text('text')} label="Описание" required multiline placeholder="на что потрачено" />
        {/* One receipt is read at a time: a second would drop the first. */}
        <PrimaryButton
          title="Сканировать QR-чек"
          variant="secondary"
          loading={reading === 'qr'}
          disabled={reading !== undefined}
          onPress={scan}
        />
        <PrimaryButton
          title="Чек по фото"
          variant="secondary"
          loading={reading === 'photo'}
          loadingText="Распознаю чек…"
          disabled={reading !== undefined}
          onPress={() => readPhoto()}
        />
        <TextLine
          kind="muted"
          text="Фото чека: продавец, ИНН, дата, итог и позиции — без ФНС. QR-чек сам по себе содержит только фискальные реквизиты, без продавца и товаров."
        />
        {attached.map((receipt) => (
          <AttachedReceipt
            key={receipt.id}
            receipt={receipt}
            expanded={receipt.id === expandedId}
            onPress={() => setExpandedId(receipt.id === expandedId ? undefined : receipt.id)}
          />
        ))}
        {attached.length > 0 && (
          <TextLink title="Убрать чеки из отчёта" label="Убрать все чеки" danger onPress={detachAll} />
        )}
      </FormSheet>
      {scanner}
      {recognised && (
        <ReceiptReviewSheet
          recognised={recognised}
          isAttached={isAttached}
          onAdd={attach}
          onClose={() => setRecognised(undefined)}
        />
      )}
    </>
  );
}
