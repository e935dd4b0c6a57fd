/*
 * Finishes a sign-in that returns from an outside provider. The effect hands the address's code to
 * `enterByCode`; a failure is kept in `refused`, and `messageOf` derives the text from the address
 * and that state. A text replaces the loading view and is also what `useReturnToLogin` waits for.
 */
import { useLocalSearchParams } from 'expo-router';
import { useEffect, useState } from 'react';
import { View } from 'react-native';
import { type ConfirmOptions, useConfirm } from '@/core/feedback/confirm';
import { ErrorState, Loading } from '@/core/feedback/StateViews';
import { createStyles } from '@/core/theme/theme';
import { firstParam } from '@/ui/hooks/useParams';
import { enterByCode } from './enterByCode';
import { takeOAuthStart } from './oauthStart';
import { showLogin } from './showLogin';
import { useReturnToLogin } from './useReturnToLogin';

const MESSAGE_MS = 1500;

const STRANGE_LINK: ConfirmOptions = {
  title: 'Войти по этой ссылке?',
  message: 'Вход начат не здесь. Если ссылку вам прислали, вы окажетесь в чужой учётной записи.',
  confirmText: 'Войти',
};

/** Where an outside provider's pages send people back to, with a code or with what went wrong. */
export function OAuthCallbackScreen() {
  const styles = useStyles();
  const params = useLocalSearchParams();
  const cancelled = Boolean(firstParam(params.error));
  const code = firstParam(params.code);
  // Holds the refused code and not a flag, so a new code in the address shows loading again
  // instead of the old failure.
  const [refused, setRefused] = useState<string>();
  const confirm = useConfirm();

  useEffect(() => {
    // A cancelled return uses up the start mark too; left in place, it would let another link in
    // without the question for up to 15 minutes.
    if (cancelled) void takeOAuthStart();
    if (cancelled || !code) return;
    let shown = true;
    enterByCode(code, () => confirm(STRANGE_LINK)).then(
      // Signed in, the app has left this screen by itself; it stays when the user said no or the reply held no token.
      () => shown && showLogin(),
      () => shown && setRefused(code),
    );
    return () => {
      shown = false;
    };
  }, [cancelled, code, confirm]);

  const message = messageOf(cancelled, code, refused);
  useReturnToLogin(message, MESSAGE_MS);
  return (
    <View style={styles.centred}>
      {message ? <ErrorState text={message} /> : <Loading label="Выполняется вход…" />}
    </View>
  );
}

function messageOf(cancelled: boolean, code?: string, refused?: string) {
  // The error goes first: an address with both `error` and `code` counts as cancelled.
  if (cancelled) return 'Вход через провайдера отменён';
  if (!code) return 'Не пришёл код авторизации';
  return code === refused ? 'Не удалось завершить вход' : undefined;
}

const useStyles = createStyles(() => ({ centred: { flex: 1, justifyContent: 'center' } }));
