import { ScrollView, Text, View } from 'react-native';
import type { FuelReport } from '@/api/equipment/equipmentFuel';
import { money, NONE } from '@/core/text/format';
import { isGiven } from '@/core/text/numbers';
import { createStyles } from '@/core/theme/theme';
import { MachinePicker } from '@/features/equipment/hub/MachinePicker';
import type { EquipmentTabProps } from '@/features/equipment/hub/tabProps';
import { RetryLine } from '@/ui/controls/RetryLine';
import { DateField, PrimaryButton } from '@/ui/fields/fields';
import { RecordRow } from '@/ui/lists/RecordRow';
import { titleOption } from '@/ui/pickers/CreatableSelect';
import type { useFuelReport } from './useFuelReport';

const figure = (value?: number | null, unit = '') => (isGiven(value) ? `${value}${unit}` : NONE);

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
  const styles = useStyles();
  return (
    <ScrollView contentContainerStyle={styles.content} keyboardShouldPersistTaps="handled">
      <MachinePicker
        {...form.pick('equipment_id')}
        list={equipment}
        toOption={titleOption}
        none="Вся техника"
        placeholder="Вся техника"
        creatable={false}
      />
      <View style={styles.row}>
        <DateField {...form.text('from')} label="С даты" style={styles.half} />
        <DateField {...form.text('to')} label="По дату" style={styles.half} />
      </View>
      <PrimaryButton title="Построить отчёт" loading={load.loading || load.refreshing} onPress={build} />
      <RetryLine text={load.error} onRetry={build} padded={false} />
      {load.data && (
        <RecordRow title={load.data.equipment_title || 'Вся техника'}>
          {Object.entries(figuresOf(load.data)).map(([label, value]) => (
            <View key={label} style={styles.row}>
              <Text style={styles.label}>{label}</Text>
              <Text style={styles.value}>{value}</Text>
            </View>
          ))}
        </RecordRow>
      )}
    </ScrollView>
  );
}

const useStyles = createStyles(({ colors, sizes, fonts }) => ({
  content: { gap: sizes.gap, paddingHorizontal: sizes.screenPadding, paddingBottom: sizes.screenPadding },
  row: { flexDirection: 'row', gap: sizes.gap },
  half: { flex: 1 },
  label: { flex: 1, fontSize: fonts.md, color: colors.textSecondary },
  value: { fontSize: fonts.md, fontWeight: '600', color: colors.text },
}));
