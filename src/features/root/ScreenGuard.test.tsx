/*
 * Checks that an error thrown while a screen is drawn stays inside its guard, next to a neighbour
 * that goes on showing.
 */
import { open, press, router, see } from '@tests/screen';
import { Text } from 'react-native';
import { ScreenGuard } from './ScreenGuard';

test('a screen that throws offers a way back and another try, and its neighbours stay', async () => {
  // React reports the caught error to the console; the spy keeps the output quiet and records it
  // for the check at the end.
  const reported = jest.spyOn(console, 'error').mockImplementation(() => {});
  // An object, so the component reads the present value at each draw.
  const budget = { isBroken: true };
  function Budget() {
    if (budget.isBroken) throw new TypeError('no rows');
    return <Text>Бюджет</Text>;
  }
  await open(
    <>
      <Text>Звонок</Text>
      <ScreenGuard>
        <Budget />
      </ScreenGuard>
    </>,
  );
  await see('Звонок');
  await press('Назад');
  expect(router.replace).toHaveBeenCalledWith('/');
  // Mended before the retry, which draws the same child again and would fail again.
  budget.isBroken = false;
  await press('Повторить');
  await see('Бюджет');
  expect(reported.mock.calls.flat()).toContainEqual(new TypeError('no rows'));
  reported.mockRestore();
});
