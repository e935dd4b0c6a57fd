/*
 * Remembers whose pushes each device gets, from sign-in until sign-out.
 */
import type { Context } from 'hono';
import { invalid } from '../kit/errors';
import type { Subject } from '../subject';

declare module '../kit/db' {
  interface Db {
    /** Whose pushes each device gets. */
    deviceTokens: Map<string, string>;
  }
}

async function deviceOf(c: Context): Promise<string> {
  const { device_token } = await c.req.json();
  // Capital letters, an underscore and one more character are the least that passes. A missing
  // token is tested as the text "undefined" and fails.
  if (!/^[A-Z]+_./.test(device_token)) throw invalid('Неверный токен устройства');
  return device_token;
}

export const deviceTokensSubject: Subject = {
  records: () => ({ deviceTokens: new Map() }),
  routes(api, db, auth) {
    api.post('/notifications_service/device_tokens/login', async (c) => {
      // The token is the key, so a device where somebody else signs in moves to that user.
      db.deviceTokens.set(await deviceOf(c), auth.signedIn(c).id);
      return c.json(null);
    });
  },
  // By then the user has signed out: the token alone names the device.
  publicRoutes(api, db) {
    api.post('/notifications_service/device_tokens/logout', async (c) => {
      // A token that isn't in the map changes nothing and gets the same null.
      db.deviceTokens.delete(await deviceOf(c));
      return c.json(null);
    });
  },
};
