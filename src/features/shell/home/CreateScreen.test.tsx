/*
 * Presses two tiles of the create screen and checks that each leads to the address of its own
 * form.
 */
import { fireEvent, screen } from '@testing-library/react-native';
import { draw } from '@tests/draw';
import { router } from 'expo-router';
import type { PropsWithChildren } from 'react';
import { CreateScreen } from './CreateScreen';

jest.mock('expo-router', () => ({ router: { push: jest.fn() } }));
// Passes the children through, so the test needs none of the frame's stores or insets.
jest.mock('@/features/shell/PageShell', () => ({ PageShell: ({ children }: PropsWithChildren) => children }));

test('a tile opens its form', () => {
  draw(<CreateScreen />);
  for (const name of ['Создать: Человек', 'Создать: Контрагент']) {
    fireEvent.press(screen.getByRole('button', { name }));
  }
  // Compares the full list of calls, so an extra navigation or a changed order fails too.
  expect(jest.mocked(router.push).mock.calls).toEqual([['/people?new=worker'], ['/people?new=counterparty']]);
});
