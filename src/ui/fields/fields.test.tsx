/*
 * Checks the two picking fields and a form sheet through what a user can press and read. The
 * picking tests share `OPTIONS` and compare the rows on screen with the calls that the fields
 * make. The last test holds the server's reply back in a promise, so that the form stays busy for
 * as long as the presses need.
 */
import { fireEvent, screen } from '@testing-library/react-native';
import { draw, promised, settle } from '@tests/draw';
import { useState } from 'react';
import { fromServer } from '@/core/queue/waitingRecords';
import { useAction } from '@/core/screen/useAction';
import { FormSheet } from '@/ui/sheets/FormSheet';
import { SearchableSelectField, SelectField, TextField } from './fields';

/**
 * Value 2 stands twice on purpose: the first label stays, the second must not appear.
 */
const OPTIONS = [
  { value: '1', label: 'Ёмкость' },
  { value: '2', label: 'Каток' },
  { value: '2', label: 'Каток второй' },
  { value: '3', label: 'Автокран' },
];

const press = (name: string | RegExp) => fireEvent.press(screen.getByRole('button', { name }));
/**
 * A name given as a string has to match whole, so the closed box "Техника: 9" isn't counted as a
 * row.
 */
const rows = () =>
  OPTIONS.filter(({ label }) => screen.queryByRole('button', { name: label })).map(({ label }) => label);

test('picking one of a few: each value stands once, and the choice closes the list', () => {
  const onChange = jest.fn();
  draw(<SelectField label="Техника" value="9" options={OPTIONS} onChange={onChange} />);
  // A stored value that is no longer offered isn't taken for none.
  press('Техника: 9');
  expect(rows()).toEqual(['Ёмкость', 'Каток', 'Автокран']);
  press('Каток');
  expect(onChange.mock.calls).toEqual([['2']]);
  expect(rows()).toEqual([]);
});

test('a record that is no longer offered keeps its name, where the device has read it', () => {
  // Gives the device a name for machine-9; the value below finds it even with "machine:" in front,
  // while machine-8 has no name and falls to the placeholder.
  fromServer('machines/', [{ id: 'machine-9', title: 'Экскаватор' }]);
  const props = { options: OPTIONS, onChange: () => {} };
  draw(
    <>
      <SearchableSelectField {...props} value="machine:machine-9" unlisted={undefined} />
      <SearchableSelectField {...props} value="machine-8" />
    </>,
  );
  expect(screen.getByText('Экскаватор')).toBeTruthy();
  expect(screen.getByText('Выберите…')).toBeTruthy();
});

test('picking one of many: the search stays over a closing, goes with a choice, and starts a creation', () => {
  const calls: [what: string, value: unknown][] = [];
  // Writes all callbacks into one list under their names, so they can be told apart afterwards.
  const tell = (what: string) => (value: unknown) => calls.push([what, value]);
  draw(
    <SearchableSelectField
      label="Техника"
      value=""
      options={OPTIONS}
      onChange={tell('change')}
      onCreate={tell('create')}
      onOpenChange={tell('open')}
      createLabel="Создать технику"
    />,
  );
  const search = () => screen.getByLabelText('Поиск…');
  press(/Выберите/);
  fireEvent.changeText(search(), ' КАТ ');
  expect(rows()).toEqual(['Каток']);
  press('Закрыть');
  press(/Выберите/);
  expect(search().props.value).toBe(' КАТ ');
  press('Каток');
  press(/Выберите/);
  expect(search().props.value).toBe('');
  // This word stands in the label of the dropped repeat alone, so nothing may be found.
  fireEvent.changeText(search(), 'второй');
  expect(rows()).toEqual([]);
  fireEvent.changeText(search(), 'емкость ');
  expect(screen.getByText('Ничего не найдено')).toBeTruthy();
  press('Создать технику');
  expect(calls.filter(([what]) => what !== 'open')).toEqual([
    ['change', '2'],
    ['create', 'емкость'],
  ]);
  // Three openings, closed in turn by the close button, a pick and a creation.
  expect(calls.filter(([what]) => what === 'open').map(([, value]) => value)).toEqual([
    true,
    false,
    true,
    false,
    true,
    false,
  ]);
});

test('a form that sends can be neither closed nor sent again, and shows what went wrong', async () => {
  const reply = promised<void>();
  const send = jest.fn(() => reply.promise);
  const close = jest.fn();
  function Form() {
    const action = useAction();
    const [error, setError] = useState<string>();
    const submit = () => action.run({ send, fail: 'Не удалось сохранить', showError: setError });
    return (
      <FormSheet
        title="Склад"
        submit="Сохранить"
        onSubmit={submit}
        onClose={close}
        busy={action.busy !== undefined}
        error={error}
      >
        <TextField label="Название" value="" onChangeText={() => {}} />
      </FormSheet>
    );
  }
  draw(<Form />);
  // The reply is still out, so the button now reads "Секунду…", and neither it nor any way of
  // closing may work.
  press('Сохранить');
  press('Секунду…');
  press('Отмена');
  press('Закрыть');
  // The event that React Native sends a modal for the system back button on Android.
  fireEvent(screen.getByText('Склад'), 'requestClose');
  expect([send.mock.calls.length, close.mock.calls.length]).toEqual([1, 0]);
  await settle();
  await reply.reject(new Error('no'));
  expect(screen.getByText('Не удалось сохранить')).toBeTruthy();
  // The failure has ended the busy state, so the form can be closed again.
  press('Отмена');
  expect(close).toHaveBeenCalledTimes(1);
});
