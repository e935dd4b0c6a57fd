/*
 * Drives the screen hooks through a screen that is covered, uncovered and given other address
 * parameters, and counts what they call. Small components inside each test wire the real hooks to
 * mock functions, so a call list shows both how often a hook acted and with what. The order of
 * cover, `setParams` and uncover is what is being tested: a change made under cover may only take
 * effect on the return.
 */
import { act } from '@testing-library/react-native';
import { settle } from '@tests/draw';
import { cover, open, press, setParams, uncover } from '@tests/screen';
import { useState } from 'react';
import { useLoad } from '@/core/screen/useLoad';
import { PrimaryButton } from '@/ui/controls/PrimaryButton';
import { FilterChips } from '@/ui/filters/FilterChips';
import { Sheet } from '@/ui/sheets/Sheet';
import { useParam, useParamOnce, useParamsOnce } from './useParams';
import { usePoll } from './usePoll';
import { useReloadOnReturn } from './useReloadOnReturn';

// Only the poll test switches to fake timers; putting the real ones back here keeps them from the
// tests that follow, even when it fails halfway.
afterEach(() => jest.useRealTimers());

test('a covered screen reads once, when it shows again, and only if something came due or had failed', async () => {
  const read = jest.fn(async (id?: string) => id);
  function Card() {
    const id = useParam('id');
    useLoad([id], () => read(id), '');
    return null;
  }
  await open(<Card />, { params: { id: '1' } });
  await cover();
  await uncover();
  await cover();
  setParams({ id: '2' });
  setParams({ id: '3' });
  // Neither the plain return nor the two changes under cover have read anything so far.
  expect(read.mock.calls).toEqual([['1']]);
  read.mockRejectedValueOnce(new Error('no'));
  await uncover();
  // Id 2 is never read: it came and went under cover, so the return reads just the newest, 3. That
  // read is the one that fails.
  expect(read.mock.calls).toEqual([['1'], ['3']]);
  await cover();
  await uncover();
  await cover();
  await uncover();
  // The failure makes the next return read 3 again. That succeeds, so the second return adds
  // nothing.
  expect(read.mock.calls).toEqual([['1'], ['3'], ['3']]);
});

test('a read that came due and the reload on return are one read', async () => {
  const read = jest.fn(async () => 'rows');
  function List() {
    useReloadOnReturn(useLoad([useParam('id')], read, '').reload);
    return null;
  }
  await open(<List />);
  await cover();
  setParams({ id: '2' });
  await uncover();
  // One read at opening and one on return, although both the new id and the return ask for it.
  expect(read).toHaveBeenCalledTimes(2);
  await cover();
  await uncover();
  // Nothing is due this time, so the third read comes from `useReloadOnReturn` alone.
  expect(read).toHaveBeenCalledTimes(3);
});

test('a poll outlives a failure and rests while the screen is covered', async () => {
  const ask = jest.fn(() => Promise.reject(new Error('no')));
  function Polling() {
    usePoll(ask, 1000, useParam('on') !== undefined);
    return null;
  }
  const askedAfter = async (ms: number) => {
    await act(() => jest.advanceTimersByTimeAsync(ms));
    return ask.mock.calls.length;
  };
  await open(<Polling />);
  // The poll is still off here, as `on` is missing, so its first timer is already set on the fake
  // clock.
  jest.useFakeTimers();
  setParams({ on: '1' });
  // Calls fall at 1000 and 2000 ms, the second in spite of the first one's failure; 500 ms of the
  // third pause have passed.
  expect(await askedAfter(2500)).toBe(2);
  await cover();
  expect(await askedAfter(5000)).toBe(2);
  await uncover();
  // The return starts a whole new pause instead of finishing the old one, so the third call takes
  // the full 1000 ms.
  expect(await askedAfter(1000)).toBe(3);
});

test('a parameter acts once per value, as soon as the screen is ready', async () => {
  const [one, several] = [jest.fn(), jest.fn()];
  function Hub() {
    useParamOnce('sale', one, useParam('ready') !== undefined);
    useParamsOnce(['tab', 'sale'], several);
    return null;
  }
  await open(<Hub />, { params: { sale: '1' } });
  expect(one).not.toHaveBeenCalled();
  await settle(() => setParams({ sale: '1', ready: '1' }));
  await cover();
  await uncover();
  // Both parameters change in one step, and `several` must answer with one call that holds them
  // both.
  setParams({ sale: '2', tab: 'sales', ready: '1' });
  expect(one.mock.calls.map(([value]) => value)).toEqual(['1', '2']);
  expect(several.mock.calls).toEqual([[{ sale: '1' }], [{ sale: '2', tab: 'sales' }]]);
});

// Each way must end both kinds of wish: one that still waits for `ready`, and one already handed
// to an `act` that is slow to open its sheet.
test.each([
  ['a sheet', () => press('Форма')],
  ['a tab', () => press('Выдачи')],
  [
    'another screen',
    async () => {
      await cover();
      await uncover();
    },
  ],
])('what an address opens late lapses once the user has opened %s', async (_, openElse) => {
  const [late, slow] = [jest.fn(), jest.fn()];
  function Hub() {
    const [isOpen, setOpen] = useState(false);
    useParamOnce('tool', late, useParam('ready') !== undefined);
    useParamOnce('receipt', (_id, isWanted) => slow(isWanted));
    return (
      <>
        <PrimaryButton title="Форма" onPress={() => setOpen(true)} />
        <FilterChips options={[{ value: 'issues', label: 'Выдачи' }]} value="" onChange={() => {}} />
        {isOpen && <Sheet title="Новая" onClose={() => {}} />}
      </>
    );
  }
  await open(<Hub />, { params: { tool: '1', receipt: '7' } });
  const [isWanted] = slow.mock.calls[0];
  expect(isWanted()).toBe(true);
  await openElse();
  expect(isWanted()).toBe(false);
  // The screen becomes ready with the same values. The lapsed value counts as acted on, so it
  // stays silent now and on later drawings.
  await settle(() => setParams({ tool: '1', receipt: '7', ready: '1' }));
  expect(late).not.toHaveBeenCalled();
  // The next address asks anew.
  await settle(() => setParams({ tool: '2', ready: '1' }));
  expect(late.mock.calls).toEqual([['2', expect.any(Function)]]);
});
