import type { ComponentProps, PropsWithChildren } from 'react';
import { View } from 'react-native';
import { useIsKeyboardUp } from '@/core/screen/keyboard';
import { useIsPhone } from '@/core/theme/layout';
import { createStyles } from '@/core/theme/theme';
import { PrimaryButton } from '@/ui/controls/PrimaryButton';

interface TabActionsProps extends PropsWithChildren {
  buttons: ComponentProps<typeof PrimaryButton>[];
}

/** The buttons at the head of a tab, then its lesser actions. On a phone the buttons fill their row. */
export function TabActions({ buttons, children }: TabActionsProps) {
  const styles = useStyles();
  const isPhone = useIsPhone();
  // They don't scroll, and on a small phone would leave no room above the keyboard for the fields below them.
  if (useIsKeyboardUp()) return null;
  return (
    <View style={styles.row}>
      <View style={[styles.buttons, isPhone && styles.whole]}>
        {buttons.map((button) => (
          <PrimaryButton key={button.title} {...button} style={isPhone && styles.grown} />
        ))}
      </View>
      {children}
    </View>
  );
}

const useStyles = createStyles(({ sizes }) => ({
  row: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignItems: 'center',
    columnGap: 20,
    paddingHorizontal: sizes.screenPadding,
    paddingBottom: 8,
  },
  buttons: { flexDirection: 'row', flexWrap: 'wrap', gap: 8 },
  whole: { width: '100%' },
  grown: { flexGrow: 1 },
}));
