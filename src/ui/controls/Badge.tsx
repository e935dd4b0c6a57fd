/*
 * Draws a short label, with an optional icon, on a rounded coloured ground. A tone picks a pair of
 * theme colours, one for the ground and one shared by text and icon; `fill` replaces that pair.
 */
import { type StyleProp, Text, View, type ViewStyle } from 'react-native';
import { createStyles, useTheme } from '@/core/theme/theme';
import { Icon, type IconName } from './Icon';

export type BadgeTone = 'success' | 'danger' | 'warning' | 'primary' | 'neutral';

export interface BadgeProps {
  label: string;
  tone?: BadgeTone;
  /** A solid ground under white text, in place of the tone. */
  fill?: string;
  icon?: IconName;
  style?: StyleProp<ViewStyle>;
}

/** How a record stands, in a word or two on a coloured ground. */
export function Badge({ label, tone = 'neutral', fill, icon, style }: BadgeProps) {
  const styles = useStyles();
  const { colors } = useTheme();
  // Each pair is the ground first, then the text. The `Record` type makes a new `BadgeTone` fail
  // to compile until it has a pair here.
  const tones: Record<BadgeTone, [string, string]> = {
    success: [colors.taskCompleted, colors.text],
    danger: [colors.taskDecline, colors.danger],
    warning: [colors.taskNew, colors.text],
    primary: [colors.taskWorking, colors.link],
    neutral: [colors.taskAccepted, colors.textSecondary],
  };
  // An empty `fill` counts as none and falls back to the tone.
  const [backgroundColor, color] = fill ? [fill, '#FFFFFF'] : tones[tone];
  return (
    <View style={[styles.badge, icon && styles.withIcon, { backgroundColor }, style]}>
      {icon && <Icon name={icon} size={14} color={color} />}
      <Text style={[styles.text, { color }]}>{label}</Text>
    </View>
  );
}

/**
 * `alignSelf` keeps the badge as wide as its content in a column, where it would otherwise
 * stretch.
 */
const useStyles = createStyles(({ fonts }) => ({
  badge: { alignSelf: 'flex-start', maxWidth: '100%', paddingHorizontal: 10, paddingVertical: 4, borderRadius: 12 },
  withIcon: { flexDirection: 'row', alignItems: 'center', gap: 4 },
  text: { fontSize: fonts.xs, fontWeight: '600' },
}));
