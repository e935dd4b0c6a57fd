/*
 * Redraws one hook with a changing `new` parameter and records which form opened, and in which
 * drawing.
 */
import { renderHook } from '@testing-library/react-native';
import { useLocalSearchParams } from 'expo-router';
import { useOpenNewParam } from './useOpenNewParam';

jest.mock('expo-router', () => ({ useLocalSearchParams: jest.fn() }));

test('each kind’s form opens once for as long as the screen is shown, by the newest action', () => {
  const opened: string[] = [];
  const params = jest.mocked(useLocalSearchParams).mockReturnValue({});
  const { rerender } = renderHook(
    ({ drawing }: { drawing: number }) => {
      useOpenNewParam('worker', () => opened.push(`worker ${drawing}`));
      useOpenNewParam('counterparty', () => opened.push(`counterparty ${drawing}`));
    },
    { initialProps: { drawing: 0 } },
  );
  // Drawings are numbered from 1. The list in drawing 1 and the foreign kind in 2 open nothing;
  // `worker` opens in 3, not again in 4, and `counterparty` opens in 5. In 6 `worker` is still the
  // last value its own hook acted on, so it stays shut.
  for (const [index, asked] of [['worker'], 'tool', 'worker', 'worker', 'counterparty', 'worker'].entries()) {
    params.mockReturnValue({ new: asked });
    rerender({ drawing: index + 1 });
  }
  expect(opened).toEqual(['worker 3', 'counterparty 5']);
});
