/*
 * Signs users in by password or phone code and keeps their sessions in two maps in memory. A user
 * who was found goes through `admit`, which refuses blocked ones and otherwise has `issue` make a
 * pair of tokens. `signedIn` looks up the access token on later requests, and the refresh token
 * leads back through `admit` to a new pair.
 */
import { randomUUID } from 'node:crypto';
import type { Context, Hono } from 'hono';
import type { Db, User } from './db';
import { Refusal } from './errors';
import { settings } from './settings';

interface Access {
  user: User;
  until: number;
}

/** Signs users in, renews their tokens, and says who is behind a request. */
export function createAuth(db: Db) {
  const access = new Map<string, Access>();
  const refresh = new Map<string, User>();

  function issue(user: User) {
    const tokens = { access_token: randomUUID(), refresh_token: randomUUID() };
    // The deadline is in milliseconds, hence the factor 60_000 for minutes. Refresh tokens are
    // stored without one.
    access.set(tokens.access_token, { user, until: Date.now() + settings.accessTokenMinutes * 60_000 });
    refresh.set(tokens.refresh_token, user);
    return tokens;
  }

  function admit(user: User | undefined, refusal: string) {
    // A missing user has to be ruled out first, since the next check reads `is_blocked`.
    if (!user) throw new Refusal(401, refusal);
    if (user.is_blocked) throw new Refusal(403, 'Учётная запись заблокирована');
    return issue(user);
  }

  function signedIn(c: Context): User {
    const found = access.get((c.req.header('Authorization') ?? '').replace('Bearer ', ''));
    // Checking the block here as well stops a user who was blocked after signing in, while the
    // token still had time left.
    if (!found || found.until < Date.now() || found.user.is_blocked) throw new Refusal(401, 'Требуется вход');
    return found.user;
  }

  const byPhone = (phone: unknown) => db.users.find((user) => user.phone_number === phone);

  function addRoutes(app: Hono) {
    app.post('/users/signin', async (c) => {
      const { username, password } = await c.req.parseBody();
      const user = db.users.find((one) => one.username === username && one.password === password);
      return c.json(admit(user, 'Неверный логин или пароль'));
    });
    app.post('/users/login_sms', async (c) => {
      const { phone } = await c.req.json();
      if (!byPhone(phone)) throw new Refusal(404, 'Пользователь с таким телефоном не найден');
      return c.json(settings.smsCodeInReply ? { dev_code: settings.smsCode } : {});
    });
    app.post('/users/login_sms/verify', async (c) => {
      const { phone, code } = await c.req.json();
      // A wrong code gives undefined, so `admit` answers it with the same 401 as a phone that
      // nobody has.
      return c.json(admit(code === settings.smsCode ? byPhone(phone) : undefined, 'Неверный код'));
    });
    app.post('/users/refresh', (c) => {
      const token = c.req.query('token') ?? '';
      const user = refresh.get(token);
      // Removed before `admit` decides, so a refresh token works once, whether or not a new pair
      // follows.
      refresh.delete(token);
      return c.json(admit(user, 'Сессия истекла'));
    });
    app.get('/users/me', (c) => {
      // Leaves the password out of the copy that is sent, while the stored user keeps it.
      const { password: _, ...user } = signedIn(c);
      return c.json({ ...user, role_title: db.roles.find(({ id }) => id === user.role_id)?.title ?? null });
    });
    app.get('/users/me/permissions', (c) => {
      const user = signedIn(c);
      const role = db.roles.find(({ id }) => id === user.role_id);
      return c.json({
        permissions: role?.permissions ?? [],
        is_superuser: user.is_superuser,
        is_convener: user.is_convener,
        member_object_ids: [],
      });
    });
  }

  return {
    addRoutes,
    signedIn,
    /** Makes all access tokens run out at once. */
    expire: () => access.clear(),
  };
}
