import { api } from '@/core/server/http';
import { asNothing } from '@/core/server/reply';

// Sent later, either would undo a sign-in or a sign-out that came after it.
const write = (url: string) => (platform: string, token: string) =>
  api.post(url, { device_token: `${platform}_${token}` }, { urgent: true }).then(asNothing);

export const registerDeviceToken = write('notifications_service/device_tokens/login');
export const unregisterDeviceToken = write('notifications_service/device_tokens/logout');
