/*
 * Checks where the ways out of the install page lead for each state of the session, and that its
 * two cards open the right addresses. The router and `Linking.openURL` are replaced by mocks, so
 * the calls themselves are compared.
 */
import { fireEvent, screen } from '@testing-library/react-native';
import { draw } from '@tests/draw';
import { router } from 'expo-router';
import { Linking } from 'react-native';
import { useAuthStore } from '@/core/session/auth';
import { InstallScreen } from './InstallScreen';

jest.mock('expo-router', () => ({ router: { back: jest.fn(), replace: jest.fn(), canGoBack: jest.fn() } }));

const press = (label: string) => fireEvent.press(screen.getByLabelText(label));

test.each([
  { isAuthenticated: true, home: '/', link: 'Вернуться в приложение', leads: '/' },
  { isAuthenticated: false, home: '/login', link: 'Зарегистрироваться', leads: '/register' },
  { isAuthenticated: undefined, home: '/login', link: 'Зарегистрироваться', leads: '/register' },
])('signed in: $isAuthenticated, the ways out lead to $home and $leads', ({ isAuthenticated, home, link, leads }) => {
  // The rows share one router mock; without this the calls of earlier rows would add up.
  jest.clearAllMocks();
  useAuthStore.setState({ isAuthenticated });
  draw(<InstallScreen />);
  press('Назад');
  fireEvent.press(screen.getByRole('link', { name: link }));
  expect(jest.mocked(router.replace).mock.calls).toEqual([[home], [leads]]);
  // Until here the mock returned undefined, so the first press on the back button took the way
  // without history. This answer holds for one press.
  jest.mocked(router.canGoBack).mockReturnValueOnce(true);
  press('Назад');
  expect(router.back).toHaveBeenCalledTimes(1);
});

test('the package and the web edition open outside; a failure to open them harms nothing', async () => {
  // The promise rejects, so a rejection left unhandled could surface here.
  const open = jest.spyOn(Linking, 'openURL').mockRejectedValue(new Error('no browser'));
  draw(<InstallScreen />);
  press('Открыть веб-версию');
  press('Скачать APK для Android');
  expect(open.mock.calls).toEqual([['http://sandbox'], ['http://sandbox/downloads/crm.apk']]);
});
