import { useState } from 'react';
import { View } from 'react-native';
import {
  addReceiptLine,
  getReceipt,
  type MaterialReceipt,
  type ReceiptLineBody,
  type ReceiptLineRef,
  removeReceiptLine,
  updateReceipt,
  updateReceiptLine,
} from '@/api/materials/receipts';
import { LockableFields } from '@/core/screen/LockableFields';
import { type Change, useAction } from '@/core/screen/useAction';
import { NotKeptError } from '@/core/server/errors';
import { createStyles } from '@/core/theme/theme';
import { TextLine } from '@/ui/cards/TextLine';
import { PrimaryButton } from '@/ui/controls/PrimaryButton';
import { TextLink } from '@/ui/controls/TextLink';
import { FieldError } from '@/ui/fields/FieldError';
import { RecordRow } from '@/ui/lists/RecordRow';
import { Sheet } from '@/ui/sheets/Sheet';
import type { SheetLoad } from '@/ui/sheets/SheetContent';
import { ReceiptHeaderFields } from './ReceiptHeaderFields';
import { ReceiptLineSheet } from './ReceiptLineSheet';
import {
  editorLines,
  type HeaderDraft,
  hasSameLines,
  headerDraft,
  NEW_LINE,
  type ReceiptLineDraft,
  readHeader,
} from './receiptEdits';

interface ReceiptEditSheetProps {
  receipt: MaterialReceipt;
  /** The card's reading of that document. */
  load: SheetLoad;
  /** Ends when the document has been read again, or that has failed. */
  onSaved: () => Promise<void>;
  onClose: () => void;
}

interface OpenLine {
  start: ReceiptLineDraft;
  /** The document as it was when the form was opened. */
  of: MaterialReceipt;
  /** A save was sent, and may have been carried out whatever the reply. */
  isTried?: boolean;
}

const LINES_CHANGED = 'Позиции документа изменились — возможно, строка уже сохранена. Закройте форму и проверьте их.';

/** Changes a draft: its header as a whole, and each line on its own. */
export function ReceiptEditSheet({ receipt, load, onSaved, onClose }: ReceiptEditSheetProps) {
  const styles = useStyles();
  const action = useAction();
  const [typed, setTyped] = useState<Partial<HeaderDraft>>({});
  const [line, setLine] = useState<OpenLine>();
  const [error, setError] = useState<string>();
  // Lines are named by their position, so after a change those shown may name others until they are read again.
  const [outdated, setOutdated] = useState<MaterialReceipt>();
  const busy = action.busy !== undefined;
  const linesOff = busy || outdated === receipt;
  const header = { ...headerDraft(receipt), ...typed };
  const { id } = receipt;

  const saveHeader = () => {
    const { value, error } = readHeader(header);
    if (!value) return setError(error);
    return action.run({
      send: (org) => updateReceipt(org, id, value),
      fail: 'Не удалось сохранить шапку',
      showError: setError,
      then: onSaved,
    });
  };

  const changeLines = ({ send, fail, showError, then }: Change<unknown>) =>
    action.run({
      send: (org) => {
        setOutdated(receipt);
        setError(undefined);
        return send(org);
      },
      fail,
      showError: (text) => {
        showError?.(text);
        // The change may have been made although its reply was lost.
        if (text) void load.reload();
      },
      then: () => {
        then?.();
        return onSaved();
      },
    });
  const remove = (ref: ReceiptLineRef) =>
    changeLines({
      send: (org) => removeReceiptLine(org, id, ref),
      fail: 'Не удалось удалить строку',
      showError: setError,
    });
  const sendLine = async (org: string, { start, of, isTried }: OpenLine, body: ReceiptLineBody) => {
    if (!hasSameLines(of, isTried ? await getReceipt(org, id) : receipt)) throw new NotKeptError(LINES_CHANGED);
    setLine({ start, of, isTried: true });
    return start.ref ? updateReceiptLine(org, id, start.ref, body) : addReceiptLine(org, id, body);
  };
  const saveLine = (body: ReceiptLineBody, showError: (text?: string) => void) =>
    line &&
    changeLines({
      send: (org) => sendLine(org, line, body),
      fail: 'Не удалось сохранить строку',
      showError,
      then: () => setLine(undefined),
    });

  const foot = (
    <>
      <FieldError text={error} />
      <PrimaryButton title="Готово" wayOut disabled={busy} onPress={onClose} />
    </>
  );
  return (
    <>
      <Sheet
        title={`Правка черновика ${receipt.number}`}
        scroll
        load={load}
        locked={busy}
        foot={foot}
        onClose={onClose}
      >
        <TextLine kind="heading" text="Шапка" />
        <LockableFields locked={busy} style={styles.fields}>
          <ReceiptHeaderFields
            header={header}
            asksToolWarehouse={Boolean(receipt.tool_items?.length) || receipt.to_location_type === 'object'}
            put={(some) => setTyped((before) => ({ ...before, ...some }))}
          />
        </LockableFields>
        <PrimaryButton title="Сохранить шапку" loading={busy} onPress={saveHeader} />
        <TextLine kind="heading" text="Позиции" />

        {editorLines(receipt).map(({ ref, title, text, draft }) => (
          <RecordRow key={ref} title={title} texts={[text]}>
            <View style={styles.links}>
              <TextLink
                title="Изменить"
                label={`Изменить ${title}`}
                disabled={linesOff}
                onPress={() => setLine({ start: { ...draft, ref }, of: receipt })}
              />
              <TextLink
                title="Удалить"
                label={`Удалить ${title}`}
                danger
                disabled={linesOff}
                onPress={() => remove(ref)}
              />
            </View>
          </RecordRow>
        ))}
        <PrimaryButton
          title="Добавить строку"
          variant="secondary"
          disabled={linesOff}
          onPress={() => setLine({ start: NEW_LINE, of: receipt })}
        />
      </Sheet>
      {line && <ReceiptLineSheet start={line.start} busy={busy} onSave={saveLine} onClose={() => setLine(undefined)} />}
    </>
  );
}

const useStyles = createStyles(({ sizes }) => ({
  fields: { gap: sizes.gap },
  links: { flexDirection: 'row', justifyContent: 'space-between' },
}));
