/*
 * Draws a text field for a number of days, with a label and a help button above it and a note
 * below. It keeps no state: the text comes in as `value` and each edit goes out through
 * `onChangeText`.
 */
import { Text, View } from 'react-native';
import { createStyles } from '@/core/theme/theme';
import { HelpHint } from '@/ui/controls/HelpHint';
import { Label, TextField } from '@/ui/fields/fields';

interface DaysFieldProps {
  /**
   * Drawn apart from the field to share a line with the help button, so the field gets it once
   * more as its accessibility label.
   */
  label: string;
  value: string;
  /**
   * Gets the text as it stands: the numeric keyboard doesn't keep pasted letters out, so the
   * caller has to parse it.
   */
  onChangeText: (text: string) => void;
  placeholder: string;
  note: string;
  help: { title: string; text: string };
}

/** A number of days with its explanation. */
export function DaysField({ label, value, onChangeText, placeholder, note, help }: DaysFieldProps) {
  const styles = useStyles();
  return (
    <View>
      <View style={styles.head}>
        <View style={styles.label}>
          <Label label={label} />
        </View>
        <HelpHint {...help} />
      </View>
      <TextField
        accessibilityLabel={label}
        value={value}
        onChangeText={onChangeText}
        placeholder={placeholder}
        keyboardType="numeric"
      />
      <Text style={styles.note}>{note}</Text>
    </View>
  );
}

const useStyles = createStyles(({ colors, fonts }) => ({
  head: { flexDirection: 'row', alignItems: 'center', gap: 8 },
  label: { flex: 1 },
  note: { marginTop: 4, fontSize: fonts.sm, color: colors.textSecondary },
}));
