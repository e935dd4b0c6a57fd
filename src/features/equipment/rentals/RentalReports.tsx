/*
 * Builds two reports on demand: the cost of hired machines and the profitability of renting out.
 * The hook keeps both results and the shared period, and the two views only draw what it returns,
 * so it has to be called above them for a report to survive a change of view. Each report has its
 * own busy state and error, and nothing is requested until its button is pressed.
 */
import type { Id, IsoDate } from '@/api/common/types';
import type { PeriodQuery } from '@/api/equipment/equipmentAnalytics';
import { getHireReport } from '@/api/equipment/hires';
import { getRentalProfitability } from '@/api/equipment/rentals';
import { FigureBlock } from '@/features/equipment/hub/FigureBlock';
import { type PeriodForm, ReportPage } from '@/features/equipment/hub/ReportPage';
import { readOpenPeriod, useReport } from '@/features/equipment/hub/useReport';
import { TextLine } from '@/ui/cards/TextLine';
import { PrimaryButton } from '@/ui/controls/PrimaryButton';
import { FieldError } from '@/ui/fields/FieldError';
import { periodDays } from './rentalForms';
import { hireFigures, profitFigures } from './reportFigures';

type Reports = ReturnType<typeof useRentalReports>;

/** What hiring cost and what renting out brought. Both outlast a look at the tab's other views. */
export function useRentalReports(period: PeriodForm, machineId: Id | null) {
  const hire = useReport(
    (org, dates: PeriodQuery) => getHireReport(org, dates),
    'Не удалось построить отчёт по наёмной технике',
  );
  // Both dates are required here, unlike for the hire report. The chosen machine narrows the
  // request, and none leaves equipment_id out. It is also named in "of", which ties the report to
  // the machine it was built for.
  const profit = useReport(
    (org, { from, to }: { from: IsoDate; to: IsoDate }) =>
      getRentalProfitability(org, { date_from: from, date_to: to, equipment_id: machineId ?? undefined }),
    'Не удалось построить прибыльность',
    { of: [{ machineId }] },
  );
  // An open period will do: either date may be missing. Dates that can't be read give nothing, and
  // no request is sent.
  const buildHire = () => {
    const dates = readOpenPeriod(period);
    if (dates) hire.build(dates);
  };
  // The form's own read shows the fault at the period, so a bad date ends here without touching
  // the report already built.
  const buildProfit = () => {
    const days = period.read(periodDays(period.values));
    if (days) profit.build(days);
  };
  return { period, hire, profit, buildHire, buildProfit };
}

export function HireReportView({ period, hire, buildHire }: Reports) {
  return (
    <ReportPage period={period}>
      <PrimaryButton title="Построить отчёт" loading={hire.busy} onPress={buildHire} />
      <FieldError text={hire.error} />
      {hire.data && <FigureBlock title="Расходы на наёмную технику" figures={hireFigures(hire.data)} />}
    </ReportPage>
  );
}

/**
 * Figures can come without a single row; the muted line then explains why. With rows its text is
 * false, and nothing is said.
 */
export function ProfitView({ period, profit, buildProfit }: Reports) {
  return (
    <ReportPage period={period}>
      <PrimaryButton title="Построить прибыльность" loading={profit.busy} onPress={buildProfit} />
      <FieldError text={profit.error} />
      {profit.data && (
        <FigureBlock title="Доход и затраты по аренде" figures={profitFigures(profit.data)}>
          <TextLine kind="muted" text={!profit.data.rows?.length && 'За период нет подтверждённых актов аренды.'} />
        </FigureBlock>
      )}
    </ReportPage>
  );
}
