/*
 * Draws the e-mail field, the button and the result lines of a request whose state lives in the
 * caller's hook; the button and the keyboard's submit key run the same `mail.submit`.
 */
import { PrimaryButton, TextField } from '@/ui/fields/fields';
import { RequestLines } from './RequestLines';
import type { useMailRequest } from './useMailRequest';

export function MailRequestForm({ mail, button }: { mail: ReturnType<typeof useMailRequest>; button: string }) {
  return (
    <>
      <TextField
        label="E-mail аккаунта"
        required
        value={mail.email}
        onChangeText={mail.setEmail}
        keyboardType="email-address"
        autoCapitalize="none"
        autoComplete="email"
        onSubmitEditing={mail.submit}
      />
      <PrimaryButton title={button} loading={mail.busy} onPress={mail.submit} />
      <RequestLines {...mail} />
    </>
  );
}
