/*
 * Draws a wrapping row of buttons, one for each action and in the order given. Nothing is kept
 * here: the caller decides which buttons are off and what a press does, and passes a new list to
 * change either.
 */
import { Pressable, Text, View } from 'react-native';
import { createStyles, useTheme } from '@/core/theme/theme';
import { Icon, type IconName } from '@/ui/controls/Icon';

interface AttachmentAction {
  /**
   * Serves as the React key, so it must differ among the actions of one row.
   */
  key: string;
  label: string;
  icon?: IconName;
  disabled?: boolean;
  /**
   * What it returns is dropped, a promise too, so an action that can fail has to deal with the
   * failure itself.
   */
  onPress: () => unknown;
}

/** The buttons that add files to a record. */
export function AttachmentActions({ actions }: { actions: readonly AttachmentAction[] }) {
  const styles = useStyles();
  const { colors } = useTheme();
  return (
    <View style={styles.row}>
      {actions.map(({ key, label, icon, disabled, onPress }) => (
        <Pressable
          key={key}
          role="button"
          accessibilityLabel={label}
          disabled={disabled}
          style={[styles.button, disabled && styles.off]}
          onPress={() => void onPress()}
        >
          {icon && <Icon name={icon} size={18} color={colors.text} />}
          <Text style={styles.text}>{label}</Text>
        </Pressable>
      ))}
    </View>
  );
}

const useStyles = createStyles(({ colors, sizes, fonts }) => ({
  row: { flexDirection: 'row', flexWrap: 'wrap', gap: 8 },
  button: {
    minHeight: sizes.touchTarget,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 6,
    paddingHorizontal: 14,
    borderWidth: 1,
    borderRadius: sizes.radiusSm,
    borderColor: colors.inputBorder,
    backgroundColor: colors.bgSecondary,
  },
  off: { opacity: 0.5 },
  text: { flexShrink: 1, fontSize: fonts.sm, fontWeight: '600', color: colors.text },
}));
