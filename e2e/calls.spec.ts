/*
 * Makes a real call between two browser contexts and checks that sound arrives, that muting and
 * hanging up act on the microphone, and that a declined call ends. Two fresh users are created
 * through the API, and a task between them gives the caller a button to ring from. Since media
 * can't be seen on the screen, watchMedia wraps the browser's classes and stores what the app
 * opens in window.watched, which hears and microphones read later.
 */
import { randomInt } from 'node:crypto';
import { type APIRequestContext, expect, type Page, test } from '@playwright/test';
import { signIn, signInToApi } from './signIn';

declare global {
  interface Window {
    watched: { connections: RTCPeerConnection[]; speakers: HTMLAudioElement[]; microphones: MediaStreamTrack[] };
  }
}

/** People of this walk alone: a call to a demo user would cover the screens of the other walks. */
async function newUser(request: APIRequestContext, surname: string, name: string) {
  // From 100000000 to 999999999, always nine digits, so that with +79 the phone number has eleven.
  // The same digits make the login and the password.
  const digits = randomInt(1e8, 1e9);
  const account = { username: `caller${digits}`, password: `zvonok${digits}` };
  const data = { ...account, surname, name, phone_number: `+79${digits}` };
  const reply = await request.post('/api/users/signup', { data });
  await expect(reply).toBeOK();
  const { id, organization_id } = await reply.json();
  return { ...account, id, organization_id };
}

type User = Awaited<ReturnType<typeof newUser>>;

/** Opens the card of a new task that one has given the other. */
async function openTask(page: Page, creator: User, executor: User) {
  const { username, password, organization_id } = creator;
  const post = await signInToApi(page.request, username, password);
  const task = await post('tasks/', {
    organization_id,
    executor_id: executor.id,
    title: 'Принять бетон',
    text: 'Миксер придёт к обеду',
    deadline: '2040-01-15T18:00:00',
    priority: 'average',
    mini_tasks: [],
  });
  await page.goto(`/tasks/${task.id}`);
}

/** Runs in the page: keeps hold of the connections, speakers and microphones that the app opens. */
function watchMedia() {
  // Playwright sends this function to the page as text, so it can't use anything from the test's
  // own scope.
  const watched: Window['watched'] = { connections: [], speakers: [], microphones: [] };
  window.watched = watched;
  // The `extends` clause is evaluated before the assignment, so the new class builds on the
  // browser's own one and not on itself.
  window.RTCPeerConnection = class extends RTCPeerConnection {
    addTrack(track: MediaStreamTrack, ...streams: MediaStream[]) {
      // Noted here and not in a constructor, so a connection counts only once it has been given a
      // track; with two tracks it is listed twice.
      watched.connections.push(this);
      watched.microphones.push(track);
      return super.addTrack(track, ...streams);
    }
  };
  window.Audio = class extends Audio {
    play() {
      // An element that plays again is listed again, which does no harm to the `some` in hears.
      watched.speakers.push(this);
      return super.play();
    }
  };
}

/** Packets have come, there was sound in them, and a speaker plays it. */
const hears = (page: Page) =>
  page.evaluate(async () => {
    const { connections, speakers } = window.watched;
    let arrived = false;
    // Reads the newest connection; with none, `arrived` stays false and the poll goes on. Packets
    // of pure silence add no energy, so they don't pass either.
    (await connections.at(-1)?.getStats())?.forEach((report) => {
      if (report.type === 'inbound-rtp') arrived = report.packetsReceived > 0 && report.totalAudioEnergy > 0;
    });
    return arrived && speakers.some((speaker) => !speaker.paused);
  });

const microphones = (page: Page) =>
  page.evaluate(() =>
    window.watched.microphones.map(({ readyState, enabled }) =>
      readyState === 'live' && !enabled ? 'muted' : readyState,
    ),
  );

const button = (page: Page, name: string) => page.getByRole('button', { name });

test('two people call each other from a task, talk and hang up', async ({ page: caller, browser, request }) => {
  const callee = await (await browser.newContext()).newPage();
  const [anna, boris] = [await newUser(request, 'Звонова', 'Анна'), await newUser(request, 'Трубкин', 'Борис')];
  // Must come before signIn opens the app, since an init script reaches only documents loaded
  // after it.
  for (const page of [caller, callee]) await page.addInitScript(watchMedia);
  await Promise.all([signIn(caller, anna.username, anna.password), signIn(callee, boris.username, boris.password)]);
  await openTask(caller, anna, boris);

  await button(caller, 'Позвонить: Трубкин Борис').click();
  await expect(caller.getByText('Звоним…')).toBeVisible();
  await expect(callee.getByRole('heading', { name: 'Звонова Анна' })).toBeVisible();
  // Escape must not dismiss the incoming call: the next step still needs its button.
  await callee.keyboard.press('Escape');
  await button(callee, 'Принять звонок').click();
  for (const page of [caller, callee]) {
    // 00:00 doesn't match and 00:01 does, so the clock has to be running on both sides.
    await expect(page.getByText(/^Разговор · 00:(?!00)\d\d$/)).toBeVisible();
    await expect.poll(() => hears(page), { timeout: 20_000 }).toBe(true);
  }

  await button(callee, 'Выключить микрофон').click();
  expect(await microphones(callee)).toEqual(['muted']);
  await button(callee, 'Включить микрофон').click();
  expect(await microphones(callee)).toEqual(['live']);

  // The microphone is free before the server has even heard of the end.
  const heldBack = new Promise<() => Promise<void>>((resolve) => {
    // The request is held until the returned function is called. It is handed over inside the
    // promise, so awaiting `heldBack` also proves that the app has sent the request.
    void caller.route('**/hangup', (route) => resolve(() => route.continue()));
  });
  await button(caller, 'Завершить звонок').click();
  const letThrough = await heldBack;
  expect(await microphones(caller)).toEqual(['ended']);
  await letThrough();
  await expect(callee.getByText('Завершён', { exact: true })).toBeVisible();
  expect(await microphones(callee)).toEqual(['ended']);

  await button(caller, 'Позвонить: Трубкин Борис').click();
  await button(callee, 'Отклонить звонок').click();
  await expect(caller.getByText('Отклонён')).toBeVisible();
  await expect(button(caller, 'Отменить звонок')).toBeHidden();
  await callee.context().close();
});
