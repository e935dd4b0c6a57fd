/*
 * Checks that a form opened with no network still offers the choices read while there was one. A
 * case opens a screen with the server answering, makes the GETs that follow fail, then reopens the
 * same or another screen and presses through to the wanted choice. The two screens may differ,
 * which shows that goods and machines share the warehouses they have read. The last test covers
 * the limit of that sharing.
 */
import { screen } from '@testing-library/react-native';
import { open, press, reopen } from '@tests/screen';
import type { ComponentType } from 'react';
import { IdDocumentsScreen } from '@/features/docs/acts/IdDocumentsScreen';
import { KsDocumentsScreen } from '@/features/docs/ks/KsDocumentsScreen';
import { EquipmentScreen } from '@/features/equipment/hub/EquipmentScreen';
import { MaterialsScreen } from '@/features/materials/hub/MaterialsScreen';
import { ObjectsScreen } from '@/features/work/objects/list/ObjectsScreen';
import { TaskCreateScreen } from '@/features/work/tasks/form/TaskCreateScreen';
import { TasksScreen } from '@/features/work/tasks/list/TasksScreen';

/** What was read on the first screen, the form on the second, and a choice that it must offer. */
type Case = [name: string, read: ComponentType, shown: ComponentType, presses: (string | RegExp)[]];

/**
 * A string in the last column must match a button's name as it stands, while a pattern allows for
 * names that carry a value after the label.
 */
const CASES: Case[] = [
  ['an act its type', IdDocumentsScreen, IdDocumentsScreen, ['Создать акт', /^Тип акта/, /скрытых работ/]],
  ['a КС-2 its object', KsDocumentsScreen, KsDocumentsScreen, ['Создать КС-2', /^Объект/, 'Корпус 2']],
  ['an object its parent', ObjectsScreen, ObjectsScreen, ['Новый объект', /^Родительский/, 'Корпус 2']],
  ['a task its type', TasksScreen, TaskCreateScreen, [/^Тип/, 'Снабжение']],
  [
    'an issue of goods its receiver',
    MaterialsScreen,
    MaterialsScreen,
    ['Провести движение', 'Выдача', /^Внештатное лицо: /, /^Абрамов/],
  ],
  [
    'a movement of goods the warehouses read for the machines',
    EquipmentScreen,
    MaterialsScreen,
    ['Провести движение', /^Куда/, 'Склад: Склад на Лесной'],
  ],
  [
    'a movement of a machine the warehouses read for the goods',
    MaterialsScreen,
    EquipmentScreen,
    ['Движения', 'Провести движение', /^Куда/, 'Склад: Склад на Лесной'],
  ],
];

test.each(CASES)('without a network a form offers %s', async (_, Read, Shown, presses) => {
  const server = await open(<Read />);
  // Infinity keeps the failure from being used up, so what the form offers has to come from the
  // earlier reading.
  server.fail('GET', { drop: true }, Infinity);
  await reopen(<Shown />);
  // The last name is the choice itself, so reaching it is the check.
  for (const name of presses) await press(name);
});

test('the warehouse of goods on their way is offered for goods alone', async () => {
  const server = await open(<MaterialsScreen />);
  server.fail('GET', { drop: true }, Infinity);
  // Uses a query that gives null for a missing button instead of throwing, so absence can be
  // compared as false.
  const offersTransit = async () => {
    await press('Провести движение');
    await press(/^Куда/);
    return screen.queryByRole('button', { name: /В пути/ }) !== null;
  };
  await reopen(<MaterialsScreen />);
  expect(await offersTransit()).toBe(true);
  await reopen(<EquipmentScreen />);
  await press('Движения');
  expect(await offersTransit()).toBe(false);
});
