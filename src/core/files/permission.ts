import type { PermissionResponse } from 'expo';
import { Linking, type Permission, PermissionsAndroid } from 'react-native';
import { exclusively } from '@/core/queue/turns';

/** Android shows one prompt at a time: a second one would never be answered, nor any that follows it. */
export const askInTurn = <T>(ask: () => Promise<T>) => exclusively('permission prompt', ask);

/** Asks for one of Android's own permissions, and answers whether the app has it. */
export async function askAndroid(permission: Permission, title: string, message: string) {
  if (await PermissionsAndroid.check(permission)) return true;
  const reason = { title, message, buttonPositive: 'Разрешить', buttonNegative: 'Отмена' };
  const answer = await askInTurn(() => PermissionsAndroid.request(permission, reason));
  return answer === PermissionsAndroid.RESULTS.GRANTED;
}

/**
 * Answers whether the user lets the app do what a press asks for. Refused for good, the phone shows no prompt any more,
 * so the app's settings open instead.
 */
export async function askPermission(
  get: () => Promise<PermissionResponse>,
  request: () => Promise<PermissionResponse>,
) {
  const { granted, canAskAgain } = await get();
  if (granted || canAskAgain) return granted || (await askInTurn(request)).granted;
  await Linking.openSettings();
  return false;
}
