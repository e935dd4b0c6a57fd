/*
 * Shows one report by the id in the address and carries out what can be done with it: sending,
 * deleting, adding and removing frames, and making an act. The outer screen loads and picks
 * between card, spinner, error and empty state; ReportCard holds the actions and the number of
 * uploads under way. Each slot runs its own upload action but sends through ReportCard's upload,
 * so the send button knows of all slots. Most changes end in a reload, which brings the new report
 * down to the cards as props.
 */
import { useState } from 'react';
import { ScrollView, Text, View } from 'react-native';
import {
  deleteReportPhoto,
  deleteWorkerReport,
  getWorkerReportDetail,
  type ReportPhoto,
  submitWorkerReport,
  uploadReportPhoto,
  type WorkerReport,
} from '@/api/people/workerReports';
import { EmptyState, ErrorState, LoadingScreen } from '@/core/feedback/StateViews';
import { asShown } from '@/core/screen/asShown';
import { useAction } from '@/core/screen/useAction';
import { type Loaded, useLoad } from '@/core/screen/useLoad';
import { dayRu } from '@/core/text/format';
import { joinParts } from '@/core/text/text';
import { createStyles } from '@/core/theme/theme';
import { goBack } from '@/features/shell/goBack';
import { PageShell } from '@/features/shell/PageShell';
import { PrimaryButton } from '@/ui/controls/PrimaryButton';
import { TextLink } from '@/ui/controls/TextLink';
import { useParam } from '@/ui/hooks/useParams';
import { ActSheet, useActForm } from './ActSheet';
import { useCardStyles } from './cardStyles';
import { addFrames, type FrameSource, type SendFrame } from './frames';
import {
  actMention,
  authorOf,
  CLOSED_REPORT,
  contentsOf,
  framesCount,
  isDraft,
  statusLabel,
  statusOf,
} from './reportTexts';
import { SlotCard, type SlotCardProps } from './SlotCard';
import { Thumbnails } from './Thumbnails';

/**
 * Spread into the page shell in both the empty state and the card; backTo is also where the screen
 * goes after the report is deleted.
 */
const BACK = { backTo: '/worker-reports', backLabel: 'Отчёты работников', backMode: 'history' } as const;

export function WorkerReportDetailScreen() {
  const id = useParam('id');
  // Without an id nothing is requested and the data is null, which leads to the "not found" state
  // below rather than to an error.
  const load = useLoad([], async () => (id ? getWorkerReportDetail(id) : null), 'Не удалось загрузить отчёт', {
    about: id,
  });
  const { data, loading, error, reload } = load;
  // Data is checked before loading and error, so a card that has data stays up during a reload or
  // after a failed one. The key makes another id start a new card, with no open act sheet, form or
  // upload count carried over.
  if (data) return <ReportCard key={id} report={data} load={load} />;
  if (loading) return <LoadingScreen />;
  return (
    <PageShell {...BACK} title="Отчёт работника" maxWidth={900}>
      {error ? <ErrorState text={error} onRetry={reload} /> : <EmptyState text="Отчёт не найден" />}
    </PageShell>
  );
}

