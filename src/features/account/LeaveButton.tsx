/*
 * Draws the sign-out row in the danger colour and leaves the rest to useSignOut, whose question
 * has to be answered before the user is signed out.
 */
import { Pressable, Text } from 'react-native';
import { createStyles, useTheme } from '@/core/theme/theme';
import { useSignOut } from '@/features/shell/useSignOut';
import { Icon } from '@/ui/controls/Icon';

export function LeaveButton() {
  const styles = useStyles();
  const { colors } = useTheme();
  const signOut = useSignOut({ always: true });
  return (
    <Pressable role="button" style={styles.row} onPress={signOut}>
      <Icon name="logout" size={24} color={colors.danger} />
      <Text style={styles.text}>Выйти из аккаунта</Text>
    </Pressable>
  );
}

/**
 * flexShrink lets a long or enlarged text wrap, and minHeight lets the row grow with it.
 */
const useStyles = createStyles(({ colors, fonts }) => ({
  // In line with the icons and titles of the rows above.
  row: { minHeight: 48, flexDirection: 'row', alignItems: 'center', gap: 22, paddingLeft: 10 },
  text: { flexShrink: 1, fontSize: fonts.md, fontWeight: '600', color: colors.danger },
}));
