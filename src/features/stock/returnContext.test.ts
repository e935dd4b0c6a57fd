/*
 * Checks leaving a card and coming back to it: onClose runs at once, while the address is pushed
 * later, from a timer.
 */
import { waitFor } from '@testing-library/react-native';
import { pushed } from '@tests/screen';
import { consumeReturnContext, leaveCard } from './returnContext';

test('a card closes before its link opens, and only its own screen gets it back, once', async () => {
  const modal = { kind: 'sale', id: 'sale-1' } as const;
  const onClose = jest.fn();
  leaveCard('/objects/7', { modal, returnTo: { owner: 'mine', tab: 'sales' }, onClose });
  expect(onClose).toHaveBeenCalled();
  expect(pushed()).toEqual([]);
  await waitFor(() => expect(pushed()).toEqual(['/objects/7']));

  // The wrong owner asks first, to show that its miss leaves the context in place for 'mine'.
  expect(consumeReturnContext('/materials', 'other')).toBeUndefined();
  expect(consumeReturnContext('/materials', 'mine')).toMatchObject({ tab: 'sales', modal });
  expect(consumeReturnContext('/materials', 'mine')).toBeUndefined();
});
