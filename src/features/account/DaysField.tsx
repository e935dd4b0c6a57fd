import { Text, View } from 'react-native';
import { createStyles } from '@/core/theme';
import { NumberField } from '@/ui/fields';
import { HelpHint } from '@/ui/HelpHint';

interface DaysFieldProps {
  label: string;
  value: string;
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
      <NumberField label={label} value={value} onChangeText={onChangeText} placeholder={placeholder} />
      <View style={styles.help}>
        <HelpHint {...help} />
      </View>
      <Text style={styles.note}>{note}</Text>
    </View>
  );
}

const useStyles = createStyles(({ colors, fonts }) => ({
  // At the end of the label's line.
  help: { position: 'absolute', top: -9, right: 0 },
  note: { marginTop: 4, fontSize: fonts.sm, color: colors.textSecondary },
}));
