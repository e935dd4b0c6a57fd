/*
 * Holds the filters, the search and the export message of the timesheet report, and decides what
 * is drawn. The filters go to `useReport`, which answers with the range of days, the marks and the
 * rows. The search only narrows those rows here, without another reading. Wrong dates leave no
 * range and so no report; a period that is too long is shown cut, but can't be exported.
 */
import { useDeferredValue, useState } from 'react';
import { View } from 'react-native';
import { downloadTimesheetXlsx } from '@/api/people/timesheet';
import { Loading } from '@/core/feedback/StateViews';
import { useToast } from '@/core/feedback/toasts';
import { useWebDownload } from '@/core/files/useWebDownload';
import { createStyles } from '@/core/theme/theme';
import { PageShell } from '@/features/shell/PageShell';
import { PrimaryButton } from '@/ui/controls/PrimaryButton';
import { FieldError } from '@/ui/fields/FieldError';
import { FilterMenu } from '@/ui/filters/FilterMenu';
import { ReportBody } from './ReportBody';
import { defaultReportFilters, reportFilterSpecs } from './reportFilters';
import { MAX_REPORT_DAYS } from './timesheetReport';
import { useReport } from './useReport';

const WRONG_DATES = 'Проверьте даты: «С» не позже «По»';
const TOO_LONG = `Период больше ${MAX_REPORT_DAYS} дней`;

export function TimesheetReportScreen() {
  const styles = useStyles();
  const toast = useToast();
  const download = useWebDownload();
  // The function itself is passed, not its result, so that today's date is taken once, when the
  // screen opens.
  const [filters, setFilters] = useState(defaultReportFilters);
  const [search, setSearch] = useState('');
  const [refreshing, setRefreshing] = useState(false);
  const [exportMessage, setExportMessage] = useState<string>();
  // Deferred, so that typing stays quick while a long report is filtered and drawn again.
  const query = useDeferredValue(search.trim().toLowerCase());

  const dateFrom = filters.dateFrom ?? '';
  const dateTo = filters.dateTo ?? '';
  // The choice of all objects has an empty value, which becomes undefined here: no filter by
  // object.
  const objectId = filters.object || undefined;
  const { startDate, endDate, references, marks, range, rows } = useReport(dateFrom, dateTo, objectId);
  // A reading that the user didn't ask for leaves the report, and the place in it, as they are.
  const reading = marks.loading || refreshing;
  const objects = references.data?.objects ?? [];
  // `query` is already in lower case, so the names are lowered too. An empty query keeps every
  // row.
  const shown = rows.filter(({ name }) => name.toLowerCase().includes(query));

  // An export message speaks of the filters as they were, so any change clears it. Choosing
  // another object also drops the search.
  const changeFilter = (key: string, value: string | null) => {
    setFilters((before) => ({ ...before, [key]: value }));
    setExportMessage(undefined);
    if (key === 'object') setSearch('');
  };
  // Asks for the defaults anew, so after midnight the period ends on the new day.
  const reset = () => {
    setFilters(defaultReportFilters());
    setExportMessage(undefined);
    setSearch('');
    toast('Фильтры сброшены', 'success');
  };
  // The flag spans both readings, so the report doesn't come back when just one of them is done.
  const refresh = async () => {
    setExportMessage(undefined);
    setRefreshing(true);
    await Promise.all([references.reload(), marks.reload()]);
    setRefreshing(false);
  };
  // The order matters: a date that is missing leaves no range either, and would otherwise be
  // reported as two dates in the wrong order. Problems with the format or length stay on the
  // screen as a message; the wrong order, already shown under the filters, only gets a toast.
  const exportXlsx = () => {
    if (!startDate || !endDate) return setExportMessage('Период — в формате ДД.ММ.ГГГГ');
    if (!range) return toast(WRONG_DATES, 'error');
    if (range.truncated) return setExportMessage(`${TOO_LONG} — сузьте его для выгрузки`);
    // The file gets the chosen period and object but not the search, so it isn't narrowed to the
    // people shown.
    return download.run({
      read: (org) => downloadTimesheetXlsx(org, startDate, endDate, objectId),
      name: `Табель ${startDate} — ${endDate}.xlsx`,
      notice: 'Выгрузка Excel доступна в веб-версии',
      noticeAs: setExportMessage,
      fail: 'Не удалось выгрузить табель',
      showError: setExportMessage,
    });
  };

  const buttons = (
    <>
      <PrimaryButton title="Excel" variant="secondary" loading={download.busy !== undefined} onPress={exportXlsx} />
      <PrimaryButton title="Обновить" onPress={refresh} />
    </>
  );
  // The report also waits for the references, not just for the marks; the body is drawn only when
  // neither is being read.
  const waits = reading || references.loading;
  return (
    <PageShell maxWidth={1400} headerRight={buttons}>
      <FilterMenu
        specs={reportFilterSpecs(objects)}
        values={filters}
        onChange={changeFilter}
        searchValue={search}
        onSearchChange={setSearch}
        searchPlaceholder="Поиск по сотруднику…"
        resultCount={marks.data && shown.length}
        onReset={reset}
        resetDisabled={reading}
      />
      <View style={styles.notices}>
        {!range && <FieldError text={WRONG_DATES} />}
        {range?.truncated && (
          <FieldError text={`${TOO_LONG} — показаны первые ${range.days.length} дней. Сузьте период.`} />
        )}
        <FieldError text={exportMessage ?? marks.error ?? references.error} />
      </View>
      {range && waits && <Loading />}
      {range && !waits && marks.data && (
        <ReportBody
          rows={shown}
          days={range.days}
          period={`${dateFrom} — ${dateTo}`}
          byObject={objectId !== undefined}
          objectTitle={objects.find(({ id }) => id === objectId)?.title}
          searched={query !== ''}
        />
      )}
    </PageShell>
  );
}

const useStyles = createStyles(({ sizes }) => ({
  notices: { paddingHorizontal: sizes.screenPadding, paddingBottom: 4 },
}));
