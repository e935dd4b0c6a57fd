import { type StyleProp, Text, View, type ViewStyle } from 'react-native';
import { createStyles, useTheme } from '@/core/theme/theme';

export type BadgeTone = 'success' | 'danger' | 'warning' | 'primary' | 'neutral';

export interface BadgeProps {
  label: string;
  tone?: BadgeTone;
  style?: StyleProp<ViewStyle>;
}

/** How a record stands, in a word or two on a coloured ground. */
export function Badge({ label, tone = 'neutral', style }: BadgeProps) {
  const styles = useStyles();
  const { colors } = useTheme();
  const [backgroundColor, color] = {
    success: [colors.taskCompleted, colors.text],
    danger: [colors.taskDecline, colors.danger],
    warning: [colors.taskNew, colors.text],
    primary: [colors.taskWorking, colors.link],
    neutral: [colors.taskAccepted, colors.textSecondary],
  }[tone];
  return (
    <View style={[styles.badge, { backgroundColor }, style]}>
      <Text style={[styles.text, { color }]}>{label}</Text>
    </View>
  );
}

const useStyles = createStyles(({ fonts }) => ({
  badge: { alignSelf: 'flex-start', maxWidth: '100%', paddingHorizontal: 10, paddingVertical: 4, borderRadius: 12 },
  text: { fontSize: fonts.xs, fontWeight: '600' },
}));
