import { TextField, type TextFieldProps } from '@/ui/fields/TextField';

interface LoginFieldsProps {
  text: (name: 'username' | 'password') => Pick<TextFieldProps, 'value' | 'onChangeText' | 'error'>;
  /** People choose their own: the device may remember it. */
  own?: boolean;
  onSubmitEditing?: () => void;
}

/** What a new account signs in with. */
export const LoginFields = ({ text, own = false, onSubmitEditing }: LoginFieldsProps) => (
  <>
    <TextField
      label="Логин"
      required
      autoCapitalize="none"
      autoCorrect={false}
      autoComplete={own ? 'username' : 'off'}
      {...text('username')}
    />
    <TextField
      label="Пароль"
      required
      secureTextEntry
      autoCapitalize="none"
      autoComplete="new-password"
      onSubmitEditing={onSubmitEditing}
      {...text('password')}
    />
  </>
);
