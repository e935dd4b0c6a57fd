/*
 * Draws one month as a grid of days and hands the pressed one up as text. The typed value is
 * parsed on each render to mark its day, but it sets the month shown only at the start; from then
 * on the arrows move that month alone. `dateText` writes both the cells and the chosen date, so
 * marking a day is a comparison of texts. Picking doesn't close the sheet: the owner does that in
 * `onPick`.
 */
import { useState } from 'react';
import { Pressable, ScrollView, Text, View } from 'react-native';
import { tapsFreely } from '@/core/feedback/TapGuard';
import { todayRu } from '@/core/text/format';
import { parseDate } from '@/core/text/parse';
import { createStyles } from '@/core/theme/theme';
import { chosenState } from '@/ui/controls/chosenState';
import type { IconName } from '@/ui/controls/Icon';
import { IconButton } from '@/ui/controls/IconButton';
import { Sheet } from '@/ui/sheets/Sheet';
import { dateText, type Month, moveMonth, weeksOf } from './calendarMonth';

const MONTHS = [
  'Январь',
  'Февраль',
  'Март',
  'Апрель',
  'Май',
  'Июнь',
  'Июль',
  'Август',
  'Сентябрь',
  'Октябрь',
  'Ноябрь',
  'Декабрь',
];
/**
 * Monday first, the order in which `weeksOf` fills a week. The names also serve as keys of the
 * empty cells.
 */
const WEEKDAYS = ['Пн', 'Вт', 'Ср', 'Чт', 'Пт', 'Сб', 'Вс'];

/**
 * `getMonth` counts from 0 while `Month` counts from 1: in July it gives 6, and 7 is kept.
 */
function currentMonth(): Month {
  const now = new Date();
  return { year: now.getFullYear(), month: now.getMonth() + 1 };
}

interface CalendarSheetProps {
  /** The date to start from, as typed. */
  value: string;
  /** Gets DD.MM.YYYY, or the empty text for no date. */
  onPick: (date: string) => void;
  onClose: () => void;
}

export function CalendarSheet({ value, onPick, onClose }: CalendarSheetProps) {
  const styles = useStyles();
  // Read once, so the ring stays on one day while the sheet is open; the button for today asks
  // again when pressed.
  const [today] = useState(todayRu);
  const chosen = parseDate(value);
  // `currentMonth` goes in uncalled, as an initializer that `useState` runs only when the value
  // doesn't read as a date. A date that does read goes in whole, with its day.
  const [shown, setShown] = useState<Month>(chosen ?? currentMonth);
  const turn = (icon: IconName, label: string, months: number) => (
    <IconButton quick icon={icon} label={label} onPress={() => setShown(moveMonth(shown, months))} />
  );
  return (
    <Sheet label="Календарь" onClose={onClose} animation="fade" style={styles.sheet}>
      <ScrollView style={styles.scroller} contentContainerStyle={styles.blocks}>
        <View style={styles.row}>
          {turn('chevron-double-left', 'Год назад', -12)}
          {turn('chevron-left', 'Месяц назад', -1)}
          <Text style={styles.title} aria-live="polite">
            {MONTHS[shown.month - 1]} {shown.year}
          </Text>
          {turn('chevron-right', 'Месяц вперёд', 1)}
          {turn('chevron-double-right', 'Год вперёд', 12)}
        </View>
        <View style={styles.row}>
          {WEEKDAYS.map((weekday, index) => (
            <Text key={weekday} style={[styles.weekday, index > 4 && styles.dayOff]}>
              {weekday}
            </Text>
          ))}
        </View>
        <View style={styles.weeks}>
          {weeksOf(shown).map((week, row) => (
            // biome-ignore lint/suspicious/noArrayIndexKey: a week is its place in the month
            <View key={row} style={styles.row}>
              {week.map((day, weekday) => {
                // The day comes after the spread because `shown` may still carry the day of the
                // chosen date. An empty cell leaves `date` undefined and is drawn as a blank of
                // the same size, which holds the columns in line.
                const date = day && dateText({ ...shown, day });
                return date ? (
                  <Day
                    key={date}
                    date={date}
                    isChosen={chosen !== undefined && date === dateText(chosen)}
                    isToday={date === today}
                    onPick={onPick}
                  />
                ) : (
                  <View key={WEEKDAYS[weekday]} style={styles.day} />
                );
              })}
            </View>
          ))}
        </View>
      </ScrollView>
      <View style={styles.row}>
        <Pressable role="button" style={styles.action} onPress={() => onPick(todayRu())}>
          <Text style={[styles.actionText, styles.main]}>Сегодня</Text>
        </Pressable>
        <Pressable role="button" accessibilityLabel="Очистить дату" style={styles.action} onPress={() => onPick('')}>
          <Text style={styles.actionText}>Очистить</Text>
        </Pressable>
        <Pressable role="button" style={styles.action} onPress={onClose}>
          <Text style={styles.actionText}>Отмена</Text>
        </Pressable>
      </View>
    </Sheet>
  );
}

interface DayProps {
  /**
   * The whole date as DD.MM.YYYY: it is read out and handed to `onPick`, and its first two
   * characters give the number in the cell, so '07.03.2026' shows 7.
   */
  date: string;
  isChosen: boolean;
  isToday: boolean;
  onPick: (date: string) => void;
}

function Day({ date, isChosen, isToday, onPick }: DayProps) {
  const styles = useStyles();
  return (
    <Pressable
      role="button"
      accessibilityLabel={`Выбрать ${date}`}
      {...chosenState(isChosen)}
      {...tapsFreely}
      style={[styles.day, isToday && styles.today, isChosen && styles.chosen]}
      onPress={() => onPick(date)}
    >
      <Text style={[styles.number, isChosen && styles.chosenNumber]}>{Number(date.slice(0, 2))}</Text>
    </Pressable>
  );
}

/**
 * `chosen` is applied after `today`, so its zero border wins on a day that is both. `weekday` and
 * `day` have the same width and shrink alike, which keeps the names above their columns.
 */
const useStyles = createStyles(({ colors, sizes, fonts }) => ({
  sheet: { maxWidth: 420, maxHeight: '92%', gap: 10 },
  scroller: { flexGrow: 0, flexShrink: 1 },
  blocks: { gap: 10 },
  row: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between' },
  title: { flex: 1, fontSize: fonts.lg, fontWeight: '700', textAlign: 'center', color: colors.text },
  weekday: {
    width: sizes.touchTarget,
    flexShrink: 1,
    fontSize: fonts.sm,
    fontWeight: '600',
    textAlign: 'center',
    color: colors.textSecondary,
  },
  dayOff: { color: colors.danger },
  // Room for six weeks, so that the buttons above stay under the finger while months go by.
  weeks: { minHeight: 6 * sizes.touchTarget },
  day: {
    width: sizes.touchTarget,
    height: sizes.touchTarget,
    flexShrink: 1,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: sizes.touchTarget / 2,
  },
  today: { borderWidth: 1, borderColor: colors.link },
  chosen: { borderWidth: 0, backgroundColor: colors.primary },
  number: { fontSize: fonts.md, color: colors.text },
  chosenNumber: { fontWeight: '700', color: '#ffffff' },
  action: { minWidth: 88, minHeight: sizes.touchTarget, alignItems: 'center', justifyContent: 'center' },
  actionText: { fontSize: fonts.md, color: colors.textSecondary },
  main: { fontWeight: '600', color: colors.link },
}));
