import { Pressable, Text, View } from 'react-native';
import { tapsOnce } from '@/core/feedback/TapGuard';
import { createStyles, useTheme } from '@/core/theme/theme';
import { Icon } from './Icon';

export interface TickBoxProps {
  label: string;
  /** What is ticked, where the label alone doesn't say. */
  accessibilityLabel?: string;
  /** A small line under the label. */
  note?: string;
  checked: boolean;
  /** Of the ticked box. */
  color?: string;
  /** The box alone, beside something that says what it is for; the label is only read out. */
  bare?: boolean;
  onChange: (checked: boolean) => void;
}

/** A yes or no of a form; its text is part of what can be pressed. */
export function TickBox({ label, accessibilityLabel, note, checked, color, bare = false, onChange }: TickBoxProps) {
  const styles = useStyles();
  const { colors } = useTheme();
  return (
    <Pressable
      role="checkbox"
      {...tapsOnce}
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
      {!bare && (
        <View style={styles.texts}>
          <Text style={styles.text}>{label}</Text>
          {note ? <Text style={styles.note}>{note}</Text> : null}
        </View>
      )}
    </Pressable>
  );
}

const useStyles = createStyles(({ colors, sizes, fonts }) => ({
  row: { minHeight: sizes.touchTarget, flexDirection: 'row', alignItems: 'center', gap: 10 },
  bare: { minWidth: sizes.touchTarget, justifyContent: 'center' },
  texts: { flexShrink: 1 },
  text: { fontSize: fonts.md, color: colors.text },
  note: { fontSize: fonts.sm, color: colors.textSecondary },
}));
