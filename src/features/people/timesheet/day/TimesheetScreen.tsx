/*
 * Shows the timesheet of one day and opens the sheets that change it. The typed date is the source
 * of everything: parsed, it selects the month that useMonthMarks loads, and the day's marks are
 * joined with the list of people into rows. Writes still waiting in the offline queue are laid
 * over the loaded marks first, so the rows show them too. The sheets report back through show and
 * then reload the month.
 */
import { useState } from 'react';
import { View } from 'react-native';
import { getOrgUsers } from '@/api/admin/admin';
import type { Id } from '@/api/common/types';
import { getAllTimesheetWorkers, waitingMarks, workDayId } from '@/api/people/timesheet';
import { getWorkObjects } from '@/api/work/workObjects';
import { useToast } from '@/core/feedback/toasts';
import { getQueue } from '@/core/queue/offlineQueue';
import { useWrites } from '@/core/queue/useWrites';
import { bothLoaded } from '@/core/screen/bothLoaded';
import { useList } from '@/core/screen/useList';
import { useLoad } from '@/core/screen/useLoad';
import { useSessionStore } from '@/core/session/sessionStore';
import { todayRu } from '@/core/text/format';
import { createStyles } from '@/core/theme/theme';
import { withWaitingMarks } from '@/features/people/timesheet/marks/heldMarks';
import { canCreateFor, canEditRecord, canLockPeriod } from '@/features/people/timesheet/marks/timesheetRights';
import { parseMarkDate } from '@/features/people/timesheet/marks/workRange';
import { PageShell } from '@/features/shell/PageShell';
import { IconButton } from '@/ui/controls/IconButton';
import { DateField } from '@/ui/dates/DateField';
import { DayList } from './DayList';
import { buildDayRows, type DaySheetRow, marksOfDay, type People, shiftDate } from './daySheet';
import { MarkSheet } from './MarkSheet';
import { PeriodSheet } from './PeriodSheet';
import { useMonthMarks } from './useMonthMarks';

/**
 * One state for both sheets, so the two are never open together; undefined means neither is.
 */
type OpenSheet = { kind: 'mark'; row: DaySheetRow } | { kind: 'period' };

/**
 * Both lists are fetched in parallel, and a failure of either fails the whole load, so rows are
 * never built from half the people.
 */
async function readPeople(org: Id): Promise<People> {
  const [users, workers] = await Promise.all([getOrgUsers(org), getAllTimesheetWorkers(org)]);
  return { users, workers };
}

export function TimesheetScreen() {
  const styles = useStyles();
  const toast = useToast();
  const rights = useSessionStore();
  // The text is kept as typed, even when it is no date. Passing todayRu itself makes React call it
  // only for the first render.
  const [dateText, setDateText] = useState(todayRu);
  const [sheet, setSheet] = useState<OpenSheet>();
  // Undefined while the text is not a valid date; the month is then empty and the list takes no
  // marks.
  const date = parseMarkDate(dateText);
  const { month, show, quickMark, marking } = useMonthMarks(date);
  const people = useLoad([], readPeople, 'Не удалось загрузить список людей');
  const objects = useList([], getWorkObjects, 'Не удалось загрузить объекты');
  // Read through useWrites so that the rows follow the queue as it changes.
  const waiting = waitingMarks(useWrites(getQueue));
  // Rows need both loads; until then the list is empty. Waiting marks are merged before the day is
  // picked out, so that a queued mark appears under its own day.
  const rows =
    people.data && month.data
      ? buildDayRows(people.data, marksOfDay(withWaitingMarks(month.data.marks, waiting), date))
      : [];

  // An existing mark is judged by the right to edit it. A row without a record, or whose record
  // has no id yet, is judged by the right to create one.
  const openMark = (row: DaySheetRow) => {
    if (row.record && workDayId(row.record) ? canEditRecord(row.record) : canCreateFor(row))
      return setSheet({ kind: 'mark', row });
    toast('Недостаточно прав: чужие отметки правит прораб своей бригады или табельщик', 'error');
    // The mark may have been moved to an object of this foreman since.
    void month.reload();
  };
  const close = () => setSheet(undefined);

  // The period button depends on canLockPeriod. The arrows go through shiftDate, which leaves a
  // text that is no date unchanged, so they do nothing then.
  const header = (
    <>
      {canLockPeriod(rights) && (
        <IconButton
          icon="lock-outline"
          label="Закрыть или открыть период"
          onPress={() => setSheet({ kind: 'period' })}
        />
      )}
      <View style={styles.days}>
        <IconButton
          quick
          icon="chevron-left"
          label="Предыдущий день"
          onPress={() => setDateText(shiftDate(dateText, -1))}
        />
        <DateField value={dateText} onChangeText={setDateText} style={styles.date} />
        <IconButton
          quick
          icon="chevron-right"
          label="Следующий день"
          onPress={() => setDateText(shiftDate(dateText, 1))}
        />
      </View>
    </>
  );
  // The mark sheet gets the row looked up again by key, so it sees changes to the record while
  // open; the row it was opened with is the fallback if the key has left the list.
  return (
    <PageShell maxWidth={1100} headerRight={header}>
      <DayList
        load={bothLoaded(month, people)}
        rows={rows}
        rights={rights}
        takesMarks={date !== undefined && !month.data?.closed}
        marking={marking}
        onOpen={openMark}
        onQuickMark={quickMark}
      />
      {sheet?.kind === 'mark' && (
        <MarkSheet
          row={rows.find(({ key }) => key === sheet.row.key) ?? sheet.row}
          date={dateText}
          objects={objects}
          show={show}
          onClose={close}
          onSaved={month.reload}
        />
      )}
      {sheet?.kind === 'period' && <PeriodSheet date={dateText} show={show} onClose={close} onSaved={month.reload} />}
    </PageShell>
  );
}

const useStyles = createStyles(() => ({
  days: { flexDirection: 'row', alignItems: 'center' },
  date: { width: 156 },
}));
