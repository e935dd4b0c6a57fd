/*
 * Shows equipment analytics in three views, a fleet overview, one machine's result and a
 * comparison of own and hired machines, all for one typed period. Each reader turns its server
 * reply into the same shape of blocks and notes, so one piece of markup draws whichever report is
 * selected. The reports are held separately, and the period is checked anew before every build or
 * export.
 */
import { useState } from 'react';
import type { Id } from '@/api/common/types';
import {
  downloadEquipmentAnalyticsXlsx,
  getEquipmentAnalyticsOverview,
  getEquipmentPnl,
  getOwnVsHired,
  type PeriodQuery,
} from '@/api/equipment/equipmentAnalytics';
import { Loading } from '@/core/feedback/StateViews';
import { useWebDownload } from '@/core/files/useWebDownload';
import { useForm } from '@/core/screen/useForm';
import { FigureBlock, type Figures } from '@/features/equipment/hub/FigureBlock';
import { MachinePicker } from '@/features/equipment/hub/MachinePicker';
import { ReportPage } from '@/features/equipment/hub/ReportPage';
import type { EquipmentTabProps } from '@/features/equipment/hub/tabProps';
import { readOpenPeriod, useReport } from '@/features/equipment/hub/useReport';
import { SideBySide } from '@/ui/cards/SideBySide';
import { TextLine } from '@/ui/cards/TextLine';
import { PrimaryButton } from '@/ui/controls/PrimaryButton';
import { FieldError } from '@/ui/fields/FieldError';
import { FilterChips } from '@/ui/filters/FilterChips';
import { titleOption } from '@/ui/pickers/CreatableSelect';
import { comparisonBlocks, overviewBlocks, pnlBlock } from './analyticsBlocks';

const VIEWS = [
  { value: 'overview', label: 'Обзор' },
  { value: 'pnl', label: 'P&L машины' },
  { value: 'ownhired', label: 'Своя vs наёмная' },
] as const;

type ViewName = (typeof VIEWS)[number]['value'];
/**
 * The common shape of the three readers. The machine's report leaves `notes` out, and the markup
 * then draws none.
 */
type Shown = Promise<{ blocks: Figures[]; notes?: string[] }>;

const FAILED = 'Не удалось загрузить аналитику';

const readOverview = (org: Id, period: PeriodQuery): Shown =>
  getEquipmentAnalyticsOverview(org, period).then((reply) => ({ blocks: overviewBlocks(reply), notes: reply.notes }));

const readComparison = (org: Id, period: PeriodQuery): Shown =>
  getOwnVsHired(org, period).then((reply) => ({ blocks: comparisonBlocks(reply), notes: reply.notes }));

/**
 * Taking `machineId` out of the query leaves `period` with the dates alone, since the machine is
 * passed to the request as an argument of its own.
 */
const readPnl = (org: Id, { machineId, ...period }: PeriodQuery & { machineId: Id }): Shown =>
  getEquipmentPnl(org, machineId, period).then((reply) => ({ blocks: [pnlBlock(reply)] }));

export function AnalyticsTab({ equipment }: Pick<EquipmentTabProps, 'equipment'>) {
  const [view, setView] = useState<ViewName>('overview');
  const [machineId, setMachineId] = useState('');
  const period = useForm({ from: '', to: '' });
  const workbook = useWebDownload();
  // All three hooks run on every render, as React needs a fixed order of hooks; `view` merely
  // picks a result. The keys must match the values in `VIEWS`. The overview alone has `first`, and
  // its opening request goes out without dates.
  const reports = {
    overview: useReport(readOverview, FAILED, { first: {} }),
    pnl: useReport(readPnl, 'Не удалось загрузить P&L машины'),
    ownhired: useReport(readComparison, FAILED),
  };
  const { data, error, busy } = reports[view];
  const isPnl = view === 'pnl';

  // Takes the name as an argument because `view` still holds the old value right after `setView`.
  // When the period can't be read, nothing is requested. The machine's report has its own branch
  // since it needs `machineId` besides the dates.
  const build = (name: ViewName) => {
    const dates = readOpenPeriod(period);
    if (!dates) return;
    if (name === 'pnl') reports.pnl.build({ machineId, ...dates });
    else reports[name].build(dates);
  };
  // Moving to the overview or the comparison builds it at once for the current dates. The
  // machine's view waits for its button, as a machine may not be chosen yet, and pressing the chip
  // already selected requests nothing.
  const chooseView = (next: ViewName) => {
    setView(next);
    if (next !== view && next !== 'pnl') build(next);
  };
  // The file covers the typed period for the organization, whatever view or machine is selected.
  const exportXlsx = () => {
    const dates = readOpenPeriod(period);
    if (!dates) return;
    return workbook.run({
      read: (org) => downloadEquipmentAnalyticsXlsx(org, dates),
      name: 'Аналитика техники.xlsx',
      notice: 'Экспорт доступен в веб-версии',
      fail: 'Не удалось выгрузить XLSX',
    });
  };

  // Blocks are keyed by title and notes by their text, so both need to be unique within one
  // report. The build button is held back in the machine's view until a machine is picked; the
  // export button is not.
  return (
    <>
      <FilterChips options={VIEWS} value={view} onChange={chooseView} scrollable />
      <ReportPage period={period}>
        {isPnl && (
          <MachinePicker
            label="Машина"
            list={equipment}
            toOption={titleOption}
            creatable={false}
            value={machineId}
            onChange={setMachineId}
          />
        )}
        <SideBySide>
          <PrimaryButton
            title={isPnl ? 'Показать P&L' : 'Построить'}
            disabled={isPnl && !machineId}
            loading={busy}
            onPress={() => build(view)}
          />
          <PrimaryButton
            title="Экспорт XLSX"
            variant="secondary"
            loading={workbook.busy !== undefined}
            onPress={exportXlsx}
          />
        </SideBySide>
        <FieldError text={error} />
        {busy && <Loading />}
        {data?.blocks.map((block) => (
          <FigureBlock key={block.title} {...block} />
        ))}
        {data?.notes?.map((note) => (
          <TextLine key={note} text={note} kind="muted" />
        ))}
      </ReportPage>
    </>
  );
}
