/*
 * Lists the workers' reports with a search and a status filter, and creates new ones. The filters
 * live in useFilters and feed the request, and the loaded reports are narrowed by status once more
 * before they are counted and drawn. A row opens its report; the creation sheet hands its result
 * to goOn, which refreshes the list first and then opens the new card.
 */
import { useState } from 'react';
import { getWorkerReports, REPORT_STATUS_LABELS, REPORT_STATUSES, type WorkerReport } from '@/api/people/workerReports';
import { getWorkObjects } from '@/api/work/workObjects';
import { getWorkOrders } from '@/api/work/workOrders';
import { openAddress } from '@/core/screen/addresses';
import { useSheetLists } from '@/core/screen/useList';
import { useLoad } from '@/core/screen/useLoad';
import { useWhileShown } from '@/core/screen/useWhileShown';
import { dayRu } from '@/core/text/format';
import { joinParts, labelOf } from '@/core/text/text';
import { PageShell } from '@/features/shell/PageShell';
import type { BadgeTone } from '@/ui/controls/Badge';
import { PrimaryButton } from '@/ui/controls/PrimaryButton';
import { FilterBar } from '@/ui/filters/FilterBar';
import { FilterChips } from '@/ui/filters/FilterChips';
import { useFilters } from '@/ui/filters/useFilters';
import { foundCount } from '@/ui/lists/foundCount';
import { LoadedList } from '@/ui/lists/LoadedList';
import { RecordRow } from '@/ui/lists/RecordRow';
import { NewReportSheet } from './NewReportSheet';
import { actMention, authorOf, framesCount, statusLabel, statusOf } from './reportTexts';

const STATUS_OPTIONS = [
  { value: '', label: 'Все' },
  ...REPORT_STATUSES.map((value) => ({ value, label: REPORT_STATUS_LABELS[value] })),
];

/**
 * Statuses without an entry fall back to "warning" in the row, so a draft gets that tone.
 */
const TONES: Record<string, BadgeTone> = { processed: 'success', submitted: 'primary' };

const NO_FILTERS = { search: '', status: '' };

const openReport = (id: string) => openAddress('/worker-reports/[id]', { id });

export function WorkerReportsScreen() {
  const { filters, put, reset } = useFilters(NO_FILTERS);
  const [creating, setCreating] = useState(false);
  const { search, status } = filters;
  // Trimmed once for the request and for hasFilter, so a search of spaces alone doesn't count as a
  // filter. The field keeps the untrimmed text, or a space between two words could not be typed.
  const typed = search.trim();
  const whileShown = useWhileShown();
  useSheetLists(getWorkObjects, getWorkOrders);
  // The status is passed as filter and the search as typed, next to the pause. A new filter has to
  // go both into the request and into these options.
  const reports = useLoad(
    [],
    () => getWorkerReports({ search: typed, report_status: status }),
    'Не удалось загрузить отчёты',
    { filter: [status], typed, pause: 300 },
  );
  // Compares by statusOf, as the badges do, so a report without a status is found under "draft".
  // It stays undefined until there is data, which foundCount receives as such while the list gets
  // an empty array.
  const shown = reports.data?.filter((report) => !status || statusOf(report) === status);

  // The reload is awaited before moving on, so the list behind the card has been asked for anew by
  // then. Opening goes through whileShown because the user may have left during that wait. Without
  // a report only the list is refreshed.
  const goOn = async (report?: WorkerReport | null) => {
    await reports.reload();
    if (report?.id) whileShown(() => openReport(report.id));
  };

  // The chip of the chosen status in the filter bar; it is passed on only when a status is set.
  const statusFilter = {
    key: 'status',
    label: labelOf(REPORT_STATUS_LABELS, status),
    onRemove: () => put({ status: '' }),
  };
  return (
    <PageShell headerRight={<PrimaryButton title="Новый отчёт" onPress={() => setCreating(true)} />}>
      <FilterBar
        searchValue={search}
        onSearchChange={(text) => put({ search: text })}
        searchPlaceholder="Поиск: номер, объект, автор, заметка…"
        resultCount={foundCount(reports, shown)}
        onReset={reset}
        activeFilters={status ? [statusFilter] : []}
      >
        <FilterChips
          options={STATUS_OPTIONS}
          value={status}
          onChange={(next) => put({ status: next })}
          padded={false}
        />
      </FilterBar>
      <LoadedList
        load={reports}
        data={shown ?? []}
        keyExtractor={({ id }) => id}
        renderItem={(report) => <ReportRow report={report} />}
        emptyText="Отчётов пока нет"
        emptyHint="Создайте отчёт и снимите кадры по чек-листу"
        hasFilter={Boolean(typed || status)}
        expandTitle="Отчёты работников"
      />
      {creating && <NewReportSheet onClose={() => setCreating(false)} onCreated={goOn} />}
    </PageShell>
  );
}

/**
 * The second line gives two different numbers: "Кадры: 2/2 · фото 5" means two of two required
 * slots are filled, while the report has five photos in all. A zero photo count leaves its part
 * blank instead of reading "фото 0".
 */
function ReportRow({ report }: { report: WorkerReport }) {
  const { id, number, no_order, work_object_title, report_date, photos_count } = report;
  return (
    <RecordRow
      title={number || 'без номера'}
      badges={[
        { label: statusLabel(report), tone: TONES[statusOf(report)] ?? 'warning' },
        no_order && { label: 'без наряда' },
      ]}
      texts={[
        joinParts([work_object_title, dayRu(report_date), authorOf(report)]),
        joinParts([
          `Кадры: ${framesCount(report, '/')}`,
          photos_count ? `фото ${photos_count}` : '',
          actMention(report),
        ]),
      ]}
      onPress={() => openReport(id)}
    />
  );
}
