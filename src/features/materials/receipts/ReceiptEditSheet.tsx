/*
 * Edits a draft receipt: the header is saved as one body, while each line is added, changed or
 * removed by a request of its own. All requests run through one action, whose busy flag locks the
 * sheet. A line save may first compare the document as it was when the form opened with a newer
 * reading, because a place can pass to another line and a lost reply can hide a save that worked.
 * After a success onSaved reads the document again, and the list is drawn from the new receipt.
 */
import { useRef, useState } from 'react';
import { View } from 'react-native';
import {
  addReceiptLine,
  type MaterialReceipt,
  type ReceiptLineBody,
  type ReceiptLineRef,
  removeReceiptLine,
  updateReceipt,
  updateReceiptLine,
} from '@/api/materials/receipts';
import { asShown } from '@/core/screen/asShown';
import { LockableFields } from '@/core/screen/LockableFields';
import { useAction } from '@/core/screen/useAction';
import { useForm } from '@/core/screen/useForm';
import type { Loaded } from '@/core/screen/useLoad';
import { useSave } from '@/core/screen/useSave';
import { NotKeptError } from '@/core/server/errors';
import { createStyles } from '@/core/theme/theme';
import { TextLine } from '@/ui/cards/TextLine';
import { PrimaryButton } from '@/ui/controls/PrimaryButton';
import { TextLink } from '@/ui/controls/TextLink';
import { FieldError } from '@/ui/fields/FieldError';
import { RecordRow } from '@/ui/lists/RecordRow';
import { Sheet } from '@/ui/sheets/Sheet';
import { ReceiptHeaderFields } from './ReceiptHeaderFields';
import { ReceiptLineSheet } from './ReceiptLineSheet';
import { editorLines, hasSameLines, headerDraft, laterLine, NEW_LINE, readHeader } from './receiptEdits';

interface ReceiptEditSheetProps {
  receipt: MaterialReceipt;
  /** The card's reading of that document. */
  load: Loaded<MaterialReceipt>;
  /** Ends when the document has been read again, or that has failed. */
  onSaved: () => Promise<void>;
  onClose: () => void;
}

interface OpenLine {
  /** None for a new one. */
  ref?: ReceiptLineRef;
  /** The document as it was when the form was opened. */
  of: MaterialReceipt;
  /** A save was sent, and may have been carried out whatever the reply. */
  isTried?: boolean;
}

const LINES_CHANGED = 'Позиции документа изменились — возможно, строка уже сохранена. Закройте форму и проверьте их.';

/**
 * Gives the line form its starting values. The line is looked for in the newest document first,
 * then in the one the form was opened from, so the form keeps its values when the line can no
 * longer be matched.
 */
function lineStart({ ref, of }: OpenLine, receipt: MaterialReceipt) {
  if (!ref) return NEW_LINE;
  const line = laterLine(ref, of, receipt) ?? laterLine(ref, of, of);
  // The ref is put in last, so the form still knows that it changes an existing line even if no
  // draft was found for it.
  return { ...NEW_LINE, ...line?.draft, ref };
}

