/*
 * Drives the callback screen against the sandbox server, with the router mocked so that a test
 * sets the address parameters and sees where the screen leads. `open` starts a fresh app, marks a
 * sign-in as begun here and sets the parameters; `openWithCode` then swaps in a code taken from
 * the provider's start request. The parameters have to be set before the screen is drawn.
 */
import AsyncStorage from '@react-native-async-storage/async-storage';
import { act, fireEvent, screen } from '@testing-library/react-native';
import { draw, settle } from '@tests/draw';
import { freshApp } from '@tests/sandbox';
import { router } from 'expo-router';
import { useAuthStore } from '@/core/session/auth';
import { useSessionStore } from '@/core/session/sessionStore';
import { OAuthCallbackScreen } from './OAuthCallbackScreen';
import { rememberOAuthStart } from './oauthStart';

/**
 * The `mock` prefix is what lets the hoisted `jest.mock` factory refer to this variable. It is
 * read on render, so a test may reassign it until then.
 */
let mockParams: { code?: string; error?: string } = {};
jest.mock('expo-router', () => ({ router: { replace: jest.fn() }, useLocalSearchParams: () => mockParams }));

async function open(params: typeof mockParams) {
  const server = await freshApp();
  await rememberOAuthStart();
  // The mock is shared by the tests here, so calls left by an earlier one would count in the next.
  jest.mocked(router.replace).mockClear();
  mockParams = params;
  return server;
}

/** What the provider's pages send back for the owner. */
async function openWithCode() {
  const server = await open({});
  const start = await server.api.request('/api/oauth/vk/start?platform=mobile');
  // The base address lets a relative `Location` be parsed; of the result just the `code` parameter
  // is used.
  mockParams = { code: new URL(start.headers.get('Location') ?? '', 'http://app').searchParams.get('code') ?? '' };
  return server;
}

test('the code of an address that is handed over twice is exchanged once, and signs in', async () => {
  const server = await openWithCode();
  draw(
    <>
      <OAuthCallbackScreen />
      <OAuthCallbackScreen />
    </>,
  );
  // Both copies are waiting on the one promise that `enterByCode` keeps for this code.
  expect(screen.getAllByText('Выполняется вход…')).toHaveLength(2);
  await settle();
  expect(server.sent('POST oauth/exchange')).toHaveLength(1);
  expect(useAuthStore.getState().isAuthenticated).toBe(true);
  expect(useSessionStore.getState().userId).toBe('user-1');
});

// Cleared storage gives `Number(null)`, which is 0, and the second row is an hour old; both lie
// beyond the 15 minutes that `takeOAuthStart` accepts.
test.each([
  ['was begun elsewhere', AsyncStorage.clear],
  ['was begun long ago', () => AsyncStorage.setItem('crm_oauth_started', String(Date.now() - 3_600_000))],
])('a sign-in that %s enters no account before the user says so', async (_, forget) => {
  const server = await openWithCode();
  await forget();
  const first = draw(<OAuthCallbackScreen />);
  await settle();
  await settle(() => fireEvent.press(screen.getByRole('button', { name: 'Отмена' })));
  expect(server.calls).toEqual([]);
  expect(router.replace).toHaveBeenCalledWith('/login');
  first.unmount();

  // The refusal made `enterByCode` forget the code, so the same address asks again instead of
  // returning the settled promise.
  draw(<OAuthCallbackScreen />);
  await settle();
  await settle(() => fireEvent.press(screen.getByRole('button', { name: 'Войти' })));
  expect(useAuthStore.getState().isAuthenticated).toBe(true);
});

// The last column counts exchange requests: a cancelled or codeless return must not reach the
// server.
test.each([
  [{ error: 'denied', code: 'unused' }, 'Вход через провайдера отменён', 0],
  [{ error: '', code: '' }, 'Не пришёл код авторизации', 0],
  [{ code: 'spent' }, 'Не удалось завершить вход', 1],
])('%j says: %s', async (params, message, exchanges) => {
  const server = await open(params);
  draw(<OAuthCallbackScreen />);
  await settle();
  expect(screen.getByText(message)).toBeTruthy();
  expect(server.sent('POST oauth/exchange')).toHaveLength(exchanges);
});

test('a reply without tokens leads back to the sign-in', async () => {
  const server = await open({ code: 'empty' });
  server.fail('POST oauth/exchange', { status: 200 });
  draw(<OAuthCallbackScreen />);
  await settle();
  expect(useAuthStore.getState().isAuthenticated).toBe(false);
  expect(router.replace).toHaveBeenCalledWith('/login');
});

test('the sign-in follows a message by itself, but not when the user has left by then', async () => {
  await open({ error: 'denied' });
  jest.useFakeTimers();
  try {
    draw(<OAuthCallbackScreen />).unmount();
    act(() => jest.advanceTimersByTime(5000));
    // 5000 ms is well past the delay of 1500, so a timer that outlived the screen would show here.
    expect(router.replace).not.toHaveBeenCalled();
    draw(<OAuthCallbackScreen />);
    act(() => jest.advanceTimersByTime(1499));
    expect(router.replace).not.toHaveBeenCalled();
    act(() => jest.advanceTimersByTime(1));
    expect(router.replace).toHaveBeenCalledWith('/login');
  } finally {
    jest.useRealTimers();
  }
});
