/*
 * Drives `recognizeCard` under fake timers, so three minutes of polling pass at once. The sandbox
 * answers by itself unless `server.fail` has put other replies in line for a path, and the number
 * of sent status requests shows when the polling stopped.
 */
import { freshApp, OWNER } from '@tests/sandbox';
import { recognizeCard } from './cardRecognition';

const STATUS = 'GET organizations/org-1/recognitions/card/status/';
const photo = { uri: 'file:///photo', fileName: 'photo.jpg' };

/** Recognises a photo to the end, and gives the result or the failure's text. */
async function recognize(file = photo, onProgress?: (seconds: number) => void) {
  // The catch is attached before the clock moves, so a rejection on the way is already handled.
  // 200 seconds outlast the longest run, 90 polls of 2 seconds.
  const end = recognizeCard('org-1', 'tool', file, onProgress).catch((failure: Error) => failure.message);
  await jest.advanceTimersByTimeAsync(200_000);
  return end;
}

beforeEach(() => jest.useFakeTimers());
afterEach(() => jest.useRealTimers());

test('a photo becomes fields, and the wait is counted', async () => {
  const server = await freshApp(OWNER);
  const progress = jest.fn();
  const found = await recognize(photo, progress);
  expect(found).toMatchObject({ fields: { title: 'Перфоратор SDS-plus' }, warnings: [], error: null });
  // Progress is told before each poll: rounds 1, 2 and 3 give 2, 4 and 6 seconds, and the third
  // poll brings the result.
  expect(progress.mock.calls).toEqual([[2], [4], [6]]);
  expect(server.calls[0]?.path).toBe('organizations/org-1/recognitions/card/tool/submit');
});

const done = (result?: object) => ({ status: 'done', result });
const TOO_LONG = 'Распознавание не завершилось за 3 минуты — попробуйте ещё раз.';

// The number is the polls expected. A job that is done without a result still counts as an answer,
// and warnings that aren't an array become an empty one.
test.each<[string, object, number, object]>([
  ['without a result', done(), 1, { fields: {}, warnings: [], error: null }],
  ['with a reason', done({ error: 'Пусто', warnings: 'x' }), 1, { fields: {}, warnings: [], error: 'Пусто' }],
  ['as failed', { status: 'error' }, 1, { error: 'Не удалось распознать — попробуйте ещё раз.' }],
  ['never', { status: 'processing' }, 90, { error: TOO_LONG }],
])('a job that ends %s', async (_, body, polls, result) => {
  const server = await freshApp(OWNER);
  server.fail(STATUS, { status: 200, body }, 100);
  expect(await recognize()).toMatchObject(result);
  expect(server.sent(STATUS)).toHaveLength(polls);
});

test('the first failed call ends it', async () => {
  const server = await freshApp(OWNER);
  // A reply without a job id gives a result with an error, while the failed poll below rejects,
  // which the helper turns into text.
  server.fail('POST', { status: 200, body: {} });
  expect(await recognize()).toMatchObject({ error: 'Сервер не принял файл на распознавание.' });
  server.fail(STATUS, { status: 500 });
  expect(await recognize()).toContain('500');
  expect(server.sent(STATUS)).toHaveLength(1);
});