/** Changes a draft: its header as a whole, and each line on its own. */
export function ReceiptEditSheet({ receipt, load, onSaved, onClose }: ReceiptEditSheetProps) {
  const styles = useStyles();
  const action = useAction();
  const form = useForm(headerDraft(receipt));
  const [line, setLine] = useState<OpenLine>();
  const [error, setError] = useState<string>();
  const { id } = receipt;

  const saveHeader = () => {
    // This error comes from reading the fields and hides the state of the same name; nothing is
    // sent when there is no value.
    const { value, error } = readHeader(form.values, receipt);
    if (!value) return setError(error);
    return action.run({
      send: (org) => updateReceipt(org, id, value),
      fail: 'Не удалось сохранить шапку',
      showError: setError,
      then: () => {
        // What was typed is dropped only once the header is saved, so a refusal doesn't cost the
        // user the entries.
        form.clear();
        return onSaved();
      },
    });
  };
  const header = useSave(load.renew, saveHeader);
  // A header save that is still waiting locks the sheet just like a request under way, so no line
  // can be changed in between.
  const busy = action.busy !== undefined || header.waits;

  // The deletion is handed to asShown as a function, along with a way to find the line in the
  // document, so it isn't sent before asShown calls it.
  const remove = (ref: ReceiptLineRef) =>
    action.run({
      // The line may be named by its place, where another one stands by now.
      send: (org) =>
        asShown(
          load,
          (shown) => editorLines(shown).find((line) => line.ref === ref),
          () => removeReceiptLine(org, id, ref),
        ),
      fail: 'Не удалось удалить строку',
      showError: setError,
      then: onSaved,
    });
  /** The document as it was read for the save of a line. */
  const checked = useRef<MaterialReceipt>(undefined);
  // The last result is dropped before reading. If the reading fails or is still going on, sendLine
  // finds nothing here and reads for itself, and never relies on the document of an earlier save.
  const check = async () => {
    checked.current = undefined;
    checked.current = await load.renew();
  };
  // Sends one line, after comparing documents where that is needed. A ref that starts with
  // "material:" and the first try of a new line count as sure, and are compared with the opening
  // document itself, without another reading.
  const sendLine = async (org: string, { ref, of, isTried }: OpenLine, body: ReceiptLineBody) => {
    // Only a place may hold another line by now, and only a repeated save may add a second one.
    const isSure = ref ? ref.startsWith('material:') : !isTried;
    // On a slow line the save has gone on without it.
    const now = isSure ? of : (checked.current ?? (await load.reread()));
    // With nothing to compare against, the save stops before any request.
    if (!now) throw new Error('The lines could not be read again');
    // Say the form opened on two lines and a new third one was saved, but the reply was lost. The
    // repeated save now finds three lines, so it stops with the message and doesn't add a fourth.
    if (!(ref ? laterLine(ref, of, now) : hasSameLines(of, now))) throw new NotKeptError(LINES_CHANGED);
    // Must come before the request: if its reply is lost, the mark is already there and the next
    // try is compared first.
    setLine({ ref, of, isTried: true });
    return ref ? updateReceiptLine(org, id, ref, body) : addReceiptLine(org, id, body);
  };
  // The receipt of this moment becomes the base for later comparisons. An existing line also
  // starts a reload, so that its form can follow the newest values.
  const openLine = (ref?: ReceiptLineRef) => {
    setError(undefined);
    setLine({ ref, of: receipt });
    if (ref) void load.reload();
  };
  const saveLine = (body: ReceiptLineBody, showError: (text?: string) => void) =>
    line &&
    action.run({
      send: (org) => sendLine(org, line, body),
      fail: 'Не удалось сохранить строку',
      showError,
      // The form closes only after a success; a refused line stays open with its entries.
      then: () => {
        setLine(undefined);
        return onSaved();
      },
    });

  // Shows the errors of the header and of deletions. Those of a line go to its own sheet through
  // showError.
  const foot = (
    <>
      <FieldError text={error} />
      <PrimaryButton title="Готово" wayOut disabled={busy} onPress={onClose} />
    </>
  );
  // The line sheet gets a settle check for an existing line or a repeated save, the cases where a
  // newer document may matter; the first try of a new line goes without. A tool warehouse is asked
  // for if the receipt has tools or goes to an object.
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
            header={form.values}
            asksToolWarehouse={Boolean(receipt.tool_items?.length) || receipt.to_location_type === 'object'}
            put={form.put}
          />
        </LockableFields>
        <PrimaryButton title="Сохранить шапку" loading={busy} onPress={header.run} />
        <TextLine kind="heading" text="Позиции" />

        {editorLines(receipt).map(({ ref, title, text }) => (
          <RecordRow key={ref} title={title} texts={[text]}>
            <View style={styles.links}>
              <TextLink title="Изменить" label={`Изменить ${title}`} disabled={busy} onPress={() => openLine(ref)} />
              <TextLink title="Удалить" label={`Удалить ${title}`} danger disabled={busy} onPress={() => remove(ref)} />
            </View>
          </RecordRow>
        ))}
        <PrimaryButton title="Добавить строку" variant="secondary" disabled={busy} onPress={() => openLine()} />
      </Sheet>
      {line && (
        <ReceiptLineSheet
          start={lineStart(line, receipt)}
          load={{ ...load, settle: line.ref || line.isTried ? check : undefined }}
          busy={busy}
          onSave={saveLine}
          onClose={() => setLine(undefined)}
        />
      )}
    </>
  );
}

const useStyles = createStyles(({ sizes }) => ({
  fields: { gap: sizes.gap },
  links: { flexDirection: 'row', justifyContent: 'space-between' },
}));
