/*
 * Draws a whole recovery by SMS, with its own button and result lines, from the state of one hook.
 * `sms.requested` moves it from the first step to the second: it reveals the code and password
 * fields and changes the button's title. `sms.submit` serves both steps, from the button and from
 * the keyboard.
 */
import { View } from 'react-native';
import { createStyles } from '@/core/theme';
import { PrimaryButton, TextField } from '@/ui/fields';
import { RequestLines } from './RequestLines';
import type { useSmsRecovery } from './useSmsRecovery';

/** On the recovery screen, and in a sheet for those who are signed in. */
export function SmsRecoveryForm({ sms }: { sms: ReturnType<typeof useSmsRecovery> }) {
  const styles = useStyles();
  // `sms.changed` disables the button after the password is set, while the fields stay in view
  // with their values.
  return (
    <View style={styles.form}>
      <TextField
        label="Телефон"
        required
        value={sms.phone}
        onChangeText={sms.setPhone}
        placeholder="+7 999 000-00-00"
        keyboardType="phone-pad"
        autoComplete="tel"
        onSubmitEditing={sms.submit}
      />
      {sms.requested && (
        <>
          <TextField
            label="Код из SMS"
            required
            value={sms.code}
            onChangeText={sms.setCode}
            keyboardType="number-pad"
            autoComplete="one-time-code"
          />
          <TextField
            label="Новый пароль"
            required
            value={sms.password}
            onChangeText={sms.setPassword}
            secureTextEntry
            autoCapitalize="none"
            autoComplete="new-password"
            onSubmitEditing={sms.submit}
          />
        </>
      )}
      <PrimaryButton
        title={sms.requested ? 'Изменить пароль' : 'Получить код'}
        loading={sms.busy}
        disabled={sms.changed}
        onPress={sms.submit}
      />
      <RequestLines {...sms} />
    </View>
  );
}

/**
 * The form wraps its parts in a `View` of its own, so the spacing between them is set here.
 */
const useStyles = createStyles(({ sizes }) => ({ form: { gap: sizes.gap } }));
