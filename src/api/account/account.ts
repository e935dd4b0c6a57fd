/*
 * Sends the requests of people who have no session yet: signing up, entering through an outside
 * provider and recovering a password or login. The outside sign-in takes two steps, as the page at
 * `oauthStartUrl` ends in a code that `oauthExchange` trades for tokens. A reset has two steps as
 * well: a letter whose token goes to `confirmReset`, or an SMS whose code goes to `verifySmsReset`
 * with the same phone.
 */
import { SERVER_URL } from '@/core/server/config';
import { api } from '@/core/server/http';
import { path } from '@/core/server/path';
import { asNothing, asRecord } from '@/core/server/reply';
import { type CodeReply, codeOf } from '@/core/session/auth';
import type { TokenReply } from '@/core/session/tokens';

/**
 * `id` becomes a part of the address in `oauthStartUrl`, so it has to be the server's own name for
 * the provider.
 */
export const OAUTH_PROVIDERS = [
  { id: 'vk', label: 'ВКонтакте' },
  { id: 'yandex', label: 'Яндекс' },
] as const;

export interface SignUpForm {
  name: string;
  surname: string;
  patronymic: string | null;
  phone_number: string;
  email: string;
  username: string;
  password: string;
}

/** The server's page that starts a sign-in through an outside provider. */
export const oauthStartUrl = (provider: string, platform: string) =>
  `${SERVER_URL.replace(/\/$/, '')}/oauth/${provider}/start?platform=${platform}`;

export const oauthExchange = (code: string) =>
  api.post<TokenReply>('oauth/exchange', { code }, { harmless: true }).then(asRecord);

/**
 * The two flags come after the spread, so nothing in the form can override them.
 */
export const signUp = (form: SignUpForm) =>
  api.post('users/signup', { ...form, is_client: true, is_verified: false }).then(asNothing);

// Mail and codes are wanted now or not at all: these requests never wait for a connection.
export const resetPasswordByEmail = (email: string) => api.post('users/reset_password', { email }).then(asNothing);

export const resetPasswordBySms = (phone: string) =>
  api.post<CodeReply>('users/reset_password_sms', { phone }, { timeout: 60_000 }).then(({ data }) => codeOf(data));

export const verifySmsReset = (phone: string, code: string, password: string) =>
  api.post('users/reset_password_sms/verify', { phone, code, password }).then(asNothing);

export const confirmReset = (token: string, password: string) =>
  api.post(path`users/reset_password/${token}`, { password }).then(asNothing);

export const recoverUsername = (email: string) => api.post('users/recover_username', { email }).then(asNothing);
