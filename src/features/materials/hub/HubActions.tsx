/*
 * Offers the two main actions of the materials screen, a sale and a stock movement. Wide screens
 * get buttons with titles, phones get round icon buttons that take less room; both call the same
 * handlers.
 */
import { View } from 'react-native';
import { useIsPhone } from '@/core/theme/layout';
import { createStyles, useTheme } from '@/core/theme/theme';
import { IconButton } from '@/ui/controls/IconButton';
import { PrimaryButton } from '@/ui/controls/PrimaryButton';

export function HubActions({ onSale, onMovement }: { onSale: () => void; onMovement: () => void }) {
  const styles = useStyles();
  const { colors } = useTheme();
  const isPhone = useIsPhone();
  // All the hooks are called above this early return, so their order stays the same when the
  // layout switches between phone and wide.
  if (!isPhone) {
    return (
      <>
        <PrimaryButton title="Продажа" variant="secondary" style={styles.outlined} onPress={onSale} />
        <PrimaryButton title="Провести движение" onPress={onMovement} />
      </>
    );
  }
  return (
    <>
      <View style={[styles.round, styles.outlined]}>
        <IconButton icon="cash-register" label="Продажа материала" color={colors.link} onPress={onSale} />
      </View>
      <View style={[styles.round, styles.filled]}>
        <IconButton icon="plus" label="Провести движение" color={colors.buttonText} onPress={onMovement} />
      </View>
    </>
  );
}

/**
 * Half the side as the radius turns the square touch area into a circle.
 */
const useStyles = createStyles(({ colors, sizes }) => ({
  round: {
    width: sizes.touchTarget,
    height: sizes.touchTarget,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: sizes.touchTarget / 2,
  },
  outlined: { borderWidth: 1, borderColor: colors.link },
  filled: { backgroundColor: colors.button },
}));
