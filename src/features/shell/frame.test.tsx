/*
 * Tests the frame around the screens: the menu's folds and permissions, the offline queue with its
 * banner, the way back, and signing out. Navigation is replaced by mocks, while the queue, history
 * and session stores are the real ones, driven through freshApp. The settle calls let pending
 * updates finish before the screen is examined.
 */
import { fireEvent, screen } from '@testing-library/react-native';
import { draw, settle } from '@tests/draw';
import { freshApp, OWNER, WORKER } from '@tests/sandbox';
import * as Network from 'expo-network';
import { router } from 'expo-router';
import { clearQueue, enqueue } from '@/core/queue/offlineQueue';
import { useSending } from '@/core/queue/useSending';
import { recordPathname, resetProvenance } from '@/core/screen/history';
import { useAuthStore } from '@/core/session/auth';
import { goBack } from './goBack';
import { MenuTree } from './MenuTree';
import { OfflineBanner } from './OfflineBanner';
import { Sidebar } from './Sidebar';

const pathname = '/';
jest.mock('expo-router', () => ({
  router: { push: jest.fn(), back: jest.fn(), replace: jest.fn(), canGoBack: jest.fn(() => true) },
  // Reads the constant only when called, because jest moves the mock above the constant's
  // declaration. Focus effects are stubbed out, so the sidebar's scroll jump doesn't run in these
  // tests.
  usePathname: () => pathname,
  useFocusEffect: jest.fn(),
}));

const press = (name: string | RegExp) => fireEvent.press(screen.getByRole('button', { name }));

// Mounts the menu twice, since folds held in component state would be lost with the first one.
test('the menu keeps its folds, and opens the admin panel to administrators only', async () => {
  await freshApp(WORKER);
  const menu = draw(<MenuTree collapsible />);
  await settle();
  expect(screen.getByText('Создать')).toBeTruthy();
  press('Главное: 2 разделов');
  // The catalogue has three sections in this group; a worker is shown two, as the admin panel is
  // left out.
  press('Система: 2 разделов');
  expect(screen.queryByText('Создать')).toBeNull();
  menu.unmount();
  draw(<MenuTree collapsible />);
  await settle();
  expect([screen.queryByText('Создать'), screen.queryByText('Админ панель')]).toEqual([null, null]);
  expect(screen.getByText('Учётная запись')).toBeTruthy();
});

/**
 * Runs the sending hook next to the banner, so one tree both empties the queue and reports on it.
 */
function Sending() {
  useSending(true);
  return <OfflineBanner />;
}

test('changes wait without a network, whatever is pressed, and go out at once when it is back', async () => {
  const server = await freshApp(OWNER);
  // Collects the callbacks the app registers, so the test can announce a network change itself.
  const listeners: ((state: Network.NetworkState) => void)[] = [];
  jest.mocked(Network.addNetworkStateListener).mockImplementation((listener) => {
    listeners.push(listener);
    return { remove: jest.fn() };
  });
  // Kept in a variable because the answer is switched to connected later in the test.
  const state = jest.mocked(Network.getNetworkStateAsync).mockResolvedValue({ isConnected: false });
  draw(<Sending />);
  await settle();
  expect(screen.getByText('Нет сети — изменения сохранятся и уйдут при связи')).toBeTruthy();
  await settle(() => enqueue('post', 'directions/', { title: 'Кровля' }));
  expect(screen.getByText('Нет сети · изменений в очереди: 1')).toBeTruthy();
  // Pressing the button while offline must not send anything; the write has to stay in the queue.
  press('Отправить изменения сейчас');
  await settle();
  expect(server.sent('POST directions/')).toHaveLength(0);
  // The polled state changes before the listeners are told, so code that asks again on the event
  // gets the same answer.
  state.mockResolvedValue({ isConnected: true });
  await settle(() => listeners.map((report) => report({ isConnected: true })));
  await settle();
  expect(server.sent('POST directions/')).toHaveLength(1);
  expect(screen.queryByText(/очереди|отправки/)).toBeNull();
});

test('a record that was opened first leads back to its section, one opened from a list to that list', () => {
  // The visited paths live in module state, so they are cleared first to make the next record the
  // first one opened.
  resetProvenance();
  recordPathname('/places/warehouse/1');
  goBack('/places');
  expect(router.replace).toHaveBeenCalledWith('/places');
  // A second recorded path means there is history inside the app, so the step back is used.
  // canGoBack is true in both halves, which leaves the recorded paths as the only difference.
  recordPathname('/places/warehouse/2');
  goBack('/places');
  expect(router.back).toHaveBeenCalledTimes(1);
});

// With one change queued, signing out must ask, and cancelling must keep the session. After the
// queue is cleared, the same press signs out without a question.
test('signing out asks only when it would throw away changes', async () => {
  await freshApp(OWNER);
  draw(<Sidebar compact={false} />);
  await settle(() => enqueue('post', 'directions/', { title: 'Кровля' }));
  press('Выйти');
  await settle();
  expect(screen.getByText(/изменений: 1/)).toBeTruthy();
  press('Отмена');
  await settle();
  expect(useAuthStore.getState().isAuthenticated).toBe(true);
  await settle(() => clearQueue());
  press('Выйти');
  await settle();
  expect(useAuthStore.getState().isAuthenticated).toBe(false);
});
