/*
 * Draws works as bars on a row of days, with a name column on the left. layOutGantt turns the
 * items and the width of a day into day cells and bar positions, and the component places them
 * without further date arithmetic. The header and the rows are separate flex rows, so they line up
 * just because both use the same name width and the same total width of days. The colour of a bar
 * comes from lookOf, whose results are names of styles in the sheet below.
 */
import { Pressable, ScrollView, Text, View } from 'react-native';
import { EmptyState } from '@/core/feedback/StateViews';
import { tapsOnce } from '@/core/feedback/TapGuard';
import { createStyles } from '@/core/theme/theme';
import { type GanttItem, layOutGantt } from './ganttLayout';

interface GanttProps {
  items: readonly GanttItem[];
  /**
   * Width of one day column; it scales the header cells and the bars alike, as the layout gets the
   * same number.
   */
  dayWidth?: number;
  /**
   * Called with the id of the work from both its name and its bar; without it the taps do nothing.
   */
  onPressWork?: (id: string) => void;
}

/**
 * Used both for the name cells and for the total width of the content, so changing it in one place
 * alone would cut off or stretch the days.
 */
const NAME_WIDTH = 190;

/**
 * Being critical wins over the status, so a critical work that is done still gets the critical
 * look. A status other than done or in_progress falls back to planned. Each result must exist as a
 * key in the styles, since it is used to index them.
 */
function lookOf({ isCritical, status }: GanttItem) {
  if (isCritical) return 'critical';
  return status === 'done' || status === 'in_progress' ? status : 'planned';
}

/** The works of a plan as bars by days. It scrolls sideways; up and down is left to the page. */
export function Gantt({ items, dayWidth = 28, onPressWork }: GanttProps) {
  const styles = useStyles();
  const layout = layOutGantt(items, dayWidth);
  // The layout is empty when there is nothing to place on the days, and everything below relies on
  // it being there.
  if (!layout) return <EmptyState text="Нет работ с датами — диаграмма появится после заполнения сроков." />;
  // With 10 days of 28 the lanes are 280 wide and the whole content is 190 + 280 = 470.
  const daysWidth = layout.days.length * dayWidth;
  return (
    <ScrollView horizontal showsHorizontalScrollIndicator>
      <View style={{ width: NAME_WIDTH + daysWidth }}>
        <View style={styles.header}>
          <View style={styles.name}>
            <Text style={[styles.title, styles.bold]}>Работа</Text>
          </View>
          {layout.days.map(({ index, label, isWeekend }) => (
            <View key={index} style={[styles.day, { width: dayWidth }]}>
              <Text style={styles.dayLabel}>{label}</Text>
              {isWeekend && <View style={styles.weekend} />}
            </View>
          ))}
          <View style={styles.headerFrame} />
        </View>
        {layout.rows.map(({ item, bar }) => (
          <View key={item.id} style={styles.row}>
            <Pressable
              {...tapsOnce}
              role="button"
              accessibilityLabel={`Работа: ${item.title}`}
              style={styles.name}
              onPress={() => onPressWork?.(item.id)}
            >
              <Text style={styles.title} numberOfLines={2}>
                {item.title}
              </Text>
            </Pressable>
            <Pressable
              {...tapsOnce}
              role="button"
              accessibilityLabel={`Полоса: ${item.title}${item.isCritical ? ' (критический путь)' : ''}`}
              style={[styles.lane, { width: daysWidth }]}
              onPress={() => onPressWork?.(item.id)}
            >
              <View style={[styles.bar, styles[lookOf(item)], { left: bar.left, width: bar.width }]}>
                {bar.label ? (
                  <Text style={styles.dates} numberOfLines={1}>
                    {bar.label}
                  </Text>
                ) : null}
              </View>
            </Pressable>
          </View>
        ))}
      </View>
    </ScrollView>
  );
}

const useStyles = createStyles(({ colors, sizes, fonts }) => {
  // Shared by the header and the frame laid over it, so that their rounded corners coincide.
  const corners = { borderTopLeftRadius: sizes.radiusSm, borderTopRightRadius: sizes.radiusSm };
  return {
    header: { ...corners, minHeight: 34, flexDirection: 'row', backgroundColor: colors.bgSecondary },
    // Over the header, since a border of its own would push the days off their bars.
    headerFrame: { ...corners, position: 'absolute', inset: 0, borderWidth: 1, borderColor: colors.border },
    day: { alignItems: 'center', justifyContent: 'center' },
    dayLabel: { fontSize: 10, color: colors.text },
    weekend: { position: 'absolute', left: 0, right: 0, bottom: 1, height: 3, backgroundColor: colors.inputBorder },
    row: { flexDirection: 'row', borderBottomWidth: 1, borderColor: colors.border, backgroundColor: colors.card },
    name: {
      width: NAME_WIDTH,
      justifyContent: 'center',
      paddingHorizontal: 8,
      borderRightWidth: 1,
      borderColor: colors.border,
    },
    title: { fontSize: fonts.xs, color: colors.text },
    bold: { fontWeight: '700' },
    // Hides what lies past the last drawn day.
    lane: { height: 48, alignSelf: 'center', overflow: 'hidden' },
    bar: { position: 'absolute', top: 10, height: 28, justifyContent: 'center', paddingHorizontal: 6, borderRadius: 6 },
    critical: { borderWidth: 2, borderColor: '#8E0000', backgroundColor: '#C62828' },
    done: { backgroundColor: '#2E7D32' },
    in_progress: { backgroundColor: '#1565C0' },
    planned: { backgroundColor: colors.button },
    dates: { fontSize: 10, color: '#ffffff' },
  };
});
