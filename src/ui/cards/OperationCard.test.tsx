/*
 * These tests draw the card and read it the way a user would, finding buttons by their accessible
 * name and rows by their text. They cover which sections are open, how a link row acts, which of
 * loading, failure and content wins, and when an action ignores a press. Most of them compare a
 * list of what is visible with an expected list, so one assertion shows both what appears and what
 * stays away.
 */
import { fireEvent, screen } from '@testing-library/react-native';
import { draw } from '@tests/draw';
import { router } from 'expo-router';
import { OperationCard } from './OperationCard';
import type { CardSection } from './operationCardModel';

// A link row with only an address is expected to end in `router.push`, so this mock records where
// it would go.
jest.mock('expo-router', () => ({ router: { push: jest.fn() } }));

const press = (name: string) => fireEvent.press(screen.getByRole('button', { name }));
const shown = (text: string) => screen.queryByText(text) !== null;

const row = (label: string) => ({ label, value: 'да' });
/**
 * Four cases: open by default, closed by default, closed by default but not collapsible, and a
 * section whose only row has no value.
 */
const sections: CardSection[] = [
  { key: 'what', title: 'Что', rows: [row('Материал')] },
  { key: 'history', title: 'История', defaultOpen: false, rows: [row('Создан')] },
  { key: 'fixed', title: 'Реквизиты', collapsible: false, defaultOpen: false, rows: [row('Адрес')] },
  { key: 'empty', title: 'Деньги', collapsible: false, rows: [{ label: 'Сумма' }] },
];

test('sections fold, and stay as the user left them when the record is read again', () => {
  const { rerender } = draw(<OperationCard title="Склад" sections={sections} />);
  const open = () => ['Материал', 'Создан', 'Адрес'].filter(shown);
  expect(open()).toEqual(['Материал', 'Адрес']);
  // The section without a value loses its title too, and a section that can't fold has no button.
  expect([shown('Деньги'), screen.queryByRole('button', { name: 'Реквизиты' })]).toEqual([false, null]);
  press('Что');
  press('История');
  expect(open()).toEqual(['Создан', 'Адрес']);
  // Loading replaces the whole card, but the component stays mounted, so its fold state survives.
  // The next rerender passes copied section objects, which proves that the state hangs on the key
  // and not on object identity.
  rerender(<OperationCard title="Склад" sections={[]} loading />);
  rerender(<OperationCard title="Склад" sections={sections.map((section) => ({ ...section }))} />);
  expect(open()).toEqual(['Создан', 'Адрес']);
  press('История');
  expect(open()).toEqual(['Адрес']);
});

test('a link row opens its screen, or runs its own action in place of that', () => {
  const onPress = jest.fn();
  const rows = [
    { label: 'Объект', value: null, href: '/objects/7' },
    { label: 'Чек', value: '№ 5', href: '/receipts/5', onPress },
  ];
  // The first row has a null value and is still drawn, with nothing after the colon in its name.
  // The second has both an address and an action: only the action runs, so `push` is called once,
  // for `/objects/7`.
  draw(<OperationCard title="Расход" sections={[{ key: 'what', title: 'Что', rows }]} />);
  press('Объект: ');
  press('Чек: № 5');
  expect(jest.mocked(router.push).mock.calls).toEqual([['/objects/7']]);
  expect(onPress).toHaveBeenCalledTimes(1);
});

test('while it loads there is nothing else; a failure offers to try again only where that is possible', () => {
  const onRetry = jest.fn();
  const card = { title: 'Склад', sections, error: 'Нет связи', onRetry };
  const { rerender } = draw(<OperationCard {...card} loading />);
  expect(['Загрузка…', 'Склад', 'Нет связи'].filter(shown)).toEqual(['Загрузка…']);
  // The same props without `loading` now show the error, though title and sections were passed as
  // well.
  rerender(<OperationCard {...card} />);
  expect(['Загрузка…', 'Склад', 'Нет связи'].filter(shown)).toEqual(['Нет связи']);
  press('Повторить загрузку');
  expect(onRetry).toHaveBeenCalledTimes(1);
  rerender(<OperationCard {...card} onRetry={undefined} />);
  expect([shown('Нет связи'), screen.queryByRole('button')]).toEqual([true, null]);
});

test('an action that runs or is off takes no press', () => {
  const onPress = jest.fn();
  const action = { onPress, icon: 'check' } as const;
  const actions = [
    { ...action, key: 'confirm', label: 'Подтвердить', loading: true },
    { ...action, key: 'reject', label: 'Отклонить', disabled: true },
    { ...action, key: 'edit', label: 'Изменить' },
  ];
  draw(<OperationCard title="Расход" sections={[]} actions={actions} />);
  press('Подтвердить');
  press('Отклонить');
  // The running action's label gives way to a spinner, yet the button is still found by name,
  // because its accessibility label stays.
  expect([onPress.mock.calls.length, shown('Подтвердить')]).toEqual([0, false]);
  press('Изменить');
  expect(onPress).toHaveBeenCalledTimes(1);
});
