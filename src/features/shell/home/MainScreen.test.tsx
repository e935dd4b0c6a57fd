/*
 * Draws the home screen over AsyncStorage and checks its greeting, the folding of its chapters and
 * what is written to the device. The cases start through `open`, which empties the storage, seeds
 * a folding if one is given, draws the screen and lets pending work settle. Presses go by
 * accessible name, and the stored JSON is read back for comparison.
 */
import AsyncStorage from '@react-native-async-storage/async-storage';
import { fireEvent, screen } from '@testing-library/react-native';
import { draw, settle } from '@tests/draw';
import type { PropsWithChildren } from 'react';
import { useSessionStore } from '@/core/session/sessionStore';
import { MainScreen } from './MainScreen';

jest.mock('@/features/shell/PageShell', () => ({ PageShell: ({ children }: PropsWithChildren) => children }));

const KEY = 'crm_home_groups_v1';
const CHAPTERS = ['main', 'people', 'places', 'accounting', 'finance', 'work', 'comm', 'system'];

const press = (name: string) => fireEvent.press(screen.getByRole('button', { name }));
/**
 * A key that was never written gives null, since the fallback text is parsed as well.
 */
const stored = async () => JSON.parse((await AsyncStorage.getItem(KEY)) ?? 'null');

async function open(folding?: string) {
  await AsyncStorage.clear();
  if (folding) await AsyncStorage.setItem(KEY, folding);
  draw(<MainScreen />);
  await settle();
}

test.each([
  ['Воронцов Андрей Павлович', 'Здравствуйте, Андрей'],
  ['prorab', 'Здравствуйте, prorab'],
  [undefined, 'Главная'],
])('greets %s with "%s"', async (fullName, greeting) => {
  useSessionStore.setState({ fullName });
  await open();
  expect(screen.getByRole('heading', { name: greeting })).toBeTruthy();
});

test('chapters fold one by one and all at once, and stay so on the device', async () => {
  await open();
  press('Учёт: 5 разделов');
  expect([screen.queryByText(/^Материалы/), await stored()]).toEqual([null, { accounting: true }]);
  press('Развернуть все главы');
  // Unfolding everything stores an empty record, not a false for each chapter.
  expect([screen.queryByText(/^Материалы/), await stored()]).toEqual([expect.anything(), {}]);
  press('Свернуть все главы');
  expect(screen.queryByText(/^Создать/)).toBeNull();
  expect(await stored()).toEqual(Object.fromEntries(CHAPTERS.map((key) => [key, true])));
});

// Of the last two texts one parses to no record and the other doesn't parse at all; both must
// leave the chapters unfolded.
test.each([
  ['{"accounting":true}', false],
  ['null', true],
  ['{broken', true],
])('with %s stored, the materials are shown: %s', async (folding, shown) => {
  await open(folding);
  expect(screen.queryByText(/^Материалы/) !== null).toBe(shown);
});
