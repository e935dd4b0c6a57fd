/*
 * Draws a field that looks like a text input but opens a list when pressed, with its label above
 * and its error below. It finds the text for the current value itself, yet neither holds the open
 * state nor calls `onChange`: the fields built on it do both, and share its props.
 */
import { Pressable, type StyleProp, Text, View, type ViewStyle } from 'react-native';
import { tapsFreely } from '@/core/feedback/TapGuard';
import { createStyles, useTheme } from '@/core/theme/theme';
import { Icon, type IconName } from '@/ui/controls/Icon';
import { FieldError } from './FieldError';
import { useFieldStyles } from './fieldStyles';
import { Label, type LabelProps } from './Label';
import type { SelectOption } from './options';

export interface PickerProps extends LabelProps {
  value?: string | null;
  options: readonly SelectOption[];
  onChange: (value: string) => void;
  placeholder?: string;
  /** Stands for a stored value that isn't offered. A code speaks for itself, and a record has the name it was read with. */
  unlisted?: string;
  error?: string;
  style?: StyleProp<ViewStyle>;
}

/** The closed look of the fields that pick one of several. */
export function PickerBox(
  props: PickerProps & { icon: IconName; iconSize: number; disabled?: boolean; onOpen: () => void },
) {
  const { label, required, value, options, placeholder = 'Выберите…', error, disabled = false } = props;
  const styles = useStyles();
  const field = useFieldStyles();
  const { colors } = useTheme();
  // An offered option wins, even one with an empty value. Otherwise a non-empty value shows
  // `unlisted`: value "9" with `unlisted` "9" reads "9" instead of looking unset. An empty value,
  // or one without `unlisted`, falls to the placeholder.
  const chosen = options.find((option) => option.value === value)?.label ?? (value ? props.unlisted : undefined);
  return (
    <View style={props.style}>
      <Label label={label} required={required} />
      <Pressable
        role="button"
        {...tapsFreely}
        accessibilityLabel={[label, chosen ?? placeholder].filter(Boolean).join(': ')}
        disabled={disabled}
        style={[field.input, styles.box, disabled && styles.off, error ? field.wrong : null]}
        onPress={props.onOpen}
      >
        <Text numberOfLines={1} style={[styles.text, !chosen && styles.placeholder]}>
          {chosen ?? placeholder}
        </Text>
        <Icon name={props.icon} size={props.iconSize} color={colors.textSecondary} />
      </Pressable>
      <FieldError text={error} />
    </View>
  );
}

const useStyles = createStyles(({ colors, fonts }) => ({
  box: { flexDirection: 'row', alignItems: 'center', gap: 8 },
  off: { opacity: 0.6 },
  text: { flex: 1, fontSize: fonts.lg, color: colors.text },
  placeholder: { color: colors.placeholder },
}));
