import * as Notifications from 'expo-notifications';
import { registerDeviceToken, unregisterDeviceToken } from '@/api/comms/deviceTokens';
import { askInTurn } from '@/core/files/permission';
import { deleteItem, readItem, writeItem } from '@/core/session/secureStore';
import { exclusively } from '@/core/session/tabStorage';

const PLATFORM = 'ANDROID';
/** The token that the server knows. It stays until the server has been told to forget it. */
const TOKEN_KEY = 'crm_push_token';

async function askForPermission() {
  if (!(await Notifications.getPermissionsAsync()).granted) await askInTurn(Notifications.requestPermissionsAsync);
}

async function register(): Promise<string | null> {
  // Without the permission nothing shows in the list, but calls still ring.
  await askForPermission().catch(() => {});
  const token: unknown = (await Notifications.getDevicePushTokenAsync()).data;
  if (typeof token !== 'string' || !token) {
    console.warn('[push] FCM-токен не получен (нет Google-сервисов?)');
    return null;
  }
  await registerDeviceToken(PLATFORM, token);
  await writeItem(TOKEN_KEY, token);
  console.log('[push] FCM-токен зарегистрирован');
  return token;
}

async function unregister() {
  const token = await readItem(TOKEN_KEY);
  if (!token) return;
  await unregisterDeviceToken(PLATFORM, token);
  await deleteItem(TOKEN_KEY);
}

// The two take turns, so that a slow one can't undo the one that was asked for after it.
export const registerPushToken = () =>
  exclusively(TOKEN_KEY, register).catch((failure: unknown) => {
    // The message alone: a failed request carries its body and its bearer.
    console.warn('[push] регистрация токена не удалась:', failure instanceof Error ? failure.message : '');
    return null;
  });

export const unregisterPushToken = () => exclusively(TOKEN_KEY, unregister).catch(() => {});
