/*
 * Draws the heading of a foldable group, with its icon, title, number of sections and an arrow. It
 * holds no state of its own: the owner passes whether the group is open and changes that in answer
 * to a press.
 */
import { Pressable, Text } from 'react-native';
import { tapsOnce } from '@/core/feedback/TapGuard';
import { createStyles, useTheme } from '@/core/theme/theme';
import { Icon, type IconName } from '@/ui/controls/Icon';

interface GroupHeadProps {
  title: string;
  icon: IconName;
  /**
   * Shown as a bare number, but spoken together with the title, as "title: 5 разделов".
   */
  count: number;
  /**
   * Drives both the arrow, which points up while open, and the state told to screen readers.
   */
  expanded: boolean;
  onPress: () => void;
}

/** Folds a group of sections, in the menu and on the home screen. */
export function GroupHead({ title, icon, count, expanded, onPress }: GroupHeadProps) {
  const styles = useStyles();
  const { colors } = useTheme();
  return (
    <Pressable
      role="button"
      accessibilityLabel={`${title}: ${count} разделов`}
      aria-expanded={expanded}
      {...tapsOnce}
      style={styles.head}
      onPress={onPress}
    >
      <Icon name={icon} color={colors.textSecondary} />
      <Text style={styles.title}>{title.toUpperCase()}</Text>
      <Text style={styles.count}>{count}</Text>
      <Icon name={expanded ? 'chevron-up' : 'chevron-down'} color={colors.textSecondary} />
    </Pressable>
  );
}

const useStyles = createStyles(({ colors, sizes, fonts }) => ({
  head: { minHeight: sizes.touchTarget, flexDirection: 'row', alignItems: 'center', gap: 8, paddingHorizontal: 10 },
  title: { flex: 1, fontSize: fonts.sm, fontWeight: '700', color: colors.textSecondary },
  count: { fontSize: fonts.sm, color: colors.textSecondary },
}));
