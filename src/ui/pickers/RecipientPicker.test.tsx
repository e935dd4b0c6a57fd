/*
 * Drives the picker through its labelled buttons against a test server and reads the chosen
 * reference back from a line of text on the screen. `open` prepares the server and hands back
 * `show` without drawing anything, so a test can alter records, hold a request or make it fail
 * before the picker starts to load. After `show` a test presses buttons, and it waits with
 * `settle` where a reply or an effect has to land.
 */
import { fireEvent, screen } from '@testing-library/react-native';
import { draw, settle } from '@tests/draw';
import { freshApp, OWNER } from '@tests/sandbox';
import { type ComponentProps, useState } from 'react';
import { Text } from 'react-native';
import { RecipientPicker } from './RecipientPicker';

const press = (name: string | RegExp) => fireEvent.press(screen.getByRole('button', { name }));
const type = (label: string, text: string) => fireEvent.changeText(screen.getByLabelText(label), text);
/**
 * Counts instead of finding, so an absent option gives 0 rather than throwing. A plain string has
 * to match the whole name: 'Контрагент' finds the chip, not the select named 'Контрагент: …'.
 */
const offered = (name: string | RegExp) => screen.queryAllByRole('button', { name }).length;

async function open(props: Partial<ComponentProps<typeof RecipientPicker>> = {}) {
  const server = await freshApp(OWNER);
  // Seeds the state and nothing more; from then on `Screen` owns the value. `value` and `onChange`
  // come after the spread below so that the state wins over the props given by a test.
  const { value: start = null } = props;
  function Screen() {
    const [value, setValue] = useState(start);
    return (
      <>
        <RecipientPicker organizationId="org-1" {...props} value={value} onChange={setValue} />
        <Text>{`выбран ${value}`}</Text>
        <Text onPress={() => setValue('counterparty:counterparty-1')}>из чека</Text>
      </>
    );
  }
  const show = () => {
    draw(<Screen />);
    return settle();
  };
  return { server, show };
}

test('a tap on any type clears the choice; blocked and archived people are not offered', async () => {
  const { server, show } = await open();
  // Has to precede `show`: the list is read when the picker is drawn, and a later change would not
  // reach it.
  Object.assign(server.db.users[1] ?? {}, { is_blocked: true, surname: 'Закрытый' });
  await show();
  press('Внештатное лицо: Выберите…');
  expect([offered(/^Абрамов/), offered(/^Хромов/), offered(/^Цветков/)]).toEqual([1, 0, 0]);
  press('Абрамов Сергей Петрович · +79991110100');
  expect(screen.getByText('выбран worker:worker-1')).toBeTruthy();
  // This type is already the one shown, and the tap still clears the value.
  press('Внештатное лицо');
  expect(screen.getByText('выбран null')).toBeTruthy();
  press('Сотрудник');
  expect(screen.getByText('Штатный сотрудник организации (пользователь CRM).')).toBeTruthy();
  press('Сотрудник: Выберите…');
  expect(offered(/^Закрытый/)).toBe(0);
});

test('a value from outside brings its type along, and the type stays when the value goes', async () => {
  const onTypeChange = jest.fn();
  const { show } = await open({ value: 'user:user-1', onTypeChange });
  await show();
  fireEvent.press(screen.getByText('из чека'));
  // The type follows a new value in an effect, so the screen is looked at after that has run.
  await settle();
  expect(offered(/^Контрагент: /)).toBe(1);
  expect(offered('Контрагент: Выберите…')).toBe(0);
  press('Контрагент');
  expect(offered('Контрагент: Выберите…')).toBe(1);
  // The first call comes from the starting value, the second from the value set outside, the third
  // from the tap. The null that follows the tap names no type and adds no call.
  expect(onTypeChange.mock.calls.flat()).toEqual(['user', 'counterparty', 'counterparty']);
});

test('a list that is still on its way is not taken for an empty one', async () => {
  const { server, show } = await open({ value: 'worker:worker-1' });
  // Keeps the reply pending, so the select is opened while there is no data yet.
  const workers = server.hold('GET timesheet_workers');
  await show();
  press(/^Внештатное лицо: /);
  expect(screen.queryByText('Ничего не найдено')).toBeNull();
  // Lets the reply through before the test ends, so that its state updates land while the screen
  // is still watched.
  await settle(workers.release);
});

test('a list that could not be read says so and can be read again; the others are there', async () => {
  // The value is of a type that is not offered, so the picker falls back to the first of `types`,
  // 'worker', whose list is the one that fails.
  const { server, show } = await open({ types: ['worker', 'user'], value: 'counterparty:counterparty-1' });
  server.fail('GET timesheet_workers', { status: 500 });
  await show();
  expect(screen.getByText('Не удалось загрузить внештатных лиц')).toBeTruthy();
  press('Повторить');
  await settle();
  press('Внештатное лицо: Выберите…');
  expect(offered(/^Абрамов/)).toBe(1);
});

test('a counterparty is created from what is known of it, and chosen', async () => {
  const onCounterpartyCreated = jest.fn();
  const suggestedCounterparty = { title: 'ООО «Кирпич»', inn: '7701234567', entityType: 'individual' } as const;
  // The archived entry shows that records handed in are filtered just as loaded ones are.
  const counterpartiesOverride = [
    { id: '1', title: 'Бетон' },
    { id: '2', title: 'Старый', is_archived: true },
  ];
  const { server, show } = await open({ suggestedCounterparty, counterpartiesOverride, onCounterpartyCreated });
  await show();
  press('Контрагент');
  press('Контрагент: Выберите…');
  expect([offered('Бетон'), offered('Старый')]).toEqual([1, 0]);
  press('Создать контрагента');
  type('Телефон', '123');
  press('Создать');
  await settle();
  // The title and the kind of entity come from the suggestion, the phone from typing. The INN is
  // suggested as text and sent as a number.
  expect(JSON.parse(server.sent('POST')[0]?.body ?? '')).toMatchObject({
    title: 'ООО «Кирпич»',
    INN: 7701234567,
    phone: '123',
    entity_type: 'individual',
  });
  // The new record is not in the override list; it is offered because the picker adds what was
  // created through it.
  expect(offered('Контрагент: ООО «Кирпич»')).toBe(1);
  expect(screen.getByText(/^выбран counterparty:.*new/)).toBeTruthy();
  expect(onCounterpartyCreated).toHaveBeenCalledTimes(1);
});
