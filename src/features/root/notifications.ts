import * as Notifications from 'expo-notifications';
import { type Href, router } from 'expo-router';
import { useEffect } from 'react';
import { resetProvenance } from '@/core/screen/history';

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
    // The address is made at run time; one that isn't there leads home.
    router[replace ? 'replace' : 'push'](address as Href);
  } catch (failure) {
    console.warn('[push]', failure);
  }
}

/** Follows taps on notifications, the one that started the app included. */
export function useNotificationTaps() {
  useEffect(() => {
    const taps = Notifications.addNotificationResponseReceivedListener((tap) => routeNotification(tap));
    try {
      const launching = Notifications.getLastNotificationResponse();
      if (launching) {
        routeNotification(launching, { replace: true });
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
