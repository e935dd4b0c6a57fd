/*
 * Keeps sessions in memory and tells who is calling. Signing in by password or phone code and
 * renewing a session all end in `admit`, which turns away unknown and blocked users before `issue`
 * hands out a pair of tokens. Later requests send the access token, which `byToken` turns back
 * into the user for `signedIn` and `admin`. Both maps belong to one `createAuth` call, so a token
 * from one sandbox is unknown to another.
 */
import { randomUUID } from 'node:crypto';
import type { Context, Hono } from 'hono';
import type { Db, Row } from '../kit/db';
import { Refusal } from '../kit/errors';
import { settings } from '../kit/settings';
import type { User } from './user';

/**
 * `until` is in milliseconds since the epoch. `user` is the object from `db.users`, not a copy, so
 * a block or a new role also takes effect for tokens already handed out.
 */
interface Access {
  user: User;
  until: number;
}

/** Phones are compared by their last ten digits, however they were written down. */
export const phoneDigits = (phone: unknown) =>
  String(phone ?? '')
    .replace(/\D/g, '')
    .slice(-10);

/** Signs users in, renews their tokens, and says who is behind a request and what they may do. */
export function createAuth(db: Db) {
  const access = new Map<string, Access>();
  const refresh = new Map<string, User>();

  function issue(user: User) {
    const tokens = { access_token: randomUUID(), refresh_token: randomUUID() };
    // If accessTokenMinutes were 15, the token would last 15 * 60_000 = 900,000 ms. The refresh
    // token carries no deadline and ends when it is used.
    access.set(tokens.access_token, { user, until: Date.now() + settings.accessTokenMinutes * 60_000 });
    refresh.set(tokens.refresh_token, user);
    return tokens;
  }

  function admit(user: User | undefined, refusal: string) {
    // 401 means that nobody matched, 403 that the user is known but blocked. The order matters, as
    // the second check reads the user.
    if (!user) throw new Refusal(401, refusal);
    if (user.is_blocked) throw new Refusal(403, 'Учётная запись заблокирована');
    return issue(user);
  }

  function byToken(token = ''): User {
    const found = access.get(token);
    // The block is checked again because it may have come after the token was issued. Unknown,
    // expired and blocked cases all get the same 401.
    if (!found || found.until < Date.now() || found.user.is_blocked) throw new Refusal(401, 'Требуется вход');
    return found.user;
  }

  const signedIn = (c: Context) => byToken(c.req.header('Authorization')?.replace('Bearer ', ''));

  const roleOf = (user: User) => db.roles.find(({ id }) => id === user.role_id);
  // Conveners and superusers pass both `admin` and `holds`, whatever their role.
  const isPowerful = (user: User) => Boolean(user.is_convener || user.is_superuser);

  /** The user behind a request that only the organization's administrators may make. */
  function admin(c: Context): User {
    const user = signedIn(c);
    // The right hangs on the exact title of the role, not on its id or permissions, so renaming
    // that role shuts its holders out.
    if (!isPowerful(user) && roleOf(user)?.title !== 'Администратор') throw new Refusal(403, 'Недостаточно прав');
    return user;
  }

  // Wrapping and flattening accepts a list as well as a single value: ['a', 'b'] stays as it is
  // and 'a' becomes ['a']. A user without a role gets an empty list.
  const keysOf = (user: User): string[] => [roleOf(user)?.permissions ?? []].flat().map(String);
  const holds = (user: User, key: string) => isPowerful(user) || keysOf(user).includes(key);
  const objectsOf = (user: User) =>
    db.objectMembers.filter(({ user_id }) => user_id === user.id).map(({ object_id }) => String(object_id));

  const byPhone = (phone: unknown) => {
    const digits = phoneDigits(phone);
    // Without digits there is nothing to search by, and users who have no phone would otherwise
    // match.
    return digits ? db.users.find((user) => phoneDigits(user.phone_number) === digits) : undefined;
  };

  /** Answers a request for a code; a server without an SMS gateway gives it back. */
  function sendCode(c: Context, phone: unknown) {
    if (!byPhone(phone)) throw new Refusal(404, 'Пользователь с таким телефоном не найден');
    return c.json(settings.smsCodeInReply ? { dev_code: settings.smsCode } : {});
  }

  /** Whose phone a code was sent to. */
  const byCode = (phone: unknown, code: unknown) => (code === settings.smsCode ? byPhone(phone) : undefined);

  /** A user as the server shows them: without the password. */
  const shown = ({ password: _, ...user }: User): Row => ({
    ...user,
    role_title: db.roles.find(({ id }) => id === user.role_id)?.title ?? null,
  });

  function addRoutes(app: Hono) {
    app.post('/users/signin', async (c) => {
      const { username, password } = await c.req.parseBody();
      const user = db.users.find((one) => one.username === username && one.password === password);
      return c.json(admit(user, 'Неверный логин или пароль'));
    });
    app.post('/users/login_sms', async (c) => sendCode(c, (await c.req.json()).phone));
    app.post('/users/login_sms/verify', async (c) => {
      const { phone, code } = await c.req.json();
      return c.json(admit(byCode(phone, code), 'Неверный код'));
    });
    app.post('/users/refresh', (c) => {
      const token = c.req.query('token') ?? '';
      const user = refresh.get(token);
      // A refresh token is spent on first use, even if `admit` then refuses. A successful renewal
      // brings a new one.
      refresh.delete(token);
      return c.json(admit(user, 'Сессия истекла'));
    });
    app.get('/users/me', (c) => c.json(shown(signedIn(c))));
    app.get('/users/me/permissions', (c) => {
      const user = signedIn(c);
      return c.json({
        permissions: keysOf(user),
        is_superuser: user.is_superuser,
        is_convener: user.is_convener,
        member_object_ids: objectsOf(user),
      });
    });
  }

  return {
    addRoutes,
    signedIn,
    byToken,
    admin,
    holds,
    objectsOf,
    admit,
    byPhone,
    byCode,
    sendCode,
    shown,
    /** Makes all access tokens run out at once. */
    expire: () => access.clear(),
  };
}

/**
 * Derived from the factory, so whatever is added to its result is typed for the routes too.
 */
export type Auth = ReturnType<typeof createAuth>;
