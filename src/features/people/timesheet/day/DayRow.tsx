/*
 * Draws one person's day as a card with two separate touch areas: the main part opens the mark,
 * and the button beside it, when offered, makes a standard one. The exported DayRow wraps this in
 * memo with its own comparison, first of the row's fields and then of the other props, each one
 * level deep. A row object made anew with the same field values is therefore not drawn again, but
 * a record that is a new object is.
 */
import { memo } from 'react';
import { ActivityIndicator, Pressable, Text, View } from 'react-native';
import { shallow } from 'zustand/shallow';
import { tapsOnce } from '@/core/feedback/TapGuard';
import { useIsOutdated } from '@/core/screen/outdated';
import { createStyles, useTheme } from '@/core/theme/theme';
import { recordLockReason } from '@/features/people/timesheet/marks/timesheetRights';
import { TextLine } from '@/ui/cards/TextLine';
import { Icon } from '@/ui/controls/Icon';
import { type DaySheetRow, markLine, rowTitle } from './daySheet';

interface DayRowProps {
  row: DaySheetRow;
  /** Its quick mark is being sent. */
  marking: boolean;
  /**
   * Compared by reference, like onQuickMark: a parent that makes a new function at each render
   * causes all rows to be drawn again.
   */
  onOpen: (row: DaySheetRow) => void;
  /** Without it the quick mark isn't offered. */
  onQuickMark?: (row: DaySheetRow) => unknown;
}

function Row({ row, marking, onOpen, onQuickMark }: DayRowProps) {
  const styles = useStyles();
  const { colors } = useTheme();
  // An outdated row is faded, and both of its touch areas are disabled, so nothing is opened or
  // marked from old data.
  const stale = useIsOutdated('row');
  const { title, record } = row;
  // With a record the icon tells a locked mark from an editable one; without a record it is a
  // plus. It shows only where the quick mark isn't offered, and a locked mark can still be opened.
  const icon = record ? (
    <Icon name={recordLockReason(record) ? 'lock-outline' : 'pencil-outline'} color={colors.textSecondary} />
  ) : (
    <Icon name="plus-circle-outline" color={colors.link} />
  );
  // The two areas are siblings, not one inside the other, so a press on the quick button doesn't
  // open the mark as well. While the quick mark is being sent the main part is disabled, so the
  // day can't be opened as unmarked in the meantime.
  return (
    <View style={[styles.card, stale && styles.stale]}>
      <Pressable
        {...tapsOnce}
        role="button"
        accessibilityLabel={`${title} — открыть отметку дня`}
        disabled={stale || marking}
        style={({ pressed }) => [styles.main, pressed && styles.pressed]}
        onPress={() => onOpen(row)}
      >
        <View style={styles.texts}>
          <TextLine text={rowTitle(row)} kind="strong" />
          <Text style={[styles.line, record && styles.marked]}>{markLine(record)}</Text>
          {record?.updated_by_name ? (
            <Text style={styles.author} numberOfLines={1}>
              изменил: {record.updated_by_name}
            </Text>
          ) : null}
        </View>
        {!onQuickMark && icon}
      </Pressable>
      {onQuickMark && (
        <Pressable
          role="button"
          accessibilityLabel={`Отметить 09:00–18:00: ${title}`}
          accessibilityHint="Создаст отметку с обедом 60 минут без открытия формы"
          aria-busy={marking}
          disabled={stale}
          style={({ pressed }) => [styles.quick, pressed && styles.pressed]}
          onPress={() => void onQuickMark(row)}
        >
          {marking ? <ActivityIndicator color={colors.buttonText} /> : <Text style={styles.quickText}>09–18</Text>}
        </Pressable>
      )}
    </View>
  );
}

/** All rows are made anew with each new mark; only the one that differs is drawn again. */
export const DayRow = memo(
  Row,
  ({ row: before, ...rest }, { row: after, ...next }) => shallow(before, after) && shallow(rest, next),
);

/**
 * The stale style fades the whole card, while pressed applies just to the area under the finger.
 */
const useStyles = createStyles(({ colors, sizes, fonts, frames }) => ({
  card: { ...frames.card, flexDirection: 'row', alignItems: 'center' },
  stale: { opacity: 0.4 },
  pressed: { opacity: 0.7 },
  // As tall without a mark as with one: else each quick mark moves the next row's button from under the finger.
  main: { flex: 1, minHeight: 74, flexDirection: 'row', alignItems: 'center', gap: 8, padding: sizes.gap },
  texts: { flex: 1, gap: 2 },
  line: { fontSize: fonts.sm, color: colors.textSecondary },
  marked: { color: colors.text },
  author: { fontSize: fonts.xs, color: colors.textSecondary },
  quick: {
    width: 72,
    minHeight: sizes.buttonMinHeight,
    alignItems: 'center',
    justifyContent: 'center',
    marginRight: 8,
    borderRadius: sizes.radiusSm,
    backgroundColor: colors.button,
  },
  quickText: { fontSize: fonts.md, fontWeight: '700', color: colors.buttonText },
}));
