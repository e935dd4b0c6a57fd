/*
 * Puts two prompts in the shared queue under fake timers: the first never settles, so the second
 * runs only once the first is given up.
 */
import { AppState, type AppStateStatus } from 'react-native';
import { askInTurn } from './permission';

test('a prompt whose answer is lost fails, and the next one comes', async () => {
  jest.useFakeTimers();
  const follow = jest.spyOn(AppState, 'addEventListener');
  const turnTo = (state: AppStateStatus) => follow.mock.lastCall?.[1](state);
  const next = jest.fn(async () => 'granted');
  const lost = askInTurn(() => new Promise(() => {}));
  // Attached before the clock moves, so that the rejection already has a handler when it comes.
  const outcome = expect(lost).rejects.toThrow();
  const later = askInTurn(next);
  await jest.advanceTimersByTimeAsync(0);

  turnTo('background');
  await jest.advanceTimersByTimeAsync(600_000);
  expect(next).not.toHaveBeenCalled();

  turnTo('active');
  await jest.advanceTimersByTimeAsync(30_000);
  await outcome;
  expect(await later).toBe('granted');
});
