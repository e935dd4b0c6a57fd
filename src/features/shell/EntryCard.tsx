/*
 * Draws a pressable card with an icon, a title and optional text, and runs the caller's handler
 * when pressed. The card keeps no state: its look, its spoken name and whether it can be pressed
 * follow from the props. A card marked as later is faded, tagged and disabled in one go.
 */
import { Pressable, type StyleProp, Text, View, type ViewStyle } from 'react-native';
import { tapsOnce } from '@/core/feedback/TapGuard';
import { createStyles, useTheme } from '@/core/theme/theme';
import { Icon, type IconName } from '@/ui/controls/Icon';

interface EntryCardProps {
  icon: IconName;
  title: string;
  /**
   * Left out, with its spacing, when missing or empty.
   */
  text?: string;
  /** Read out in place of the title and the text. */
  label?: string;
  /** At the right end: says what a press does. */
  endIcon?: IconName;
  /** Background of the icon. */
  tint?: string;
  /** Not built yet: shows "скоро" and doesn't open. */
  later?: boolean;
  /**
   * The result is dropped, so an async handler fits here, but it must handle its own failures.
   */
  onPress: () => unknown;
  /**
   * Applied last, so it can override the card's own look, the fading included.
   */
  style?: StyleProp<ViewStyle>;
}

/** A way into something: a section, a new record, a download. */
export function EntryCard(props: EntryCardProps) {
  // Without a label none is set, and the texts inside are read out, "скоро" among them. A given
  // label replaces those texts, which is why "скоро" has to be added to it by hand.
  const { icon, title, text, label, endIcon, tint, later = false, onPress, style } = props;
  const styles = useStyles();
  const { colors } = useTheme();
  return (
    <Pressable
      role="button"
      {...tapsOnce}
      accessibilityLabel={label && later ? `${label}, скоро` : label}
      disabled={later}
      style={[styles.card, later && styles.later, style]}
      onPress={() => void onPress()}
    >
      <View style={[styles.icon, tint ? { backgroundColor: tint } : null]}>
        <Icon name={icon} size={24} color={tint ? '#ffffff' : colors.link} />
      </View>
      <View style={styles.texts}>
        <View style={styles.head}>
          <Text numberOfLines={2} style={styles.title}>
            {title}
          </Text>
          {later && <Text style={styles.soon}>скоро</Text>}
        </View>
        {text ? (
          <Text numberOfLines={3} style={styles.text}>
            {text}
          </Text>
        ) : null}
      </View>
      {endIcon && <Icon name={endIcon} size={22} color={colors.textSecondary} />}
    </Pressable>
  );
}

/**
 * The title may shrink but the "скоро" tag doesn't, so a long title wraps to its second line and
 * leaves the tag visible.
 */
const useStyles = createStyles(({ colors, sizes, fonts }) => ({
  card: {
    minHeight: 72,
    flexDirection: 'row',
    alignItems: 'center',
    gap: sizes.gap,
    padding: 12,
    borderWidth: 1,
    borderColor: colors.border,
    borderRadius: sizes.radius,
    backgroundColor: colors.card,
  },
  later: { opacity: 0.6 },
  icon: {
    width: 44,
    height: 44,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: sizes.radiusSm,
    backgroundColor: colors.bgPrimary,
  },
  texts: { flex: 1 },
  head: { flexDirection: 'row', alignItems: 'baseline', gap: 6 },
  title: { flexShrink: 1, fontSize: fonts.md, fontWeight: '600', color: colors.text },
  soon: { fontSize: fonts.xs, fontStyle: 'italic', color: colors.textSecondary },
  text: { marginTop: 2, fontSize: fonts.sm, color: colors.textSecondary },
}));
