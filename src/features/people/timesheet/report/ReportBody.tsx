/*
 * Lays out a finished report as one list: the person cards are its items, and the summary and the
 * matrix form its header. The totals are worked out from the rows given, so they shrink together
 * with the search. The same total of hours goes to the matrix, which keeps its corner figure equal
 * to the one in the summary. Loading and wrong dates are handled by the screen before this is
 * drawn.
 */
import { Text, View } from 'react-native';
import { hours, money } from '@/core/text/format';
import { joinParts } from '@/core/text/text';
import { createStyles, useTheme } from '@/core/theme/theme';
import { TextLine } from '@/ui/cards/TextLine';
import { Icon } from '@/ui/controls/Icon';
import { DataList } from '@/ui/lists/DataList';
import { PersonCard } from './PersonCard';
import { ReportMatrix } from './ReportMatrix';
import { type ReportDay, reportTotals, type TimesheetReportRow } from './timesheetReport';

interface ReportBodyProps {
  /** Those that the search leaves: every figure covers only them. */
  rows: readonly TimesheetReportRow[];
  /**
   * Every day shown, with or without marks; the summary counts them and the matrix makes a column
   * of each.
   */
  days: readonly ReportDay[];
  /** "01.05.2025 — 31.05.2025" */
  period: string;
  /**
   * Kept apart from `objectTitle`, which is missing when the chosen object isn't among those
   * loaded. The note about marks without an object must show even then.
   */
  byObject: boolean;
  objectTitle?: string;
  searched: boolean;
}

/**
 * The search comes first: with one typed, the period may well have marks that the search hides, so
 * saying that there are none could be untrue.
 */
function emptyText({ searched, byObject }: ReportBodyProps) {
  if (searched) return 'Ничего не найдено — измените поиск или фильтры';
  return byObject ? 'За выбранный период по этому объекту отметок нет' : 'За выбранный период отметок нет';
}

/** The totals, the matrix and a card for each person. */
export function ReportBody(props: ReportBodyProps) {
  const { rows, days, period, byObject, objectTitle } = props;
  const styles = useStyles();
  const { colors } = useTheme();
  // The amount is undefined as soon as one person's sum is unknown, for instance while a changed
  // mark waits to be sent; the hours are still added up.
  const totals = reportTotals(rows);
  const figure = (label: string, value: string | number) => (
    <Text style={styles.figure}>
      {label}
      <Text style={styles.bold}>{value}</Text>
    </Text>
  );

  // The icon for an empty report sits here, while its text comes from the list through
  // `emptyText`.
  const header = (
    <View style={styles.header}>
      <View style={styles.summary}>
        <View style={styles.figures}>
          {figure('Людей: ', totals.people)}
          {figure('Часов: ', hours(totals.hours))}
          {figure('Сумма: ', money(totals.amount))}
        </View>
        <TextLine
          text={joinParts([
            `Период: ${period}`,
            `дней в периоде: ${days.length}`,
            objectTitle && `объект: ${objectTitle}`,
          ])}
          kind="muted"
        />
        {byObject && (
          <TextLine
            text="Показаны только отметки выбранного объекта. Отметки без объекта в фильтр не входят."
            kind="muted"
          />
        )}
      </View>
      <ReportMatrix rows={rows} days={days} totalHours={totals.hours} />
      <Text style={styles.heading} role="heading">
        По людям
      </Text>
      {rows.length === 0 && (
        <View style={styles.nothing}>
          <Icon name="calendar-blank-outline" size={40} color={colors.textSecondary} />
        </View>
      )}
    </View>
  );
  return (
    <DataList
      data={rows}
      keyExtractor={({ key }) => key}
      renderItem={(row) => <PersonCard row={row} days={days} />}
      header={header}
      emptyText={emptyText(props)}
      expandable={false}
      contentStyle={styles.content}
    />
  );
}

const useStyles = createStyles(({ colors, sizes, fonts }) => ({
  content: { maxWidth: 1400 },
  header: { gap: sizes.gap },
  summary: { gap: 4, padding: sizes.gap, borderRadius: sizes.radius, backgroundColor: colors.card },
  figures: { flexDirection: 'row', flexWrap: 'wrap', columnGap: sizes.gap },
  figure: { fontSize: fonts.md, color: colors.text },
  bold: { fontWeight: '700' },
  heading: { fontSize: fonts.lg, fontWeight: '700', color: colors.text },
  // Down to the list's own empty text.
  nothing: { alignItems: 'center', marginBottom: -36 },
}));
