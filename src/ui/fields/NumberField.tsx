import { NUMBER_KEYS } from '@/core/screen/keyboard';
import { TextField, type TextFieldProps } from './TextField';

type NumberFieldProps = Pick<
  TextFieldProps,
  'label' | 'required' | 'value' | 'onChangeText' | 'placeholder' | 'error' | 'style'
>;

/** Hands the typed text up unchanged; the form reads it with `readNumber`. */
export const NumberField = (props: NumberFieldProps) => <TextField {...props} keyboardType={NUMBER_KEYS} />;
