import AsyncStorage from '@react-native-async-storage/async-storage';

// A browser opens the provider's pages in a tab of their own, and the phone may end the app meanwhile.
const KEY = 'crm_oauth_started';

/** Whoever gives up on the provider's pages doesn't come back to say so. */
const VALID_MS = 15 * 60_000;

/** Remembers that a sign-in through an outside provider was begun here. */
export const rememberOAuthStart = () => AsyncStorage.setItem(KEY, String(Date.now())).catch(() => {});

/** Whether one was begun here a while ago. Each counts for one return. */
export async function takeOAuthStart() {
  const started = await AsyncStorage.getItem(KEY).catch(() => null);
  await AsyncStorage.removeItem(KEY).catch(() => {});
  return Date.now() - Number(started) < VALID_MS;
}
