/*
 * Draws a labelled text input with an icon button lying over its right end, and an error line
 * below. The owner holds the text and opens the picker itself; this component reports typing,
 * leaving and the press of the button. `disabled` stops both ways of entry at once.
 */
import { Keyboard, type StyleProp, TextInput, type TextInputProps, View, type ViewStyle } from 'react-native';
import { createStyles, useTheme } from '@/core/theme/theme';
import type { IconName } from '@/ui/controls/Icon';
import { IconButton } from '@/ui/controls/IconButton';
import { FieldError } from './FieldError';
import { useFieldStyles } from './fieldStyles';
import { Label, type LabelProps } from './Label';
import { useSubmitByEnter } from './submitByEnter';

type InputProps = Pick<
  TextInputProps,
  'value' | 'onChangeText' | 'placeholder' | 'maxLength' | 'accessibilityLabel' | 'accessibilityHint'
>;

export interface FieldWithButtonProps extends InputProps, LabelProps {
  onBlur?: () => void;
  error?: string;
  disabled?: boolean;
  icon: IconName;
  buttonLabel: string;
  /** Opens what the text can be picked from. */
  onOpen: () => void;
  style?: StyleProp<ViewStyle>;
}

/** A text that is typed, or picked from a sheet by the button at its end. */
export function FieldWithButton(props: FieldWithButtonProps) {
  // `input` keeps `onBlur` and the accessibility props; it is spread after the label, so an
  // `accessibilityLabel` given by the owner wins.
  const { label, required, error, disabled = false, icon, buttonLabel, onOpen, style, ...input } = props;
  const styles = useStyles();
  const field = useFieldStyles();
  const { colors } = useTheme();
  // Enter gets the owner's blur work too, so that a text tidied on leaving can be tidied before it
  // is sent.
  const submit = useSubmitByEnter(input.onBlur);
  const open = () => {
    // Goes first, or the keyboard could stay up over what opens.
    Keyboard.dismiss();
    onOpen();
  };
  return (
    <View style={style}>
      <Label label={label} required={required} />
      <View>
        <TextInput
          accessibilityLabel={label ?? input.placeholder}
          {...submit}
          {...input}
          editable={!disabled}
          autoComplete="off"
          autoCorrect={false}
          placeholderTextColor={colors.placeholder}
          style={[field.input, styles.input, disabled && styles.off, error ? field.wrong : null]}
        />
        <View style={styles.button}>
          <IconButton
            quick
            icon={icon}
            label={buttonLabel}
            color={colors.textSecondary}
            disabled={disabled}
            onPress={open}
          />
        </View>
      </View>
      <FieldError text={error} />
    </View>
  );
}

/**
 * The right padding keeps a long text from running under the button.
 */
const useStyles = createStyles(() => ({
  input: { paddingRight: 48 },
  off: { opacity: 0.6 },
  button: { position: 'absolute', top: 2, right: 2 },
}));
