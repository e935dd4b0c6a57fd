/*
 * Shows the inputs of a recovery by SMS: the phone at first, and the code and new password once
 * `sms.requested` is set. The values live in the hook, so hiding the last two fields doesn't lose
 * them.
 */
import { TextField } from '@/ui/fields/fields';
import type { useSmsRecovery } from './useSmsRecovery';

/** On the recovery screen, and in a sheet for those who are signed in. */
export function SmsRecoveryFields({ sms }: { sms: ReturnType<typeof useSmsRecovery> }) {
  // The phone and password fields both run `sms.submit`; the code field has no submit handler, as
  // the password follows it.
  return (
    <>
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
    </>
  );
}
