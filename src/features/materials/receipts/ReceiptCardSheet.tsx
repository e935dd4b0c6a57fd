/*
 * Shows one receipt document and offers the steps that its effective status allows. The reading
 * from useLoad feeds the details, the buttons and useReceiptSteps, and a finished step calls
 * changed, which tells the parent and reads the document again. One state value says which sheet
 * lies over the card, so two can't be open at once. The busy flag of the steps locks the card and
 * its buttons while something is being sent.
 */
import { type ComponentProps, useState } from 'react';
import type { Id } from '@/api/common/types';
import { type DocumentStatus, getReceipt, type MaterialReceipt } from '@/api/materials/receipts';
import { useLoad } from '@/core/screen/useLoad';
import type { DocumentRef } from '@/features/stock/documentRef';
import { leaveCard, type ReturnTo } from '@/features/stock/returnContext';
import { SideBySide } from '@/ui/cards/SideBySide';
import { PrimaryButton } from '@/ui/controls/PrimaryButton';
import { FieldError } from '@/ui/fields/FieldError';
import { ReasonSheet } from '@/ui/sheets/ReasonSheet';
import { Sheet } from '@/ui/sheets/Sheet';
import { effectiveStatus } from './documentStatus';
import { ReceiptDetails } from './ReceiptDetails';
import { ReceiptEditSheet } from './ReceiptEditSheet';
import { ReceiptHistorySheet } from './ReceiptHistorySheet';
import { REASON_STEPS, type ReasonStep, useReceiptSteps } from './useReceiptSteps';

interface ReceiptCardSheetProps {
  receiptId: Id;
  /** Shown until the document is read. */
  number?: string;
  returnTo?: ReturnTo;
  onClose: () => void;
  onChanged: () => void;
  onShowMovements: (receipt: DocumentRef) => void;
  onCreateCorrection: (receipt: DocumentRef) => void;
  onCreateReturn: (receipt: DocumentRef) => void;
}

type Button = ComponentProps<typeof PrimaryButton>;
/**
 * A reason step stands both for the sheet that asks for the reason and for the step sent with it.
 */
type Over = 'editor' | 'history' | ReasonStep;

