/*
 * Draws a table of hours with people down and days across, between a line of dates and a line of
 * totals. All three kinds of line go through `Line`, whose fixed column widths keep them aligned.
 * The whole table scrolls sideways as one, while only the people scroll up and down, so the dates
 * and totals stay in sight. `cellText()` without a cell gives the text of an empty day, which
 * `Line` also uses to recognise one.
 */
import { FlashList } from '@shopify/flash-list';
import { ScrollView, StyleSheet, Text, View } from 'react-native';
import { hours, money } from '@/core/text/format';
import { createStyles } from '@/core/theme/theme';
import { byDayTotals, cellText, dayTitle, type ReportDay, type TimesheetReportRow } from './timesheetReport';

/**
 * Used both for the cells and for the width of the whole table, which must agree: 31 days take 200
 * + 54 × 31 + 90 = 1964.
 */
const WIDTHS = { name: 200, day: 54, total: 90 };
/**
 * Both the height of a line and the measure for the list's window: 3 people get 120, and 20 people
 * get 8.5 × 40 = 340.
 */
const ROW_HEIGHT = 40;
/** More people scroll between the dates and the totals. The half row shows that there are more. */
const ROWS_IN_SIGHT = 8.5;

interface ReportMatrixProps {
  rows: readonly TimesheetReportRow[];
  days: readonly ReportDay[];
  /**
   * Comes from the caller, so that the corner shows the same figure as the summary above the
   * table.
   */
  totalHours: number;
}

/** People by days. */
export function ReportMatrix({ rows, days, totalHours }: ReportMatrixProps) {
  const styles = useStyles();
  // Days without hours are absent from this map, even if somebody has a day of rest there; the
  // bottom line then shows them as empty.
  const totals = byDayTotals(rows);
  return (
    <ScrollView horizontal style={styles.matrix} accessibilityLabel="Часы по дням">
      <View style={{ width: WIDTHS.name + WIDTHS.day * days.length + WIDTHS.total }}>
        <Line name="Сотрудник" cells={days.map(dayTitle)} total="Итого" strong />
        {rows.length > 0 && (
          <View style={{ height: Math.min(rows.length, ROWS_IN_SIGHT) * ROW_HEIGHT }}>
            <FlashList
              data={rows}
              keyExtractor={({ key }) => key}
              renderItem={({ item }) => <PersonLine row={item} days={days} />}
              maintainVisibleContentPosition={{ disabled: true }}
              nestedScrollEnabled
              scrollEventThrottle={16}
            />
          </View>
        )}
        <Line
          name="Итого часов"
          cells={days.map(({ key }) => String(totals.get(key) ?? cellText()))}
          total={hours(totalHours)}
          strong
        />
      </View>
    </ScrollView>
  );
}

/**
 * Looks the cells up in the order of `days`, so that each falls under its date. The total breaks
 * into two lines, hours above money, to fit its narrow column.
 */
const PersonLine = ({ row, days }: { row: TimesheetReportRow; days: readonly ReportDay[] }) => (
  <Line
    name={row.name}
    cells={days.map(({ key }) => cellText(row.byDay.get(key)))}
    total={`${hours(row.totalHours)} /\n${money(row.totalAmount)}`}
  />
);

/**
 * `cells` must hold one text per day, in the order of the days, since nothing but position ties a
 * cell to its column. `strong` marks the first and last lines.
 */
function Line({ name, cells, total, strong }: { name: string; cells: string[]; total: string; strong?: boolean }) {
  const styles = useStyles();
  const text = [styles.text, strong && styles.bold];
  return (
    <View style={[styles.line, strong && styles.edge]}>
      <Text style={[text, styles.name]} numberOfLines={1}>
        {name}
      </Text>
      {cells.map((cell, column) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: a cell is known by its column
        <Text key={column} style={[text, styles.day, cell === cellText() && styles.empty]}>
          {cell}
        </Text>
      ))}
      <Text style={[text, styles.total]}>{total}</Text>
    </View>
  );
}

const useStyles = createStyles(({ colors, sizes, fonts }) => ({
  matrix: { borderWidth: 1, borderRadius: sizes.radius, borderColor: colors.border, backgroundColor: colors.card },
  line: {
    height: ROW_HEIGHT,
    flexDirection: 'row',
    alignItems: 'center',
    borderBottomWidth: StyleSheet.hairlineWidth,
    borderBottomColor: colors.border,
  },
  edge: { backgroundColor: colors.bgSecondary },
  text: { fontSize: fonts.sm, color: colors.text },
  bold: { fontWeight: '700' },
  name: { width: WIDTHS.name, paddingHorizontal: 8 },
  day: { width: WIDTHS.day, textAlign: 'center' },
  empty: { color: colors.textSecondary },
  total: { width: WIDTHS.total, paddingRight: 6, fontSize: fonts.xs, textAlign: 'right' },
}));
