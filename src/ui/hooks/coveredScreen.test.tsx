import { act } from '@testing-library/react-native';
import { settle } from '@tests/draw';
import { cover, open, setParams, uncover } from '@tests/screen';
import { useLoad } from '@/core/screen/useLoad';
import { useParam, useParamOnce, useParamsOnce } from './useParams';
import { usePoll } from './usePoll';
import { useReloadOnReturn } from './useReloadOnReturn';

afterEach(() => jest.useRealTimers());

test('a covered screen reads once, when it shows again, and only if something came due', async () => {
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
  expect(read.mock.calls).toEqual([['1']]);
  await uncover();
  expect(read.mock.calls).toEqual([['1'], ['3']]);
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
  expect(read).toHaveBeenCalledTimes(2);
  await cover();
  await uncover();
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
  jest.useFakeTimers();
  setParams({ on: '1' });
  expect(await askedAfter(2500)).toBe(2);
  await cover();
  expect(await askedAfter(5000)).toBe(2);
  await uncover();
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
  setParams({ sale: '2', tab: 'sales', ready: '1' });
  expect(one.mock.calls).toEqual([['1'], ['2']]);
  expect(several.mock.calls).toEqual([[{ sale: '1' }], [{ sale: '2', tab: 'sales' }]]);
});
