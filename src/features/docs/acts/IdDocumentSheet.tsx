/*
 * Composes the sheet of one act: its summary, a form for each signatory, the photos and the
 * delivery. `useOpenAct` turns the listed act into a shared object with the document, its load,
 * the actions and the error, and every block below works through that object. The act's type
 * supplies the signatory slots and the photo frames, so the sheet waits for the types first and
 * for the act after that. Only saving a signatory tells the list that something changed.
 */
import { ActivityIndicator, View } from 'react-native';
import { ID_STATUS_LABELS, type IdDocument, type IdDocumentType } from '@/api/docs/idDocuments';
import type { Choices } from '@/core/screen/useList';
import { dayRu } from '@/core/text/format';
import { joinParts, labelOf } from '@/core/text/text';
import { createStyles, useTheme } from '@/core/theme/theme';
import { TextLine } from '@/ui/cards/TextLine';
import { PrimaryButton } from '@/ui/controls/PrimaryButton';
import { FieldError } from '@/ui/fields/FieldError';
import { Sheet } from '@/ui/sheets/Sheet';
import { ActDelivery, type Recipients } from './ActDelivery';
import { ActPhotos } from './ActPhotos';
import { sheetTitle } from './actRules';
import { SignatorySlot } from './SignatorySlot';
import { useOpenAct } from './useOpenAct';

interface IdDocumentSheetProps {
  /** As the list has it. */
  document: IdDocument;
  types: Choices<IdDocumentType>;
  /**
   * Passed through untouched to `ActDelivery`. It is owned further up, because state kept here
   * would be lost with each newly mounted act.
   */
  recipients: Recipients;
  onClose: () => void;
  onChanged: () => unknown;
}

/** Mount it anew for each act, so that nothing of one is saved into another. */
export function IdDocumentSheet({ document: listed, types, recipients, onClose, onChanged }: IdDocumentSheetProps) {
  const styles = useStyles();
  const { colors } = useTheme();
  // The listed act is only the starting point. Everything below takes `document` from the hook,
  // and the parts that need signatories or photos read them from `act.load`.
  const act = useOpenAct(listed);
  const { document } = act;
  const { refreshing } = act.load;
  // Undefined while the types are loading, and also when the act's type is not among them. Slots
  // and frames are then empty lists: no signatory forms are drawn, and photos go up without a
  // frame.
  const type = types.data?.find(({ id }) => id === document.type_id);
  const slots = type?.signatory_questions ?? [];
  // Deleting a photo is tracked apart from `act.busy`, so it is added here. The same flag locks
  // the sheet and disables its own close button, which keeps the two in step.
  const locked = act.busy || act.deleting.sending;
  const status = labelOf(ID_STATUS_LABELS, document.status, '');

  const foot = (
    <>
      <FieldError text={act.error} />
      <PrimaryButton title="Закрыть" variant="secondary" wayOut disabled={locked} onPress={onClose} />
    </>
  );
  return (
    <Sheet
      title={sheetTitle(document, type)}
      onClose={onClose}
      closeLabel="Закрыть акт"
      locked={locked}
      // Only the types tell who signs, and what is to be photographed.
      load={types.data ? act.load : types}
      scroll
      foot={foot}
      style={styles.sheet}
    >
      <View style={styles.subtitle}>
        <TextLine kind="muted" text={joinParts([document.work_object_title, dayRu(document.doc_date), status])} />
        {refreshing && <ActivityIndicator style={styles.reading} color={colors.link} accessibilityLabel="Обновление" />}
      </View>
      {document.works_text ? (
        <View>
          <TextLine kind="muted" text="Работы" />
          <TextLine text={document.works_text} />
        </View>
      ) : null}
      <TextLine kind="heading" text="Подписанты" />
      <TextLine kind="muted" text={slots.length === 0 && 'У этого типа акта слоты подписантов не заданы.'} />
      {slots.map((slot) => (
        <SignatorySlot key={slot.slot_key} act={act} slot={slot} onSaved={onChanged} />
      ))}
      <ActPhotos act={act} frames={type?.photo_checklist ?? []} />
      <ActDelivery act={act} recipients={recipients} />
    </Sheet>
  );
}

const useStyles = createStyles(() => ({
  sheet: { maxHeight: '92%' },
  subtitle: { paddingRight: 24 },
  reading: { position: 'absolute', top: 0, right: 0 },
}));
