/*
 * Serves accounts: signup, password recovery and outside login for callers without a session, then
 * profile, organization and record-control routes for those who have one. Both groups work on the
 * user records in `db`, so a user added at signup is found at once by sign-in and recovery.
 * Recovery links and login codes live in maps beside the public routes, not in `db`. Tokens, phone
 * codes and administrator checks come from `auth`.
 */
import { randomUUID } from 'node:crypto';
import type { Hono } from 'hono';
import { bodyOf, find, newId } from '../kit/collection';
import type { Db } from '../kit/db';
import { invalid, Refusal } from '../kit/errors';
import { receiveFile } from '../kit/files';
import { settings } from '../kit/settings';
import type { Subject } from '../subject';
import { type Auth, phoneDigits } from './auth';
import type { User } from './user';

/**
 * The fields a caller may write straight into a user; `only` drops the rest of the body, such as
 * `id` or `is_blocked`. `role_id` is let through, so signup and the profile route each guard it
 * themselves.
 */
const PROFILE = ['surname', 'name', 'patronymic', 'phone_number', 'email', 'role_id'];
/**
 * Checked in this order at signup. The value completes the refusal, and the first empty field ends
 * the request.
 */
const NEW_USER = { username: 'логин', password: 'пароль', phone_number: 'телефон' };
const LINK_MINUTES = 30;

const only = (body: Record<string, unknown>, fields: string[]) =>
  Object.fromEntries(Object.entries(body).filter(([field]) => fields.includes(field)));

/** A login and a phone belong to one user. */
function refuseTaken(db: Db, { username, phone_number }: Record<string, unknown>, self?: User) {
  // `self` takes the user being edited out of the comparison, so sending back one's own login or
  // phone is no conflict. At signup it is undefined and all users count.
  const others = db.users.filter((user) => user !== self);
  if (others.some((user) => user.username === username)) throw new Refusal(409, 'Этот логин уже занят');
  const phone = phoneDigits(phone_number);
  // Two users without a phone both reduce to no digits, so that case must not count as a match.
  // Otherwise +7 999 000-00-10 and 89990000010 clash, as both reduce to 9990000010.
  if (phone && others.some((user) => phoneDigits(user.phone_number) === phone)) {
    throw new Refusal(409, 'Этот телефон уже зарегистрирован');
  }
}

