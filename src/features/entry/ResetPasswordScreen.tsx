/*
 * Sets a new password with the token from the address. `submit` checks the token and then the two
 * passwords before it sends anything. Success sets `changed`, which disables the button, blocks
 * further submits and starts the timed return to the sign-in.
 */
import { useLocalSearchParams } from 'expo-router';
import { useState } from 'react';
import { Text } from 'react-native';
import { confirmReset } from '@/api/account/account';
import { useForm } from '@/core/screen/useForm';
import { detailFromError, ifRefused } from '@/core/server/errors';
import { createStyles } from '@/core/theme/theme';
import { PrimaryButton, TextField } from '@/ui/fields/fields';
import { firstParam } from '@/ui/hooks/useParams';
import { EntryPage } from './EntryPage';
import { newPasswordFault } from './newPasswordFault';
import { RequestLines } from './RequestLines';
import { useRequest } from './useRequest';
import { AFTER_CHANGE_MS, useReturnToLogin } from './useReturnToLogin';

const MAY_HAVE_LAPSED = 'Не удалось изменить пароль — ссылка могла истечь';

/** Where the link of a recovery letter leads. */
export function ResetPasswordScreen() {
  const styles = useStyles();
  const token = firstParam(useLocalSearchParams().token);
  const form = useForm({ password: '', repeated: '' });
  const request = useRequest();
  const [changed, setChanged] = useState(false);
  useReturnToLogin(changed, AFTER_CHANGE_MS);

  // The keyboard's submit key calls this as well, and a disabled button doesn't stop that, hence
  // the check of `changed` inside.
  const submit = () => {
    // The link works once: sending it again would only bring a refusal.
    if (changed) return;
    const { password, repeated } = form.values;
    // The token is checked before the passwords, since no password could make up for a missing
    // one.
    if (!token) return request.setError('Ссылка недействительна: в ней нет токена сброса');
    const fault = newPasswordFault(password, repeated);
    if (fault) return request.setError(fault);
    request.setInfo(undefined);
    return request.send({
      send: () => confirmReset(token, password),
      // The text about a lapsed link is for refusals. After a status of 500 the same link may
      // still work, and the recovery test expects no mention of lapsing there.
      fail: (failure) => detailFromError(failure, ifRefused(MAY_HAVE_LAPSED, 'Не удалось изменить пароль')),
      then: () => {
        request.setInfo('Пароль изменён — войдите с новым паролем');
        // Set on success alone, so a failed attempt can be repeated with the same link.
        setChanged(true);
      },
    });
  };

  // Without `as const` the values of `autoCapitalize` and `autoComplete` would widen to `string`
  // and no longer fit the field's props.
  const secret = {
    required: true,
    secureTextEntry: true,
    autoCapitalize: 'none',
    autoComplete: 'new-password',
  } as const;
  return (
    <EntryPage title="Новый пароль" text="Ссылка из письма действительна 30 минут.">
      <TextField label="Новый пароль" {...secret} {...form.text('password')} />
      <TextField label="Повторите пароль" {...secret} {...form.text('repeated')} onSubmitEditing={submit} />
      <Text style={styles.hint}>Минимум 6 символов: латинские буквы и цифры.</Text>
      <PrimaryButton title="Изменить пароль" loading={request.busy} disabled={changed} onPress={submit} />
      <RequestLines {...request} />
    </EntryPage>
  );
}

const useStyles = createStyles(({ colors, fonts }) => ({
  hint: { fontSize: fonts.xs, color: colors.textSecondary },
}));
