/*
 * Shows the two steps of signing in by SMS: a phone number first, then the code as well once one
 * has been requested. It holds no state, and draws what the hook's result, passed in by the
 * parent, says. Refusals and loading of the sign-in itself come from the auth store.
 */
import { View } from 'react-native';
import { useAuthStore } from '@/core/session/auth';
import { createStyles } from '@/core/theme/theme';
import { TextLine } from '@/ui/cards/TextLine';
import { FieldError } from '@/ui/fields/FieldError';
import { TextField } from '@/ui/fields/TextField';
import { SignInButton } from './SignInButton';
import type { useSmsSignIn } from './useSmsSignIn';

/**
 * The prop's type is derived from the hook, so a change to what the hook returns is checked here
 * at compile time.
 */
export function SmsForm({ sms }: { sms: ReturnType<typeof useSmsSignIn> }) {
  const styles = useStyles();
  const { isLoading, error: refusal } = useAuthStore();
  // Both fields and the button call the same `sms.submit`, whose meaning follows `requested`:
  // false asks for a code, true signs in with it. The caption tests the same flag and must stay in
  // step. The hook's own error comes before the store's refusal.
  return (
    <View style={styles.form}>
      <TextField
        label="Телефон"
        value={sms.phone}
        onChangeText={sms.setPhone}
        keyboardType="phone-pad"
        autoCapitalize="none"
        autoComplete="tel"
        onSubmitEditing={sms.submit}
      />
      {sms.requested && (
        <TextField
          label="Код из SMS"
          value={sms.code}
          onChangeText={sms.setCode}
          keyboardType="number-pad"
          autoComplete="one-time-code"
          onSubmitEditing={sms.submit}
        />
      )}
      <SignInButton
        title={sms.requested ? 'Войти' : 'Получить код'}
        busy={sms.busy || isLoading}
        onPress={sms.submit}
      />
      <TextLine text={sms.info} kind="muted" />
      <FieldError text={sms.error ?? refusal} />
    </View>
  );
}

const useStyles = createStyles(({ sizes }) => ({
  form: { gap: sizes.gap },
}));
