import { Pressable, Text } from 'react-native';
import { createStyles, useTheme } from '@/core/theme/theme';
import { Icon } from './Icon';

interface TickBoxProps {
  label: string;
  checked: boolean;
  /** Of the ticked box. */
  color?: string;
  onChange: (checked: boolean) => void;
}

/** A yes or no of a form; its text is part of what can be pressed. */
export function TickBox({ label, checked, color, onChange }: TickBoxProps) {
  const styles = useStyles();
  const { colors } = useTheme();
  return (
    <Pressable role="checkbox" aria-checked={checked} style={styles.row} onPress={() => onChange(!checked)}>
      <Icon
        name={checked ? 'checkbox-marked' : 'checkbox-blank-outline'}
        size={24}
        color={checked ? (color ?? colors.link) : colors.textSecondary}
      />
      <Text style={styles.text}>{label}</Text>
    </Pressable>
  );
}

const useStyles = createStyles(({ colors, sizes, fonts }) => ({
  row: { minHeight: sizes.touchTarget, flexDirection: 'row', alignItems: 'center', gap: 10 },
  text: { flexShrink: 1, fontSize: fonts.md, color: colors.text },
}));
