/*
 * Shows an act or certificate in a sheet, with its download and, for a draft, editing and removal.
 * It opens at once with the record the caller already has and switches to the whole document when
 * the read brings it; texts, lines and sums all come from whichever of the two is current. Removal
 * runs through an action that asks first, and the sheet is locked meanwhile.
 */
import { View } from 'react-native';
import { deleteKsDocument, getKsDocument, type KsDocument } from '@/api/docs/ksDocuments';
import { useAction } from '@/core/screen/useAction';
import { useLoad } from '@/core/screen/useLoad';
import { dateRu, money } from '@/core/text/format';
import { joinParts } from '@/core/text/text';
import { Box } from '@/ui/cards/Box';
import { SideBySide } from '@/ui/cards/SideBySide';
import { TextLine } from '@/ui/cards/TextLine';
import { PrimaryButton } from '@/ui/controls/PrimaryButton';
import { RetryLine } from '@/ui/controls/RetryLine';
import { TextLink } from '@/ui/controls/TextLink';
import { Sheet } from '@/ui/sheets/Sheet';
import { contractText, detailLines, kindOfParam, ksName, periodText, statusLabel } from './ksTexts';
import { SumText } from './SumText';
import { useKsDocx } from './useKsDocx';

/**
 * Looked up by what `kindOfParam` returns, so a document's kind goes through it first.
 */
const TEXTS = {
  ks2: { heading: 'Позиции работ', subtotal: 'Итого без НДС' },
  ks3: { heading: 'Свод по актам КС-2', subtotal: 'За период без НДС' },
};

interface KsCardSheetProps {
  /** Shown until the whole document is read. */
  known: KsDocument;
  /**
   * Gets the document as it was read here, not the caller's record.
   */
  onEdit: (whole: KsDocument) => void;
  /**
   * Its result is handed back to the removal action, so a reload can be returned from it.
   */
  onDeleted: () => unknown;
  onClose: () => void;
}

export function KsCardSheet({ known, onEdit, onDeleted, onClose }: KsCardSheetProps) {
  const { kind, id } = known;
  const read = useLoad([kind], (org) => getKsDocument(org, kind, id), 'Не удалось открыть документ', { about: id });
  const docx = useKsDocx('info');
  const action = useAction();

  const whole = read.data;
  // After a failed read the sheet goes on with the caller's record instead of standing empty.
  const document = whole || known;
  // Follows the fresher record: if the document has stopped being a draft since the list was read,
  // its editing and removal disappear when the read arrives.
  const isDraft = document.status === 'draft';
  // Removal is the one action run here, so a busy key can only mean that.
  const deleting = action.busy !== undefined;
  const lines = detailLines(document);

  const removeDocument = () =>
    action.run({
      ask: {
        title: `Удалить ${ksName(document)}?`,
        message: 'Удалить можно только черновик. Действие необратимо.',
        confirmText: 'Удалить',
        destructive: true,
      },
      send: (org) => deleteKsDocument(org, kind, id),
      done: 'Документ удалён',
      fail: 'Не удалось удалить документ',
      // Closing comes first, so the sheet of a removed document does not stay open while the
      // parent reads its list again.
      then: () => {
        onClose();
        return onDeleted();
      },
    });

  // Editing needs the whole document, but removal needs just its kind and id and is offered before
  // the read ends.
  const buttons = (
    <>
      <SideBySide>
        <PrimaryButton title="Скачать DOCX" onPress={() => docx.download(document)} />
        {/* An update replaces all lines, so it must start from all of them. */}
        {isDraft && whole && (
          <PrimaryButton title="Изменить" variant="secondary" disabled={deleting} onPress={() => onEdit(whole)} />
        )}
      </SideBySide>
      {isDraft && (
        <TextLink
          title="Удалить черновик"
          label="Удалить документ"
          icon="trash-can-outline"
          danger
          disabled={deleting}
          onPress={removeDocument}
        />
      )}
    </>
  );

  // Titles serve as the keys of the lines and so have to differ within a document. A missing VAT
  // rate is shown as 0%.
  return (
    <Sheet title={ksName(document)} onClose={onClose} locked={deleting} scroll foot={buttons}>
      {/* A failed read is told only where something is missing for it: the editing, or the lines. */}
      {!whole && (isDraft || !known.items) && <RetryLine text={read.error} onRetry={read.reload} padded={false} />}
      <View>
        <TextLine
          kind="muted"
          text={joinParts([statusLabel(document), document.work_object_title, dateRu(document.doc_date)])}
        />
        <TextLine kind="muted" text={joinParts([`Период: ${periodText(document)}`, contractText(document)])} />
      </View>
      <TextLine kind="heading" text={`${TEXTS[kindOfParam(document.kind)].heading} (${lines.length})`} />
      {lines.map(({ title, cost, running = '' }) => (
        <View key={title}>
          <TextLine kind="strong" text={title} lines={2} />
          <TextLine text={cost} />
          <TextLine kind="muted" text={running} />
        </View>
      ))}
      <Box>
        <TextLine text={<SumText label={TEXTS[kindOfParam(document.kind)].subtotal} amount={document.subtotal} />} />
        <TextLine text={`НДС ${document.vat_rate ?? 0}%: ${money(document.vat_amount)}`} />
        <TextLine text={<SumText label="Всего с НДС" amount={document.total} />} />
      </Box>
      <TextLine kind="muted" text={document.notes && `Примечание: ${document.notes}`} />
    </Sheet>
  );
}
