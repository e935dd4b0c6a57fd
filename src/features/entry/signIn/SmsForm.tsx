import { Text, View } from 'react-native';
import { useAuthStore } from '@/core/session/auth';
import { createStyles } from '@/core/theme/theme';
import { FieldError } from '@/ui/fields/FieldError';
import { TextField } from '@/ui/fields/TextField';
import { SignInButton } from './SignInButton';
import type { useSmsSignIn } from './useSmsSignIn';

export function SmsForm({ sms }: { sms: ReturnType<typeof useSmsSignIn> }) {
  const styles = useStyles();
  const { isLoading, error: refusal } = useAuthStore();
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
      {sms.info ? <Text style={styles.info}>{sms.info}</Text> : null}
      <FieldError text={sms.error ?? refusal} />
    </View>
  );
}

const useStyles = createStyles(({ colors, sizes, fonts }) => ({
  form: { gap: sizes.gap },
  info: { fontSize: fonts.sm, color: colors.textSecondary },
}));
