/*
 * Shows a person's hours and sum in a row's title line, with a chip below for each marked day. The
 * days of the period set the order of the chips, and the row's `byDay` map supplies their content,
 * so both must use the same day keys.
 */
import { Text, View } from 'react-native';
import { hours, money } from '@/core/text/format';
import { createStyles } from '@/core/theme/theme';
import { RecordRow } from '@/ui/lists/RecordRow';
import { chipText, dayTitle, type ReportDay, type TimesheetReportRow } from './timesheetReport';

/** One person's totals, and each day that has a mark. */
export function PersonCard({ row, days }: { row: TimesheetReportRow; days: readonly ReportDay[] }) {
  const styles = useStyles();
  return (
    <RecordRow title={row.name} amount={`${hours(row.totalHours)} · ${money(row.totalAmount)}`}>
      <View style={styles.chips}>
        {days.map((day) => {
          // A day without a mark has no cell and gets no chip, unlike in the matrix, where columns
          // must line up.
          const cell = row.byDay.get(day.key);
          return cell ? (
            <View key={day.key} style={styles.chip}>
              <Text style={styles.day}>{dayTitle(day)}</Text>
              <Text style={styles.value}>{chipText(cell)}</Text>
            </View>
          ) : null;
        })}
      </View>
    </RecordRow>
  );
}

const useStyles = createStyles(({ colors, fonts }) => ({
  chips: { flexDirection: 'row', flexWrap: 'wrap', gap: 6, paddingBottom: 4 },
  chip: { minWidth: 50, alignItems: 'center', padding: 4, borderRadius: 8, backgroundColor: colors.bgPrimary },
  day: { fontSize: fonts.xs, color: colors.textSecondary },
  value: { fontSize: fonts.sm, fontWeight: '600', color: colors.text },
}));
