/*
 * Collects a login and password and hands them to the auth store to sign in. The typed values
 * belong to the parent and come back to it through `onType`; what this form keeps is its own
 * validation message. The outcome of the attempt is read from the store, as a loading flag and a
 * refusal.
 */
import { useState } from 'react';
import { View } from 'react-native';
import { useAuthStore } from '@/core/session/auth';
import { createStyles } from '@/core/theme/theme';
import { FieldError } from '@/ui/fields/FieldError';
import { TextField } from '@/ui/fields/TextField';
import { SignInButton } from './SignInButton';

interface Credentials {
  login: string;
  password: string;
}

interface PasswordFormProps {
  typed: Credentials;
  /**
   * Takes the whole pair, so each field spreads `typed` and replaces its own half; passing one
   * half alone would erase the other.
   */
  onType: (typed: Credentials) => void;
  /** Another way of signing in runs. */
  busy: boolean;
}

export function PasswordForm({ typed, onType, busy }: PasswordFormProps) {
  const styles = useStyles();
  const { isLoading, error: refusal, signIn } = useAuthStore();
  const [error, setError] = useState<string>();

  // Serves both the button and the keyboard's submit key on the password field. The login is
  // trimmed before the check, so " anna " is sent as "anna" and a login of spaces counts as empty.
  // The password goes as typed, since spaces may be part of it.
  const submit = async () => {
    const login = typed.login.trim();
    if (!login || !typed.password) return setError('Заполните логин и пароль');
    // The local message is shown in preference to the store's refusal, so leaving it set would
    // hide the server's answer to this attempt.
    setError(undefined);
    await signIn(login, typed.password);
  };

  return (
    <View style={styles.form}>
      <TextField
        label="Логин"
        value={typed.login}
        onChangeText={(login) => onType({ ...typed, login })}
        autoCapitalize="none"
        autoCorrect={false}
        autoComplete="username"
      />
      <TextField
        label="Пароль"
        value={typed.password}
        onChangeText={(password) => onType({ ...typed, password })}
        secureTextEntry
        autoCapitalize="none"
        autoComplete="current-password"
        onSubmitEditing={submit}
      />
      <FieldError text={error ?? refusal} />
      <SignInButton title="Войти" busy={busy || isLoading} onPress={submit} />
    </View>
  );
}

const useStyles = createStyles(({ sizes }) => ({ form: { gap: sizes.gap } }));
