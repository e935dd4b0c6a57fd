import * as Notifications from 'expo-notifications';
import { useEffect } from 'react';
import { openAddress, replaceAddress } from '@/core/screen/addresses';
import { resetProvenance } from '@/core/screen/history';
import { syncWebPush } from '@/core/session/webPush';
import { handleNotificationData, handleNotificationResponse } from '@/features/comms/push/callPush';
import { registerCallPushTask } from '@/features/comms/push/callPushTask';
import { registerPushToken, unregisterPushToken } from '@/features/comms/push/pushToken';

/** How a notification shows while the app is open. */
export const setNotificationDisplay = () =>
  Notifications.setNotificationHandler({
    handleNotification: async () => ({
      shouldShowBanner: true,
      shouldShowList: true,
      shouldPlaySound: true,
      shouldSetBadge: false,
    }),
  });

function addressOf({ notification }: Notifications.NotificationResponse): string | undefined {
  const data = notification.request.content.data ?? {};
  const type = String(data.notification_type || data.notification_reason || '');
  const id = String(data.object_id ?? '');
  if (!id) return undefined;
  if (type.startsWith('TASK')) return `/tasks/${encodeURIComponent(id)}`;
  return type.startsWith('CHAT') ? '/chat' : undefined;
}

/** Opens the screen of a tapped notification; a tap that names no screen leaves the present one. */
export function routeNotification(tap: Notifications.NotificationResponse, { replace = false } = {}) {
  const address = addressOf(tap);
  if (!address) return;
  try {
    (replace ? replaceAddress : openAddress)(address);
  } catch (failure) {
    console.warn('[push]', failure);
  }
}

/** The calls get every tap first: one that they take opens no screen. */
const followTap = (tap: Notifications.NotificationResponse, options?: { replace: boolean }) =>
  void handleNotificationResponse(tap)
    .then((call) => call ?? routeNotification(tap, options))
    .catch(() => {});

/** Follows taps on notifications, the one that started the app included. */
export function useNotificationTaps() {
  useEffect(() => {
    const taps = Notifications.addNotificationResponseReceivedListener((tap) => followTap(tap));
    try {
      const launching = Notifications.getLastNotificationResponse();
      if (launching) {
        followTap(launching, { replace: true });
        // The opened screen comes first in the history, so its back button leads to its section, not out of the app.
        resetProvenance();
        Notifications.clearLastNotificationResponse();
      }
    } catch {
      // A browser has no such tap.
    }
    return () => taps.remove();
  }, []);
}

/** Has the pushes of whoever is signed in come to this device, and lets those of calls ring. */
export function usePushes(isAuthenticated: boolean | undefined) {
  useEffect(() => {
    if (isAuthenticated) {
      void registerPushToken();
      void registerCallPushTask();
      void syncWebPush();
    }
    // Not decided yet is no sign-out.
    if (isAuthenticated === false) {
      void unregisterPushToken();
      // What was meant for one user is nothing for the next. A browser has no such list.
      void Notifications.dismissAllNotificationsAsync().catch(() => {});
    }
  }, [isAuthenticated]);

  useEffect(() => {
    const received = Notifications.addNotificationReceivedListener(
      ({ request }) => void handleNotificationData(request.content.data).catch(() => {}),
    );
    return () => received.remove();
  }, []);
}
