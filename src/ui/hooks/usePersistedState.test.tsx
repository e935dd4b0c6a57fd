/*
 * Starts the hook repeatedly over one AsyncStorage, as an app would between launches, and looks at
 * the value before and after the stored text has arrived. `settle` marks that border: what is
 * checked ahead of it is the state before the read ends.
 */
import AsyncStorage from '@react-native-async-storage/async-storage';
import { act, renderHook } from '@testing-library/react-native';
import { settle } from '@tests/draw';
import { usePersistedState } from './usePersistedState';

const start = (key = 'crm_sort_tools') =>
  renderHook(({ key }: { key: string }) => usePersistedState<string | null>(key, 'title_asc'), {
    initialProps: { key },
  });

beforeEach(() => AsyncStorage.clear());

test('a choice, an emptied one included, is there again at the next start, after the first drawing', async () => {
  // The null is stored as the text "null", which isn't empty and so is restored like any other
  // choice.
  for (const choice of ['title_desc', null]) {
    const before = start();
    await settle();
    act(() => before.result.current[1](choice));
    const after = start();
    expect(after.result.current[0]).toBe('title_asc');
    await settle();
    expect(after.result.current[0]).toBe(choice);
  }
});

test('what is chosen before the stored value has been read stays', async () => {
  await AsyncStorage.setItem('crm_sort_tools', '"title_desc"');
  const { result } = start();
  // Chosen while the read is still under way, so the late "title_desc" must be dropped.
  act(() => result.current[1]('date_desc'));
  await settle();
  expect([result.current[0], await AsyncStorage.getItem('crm_sort_tools')]).toEqual(['date_desc', '"date_desc"']);
});

test('under another key the value stays until that key’s own arrives; what can’t be read changes nothing', async () => {
  await AsyncStorage.multiSet([
    ['a', '"title_desc"'],
    ['broken', '{title'],
    ['b', '"date_desc"'],
  ]);
  const { result, rerender } = start('a');
  const seen: unknown[] = [];
  for (const key of ['a', 'broken', 'none', 'b']) {
    rerender({ key });
    // Noted before the new key's read ends, so each entry shows what the key before it left:
    // "broken" and "none" both pass on the "title_desc" of "a".
    seen.push(result.current[0]);
    await settle();
  }
  expect([...seen, result.current[0]]).toEqual(['title_asc', 'title_desc', 'title_desc', 'title_desc', 'date_desc']);
});
