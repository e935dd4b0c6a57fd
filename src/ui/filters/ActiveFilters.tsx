/*
 * Draws the filters in force as a wrapping row of chips, where a press anywhere on a chip calls
 * the `onRemove` of its filter. Nothing is stored here, so a chip stays until the caller passes a
 * list without it.
 */
import { Pressable, Text, View } from 'react-native';
import { tapsOnce } from '@/core/feedback/TapGuard';
import { createStyles, useTheme } from '@/core/theme/theme';
import { Icon } from '@/ui/controls/Icon';

/** A filter that narrows the list now, shown as a chip that takes it off. */
export interface ActiveFilter {
  key: string;
  /**
   * Cut to one line on the chip, but given in full to screen readers.
   */
  label: string;
  onRemove: () => void;
}

export function ActiveFilters({ filters }: { filters: readonly ActiveFilter[] }) {
  const styles = useStyles();
  const { colors } = useTheme();
  // An empty row would still take up its bottom padding of 8.
  if (filters.length === 0) return null;
  return (
    <View style={styles.row}>
      {filters.map(({ key, label, onRemove }) => (
        <Pressable
          key={key}
          {...tapsOnce}
          role="button"
          accessibilityLabel={`Снять фильтр: ${label}`}
          style={styles.chip}
          onPress={onRemove}
        >
          <Text style={styles.text} numberOfLines={1}>
            {label}
          </Text>
          <Icon name="close" size={14} color={colors.textSecondary} />
        </Pressable>
      ))}
    </View>
  );
}

/**
 * `maxWidth` on the chip and `flexShrink` on its text work together: a long label gives way and
 * the cross stays in view.
 */
const useStyles = createStyles(({ colors, sizes, fonts }) => ({
  row: { flexDirection: 'row', flexWrap: 'wrap', gap: 6, paddingHorizontal: 16, paddingBottom: 8 },
  chip: {
    minHeight: sizes.touchTarget,
    maxWidth: '100%',
    flexDirection: 'row',
    alignItems: 'center',
    gap: 6,
    paddingHorizontal: 12,
    borderWidth: 1,
    borderRadius: sizes.radiusLg,
    borderColor: colors.border,
    backgroundColor: colors.bgSecondary,
  },
  text: { flexShrink: 1, fontSize: fonts.xs, color: colors.text },
}));
