/*
 * Draws a labelled text input with an error line, and for a password adds a button that shows or
 * hides it. The text belongs to the owner; the one state held here is whether a password is
 * visible. Enter goes to the surrounding form unless the owner handles it.
 */
import { useState } from 'react';
import { type StyleProp, TextInput, type TextInputProps, View, type ViewStyle } from 'react-native';
import { createStyles, useTheme } from '@/core/theme/theme';
import { FieldError } from './FieldError';
import { useFieldStyles } from './fieldStyles';
import { Label, type LabelProps } from './Label';
import { PasswordToggle } from './PasswordToggle';
import { useSubmitByEnter } from './submitByEnter';

type InputProps = Pick<
  TextInputProps,
  | 'placeholder'
  | 'secureTextEntry'
  | 'multiline'
  | 'numberOfLines'
  | 'editable'
  | 'keyboardType'
  | 'autoCapitalize'
  | 'autoCorrect'
  | 'autoComplete'
  | 'onSubmitEditing'
  | 'accessibilityLabel'
>;

export interface TextFieldProps extends InputProps, LabelProps {
  value: string;
  onChangeText: (text: string) => void;
  error?: string;
  style?: StyleProp<ViewStyle>;
}

/**
 * `secureTextEntry` is taken out of `input` because the toggle has a say in it: the text is hidden
 * while it is set and `visible` is false.
 */
export function TextField({ label, required, value, error, style, secureTextEntry = false, ...input }: TextFieldProps) {
  const { colors } = useTheme();
  const field = useFieldStyles();
  const styles = useStyles();
  const [visible, setVisible] = useState(false);
  // May be undefined, which spreads as nothing. An `onSubmitEditing` of the owner replaces the one
  // from here, so Enter doesn't do both.
  const submit = useSubmitByEnter();
  return (
    <View style={style}>
      <Label label={label} required={required} />
      <View>
        <TextInput
          accessibilityLabel={label ?? input.placeholder}
          {...input}
          {...submit}
          onSubmitEditing={input.onSubmitEditing ?? submit?.onSubmitEditing}
          value={value}
          placeholderTextColor={colors.placeholder}
          secureTextEntry={secureTextEntry && !visible}
          style={[
            field.input,
            input.multiline && styles.multiline,
            secureTextEntry && styles.beforeToggle,
            input.editable === false && { color: colors.textSecondary },
            error ? field.wrong : null,
          ]}
        />
        {secureTextEntry && <PasswordToggle visible={visible} onToggle={() => setVisible(!visible)} />}
      </View>
      <FieldError text={error} />
    </View>
  );
}

/**
 * `beforeToggle` keeps a long password from running under the eye button.
 */
const useStyles = createStyles(() => ({
  multiline: { minHeight: 92, paddingVertical: 12, textAlignVertical: 'top' },
  beforeToggle: { paddingRight: 48 },
}));
