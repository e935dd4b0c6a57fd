import { Pressable, Text } from 'react-native';
import { createStyles, useTheme } from '@/core/theme/theme';
import { Icon } from './Icon';

interface TickBoxProps {
  label: string;
  /** What is ticked, where the label alone doesn't say. */
  accessibilityLabel?: string;
  checked: boolean;
  /** Of the ticked box. */
  color?: string;
  /** The box alone, beside something that says what it is for; the label is only read out. */
  bare?: boolean;
  onChange: (checked: boolean) => void;
}

/** A yes or no of a form; its text is part of what can be pressed. */
export function TickBox({ label, accessibilityLabel, checked, color, bare = false, onChange }: TickBoxProps) {
  const styles = useStyles();
  const { colors } = useTheme();
  return (
    <Pressable
      role="checkbox"
      aria-checked={checked}
      accessibilityLabel={bare ? label : accessibilityLabel}
      style={[styles.row, bare && styles.bare]}
      onPress={() => onChange(!checked)}
    >
      <Icon
        name={checked ? 'checkbox-marked' : 'checkbox-blank-outline'}
        size={24}
        color={checked ? (color ?? colors.link) : colors.textSecondary}
      />
      {!bare && <Text style={styles.text}>{label}</Text>}
    </Pressable>
  );
}

const useStyles = createStyles(({ colors, sizes, fonts }) => ({
  row: { minHeight: sizes.touchTarget, flexDirection: 'row', alignItems: 'center', gap: 10 },
  bare: { minWidth: sizes.touchTarget, justifyContent: 'center' },
  text: { flexShrink: 1, fontSize: fonts.md, color: colors.text },
}));
