/*
 * Runs the account, profile, record control and requisites calls against a sandbox server. Each
 * test starts with `freshApp`, given a login when the calls need a signed-in user, then sends real
 * requests and reads the outcome back. `refusal` turns a call into one string, the server's
 * message or `done` when it went through, so failures are compared as plain text. Changes of user
 * inside a test go through the same auth store that the app uses.
 */
import { freshApp, OWNER, refusal, WORKER } from '@tests/sandbox';
import { updateSellerRequisites } from '@/api/materials/saleDocuments';
import { mediaUrl } from '@/core/files/files';
import { useAuthStore } from '@/core/session/auth';
import { loadSession } from '@/core/session/session';
import { useSessionStore } from '@/core/session/sessionStore';
import {
  confirmReset,
  oauthExchange,
  recoverUsername,
  resetPasswordByEmail,
  resetPasswordBySms,
  signUp,
  verifySmsReset,
} from './account';
import { updateProfile, uploadProfilePhoto } from './profile';
import { getRecordControl, updateRecordControl } from './recordControl';
import { getSellerRequisites } from './sellerRequisites';

const form = {
  name: 'Лев',
  surname: 'Орехов',
  patronymic: null,
  phone_number: '+79995550000',
  email: 'orehov@example.test',
  username: 'orehov',
  password: 'parol1',
};
const signIn = (username: string, password: string) => useAuthStore.getState().signIn(username, password);

// Each refused form differs from the accepted one only in what must not collide: the first keeps
// the login and changes the phone, the second has a new login and a phone that is already in use.
test('a new account signs in; a taken login or phone makes none', async () => {
  await freshApp();
  await signUp(form);
  expect(await refusal(signUp({ ...form, phone_number: '+79995550001' }))).toBe('Этот логин уже занят');
  // 8 (999) 000-00-01 is +79990000001, the number that the SMS reset below uses for `prorab`, so
  // this holds only while phones are compared without regard to how they are written.
  expect(await refusal(signUp({ ...form, username: 'lev', phone_number: '8 (999) 000-00-01' }))).toBe(
    'Этот телефон уже зарегистрирован',
  );
  expect(await signIn('orehov', 'parol1')).toBe(true);
});

test('a password is set anew by the link of a letter, once, and by the code of an SMS', async () => {
  await freshApp();
  // The same token is refused before a letter is asked for, accepted after it and refused again
  // once used.
  expect(await refusal(confirmReset('new-password', 'Zamena1'))).toBe('Ссылка недействительна или устарела');
  await resetPasswordByEmail('owner@example.test');
  await confirmReset('new-password', 'Zamena1');
  expect(await refusal(confirmReset('new-password', 'Zamena2'))).toBe('Ссылка недействительна или устарела');
  expect(await signIn('owner', 'Zamena1')).toBe(true);

  const code = await resetPasswordBySms('+79990000001');
  // A wrong code must not use up the right one: the next call still succeeds with `code`.
  expect(await refusal(verifySmsReset('+79990000001', '0000', 'Zamena3'))).toBe('Неверный код');
  await verifySmsReset('+79990000001', code ?? '', 'Zamena3');
  expect(await signIn('prorab', 'Zamena3')).toBe(true);
});

test('strangers do not learn whose address is known', async () => {
  await freshApp();
  // Both answers have to be the same `done`. A refusal for the unknown address would tell a
  // stranger which addresses have accounts.
  for (const ask of [resetPasswordByEmail, recoverUsername]) {
    expect([await refusal(ask('owner@example.test')), await refusal(ask('nobody@example.test'))]).toEqual([
      'done',
      'done',
    ]);
  }
});

test('an outside sign-in ends in a code that works once', async () => {
  const server = await freshApp();
  const start = await server.api.request('/api/oauth/vk/start?platform=mobile');
  const code = new URL(start.headers.get('Location') ?? '', 'http://app').searchParams.get('code') ?? '';
  expect(await oauthExchange(code)).toHaveProperty('access_token');
  expect(await refusal(oauthExchange(code))).toBe('Код входа недействителен');
});

test('people change their own name and photo, and nobody else’s', async () => {
  const server = await freshApp(WORKER);
  const profile = { surname: 'Кравцов', name: 'Лев', patronymic: null, phone_number: null, email: null };
  await updateProfile('user-2', profile);
  await uploadProfilePhoto('user-2', { uri: 'file:///cache/me.png', fileName: 'me.png' });
  // The store is filled from the server here, so the name and photo checked below are the saved
  // ones and not what the test passed in.
  await loadSession();
  const { fullName, photoUrl } = useSessionStore.getState();
  // The surname comes first, and a null patronymic leaves no trailing space.
  expect(fullName).toBe('Кравцов Лев');
  const photo = await server.api.request(new URL(mediaUrl(photoUrl) ?? '').pathname);
  // The sandbox keeps the file's address as its content, which is why the text of the picture
  // equals the `uri` that was uploaded.
  expect([photo.headers.get('Content-Type'), await photo.text()]).toEqual(['image/png', 'file:///cache/me.png']);
  expect(await refusal(updateProfile('user-1', profile))).toBe('Недостаточно прав');
});

test('the organization keeps its requisites and windows; the windows are set by administrators', async () => {
  await freshApp(OWNER);
  const requisites = await getSellerRequisites('org-1');
  // The starting value must be a real nine-digit one, or clearing it below would prove nothing.
  expect(requisites.bank_bik).toMatch(/^\d{9}$/);
  const none = { kpp: null, ogrn: null, legal_address: null, bank_name: null, bank_bik: null, bank_account: null };
  const names = {
    corr_account: null,
    director_name: 'Орехов Л.',
    chief_accountant_name: null,
    signatory_position: null,
  };
  // Null is a value to write, not a field to skip: it empties what was there.
  await updateSellerRequisites('org-1', { ...none, ...names });
  expect(await getSellerRequisites('org-1')).toMatchObject({ kpp: null, director_name: 'Орехов Л.' });

  // Zero is a setting of its own and must come back as 0, not as a missing value or a default.
  const control = { timesheet_edit_window_days: 3, movement_reverse_window_days: 0 };
  await updateRecordControl('org-1', control);
  expect(await getRecordControl('org-1')).toEqual(control);
  // Signing in again without `freshApp` keeps the same server data and changes only who asks.
  await signIn(...WORKER);
  expect(await refusal(updateRecordControl('org-1', control))).toBe('Недостаточно прав');
});