/** The card of a receipt document, which leads it from a draft through approval into stock, or out again. */
export function ReceiptCardSheet(props: ReceiptCardSheetProps) {
  const { receiptId: id, returnTo, onClose, onChanged } = props;
  const load = useLoad([], (org) => getReceipt(org, id), 'Не удалось загрузить документ', { about: id });
  const receipt = load.data;
  // Until the document is read, the number given by the parent serves in the title and in what is
  // handed to other sheets; an empty one is trimmed off the title.
  const ref = { id, number: receipt?.number ?? props.number ?? '' };
  // The parent is told first, and the returned promise lets whoever waits for it go on after the
  // card has been read again.
  const changed = () => {
    onChanged();
    return load.reload();
  };
  const steps = useReceiptSteps(id, load, changed);
  const { busy } = steps;
  // The status is the one the document had when the sheet was opened. It is compared with each
  // later reading, and a difference takes the reason sheet away.
  const [opened, setOpened] = useState<{ over?: Over; status?: MaterialReceipt['status'] }>({});
  const { over } = opened;

  // Called without an argument, it closes whatever is open. The error is cleared both ways,
  // because the card and the reason sheet show the same one, and an old refusal would turn up in
  // the wrong place.
  const show = (sheet?: Over) => {
    steps.clearError();
    // Its forms start from what the document holds now.
    if (sheet === 'editor') void load.reload();
    setOpened({ over: sheet, status: receipt?.status });
  };
  // Does nothing while a step is running, so the card isn't left in the middle of a request.
  const leave = (address: string) =>
    !busy && leaveCard(address, { modal: { kind: 'receipt', ...ref }, returnTo, onClose });
  // Tells the parent before leaving but reads nothing again, as the card is being left. The empty
  // fallback in the address is there for the type: the button that leads here is offered only when
  // there is a source receipt.
  const openExpense = () => {
    onChanged();
    const address = `/money?receipt=${encodeURIComponent(receipt?.source_receipt_id ?? '')}`;
    leaveCard(address, { modal: { kind: 'receipt', ...ref }, onClose });
  };

  const cancel: Button = { title: 'Отменить документ', variant: 'danger', onPress: () => show('cancel') };
  const expenseOnly: Button = { title: 'Только расход (без прихода)', onPress: () => steps.expenseOnly(openExpense) };
  // The next step goes into the foot, a long title gets a row to itself, and the others stand side
  // by side. Confirmed and cancelled documents have no next step, so their foot holds only the
  // closing button.
  const ofStatus: Record<DocumentStatus, { next?: Button; long?: Button; others: Button[] }> = {
    draft: {
      next: { title: 'Отправить на согласование', onPress: steps.submit },
      others: [
        { title: 'Изменить черновик', onPress: () => show('editor') },
        ...(receipt?.source_receipt_id ? [expenseOnly] : []),
        cancel,
      ],
    },
    waiting: {
      next: { title: 'Подтвердить', onPress: steps.confirm },
      others: [{ title: 'Отозвать на доработку', onPress: () => show('recall') }, cancel],
    },
    confirmed: {
      long: { title: 'Оформить возврат поставщику', onPress: () => props.onCreateReturn(ref) },
      others: [{ ...cancel, title: 'Отменить (сторно)' }],
    },
    cancelled: { others: [{ title: 'Исправить (новая ПН)', onPress: () => props.onCreateCorrection(ref) }] },
  };
  // Nothing is offered by status before the document is read; history and movements need only its
  // id and are there from the start.
  const offered = receipt && ofStatus[effectiveStatus(receipt.status)];
  const buttons: Button[] = [
    ...(offered?.others ?? []),
    { title: 'История', wayOut: true, onPress: () => show('history') },
    { title: 'Движения документа', variant: 'primary', wayOut: true, onPress: () => props.onShowMovements(ref) },
  ];
  // The order of the props matters. A button's own variant comes after "secondary" and wins, as
  // with the red cancel button, while disabled comes last so that no button can escape the lock.
  const secondary = (button: Button) => (
    <PrimaryButton key={button.title} variant="secondary" {...button} disabled={busy} />
  );
  // A step whose reply was lost isn't asked for any longer once the document shows that it was taken.
  const reasonStep = (over === 'recall' || over === 'cancel') && opened.status === receipt?.status ? over : undefined;

  // The next step stays in sight, however many lines there are.
  const foot = (
    <>
      <FieldError text={reasonStep ? undefined : steps.error} />
      <SideBySide>
        <PrimaryButton title="Закрыть" variant="secondary" wayOut disabled={busy} onPress={onClose} />
        {offered?.next && <PrimaryButton {...offered.next} loading={busy} />}
      </SideBySide>
    </>
  );

  // The upper sheets are siblings of the card, which stays mounted beneath them. While a reason is
  // being asked for, an error goes to that sheet and the foot of the card leaves it out.
  return (
    <>
      <Sheet title={`Документ ${ref.number}`.trim()} scroll load={load} locked={busy} foot={foot} onClose={onClose}>
        {receipt && <ReceiptDetails receipt={receipt} steps={steps} onLeave={leave} />}
        {offered?.long && secondary(offered.long)}
        <SideBySide>{buttons.map(secondary)}</SideBySide>
      </Sheet>
      {over === 'editor' && receipt && (
        <ReceiptEditSheet receipt={receipt} load={load} onSaved={changed} onClose={() => show()} />
      )}
      {over === 'history' && <ReceiptHistorySheet receipt={ref} onClose={() => show()} />}
      {reasonStep && (
        <ReasonSheet
          {...REASON_STEPS[reasonStep].sheet}
          placeholder="например: позиции — инструменты, а не материалы"
          missing="Укажите причину (не короче 3 символов)"
          busy={busy}
          error={steps.error}
          onSubmit={(reason) => steps.withReason(reasonStep, reason, () => show())}
          onClose={() => show()}
        />
      )}
    </>
  );
}