function ReportCard({ report, load }: { report: WorkerReport; load: Loaded<WorkerReport | null> }) {
  const styles = useStyles();
  const cards = useCardStyles();
  const action = useAction();
  // The form is held here and not in ActSheet, which is unmounted on closing: a dictation begun in
  // the sheet goes on and is still there when it opens again.
  const act = useActForm();
  const [makingAct, setMakingAct] = useState(false);
  // A count and not a flag, because slots upload independently: with two frames on their way it is
  // 2, and the first to finish leaves 1, which still blocks sending.
  const [uploads, setUploads] = useState(0);
  const { id, number, note } = report;
  const { reload } = load;
  // Photos tied to no slot, which go under their own heading below the checklist.
  const others = (report.photos ?? []).filter(({ checklist_slot }) => !checklist_slot);

  const submit = () =>
    action.run({
      key: 'submit',
      ask: {
        title: 'Отправить отчёт?',
        message: 'После отправки отчёт уходит на проверку и по нему можно создать акт АОСР.',
        confirmText: 'Отправить',
      },
      // The request is handed to asShown as a callback together with contentsOf, which lists the
      // status, object, order, note and photos. A field that matters for sending and is shown on
      // the card belongs in that list.
      send: () => asShown(load, contentsOf, () => submitWorkerReport(id)),
      done: 'Отчёт отправлен',
      fail: 'Не удалось отправить отчёт',
      then: reload,
    });
  const removeReport = () =>
    action.run({
      ask: { title: 'Удалить отчёт?', message: 'Отчёт и его кадры будут удалены.', ...DELETING },
      send: () => deleteWorkerReport(id),
      done: 'Отчёт удалён',
      fail: 'Не удалось удалить отчёт',
      // The report no longer exists, so this leaves the screen where the other actions reload it.
      then: (_, lead) => lead.out(() => goBack(BACK.backTo)),
    });
  // The photo's id goes along as the action's record, the same id that its ListedRecord has in
  // Thumbnails.
  const removePhoto = (photo: ReportPhoto) =>
    action.run({
      record: photo.id,
      ask: { title: 'Удалить кадр?', message: 'Файл будет удалён из отчёта.', ...DELETING },
      send: () => deleteReportPhoto(id, photo.id),
      done: 'Кадр удалён',
      fail: 'Не удалось удалить кадр',
      then: () => void reload(),
    });
  // Every frame of every slot passes through here. The updater form of setUploads keeps the count
  // right when two slots change it before a render. The finally takes the frame off after a
  // failure too, else the send button would stay disabled; the rejection still reaches addFrames,
  // which stops there.
  const upload: SendFrame = (file, fields) => {
    setUploads((count) => count + 1);
    return uploadReportPhoto(id, file, fields).finally(() => setUploads((count) => count - 1));
  };
  // Drops the error left from an earlier attempt but keeps the rest of the form as it was.
  const openAct = () => {
    act.setError(undefined);
    setMakingAct(true);
  };

  // A draft offers sending and a submitted report offers the act. In any other status, such as
  // processed, the expression is false and the header has no button.
  const nextStep = isDraft(report) ? (
    <PrimaryButton
      title="Отправить"
      loading={action.busy === 'submit'}
      disabled={uploads > 0 || action.sending}
      onPress={submit}
    />
  ) : (
    statusOf(report) === 'submitted' && <PrimaryButton title="Создать АОСР" onPress={openAct} />
  );
  return (
    <PageShell {...BACK} title={number ? `Отчёт ${number}` : 'Отчёт работника'} maxWidth={1100} headerRight={nextStep}>
      <ScrollView contentContainerStyle={[cards.stack, styles.page]}>
        <View style={cards.card}>
          <Text style={cards.heading}>{report.work_object_title || 'Объект не указан'}</Text>
          <Text style={cards.line}>
            {joinParts([statusLabel(report), dayRu(report.report_date), report.work_order_title, authorOf(report)])}
          </Text>
          <Text style={cards.line}>
            {joinParts([`Кадры по чек-листу: ${framesCount(report, ' из ')}`, actMention(report)])}
          </Text>
          {note ? <Text style={cards.text}>{note}</Text> : null}
          {isDraft(report) ? (
            <TextLink title="Удалить отчёт" icon="trash-can-outline" danger onPress={removeReport} />
          ) : (
            <Text style={cards.line}>{CLOSED_REPORT}</Text>
          )}
        </View>
        <Text style={cards.heading} role="heading">
          Чек-лист кадров
        </Text>
        {report.checklist?.map((slot) => (
          <UploadingSlot
            key={slot.slot}
            report={report}
            slot={slot}
            load={load}
            send={upload}
            onRemove={removePhoto}
            onAdded={reload}
          />
        ))}
        {others.length > 0 && (
          <Text style={cards.heading} role="heading">
            Прочие фото
          </Text>
        )}
        <Thumbnails photos={others} load={load} onRemove={isDraft(report) ? removePhoto : undefined} />
      </ScrollView>
      {makingAct && (
        <ActSheet report={report} load={load} act={act} onClose={() => setMakingAct(false)} onCreated={reload} />
      )}
    </PageShell>
  );
}

/**
 * Declared below its users, which works because they read it on a press, long after the module has
 * been evaluated.
 */
const DELETING = { confirmText: 'Удалить', destructive: true };

interface UploadingSlotProps extends Omit<SlotCardProps, 'busy' | 'onAdd'> {
  send: SendFrame;
  onAdded: () => unknown;
}

/** Each slot sends for itself, so that the next frame can be taken while a video is still on its way. */
function UploadingSlot({ send, onAdded, ...card }: UploadingSlotProps) {
  // One action for each slot: its busy state turns on the spinner of this card alone.
  const action = useAction();
  const add = (source: FrameSource) =>
    action.run({
      // onAdded is passed in for the failure case: if the third of five frames fails, addFrames
      // itself reloads to show the first two, since then below belongs to success.
      send: () => addFrames(card.slot.slot, source, send, onAdded),
      // The picker closed without a choice gives 0, and with it false in place of a message. One
      // frame from the camera reads "Кадр загружен"; one from the library reads "Загружено кадров:
      // 1".
      done: (count) =>
        count > 0 && (source === 'camera' && count === 1 ? 'Кадр загружен' : `Загружено кадров: ${count}`),
      fail: 'Не удалось загрузить кадр',
      // With no frames picked nothing has changed, so there is no reload.
      then: (count) => count && onAdded(),
    });
  return <SlotCard {...card} busy={action.busy !== undefined} onAdd={add} />;
}

const useStyles = createStyles(({ sizes }) => ({
  page: { padding: sizes.screenPadding, paddingTop: 4 },
}));
