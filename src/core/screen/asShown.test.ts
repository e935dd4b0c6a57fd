/*
 * Takes a step over a record that `useLoad` has read, and ends the second reading in different
 * ways: with the same text, a new one, a refusal, a server failure or no reply. The outcome is
 * either the step's own answer or the message of the error that stopped it.
 */
import { act, renderHook } from '@testing-library/react-native';
import { promised } from '@tests/draw';
import { AxiosError, type AxiosResponse } from 'axios';
import { useSessionStore } from '@/core/session/sessionStore';
import { asShown } from './asShown';
import { useLoad } from './useLoad';

const refusal = (status: number) => {
  const response: Partial<AxiosResponse> = { status };
  return Object.assign(new AxiosError(`HTTP ${status}`), { response });
};

test.each([
  ['is the same', 'A', 'taken'],
  ['has changed', 'B', 'Пока вы смотрели, запись изменили. Проверьте, что показано теперь, прежде чем продолжать'],
  ['is refused', refusal(403), 'taken'],
  ['fails on the server', refusal(500), 'taken'],
  ['gets no reply', new AxiosError('Network Error'), 'What is shown could not be read again'],
])('a step over a record that %s', async (_, second, outcome) => {
  useSessionStore.setState({ organizationId: 'org' });
  // Holds each reading open in order, so that the test decides when and how it ends: the first is
  // the load, the second the one that `asShown` asks for.
  const reads: ReturnType<typeof promised<string>>[] = [];
  const { result } = renderHook(() =>
    useLoad(
      [],
      () => {
        const reply = promised<string>();
        reads.push(reply);
        return reply.promise;
      },
      'Не удалось загрузить',
    ),
  );
  await act(async () => reads[0]?.resolve('A'));
  // Not awaited yet, since it can't settle before the second reading does.
  const step = asShown(
    result.current,
    (text) => text,
    async () => 'taken',
  ).catch(({ message }: Error) => message);
  await act(async () => (typeof second === 'string' ? reads[1]?.resolve(second) : reads[1]?.reject(second)));
  expect(await step).toBe(outcome);
});
