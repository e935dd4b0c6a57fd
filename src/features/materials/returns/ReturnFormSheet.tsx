/*
 * Collects a draft return against a confirmed receipt and sends it to the server. Choosing a
 * receipt loads its returnable lines, and the edits to them are kept apart, keyed by the original
 * movement. The loaded lines and the edits together feed the running total in the foot and, on
 * saving, `readReturn`, which gives either a body to send or an error to show.
 */
import { useState } from 'react';
import type { Id } from '@/api/common/types';
import { getReceipts, type MaterialReceipt } from '@/api/materials/receipts';
import { createReturn, getReturnable, type MaterialReturn } from '@/api/materials/returns';
import { useLoad } from '@/core/screen/useLoad';
import { remembered } from '@/core/server/lastLists';
import { dateRu, money } from '@/core/text/format';
import { joinParts } from '@/core/text/text';
import type { PlaceLists } from '@/features/materials/hub/usePlaceLists';
import type { DocumentRef } from '@/features/stock/documentRef';
import { TextLine } from '@/ui/cards/TextLine';
import { RetryLine } from '@/ui/controls/RetryLine';
import { TextField } from '@/ui/fields/fields';
import { RecordSelect } from '@/ui/pickers/CreatableSelect';
import { FormLines } from '@/ui/sheets/FormLines';
import { FormSheet } from '@/ui/sheets/FormSheet';
import { useSheetAction } from '@/ui/sheets/useSheetAction';
import { ReturnLineFields } from './ReturnLineFields';
import { type ReturnLineDraft, type ReturnLineDrafts, readReturn, returnPreview } from './returnDraft';

/**
 * `presetReceipt` is used for the starting state alone; if it changed while the sheet is open, the
 * receipt already chosen would stay.
 */
interface ReturnFormSheetProps {
  /** Without it the receipt is picked here. */
  presetReceipt?: DocumentRef;
  /**
   * The same lists serve twice: as choices in the line fields and as the places handed to
   * `readReturn` on saving.
   */
  lists: PlaceLists;
  onClose: () => void;
  /** Gets no document when the return waits for a connection. */
  onCreated: (created?: MaterialReturn) => void;
}

/**
 * Made once at module level, so the picker gets the same function on every render. The request
 * asks for at most 200 confirmed receipts.
 */
const readConfirmedReceipts = remembered((org: Id) => getReceipts(org, { status: 'confirmed', limit: 200 }));

const receiptOption = ({ id, number, receipt_date, counterparty_name }: MaterialReceipt) => ({
  value: id,
  label: joinParts([number, dateRu(receipt_date), counterparty_name]),
});

export function ReturnFormSheet({ presetReceipt, lists, onClose, onCreated }: ReturnFormSheetProps) {
  // An empty string means that no receipt is chosen; the load of the lines is switched off in that
  // state.
  const [receiptId, setReceiptId] = useState(presetReceipt?.id ?? '');
  // Holds just the lines the user has edited. A line absent from here is shown with the values of
  // `untouchedDraft`.
  const [drafts, setDrafts] = useState<ReturnLineDrafts>({});
  const [reason, setReason] = useState('');
  const [comment, setComment] = useState('');
  const { run, setError, sheet } = useSheetAction({ onClose });
  const returnable = useLoad([], (org) => getReturnable(org, receiptId), 'Не удалось загрузить строки ПН', {
    about: receiptId,
    enabled: receiptId !== '',
  });
  const receipt = returnable.data;
  // An empty array until the receipt is loaded, so the preview and the list of lines need no check
  // of their own.
  const lines = receipt?.lines ?? [];
  const preview = returnPreview(lines, drafts);

  // Builds on the state before it, so edits to two lines made in one batch are both kept.
  const putDraft = (id: Id, draft: ReturnLineDraft) => setDrafts((before) => ({ ...before, [id]: draft }));
  const chooseReceipt = (id: Id) => {
    // Picking the same receipt again must not wipe the quantities already typed.
    if (id === receiptId) return;
    setReceiptId(id);
    // The keys are movement ids of the former receipt and mean nothing for the new one. The reason
    // and the comment don't depend on the receipt and are kept.
    setDrafts({});
    setError(undefined);
  };

  const save = () => {
    // Either list may still be undefined here, as it is passed on without waiting for it to load.
    const places = { warehouse: lists.warehouses.data, object: lists.objects.data };
    const { value: body, error } = readReturn({ receiptId, reason, comment, drafts }, lines, places);
    // Without a body nothing is sent. The reload runs in the background, so the error appears at
    // once, and the typed drafts stay as they are.
    if (!body) {
      // What is left to return may have grown by the next press.
      void returnable.reload();
      return setError(error);
    }
    // The promise is returned so that the form can follow the saving to its end.
    return run({
      send: (org) => createReturn(org, body),
      done: ({ number }) => `Возврат ${number} создан`,
      fail: 'Не удалось создать возврат',
      then: onCreated,
    });
  };

  return (
    <FormSheet
      {...sheet}
      title="Возврат поставщику"
      submit="Создать черновик"
      busyText="Сохраняю…"
      foot={<TextLine kind="strong" text={`К возврату: ${preview.quantity} ед. на ${money(preview.amount)}`} />}
      onSubmit={save}
    >
      {presetReceipt ? (
        <TextLine text={`Поступление ${presetReceipt.number}`} />
      ) : (
        <RecordSelect
          label="Поступление (только подтверждённые)"
          required
          placeholder="ПН-N или поставщик…"
          searchPlaceholder="ПН-N или поставщик…"
          none="Выберите поступление"
          read={readConfirmedReceipts}
          fail="Не удалось загрузить поступления"
          toOption={receiptOption}
          value={receiptId}
          onChange={chooseReceipt}
        />
      )}
      <TextLine kind="muted" text={returnable.loading && 'Загружаю строки…'} />
      <RetryLine text={returnable.error} onRetry={returnable.reload} padded={false} />
      <TextLine
        kind="heading"
        text={receipt && joinParts([receipt.counterparty_name || 'Поставщик', receipt.number])}
      />
      <FormLines
        lines={lines}
        keyOf={(line) => line.original_movement_id}
        draw={(line) => (
          <ReturnLineFields line={line} touched={drafts[line.original_movement_id]} lists={lists} onChange={putDraft} />
        )}
      />
      <TextField
        label="Причина возврата"
        required
        placeholder="например: брак, излишек, договорились с поставщиком"
        value={reason}
        onChangeText={setReason}
      />
      <TextField label="Комментарий" placeholder="необязательно" multiline value={comment} onChangeText={setComment} />
    </FormSheet>
  );
}
