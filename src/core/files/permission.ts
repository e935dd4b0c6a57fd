import type { PermissionResponse } from 'expo';
import { AppState, type AppStateStatus, Linking, type Permission, PermissionsAndroid } from 'react-native';
import { exclusively } from '@/core/queue/turns';

/** Enough to read why the app asks: that text stands in the app itself, while the prompt stands in front of it. */
const ANSWER_MS = 30_000;

/** Android loses the answer to a prompt along with the window that asked. Then the app is in front, and none comes. */
const unlessLost = <T>(answer: Promise<T>) =>
  new Promise<T>((resolve, reject) => {
    let overdue: ReturnType<typeof setTimeout> | undefined;
    const watch = (state: AppStateStatus) => {
      clearTimeout(overdue);
      if (state === 'active') overdue = setTimeout(lose, ANSWER_MS);
    };
    const changes = AppState.addEventListener('change', watch);
    const end = () => {
      clearTimeout(overdue);
      changes.remove();
    };
    const lose = () => {
      end();
      reject(new Error('Телефон не ответил на запрос разрешения'));
    };
    watch(AppState.currentState);
    answer.finally(end).then(resolve, reject);
  });

/** Android shows one prompt at a time: a second one would never be answered, nor any that follows it. */
export const askInTurn = <T>(ask: () => Promise<T>) => exclusively('permission prompt', () => unlessLost(ask()));

/** Asks for one of Android's own permissions, and answers whether the app has it. */
export async function askAndroid(permission: Permission, title: string, message: string) {
  if (await PermissionsAndroid.check(permission)) return true;
  const reason = { title, message, buttonPositive: 'Разрешить', buttonNegative: 'Отмена' };
  const answer = await askInTurn(() => PermissionsAndroid.request(permission, reason));
  return answer === PermissionsAndroid.RESULTS.GRANTED;
}

/**
 * Answers whether the user lets the app do what a press asks for. Refused for good, the phone shows no prompt any more,
 * so the app's settings open instead. A prompt that was only closed counts as such a refusal too, and yet shows again:
 * so the phone is asked first.
 */
export async function askPermission(
  get: () => Promise<PermissionResponse>,
  request: () => Promise<PermissionResponse>,
) {
  const before = await get();
  if (before.granted) return true;
  const { granted, canAskAgain } = await askInTurn(request);
  if (!granted && !canAskAgain && !before.canAskAgain) await Linking.openSettings();
  return granted;
}
