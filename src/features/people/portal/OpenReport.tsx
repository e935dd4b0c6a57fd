/*
 * Shows one photo report with its status, frame count and checklist, and lets the worker add or
 * remove frames, submit the report or delete it. The parent supplies the report and its load. Each
 * change goes to the server through portal.call inside a named action, and then a parent callback
 * reads the data anew, so no copy of the report is kept here. The submit and delete buttons are
 * drawn for a draft only; otherwise a closing line takes their place.
 */
import { Text, View } from 'react-native';
import {
  deleteWorkerReportPhoto,
  deleteWorkerReportPublic,
  submitWorkerReportPublic,
  uploadWorkerReportPhoto,
} from '@/api/people/workerPortal';
import type { ReportPhoto, WorkerReport } from '@/api/people/workerReports';
import { asShown } from '@/core/screen/asShown';
import type { Loaded } from '@/core/screen/useLoad';
import { joinParts } from '@/core/text/text';
import { useCardStyles } from '@/features/people/reports/cardStyles';
import { addFrames, type FrameSource, type SendFrame } from '@/features/people/reports/frames';
import { CLOSED_REPORT, contentsOf, framesCount, isDraft, statusLabel } from '@/features/people/reports/reportTexts';
import { SlotCard } from '@/features/people/reports/SlotCard';
import { PrimaryButton } from '@/ui/controls/PrimaryButton';
import { TextLink } from '@/ui/controls/TextLink';
import { type Portal, usePortalAction } from './portal';

interface OpenReportProps {
  portal: Portal;
  report: WorkerReport;
  /**
   * The same load that report came from; submitting needs it to compare what was shown, and each
   * slot card gets it too.
   */
  load: Loaded<WorkerReport | null>;
  onClose: () => void;
  /** Reads the report and the list anew. */
  onChanged: () => Promise<unknown>;
  onDeleted: () => unknown;
}

export function OpenReport({ portal, report, load, onClose, onChanged, onDeleted }: OpenReportProps) {
  const styles = useCardStyles();
  // Two views of one state: busy holds the key of an action and picks the slot that shows
  // progress, while isBusy disables the buttons of the whole card, so a report can't be submitted
  // while a frame is still on its way.
  const { run, busy, sending: isBusy } = usePortalAction(portal);
  const { id, number, work_object_title, work_order_title, no_order, converted_document_number } = report;

  const upload: SendFrame = (file, fields) => portal.call(uploadWorkerReportPhoto, id, file, fields);
  // The key must be built exactly as in the SlotCard below, where it is compared with busy;
  // otherwise the card wouldn't show its own upload.
  const capture = (slot: string, source: FrameSource) =>
    run(`slot:${slot}`, 'Не удалось загрузить кадр', async () => {
      const count = await addFrames(slot, source, upload, onChanged);
      // Nothing was added, for example because the picker was closed without a choice, so there is
      // neither a message nor another read.
      if (!count) return;
      portal.notify(`Кадров загружено: ${count}`);
      await onChanged();
    });
  // Keyed by the photo and not by one shared name, so different frames can be deleted side by side
  // while a second press on the same one sends nothing more.
  const removePhoto = (photo: ReportPhoto) =>
    run({ record: photo.id }, 'Не удалось удалить кадр', () =>
      portal.call(deleteWorkerReportPhoto, id, photo.id).then(onChanged),
    );
  const submit = () =>
    run('submit', 'Не удалось отправить отчёт', async () => {
      // The submit call is passed as a callback, so that asShown decides whether it is made, going
      // by the contentsOf of the loaded report.
      await asShown(load, contentsOf, () => portal.call(submitWorkerReportPublic, id));
      portal.notify('Отчёт отправлен');
      await onChanged();
    });
  const removeReport = () =>
    run('delete', 'Не удалось удалить отчёт', async () => {
      await portal.call(deleteWorkerReportPublic, id);
      portal.notify('Отчёт удалён');
      // Not awaited: the parent closes this card at once, and the action doesn't wait for the list
      // to be read again.
      onDeleted();
    });

  return (
    <>
      <TextLink wayOut title="К списку отчётов" icon="chevron-left" onPress={onClose} />
      <View style={styles.card}>
        <Text style={styles.heading} role="heading">
          {joinParts([number || 'Отчёт', statusLabel(report)])}
        </Text>
        <Text style={styles.line}>
          {joinParts([work_object_title, work_order_title || (no_order && 'без наряда')])}
        </Text>
        <Text style={styles.line}>{`Кадры: ${framesCount(report, ' из ')}`}</Text>
        {converted_document_number ? <Text style={styles.line}>{`Акт: ${converted_document_number}`}</Text> : null}
        {isDraft(report) ? (
          <View style={[styles.row, styles.apart]}>
            <PrimaryButton title="Отправить отчёт" disabled={isBusy} onPress={submit} />
            <TextLink title="Удалить" icon="trash-can-outline" danger disabled={isBusy} onPress={removeReport} />
          </View>
        ) : (
          <Text style={styles.line}>{CLOSED_REPORT}</Text>
        )}
      </View>
      {report.checklist?.map((slot) => (
        <SlotCard
          key={slot.slot}
          report={report}
          slot={slot}
          load={load}
          busy={busy === `slot:${slot.slot}`}
          disabled={isBusy}
          onAdd={(source) => capture(slot.slot, source)}
          onRemove={removePhoto}
        />
      ))}
    </>
  );
}
