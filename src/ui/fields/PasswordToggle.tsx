/*
 * Draws the eye button at the right end of a password input. The owner holds `visible`; icon and
 * spoken label name what the next press does, so a shown password offers to hide it.
 */
import { Pressable } from 'react-native';
import { tapsFreely } from '@/core/feedback/TapGuard';
import { createStyles, useTheme } from '@/core/theme/theme';
import { Icon } from '@/ui/controls/Icon';

export function PasswordToggle({ visible, onToggle }: { visible: boolean; onToggle: () => void }) {
  const styles = useStyles();
  const { colors } = useTheme();
  return (
    <Pressable
      {...tapsFreely}
      style={styles.toggle}
      hitSlop={4}
      role="button"
      accessibilityLabel={visible ? 'Скрыть пароль' : 'Показать пароль'}
      onPress={onToggle}
    >
      <Icon name={visible ? 'eye-off-outline' : 'eye-outline'} size={22} color={colors.textSecondary} />
    </Pressable>
  );
}

/**
 * Placed against its parent, which therefore has to wrap the input alone, without label or error
 * line.
 */
const useStyles = createStyles(({ sizes }) => ({
  toggle: {
    position: 'absolute',
    top: 2,
    right: 2,
    width: sizes.touchTarget,
    height: sizes.touchTarget,
    alignItems: 'center',
    justifyContent: 'center',
  },
}));
