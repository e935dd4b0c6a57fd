import { Pressable } from 'react-native';
import { tapsFreely, tapsOnce } from '@/core/feedback/TapGuard';
import { useIsLocked } from '@/core/screen/locks';
import { useIsOutdated } from '@/core/screen/outdated';
import { createStyles, useTheme } from '@/core/theme/theme';
import { Icon, type IconName } from './Icon';

interface IconButtonProps {
  icon: IconName;
  /** What it does, for those who can't see the icon. */
  label: string;
  onPress: () => unknown;
  size?: number;
  color?: string;
  disabled?: boolean;
  /** It only opens or shows something, so it works while a change of its row is on its way too. */
  wayOut?: boolean;
  /** Every tap counts, however fast they follow: for an arrow that only turns a page. */
  quick?: boolean;
}

/** A button that is only an icon, large enough for a gloved finger. */
export function IconButton(props: IconButtonProps) {
  const { icon, label, onPress, size = 22, color, disabled = false, wayOut = false, quick } = props;
  const styles = useStyles();
  const { colors } = useTheme();
  const isLocked = useIsLocked() && !wayOut;
  const off = useIsOutdated('row') || isLocked || disabled;
  return (
    <Pressable
      {...(quick ? tapsFreely : wayOut && tapsOnce)}
      role="button"
      accessibilityLabel={label}
      disabled={off}
      style={[styles.button, off && styles.off]}
      onPress={() => void onPress()}
    >
      <Icon name={icon} size={size} color={color ?? colors.text} />
    </Pressable>
  );
}

const useStyles = createStyles(({ sizes }) => ({
  button: {
    minWidth: sizes.touchTarget,
    minHeight: sizes.touchTarget,
    alignItems: 'center',
    justifyContent: 'center',
  },
  off: { opacity: 0.4 },
}));
