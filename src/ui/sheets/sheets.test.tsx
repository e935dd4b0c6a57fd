/*
 * Presses the main button of form sheets and checks what gets through to `onSubmit`. The cases
 * cover a record that is unread or only failed to be read anew, a save held back by a pending
 * `settle`, and reasons around the shortest length. `sheet` holds the props that they share, and
 * its caption is what `press` looks for.
 */
import { fireEvent, screen } from '@testing-library/react-native';
import { draw, promised } from '@tests/draw';
import { Text } from 'react-native';
import { useAction } from '@/core/screen/useAction';
import { FormSheet } from './FormSheet';
import { ReasonSheet } from './ReasonSheet';

const sheet = { title: 'Форма', submit: 'Отправить', busy: false, onClose: () => {} };
const press = () => fireEvent.press(screen.getByText('Отправить'));

// What decides is `data`, not `error`: with data at hand a failed reading leaves the fields and
// the button usable, and only adds the line with its retry.
test.each([
  ['is being read', { data: undefined, loading: true, error: undefined }, false],
  ['could not be read', { data: undefined, loading: false, error: 'Сбой' }, false],
  ['could not be read anew', { data: {}, loading: false, error: 'Сбой' }, true],
])('a form over a record that %s', (_, state, usable) => {
  const [onSubmit, reload] = [jest.fn(), jest.fn()];
  draw(
    <FormSheet {...sheet} onSubmit={onSubmit} load={{ ...state, reload }}>
      <Text>Поля</Text>
    </FormSheet>,
  );
  press();
  expect([screen.queryByText('Поля') !== null, onSubmit.mock.calls.length > 0]).toEqual([usable, usable]);
  if (state.error) fireEvent.press(screen.getByText('Повторить'));
  expect(reload).toHaveBeenCalledTimes(state.error ? 1 : 0);
});

test('a save that waits for what others have changed holds the sheet', async () => {
  const onClose = jest.fn();
  const reading = promised<void>();
  const load = { data: {}, loading: false, error: undefined, reload: jest.fn(), settle: () => reading.promise };
  const send = jest.fn(async () => {});
  function Form() {
    const action = useAction();
    return (
      <FormSheet {...sheet} load={load} onClose={onClose} onSubmit={() => action.run({ send, fail: 'Не удалось' })} />
    );
  }
  draw(<Form />);
  press();
  expect(screen.getByText('Секунду…')).toBeTruthy();
  // The first is the cancel button, off while the form is busy; the second is the dimmed area, off
  // while the sheet is locked.
  for (const wayOut of ['Отмена', 'Закрыть']) fireEvent.press(screen.getByRole('button', { name: wayOut }));
  expect([onClose, send].map(({ mock }) => mock.calls.length)).toEqual([0, 0]);
  // This `resolve` also lets the promises that follow run inside `act`, so `send` has been called
  // by the next line.
  await reading.resolve();
  expect(send).toHaveBeenCalledTimes(1);
});

// Length is counted after trimming: " да " has 2 characters, under the default of 3. With 0 even
// an empty reason is sent, since 0 < 0 is false.
test.each([
  [undefined, ' да ', [], 'Укажите причину — минимум 3 символа'],
  [5, 'брак', [], 'Укажите причину — минимум 5 символов'],
  [1, ' я ', [['я']], undefined],
  [0, '', [['']], undefined],
])('a reason of at least %s characters: "%s"', (shortest, typed, sent, error) => {
  const onSubmit = jest.fn();
  draw(<ReasonSheet {...sheet} onSubmit={onSubmit} shortest={shortest} placeholder="например" />);
  fireEvent.changeText(screen.getByPlaceholderText('например'), typed);
  press();
  expect([onSubmit.mock.calls, screen.queryByText(/Укажите/)?.props.children]).toEqual([sent, error]);
});
