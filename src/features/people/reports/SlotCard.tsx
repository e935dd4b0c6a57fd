/*
 * Draws one checklist slot of a report as a card: its title, how many photos it holds, the buttons
 * that add frames and the thumbnails below. It keeps no state of its own. The photos are picked
 * out of the report passed in, and presses go back through onAdd and onRemove, so a new frame
 * appears here once the parent passes a report that contains it. While busy is set, a spinner
 * stands in place of the add buttons.
 */
import { ActivityIndicator, Text, View } from 'react-native';
import type { ChecklistSlot, ReportPhoto, WorkerReport } from '@/api/people/workerReports';
import { cameraAvailable } from '@/core/files/pickMedia';
import type { Loaded } from '@/core/screen/useLoad';
import { useTheme } from '@/core/theme/theme';
import { IconButton } from '@/ui/controls/IconButton';
import { useCardStyles } from './cardStyles';
import { type FrameSource, slotTitle } from './frames';
import { isDraft } from './reportTexts';
import { Thumbnails } from './Thumbnails';

/**
 * UploadingSlot on the report's screen takes these props without busy and onAdd, which it makes
 * itself, so a prop added here becomes one of its props too.
 */
export interface SlotCardProps {
  report: WorkerReport;
  slot: ChecklistSlot;
  /** What the report was read with. */
  load: Pick<Loaded<unknown>, 'outdated'>;
  /** Its frames are being picked or sent. */
  busy: boolean;
  disabled?: boolean;
  onAdd: (source: FrameSource) => unknown;
  onRemove: (photo: ReportPhoto) => unknown;
}

/** One frame of a report's checklist with its photos; only a draft takes and gives up any. */
export function SlotCard({ report, slot, load, busy, disabled, onAdd, onRemove }: SlotCardProps) {
  const styles = useCardStyles();
  const { colors } = useTheme();
  // A report without a photo list counts as one with none. Photos whose checklist_slot matches no
  // slot land in no card by this comparison.
  const photos = (report.photos ?? []).filter(({ checklist_slot }) => checklist_slot === slot.slot);
  // Used when no photo matched, since a count above zero takes precedence: with two photos the
  // line reads "кадров: 2" even if the slot is filled.
  const withoutPhotos = slot.filled ? 'заполнено' : 'нет кадров';
  const button = { size: 26, color: colors.link, disabled };
  return (
    <View style={[styles.card, slot.filled && styles.filled]}>
      <View style={styles.row}>
        <View style={styles.grow}>
          <Text style={styles.title}>{slotTitle(slot)}</Text>
          <Text style={[styles.line, slot.filled && styles.done]}>
            {photos.length ? `кадров: ${photos.length}` : withoutPhotos}
          </Text>
        </View>
        {busy && <ActivityIndicator color={colors.link} accessibilityLabel="Загрузка кадров" />}
        {!busy && isDraft(report) && (
          <>
            {cameraAvailable && (
              <IconButton {...button} icon="camera" label={`Снять: ${slot.label}`} onPress={() => onAdd('camera')} />
            )}
            <IconButton
              {...button}
              icon="image-multiple-outline"
              label={`Выбрать файл: ${slot.label}`}
              onPress={() => onAdd('library')}
            />
          </>
        )}
      </View>
      <Thumbnails photos={photos} load={load} onRemove={isDraft(report) ? onRemove : undefined} />
    </View>
  );
}
