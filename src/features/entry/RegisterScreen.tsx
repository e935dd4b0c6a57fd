/*
 * Registers an account and then replaces the form with a notice and a button to the sign-in.
 * `RegisterScreen` holds just the `done` flag; `AccountForm` owns the typed values and the
 * request, and reports success through `onDone`. A refusal leaves the form mounted, so what was
 * typed survives it.
 */
import { useState } from 'react';
import { Text } from 'react-native';
import { signUp } from '@/api/account/account';
import { useForm } from '@/core/screen/useForm';
import { createStyles } from '@/core/theme/theme';
import { PrimaryButton } from '@/ui/fields/fields';
import { EntryPage } from './EntryPage';
import { LoginFields } from './LoginFields';
import { accountFault, emptyAccount, toSignUp } from './newAccount';
import { PersonFields } from './PersonFields';
import { RequestLines } from './RequestLines';
import { showLogin } from './showLogin';
import { useRequest } from './useRequest';

export function RegisterScreen() {
  const styles = useStyles();
  // Once this is set the form is unmounted and its values are gone, so the same account can't be
  // submitted from here again.
  const [done, setDone] = useState(false);
  return (
    <EntryPage
      title="Регистрация"
      text="Стройка под контролем — создайте аккаунт для работы с CRM"
      link={!done && 'У меня уже есть аккаунт'}
    >
      {done ? (
        <>
          <Text style={styles.done}>Аккаунт создан. Войдите с указанным логином.</Text>
          <PrimaryButton title="Перейти ко входу" onPress={showLogin} />
        </>
      ) : (
        <AccountForm onDone={() => setDone(true)} />
      )}
    </EntryPage>
  );
}

function AccountForm({ onDone }: { onDone: () => void }) {
  const form = useForm(emptyAccount);
  const request = useRequest();

  const submit = () => {
    // The check runs on the very object that is sent. A name of blanks is already empty by then
    // and gets refused.
    const account = toSignUp(form.values);
    const fault = accountFault(account);
    // Returning here keeps a faulty account from reaching the server.
    if (fault) return request.setError(fault);
    return request.send({ send: () => signUp(account), fail: 'Не удалось зарегистрироваться', then: onDone });
  };

  return (
    <>
      <PersonFields text={form.text} own />
      <LoginFields text={form.text} own onSubmitEditing={submit} />
      <RequestLines error={request.error} />
      <PrimaryButton title="Зарегистрироваться" loading={request.busy} onPress={submit} />
    </>
  );
}

const useStyles = createStyles(({ colors, fonts }) => ({
  done: { fontSize: fonts.lg, color: colors.text },
}));
