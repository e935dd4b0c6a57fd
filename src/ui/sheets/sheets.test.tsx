import { act, fireEvent, screen } from '@testing-library/react-native';
import { draw } from '@tests/draw';
import { Text } from 'react-native';
import { FormSheet } from './FormSheet';
import { ReasonSheet } from './ReasonSheet';

const sheet = { title: 'Форма', submit: 'Отправить', busy: false, onClose: () => {} };
const send = () => fireEvent.press(screen.getByText('Отправить'));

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
  send();
  expect([screen.queryByText('Поля') !== null, onSubmit.mock.calls.length > 0]).toEqual([usable, usable]);
  if (state.error) fireEvent.press(screen.getByText('Повторить'));
  expect(reload).toHaveBeenCalledTimes(state.error ? 1 : 0);
});

test('a press while its record is read anew holds the sheet, and sends once, what that has come to', () => {
  const [early, newest, onClose] = [jest.fn(), jest.fn(), jest.fn()];
  const form = (refreshing: boolean, onSubmit: () => void) => (
    <FormSheet
      {...sheet}
      onSubmit={onSubmit}
      onClose={onClose}
      load={{ data: {}, loading: false, refreshing, error: undefined, reload: jest.fn() }}
    />
  );
  const { rerender } = draw(form(true, early));
  send();
  expect(screen.getByText('Сохраняю…')).toBeTruthy();
  for (const wayOut of ['Отмена', 'Закрыть']) fireEvent.press(screen.getByRole('button', { name: wayOut }));
  expect(onClose).not.toHaveBeenCalled();
  rerender(form(false, newest));
  expect([early, newest].map(({ mock }) => mock.calls.length)).toEqual([0, 1]);
});

test('on a bad line a save waits 4 seconds for its record, and goes out once', () => {
  jest.useFakeTimers();
  const onSubmit = jest.fn();
  const load = { data: {}, loading: false, error: undefined, reload: jest.fn(), renew: jest.fn() };
  const form = (refreshing: boolean) => <FormSheet {...sheet} onSubmit={onSubmit} load={{ ...load, refreshing }} />;
  const { rerender } = draw(form(true));
  send();
  const sentAfter = (ms: number) => {
    act(() => jest.advanceTimersByTime(ms));
    return onSubmit.mock.calls.length;
  };
  expect([sentAfter(3900), sentAfter(200)]).toEqual([0, 1]);
  rerender(form(false));
  expect(sentAfter(4100)).toBe(1);
  jest.useRealTimers();
});

test.each([
  [undefined, ' да ', [], 'Укажите причину — минимум 3 символа'],
  [5, 'брак', [], 'Укажите причину — минимум 5 символов'],
  [1, ' я ', [['я']], undefined],
  [0, '', [['']], undefined],
])('a reason of at least %s characters: "%s"', (shortest, typed, sent, error) => {
  const onSubmit = jest.fn();
  draw(<ReasonSheet {...sheet} onSubmit={onSubmit} shortest={shortest} placeholder="например" />);
  fireEvent.changeText(screen.getByPlaceholderText('например'), typed);
  send();
  expect([onSubmit.mock.calls, screen.queryByText(/Укажите/)?.props.children]).toEqual([sent, error]);
});