/** What people without a session ask for: an account, a new password, their login. */
function addEntry(app: Hono, db: Db, auth: Auth) {
  const links = new Map<string, { user: User; until: number }>();
  const oauthCodes = new Map<string, User>();
  // Testing the stored email first keeps a request without one from matching a user who has none.
  const byEmail = (email: unknown) => db.users.find((user) => user.email && user.email === email);

  function setPassword(user: User | undefined, password: unknown, refusal: string) {
    // Callers pass on whatever their lookup gave, so a dead link or a wrong code is refused here
    // before the password is looked at.
    if (!user) throw new Refusal(400, refusal);
    if (String(password ?? '').length < 6) throw invalid('Пароль — минимум 6 символов');
    user.password = String(password);
  }

  app.post('/users/signup', async (c) => {
    const body = await bodyOf(c);
    // Only an administrator makes users who need no check, and gives them a role.
    const creator = body.is_verified ? auth.admin(c) : undefined;
    for (const [field, label] of Object.entries(NEW_USER)) if (!body[field]) throw invalid(`Укажите ${label}`);
    refuseTaken(db, body);
    // The fixed fields come after the spread to override it. A `role_id` sent without
    // `is_verified` passes `only` but ends up null here, because `creator` is undefined.
    const user: User = {
      ...only(body, PROFILE),
      id: newId('user'),
      username: String(body.username),
      password: String(body.password),
      phone_number: String(body.phone_number),
      role_id: creator && body.role_id ? String(body.role_id) : null,
      organization_id: db.organization.id,
      is_convener: false,
      is_superuser: false,
      is_blocked: false,
    };
    db.users.push(user);
    return c.json(auth.shown(user), 201);
  });

  // Whether an address belongs to an account isn't told to strangers.
  app.post('/users/recover_username', (c) => c.json(null));
  app.post('/users/reset_password', async (c) => {
    const user = byEmail((await bodyOf(c)).email);
    // The deadline is 30 * 60_000 = 1,800,000 ms after the request.
    if (user) links.set(settings.resetToken, { user, until: Date.now() + LINK_MINUTES * 60_000 });
    return c.json(null);
  });
  app.post('/users/reset_password/:token', async (c) => {
    const link = links.get(c.req.param('token'));
    // An unknown link and an expired one both become undefined, so they get the same refusal.
    const user = link && link.until > Date.now() ? link.user : undefined;
    setPassword(user, (await bodyOf(c)).password, 'Ссылка недействительна или устарела');
    // Reached only when the password was accepted, so a link survives a password that is too short
    // and can be tried again.
    links.delete(c.req.param('token'));
    return c.json(null);
  });
  app.post('/users/reset_password_sms', async (c) => auth.sendCode(c, (await bodyOf(c)).phone));
  app.post('/users/reset_password_sms/verify', async (c) => {
    const { phone, code, password } = await bodyOf(c);
    setPassword(auth.byCode(phone, code), password, 'Неверный код');
    return c.json(null);
  });

  // The outside provider knows one person: the holder of the first account.
  app.get('/oauth/:provider/start', (c) => {
    const code = randomUUID();
    oauthCodes.set(code, find(db.users, 'user-1'));
    return c.redirect(`/oauth-callback?code=${code}`);
  });
  app.post('/oauth/exchange', async (c) => {
    const code = String((await bodyOf(c)).code);
    const user = oauthCodes.get(code);
    // Deleted before the outcome is known, so a code works once even if `admit` then refuses a
    // blocked user.
    oauthCodes.delete(code);
    return c.json(auth.admit(user, 'Код входа недействителен'));
  });
}

/** The profile, and what the organization's people set for all of it. */
function addAccount(api: Hono, db: Db, auth: Auth) {
  /** Everybody changes their own record; a role, and other people's records, only administrators. */
  api.patch('/users/:id', async (c) => {
    const user = find(db.users, c.req.param('id'));
    const body = await bodyOf(c);
    // `auth.admin` is called for its refusal, not its result. The mere presence of `role_id` asks
    // for an administrator, even if the value stays the same. Sessions hold the objects of
    // `db.users` themselves, so comparing by identity tells one's own record.
    if (user !== auth.signedIn(c) || 'role_id' in body) auth.admin(c);
    refuseTaken(db, body, user);
    return c.json(auth.shown(Object.assign(user, only(body, PROFILE))));
  });
  api.post('/users/:id/image', async (c) => {
    const user = find(db.users, c.req.param('id'));
    if (user !== auth.signedIn(c)) auth.admin(c);
    const { source_file_url } = await receiveFile(c);
    return c.json(auth.shown(Object.assign(user, { photo_url: source_file_url })));
  });

  api.get('/organizations/:org', (c) => c.json(db.organization));
  // The id is assigned last, so the organization keeps it whatever the body holds. Fields missing
  // from the body keep their values.
  api.put('/organizations/:org/materials/sale-documents/requisites', async (c) =>
    c.json(Object.assign(db.organization, await bodyOf(c), { id: db.organization.id })),
  );

  api.get('/organizations/:org/record-control', (c) => c.json(db.recordControl));
  api.patch('/organizations/:org/record-control', async (c) => {
    auth.admin(c);
    const { timesheet_edit_window_days: marks, movement_reverse_window_days: movements } = await bodyOf(c);
    // Both numbers must come together: a missing one is undefined and fails the check, as do 1.5
    // and the string '3'.
    if (![marks, movements].every(Number.isInteger)) throw invalid('Укажите целое число дней');
    Object.assign(db.recordControl, { timesheet_edit_window_days: marks, movement_reverse_window_days: movements });
    return c.json(db.recordControl);
  });
}

/**
 * The sandbox registers `publicRoutes` before its session check and `routes` after it, so moving a
 * route between the two functions changes whether it needs a token.
 */
export const accountSubject: Subject = { publicRoutes: addEntry, routes: addAccount };
