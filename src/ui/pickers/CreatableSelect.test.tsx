/*
 * Drives the object and place pickers inside a small form against a sandbox server, so that
 * choosing, creating and reading the list again are tried together. The form prints the value and
 * the title it was told, which shows what a picker hands over and not just what its field
 * displays. A failing or held answer is set up after the earlier reads, so that it meets the
 * intended request. The last test draws nothing and checks how place values are taken apart and
 * linked.
 */
import { fireEvent, screen } from '@testing-library/react-native';
import { draw, settle } from '@tests/draw';
import { freshApp, OWNER } from '@tests/sandbox';
import { useState } from 'react';
import { Text } from 'react-native';
import { getWarehouses } from '@/api/materials/materials';
import { locationHref, parsePlace } from '@/api/stock/places';
import { getWorkObjects } from '@/api/work/workObjects';
import { useList } from '@/core/screen/useList';
import type { RecordFieldProps } from './CreatableSelect';
import { ObjectPicker } from './ObjectPicker';
import { PlacePicker, placeChoices } from './PlacePicker';

const press = async (name: string | RegExp) => fireEvent.press(await screen.findByRole('button', { name }));

function Places(field: RecordFieldProps) {
  const warehouses = useList([], getWarehouses, 'Нет складов');
  const objects = useList([], getWorkObjects, 'Нет объектов');
  return <PlacePicker {...field} list={placeChoices(warehouses, objects)} />;
}

function Form({ Picker, none }: { Picker: typeof ObjectPicker | typeof Places; none?: string }) {
  const [value, setValue] = useState('');
  const [title, setTitle] = useState('');
  return (
    <>
      <Picker label="Куда" none={none} value={value} onChange={setValue} onTitle={setTitle} />
      <Text>{`выбрано ${value}|${title}`}</Text>
    </>
  );
}

test('a place created from the search text is chosen, also when the list can not be read again', async () => {
  const server = await freshApp(OWNER);
  draw(<Form Picker={Places} />);
  await press('Куда: Склад или объект');
  fireEvent.changeText(screen.getByLabelText('Поиск…'), 'Ангар: север');
  await press('Создать склад или объект');
  // Set only now, so that the first reading succeeds and the one after the creation fails.
  server.fail('GET work_objects/', { status: 500, body: { detail: 'Сбой' } });
  await press('Создать');
  await screen.findByText('Сбой');
  expect(screen.getByRole('button', { name: 'Куда: Склад: Ангар: север' })).toBeTruthy();
  expect(screen.getByText(/^выбрано warehouse:.+\|Ангар: север$/)).toBeTruthy();
});

test('a created object is offered once, and the choice can be taken back', async () => {
  await freshApp(OWNER);
  draw(<Form Picker={ObjectPicker} none="Без объекта" />);
  await press('Куда: Без объекта');
  fireEvent.changeText(screen.getByLabelText('Поиск…'), 'Мост');
  await press('Создать объект');
  await press('Создать');
  await press('Куда: Мост');
  // Once in the field and once in its list.
  expect(screen.getAllByText('Мост')).toHaveLength(2);
  // The row without a record is added below the level that looks titles up, so its choice finds no
  // option there and reports an empty title, not "Без объекта".
  await press('Без объекта');
  expect(screen.getByText('выбрано |')).toBeTruthy();
});

test.each([
  ['release', 'Ничего не найдено'],
  ['drop', 'Среди загруженного раньше не найдено'],
] as const)(
  'only an answer says that nothing is found: after its %s a list read before says "%s"',
  async (end, text) => {
    const server = await freshApp(OWNER);
    // This earlier reading leaves a list that the picker can show while its own, held below, is
    // still open.
    await getWorkObjects('org-1');
    const reading = server.hold('GET work_objects/');
    draw(<Form Picker={ObjectPicker} none="Без объекта" />);
    await press('Куда: Без объекта');
    fireEvent.changeText(screen.getByLabelText('Поиск…'), 'Новый мост');
    expect(screen.getByText('Загрузка…')).toBeTruthy();
    await settle(reading[end]);
    await screen.findByText(text);
  },
);

test('only a warehouse or an object with an id is a place and has a card', () => {
  // Only the first colon parts type from id, so "object:a:1" has the id "a:1".
  expect(['object:a:1', 'object:', 'objects', 'worker:1', ''].map(parsePlace)).toEqual([
    { type: 'object', id: 'a:1' },
    ...[null, null, null, null],
  ]);
  // An id is encoded in its link, or the slash in "a/b" would add a path segment.
  expect([locationHref('warehouse', 'a/b'), locationHref('object', '7')]).toEqual([
    '/places/warehouse/a%2Fb',
    '/objects/7',
  ]);
  expect([locationHref('worker', '7'), locationHref('object', null)]).toEqual([undefined, undefined]);
});
