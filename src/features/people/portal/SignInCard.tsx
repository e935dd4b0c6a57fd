/*
 * Signs a worker in by phone number and a one-time code. The first step asks the server for a
 * code, and its success reveals the code field; the second exchanges phone and code for a token.
 * Both steps end in enter, which stores the token before handing it to the page. Errors and
 * messages go out through lines, since the page and not this card displays the errors.
 */
import { useState } from 'react';
import { Text, View } from 'react-native';
import { postWorkerSendCode, postWorkerVerifyCode } from '@/api/people/workerPortal';
import { ifRefused } from '@/core/server/errors';
import { useCardStyles } from '@/features/people/reports/cardStyles';
import { PrimaryButton } from '@/ui/controls/PrimaryButton';
import { TextField } from '@/ui/fields/TextField';
import { type PageLines, usePortalAction } from './portal';
import { keepPortalToken } from './portalToken';

const WRONG_CODE = 'Неверный код';

interface SignInCardProps {
  /**
   * Without a link both steps return before any call is made.
   */
  link?: string;
  lines: PageLines;
  info?: string;
  onSignedIn: (token: string) => void;
}

export function SignInCard({ link, lines, info, onSignedIn }: SignInCardProps) {
  const styles = useCardStyles();
  const [phone, setPhone] = useState('');
  const [code, setCode] = useState('');
  const [isSent, setSent] = useState(false);
  const action = usePortalAction(lines);
  const isBusy = action.busy !== undefined;

  // The code is a parameter because it may come from the server's reply and not from the field.
  // The phone is read from the field at this moment, so a number edited after the code was
  // requested is the one that gets checked.
  async function enter(link: string, code: string) {
    const token = await postWorkerVerifyCode(link, phone.trim(), code);
    // A reply without a token is reported here and returned, not thrown, so nothing is stored and
    // the form stays as it was for another try.
    if (!token) return lines.onError(WRONG_CODE);
    // Stored first: if this fails, onSignedIn isn't called, and the page doesn't go on with a
    // token that would be missing at the next visit.
    await keepPortalToken(link, token);
    onSignedIn(token);
  }

  const sendCode = () => {
    // The button is disabled for a blank phone, but the keyboard's submit key calls this directly,
    // so the check is needed here as well.
    if (!link || !phone.trim()) return;
    return action.run('code', 'Не удалось отправить код', async () => {
      const reply = await postWorkerSendCode(link, phone.trim());
      // Set after the reply, so a failed request doesn't reveal the code field. It isn't reset
      // later, and a repeated request keeps the field in place.
      setSent(true);
      lines.notify('Код отправлен по SMS');
      // A server without an SMS gateway gives the code back.
      if (reply?.dev_code) await enter(link, reply.dev_code);
    });
  };
  const verify = () => {
    if (!link || !phone.trim() || !code.trim()) return;
    // ifRefused is given two texts, so that a wrong code can be told apart from a failure such as
    // a lost connection.
    return action.run('verify', ifRefused(WRONG_CODE, 'Не удалось войти'), () => enter(link, code.trim()));
  };

  return (
    <View style={[styles.card, styles.stack]}>
      <Text style={styles.heading} role="heading">
        Вход по номеру телефона
      </Text>
      <TextField
        accessibilityLabel="Телефон"
        placeholder="+7 999 000-00-00"
        keyboardType="phone-pad"
        autoComplete="tel"
        value={phone}
        onChangeText={setPhone}
        onSubmitEditing={sendCode}
      />
      <PrimaryButton
        title="Получить код"
        variant={isSent ? 'secondary' : 'primary'}
        disabled={isBusy || !phone.trim()}
        onPress={sendCode}
      />
      {isSent && (
        <>
          <TextField
            placeholder="Код из SMS"
            keyboardType="number-pad"
            autoComplete="one-time-code"
            value={code}
            onChangeText={setCode}
            onSubmitEditing={verify}
          />
          <PrimaryButton title="Войти" disabled={isBusy || !code.trim()} onPress={verify} />
        </>
      )}
      {info ? <Text style={styles.line}>{info}</Text> : null}
    </View>
  );
}
