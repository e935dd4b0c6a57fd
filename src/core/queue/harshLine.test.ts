/*
 * Puts the offline queue through 300 random creations and renamings while faults, lost replies and
 * clock jumps disturb the line, then compares the server's records with what each caller was told.
 * One seeded sequence drives the choices made here, so the order of the calls to `below` is part
 * of the scenario. `made` and `titles` note what must hold, and the queue is drained before
 * anything is compared.
 */
import { freshApp, OWNER } from '@tests/sandbox';
import { AxiosError } from 'axios';
import { QueuedOfflineError } from '@/core/server/errors';
import { api } from '@/core/server/http';
import { mayHaveArrived, transport } from '@/core/server/transport';
import { discard, flushQueue, getQueue, getRefused, getUnanswered, sendAfterAnswer, sendAgain } from './offlineQueue';

const KEPT = { waits: 'Направление' };
const FAULTS = [{ drop: true }, { status: 503 }, { status: 504 }, ...Array(5).fill({ pass: true })];

afterEach(() => jest.useRealTimers());

test.each([1, 2, 3])('300 changes on a harsh line are neither lost nor doubled nor mixed up: %i', async (seed) => {
  jest.useFakeTimers({ advanceTimers: true });
  const server = await freshApp(OWNER);
  let chance = seed;
  const below = (limit: number) => {
    // The product stays below 2^53, so it is exact. Seed 1 gives 48271, then 182605794: the first
    // fault is entry 7, and it is set once.
    chance = (chance * 48_271) % 2_147_483_647;
    return chance % limit;
  };
  for (const call of ['POST directions', 'PATCH directions']) {
    for (let at = 0; at < 900; at += 1) server.fail(call, FAULTS[below(FAULTS.length)], 1 + below(3));
  }
  const losing = transport.interceptors.response.use((reply) => {
    // Thrown after the server has answered, so its change may stand although the caller sees a
    // network error.
    if (reply.config.url?.startsWith('directions') && below(9) === 0) {
      throw new AxiosError('The reply got lost', AxiosError.ERR_NETWORK);
    }
    return reply;
  });
  /** Their user looks whether a change that may have arrived is there, and decides. */
  async function decide() {
    for (const { id, data } of getUnanswered()) {
      const isThere = server.db.directions.some(({ title }) => title === Object(data).title);
      await (isThere ? discard(id) : sendAgain(id));
    }
  }

  const made: Record<string, 'once' | 'maybe' | 'never'> = {};
  const titles: Record<string, string> = {};
  for (let at = 0; at < 300; at += 1) {
    const title = `Новое ${at}`;
    const id = `direction-${1 + below(3)}`;
    const isNew = below(2) === 0;
    const write = isNew ? api.post('directions/', { title }, KEPT) : api.patch(`directions/${id}`, { title }, KEPT);
    const failure: unknown = await write.then(
      () => undefined,
      (reason) => reason,
    );
    const isTaken = !failure || failure instanceof QueuedOfflineError;
    if (isNew) made[title] = isTaken ? 'once' : mayHaveArrived(failure) ? 'maybe' : 'never';
    else if (isTaken) titles[id] = title;
    if (below(9) === 0) jest.setSystemTime(Date.now() + below(600_000));
    // Draws from 3 to 11 pick nothing, so about one round in four acts on the queue.
    await [flushQueue, sendAfterAnswer, decide][below(12)]?.();
  }
  for (let run = 0; run < 99 && getQueue().length > 0; run += 1) {
    // This equals the longest retry delay, so whatever was put off comes due in each run.
    jest.setSystemTime(Date.now() + 1_800_000);
    await flushQueue();
    await decide();
  }

  transport.interceptors.response.eject(losing);

  expect([getQueue(), getRefused()]).toEqual([[], []]);
  const times = (title: string) => server.db.directions.filter((one) => one.title === title).length;
  // A creation that may have arrived may be there once or not at all, but a taken one must also
  // exist.
  const most = { once: 1, maybe: 1, never: 0 };
  expect(
    Object.entries(made).filter(([title, is]) => times(title) > most[is] || (is === 'once' && !times(title))),
  ).toEqual([]);
  expect(server.db.directions).toEqual(
    expect.arrayContaining(Object.entries(titles).map(([id, title]) => expect.objectContaining({ id, title }))),
  );
});
