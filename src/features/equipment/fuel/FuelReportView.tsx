/*
 * Draws the fuel report for a period and, if chosen, one machine. The form, the loading state and
 * the build action come from the caller's hook, so this view holds no state. Pressing the button
 * or the retry line runs the same build, and the figures appear once there is data.
 */
import type { FuelReport } from '@/api/equipment/equipmentFuel';
import { money, NONE } from '@/core/text/format';
import { isGiven } from '@/core/text/numbers';
import { FigureBlock } from '@/features/equipment/hub/FigureBlock';
import { MachinePicker } from '@/features/equipment/hub/MachinePicker';
import { ReportPage } from '@/features/equipment/hub/ReportPage';
import type { EquipmentTabProps } from '@/features/equipment/hub/tabProps';
import { RetryLine } from '@/ui/controls/RetryLine';
import { PrimaryButton } from '@/ui/fields/fields';
import { titleOption } from '@/ui/pickers/CreatableSelect';
import type { useFuelReport } from './useFuelReport';

/**
 * The unit brings its own leading space: 55 with " л" gives "55 л", and a missing value gives the
 * placeholder without a unit.
 */
const figure = (value?: number | null, unit = '') => (isGiven(value) ? `${value}${unit}` : NONE);

/**
 * The keys are the labels on screen, and their order here is the order shown. The reports' own
 * consumption steps in when the actual one is null or undefined, so an actual 0 is kept.
 */
const figuresOf = (report: FuelReport) => ({
  Рапортов: figure(report.reports_count),
  Заправок: figure(report.refills_count),
  'Отработано, ч': figure(report.worked_hours),
  'Пробег, км': figure(report.distance_km),
  Заправлено: figure(report.refilled_litres, ' л'),
  'Сумма заправок': money(report.refilled_amount),
  'Факт расхода': figure(report.fuel_actual ?? report.fuel_actual_report, ' л'),
  Норма: figure(report.fuel_norm, ' л'),
  Отклонение: figure(report.fuel_variance_litres, ' л'),
  'Отклонение, ₽': money(report.fuel_variance_amount),
  'Л/моточас': figure(report.litres_per_hour),
});

interface FuelReportViewProps extends Pick<EquipmentTabProps, 'equipment'> {
  report: ReturnType<typeof useFuelReport>;
}

export function FuelReportView({ equipment, report: { form, load, build } }: FuelReportViewProps) {
  // An empty choice stands for all machines, and new ones cannot be created from here.
  const machine = (
    <MachinePicker
      {...form.pick('equipment_id')}
      list={equipment}
      toOption={titleOption}
      none="Вся техника"
      placeholder="Вся техника"
      creatable={false}
    />
  );
  return (
    <ReportPage period={form} head={machine}>
      <PrimaryButton title="Построить отчёт" loading={load.busy} onPress={build} />
      <RetryLine text={load.error} onRetry={build} padded={false} />
      {load.data && (
        <FigureBlock
          title={load.data.equipment_title || 'Вся техника'}
          figures={Object.entries(figuresOf(load.data)).map(([label, value]) => ({ label, value }))}
        />
      )}
    </ReportPage>
  );
}
