import { Pressable, type StyleProp, Text, type ViewStyle } from 'react-native';
import { tapsOnce } from '@/core/feedback/TapGuard';
import { useIsLocked } from '@/core/screen/locks';
import { useIsOutdated } from '@/core/screen/outdated';
import { createStyles, useTheme } from '@/core/theme/theme';
import { Icon, type IconName } from './Icon';

interface TextLinkProps {
  title: string;
  onPress: () => unknown;
  /** What it does, where the title alone doesn't say. */
  label?: string;
  icon?: IconName;
  danger?: boolean;
  disabled?: boolean;
  /** It only leads away, and so works also while the screen is older than the user's own change. */
  wayOut?: boolean;
  /** As many as it needs unless given. */
  lines?: number;
  style?: StyleProp<ViewStyle>;
}

/** A button that is only a coloured text, large enough for a gloved finger. */
export function TextLink({
  title,
  onPress,
  label,
  icon,
  danger = false,
  disabled = false,
  wayOut = false,
  lines,
  style,
}: TextLinkProps) {
  const styles = useStyles();
  const { colors } = useTheme();
  const isLocked = useIsLocked() && !wayOut;
  const off = useIsOutdated(wayOut ? 'row' : 'steps') || isLocked || disabled;
  const color = danger ? colors.danger : colors.link;
  return (
    <Pressable
      {...(wayOut && tapsOnce)}
      role="button"
      accessibilityLabel={label ?? title}
      disabled={off}
      style={({ pressed }) => [styles.link, (pressed || off) && styles.faded, style]}
      onPress={() => void onPress()}
    >
      {icon && <Icon name={icon} size={18} color={color} />}
      <Text style={[styles.text, { color }]} numberOfLines={lines}>
        {title}
      </Text>
    </Pressable>
  );
}

const useStyles = createStyles(({ sizes, fonts }) => ({
  link: {
    minWidth: sizes.touchTarget,
    minHeight: sizes.touchTarget,
    maxWidth: '100%',
    alignSelf: 'flex-start',
    flexDirection: 'row',
    alignItems: 'center',
    gap: 6,
  },
  faded: { opacity: 0.5 },
  text: { flexShrink: 1, fontSize: fonts.sm, fontWeight: '600' },
}));
