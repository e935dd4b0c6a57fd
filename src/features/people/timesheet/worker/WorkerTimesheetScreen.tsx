/*
 * Shows one worker's days with a form for marking another. Three sources meet in the list: marks
 * read from the server, marks still waiting in the offline queue, and marks just sent from the
 * form. The joined list goes both to the rows and to the form, which checks it for a taken day.
 * After a save the sent mark is put in at once and the days are then read again, so a failed
 * reading costs nothing that was already shown.
 */
import { useState } from 'react';
import { Text, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import {
  countedMarks,
  formatWorkDayDate,
  getAllTimesheetWorkers,
  getWorkDays,
  type WorkDay,
  waitingMarks,
  workDayKey,
} from '@/api/people/timesheet';
import { personName } from '@/api/people/workers';
import { Loading } from '@/core/feedback/StateViews';
import { getQueue } from '@/core/queue/offlineQueue';
import { useWrites } from '@/core/queue/useWrites';
import { openAddress } from '@/core/screen/addresses';
import { bothLoaded } from '@/core/screen/bothLoaded';
import { KeyboardAvoidingView } from '@/core/screen/keyboard';
import { useLoad } from '@/core/screen/useLoad';
import { isSameId } from '@/core/text/ids';
import { createStyles } from '@/core/theme/theme';
import { withMark, withWaitingMarks } from '@/features/people/timesheet/marks/heldMarks';
import { goBack } from '@/features/shell/goBack';
import { TextLine } from '@/ui/cards/TextLine';
import { RetryLine } from '@/ui/controls/RetryLine';
import { TextLink } from '@/ui/controls/TextLink';
import { useParam } from '@/ui/hooks/useParams';
import { DataList } from '@/ui/lists/DataList';
import { RecordRow } from '@/ui/lists/RecordRow';
import { MarkDayForm } from './MarkDayForm';
import { dayLine, newestFirst, workerLine } from './workerDays';

const FAILED = 'Не удалось загрузить данные табеля';

export function WorkerTimesheetScreen() {
  const workerId = useParam('id');
  // The key makes another worker a fresh component, so neither typed values nor the opened state
  // carry over from the last one.
  return workerId ? <WorkerTimesheet key={workerId} workerId={workerId} /> : <Loading />;
}

function WorkerTimesheet({ workerId }: { workerId: string }) {
  const styles = useStyles();
  const { top, bottom } = useSafeAreaInsets();
  // The whole list of workers is read and this one is found in it further down.
  const workers = useLoad([], (org) => getAllTimesheetWorkers(org), FAILED, { fixedError: true });
  // Replaced and deleted marks are dropped before the data is stored, so showMark and the count
  // work on marks that count.
  const days = useLoad([workerId], (org) => getWorkDays(org, { workerId }).then(countedMarks), FAILED, {
    fixedError: true,
  });
  const load = bothLoaded(days, workers);
  // useWrites ties the screen to the queue; the filter leaves out what waits for other workers.
  const waiting = waitingMarks(useWrites(getQueue)).filter(({ worker_id }) => worker_id === workerId);
  // Days not read yet count as an empty list, so waiting marks show even when the reading has
  // failed.
  const marks = newestFirst(withWaitingMarks(days.data ?? [], waiting));
  const showMark = (mark: WorkDay) => days.update((before) => withMark(before, mark));
  // Only the first reading takes the whole screen: a later one must leave the form what is typed in it.
  const [isOpen, setOpen] = useState(false);
  // Setting state while drawing is allowed here because the condition turns false at once: React
  // draws again with isOpen true, and nothing sets it back. A reading that ended in an error opens
  // the screen too, with the retry line.
  if (!isOpen && !load.loading) setOpen(true);
  if (!isOpen) {
    return (
      <View style={[styles.screen, styles.centred]}>
        <Loading />
      </View>
    );
  }

  const worker = workers.data?.find(({ id }) => isSameId(id, workerId));
  // Covers a list not read yet, a worker missing from it and an empty name alike.
  const title = (worker && personName(worker)) || 'Работник';
  // Goes into the list as its header, so the form scrolls with the days. The count waits for data,
  // as a number beside a failed reading would pass for the real one.
  const header = (
    <View style={styles.header}>
      {workers.data && <RecordRow title={title} texts={[workerLine(worker)]} />}
      <RetryLine text={load.error} onRetry={load.reload} padded={false} />
      <Text style={styles.heading} role="heading">
        Отметить день
      </Text>
      <MarkDayForm workerId={workerId} marks={marks} onMark={showMark} onSaved={days.reload} />
      {days.data && (
        <Text style={styles.heading} role="heading">
          Рабочие дни ({marks.length})
        </Text>
      )}
      {days.loading && <Loading />}
    </View>
  );
  // The insets are applied by hand: the top one gets 8 more, and the bottom one keeps the last row
  // clear of the system bar.
  return (
    <KeyboardAvoidingView behavior="padding" style={styles.screen}>
      <View style={[styles.column, { paddingTop: top + 8, paddingBottom: bottom }]}>
        <View style={styles.crumbs}>
          <TextLink wayOut title="Назад" icon="arrow-left" onPress={() => goBack('/timesheet')} />
          <Text style={styles.slash}> / </Text>
          <TextLink wayOut title="Табель" onPress={() => openAddress('/timesheet')} />
          <Text style={styles.slash}> / </Text>
          <Text style={styles.crumb} numberOfLines={1} role="heading">
            {title}
          </Text>
        </View>
        <DataList
          data={marks}
          keyExtractor={workDayKey}
          renderItem={(mark) => (
            <View style={styles.day}>
              <TextLine text={formatWorkDayDate(mark)} kind="strong" />
              <Text style={styles.said}>{dayLine(mark)}</Text>
            </View>
          )}
          header={header}
          emptyText={days.data ? 'Дней пока нет' : ''}
          expandable={false}
        />
      </View>
    </KeyboardAvoidingView>
  );
}

const useStyles = createStyles(({ colors, sizes, fonts }) => ({
  screen: { flex: 1, backgroundColor: colors.bgPrimary },
  centred: { justifyContent: 'center' },
  column: { flex: 1, width: '100%', maxWidth: 900, alignSelf: 'center' },
  crumbs: { flexDirection: 'row', alignItems: 'center', gap: 2, paddingHorizontal: sizes.screenPadding },
  slash: { flexShrink: 0, fontSize: fonts.md, color: colors.textSecondary },
  crumb: { flex: 1, fontSize: fonts.md, fontWeight: '600', color: colors.text },
  header: { gap: sizes.gap },
  heading: { fontSize: fonts.lg, fontWeight: '700', color: colors.text },
  day: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: sizes.gap,
    padding: sizes.gap,
    borderRadius: sizes.radiusSm,
    backgroundColor: colors.card,
  },
  said: { flex: 1, fontSize: fonts.sm, textAlign: 'right', color: colors.text },
}));
