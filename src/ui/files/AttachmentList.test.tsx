/*
 * Draws the file list and the action buttons, presses them by their accessible names and compares
 * what was called. The last test leaves the screen out and watches which addresses reach
 * `Linking`.
 */
import { fireEvent, screen } from '@testing-library/react-native';
import { draw } from '@tests/draw';
import { Linking } from 'react-native';
import { AttachmentActions } from './AttachmentActions';
import { AttachmentList } from './AttachmentList';
import { openLink } from './openLink';

const press = (name: string) => fireEvent.press(screen.getByRole('button', { name }));

test('a file opens and is removed; one that is not stored yet can only be removed', () => {
  const did: string[] = [];
  // Makes a handler that writes its own name down, so that one array tells both what ran and in
  // which order.
  const note = (what: string) => () => did.push(what);
  draw(
    <AttachmentList
      items={[
        { key: '1', name: 'Паспорт.pdf', onOpen: note('open 1'), onRemove: note('remove 1') },
        { key: '2', name: 'Фото.jpg', onRemove: note('remove 2') },
        { key: '3', name: 'Чек.jpg', onOpen: note('open 3') },
      ]}
    />,
  );
  // All four buttons are found, but the one that opens `Фото.jpg` has no handler and is disabled,
  // so four presses leave three notes.
  for (const name of ['Открыть Паспорт.pdf', 'Удалить Паспорт.pdf', 'Открыть Фото.jpg', 'Удалить Фото.jpg'])
    press(name);
  expect(did).toEqual(['open 1', 'remove 1', 'remove 2']);
  expect(screen.queryByRole('button', { name: 'Удалить Чек.jpg' })).toBeNull();
});

test('without files there is the text for it, or nothing at all', () => {
  draw(<AttachmentList items={[]} emptyText="Файлов нет" />);
  expect(screen.getByText('Файлов нет')).toBeTruthy();
  draw(<AttachmentList items={[]} />);
  // The pattern matches any text with a character in it, so this fails if anything at all is
  // written.
  expect(screen.queryByText(/./)).toBeNull();
});

test('a button that is off adds nothing', () => {
  const onPress = jest.fn();
  draw(<AttachmentActions actions={[{ key: 'camera', label: 'Камера', disabled: true, onPress }]} />);
  press('Камера');
  expect(onPress).not.toHaveBeenCalled();
});

test('an address goes to the system, an empty one nowhere', () => {
  // It has to give a promise, because `openPage` chains `catch` to the result.
  const open = jest.spyOn(Linking, 'openURL').mockResolvedValue(true);
  for (const url of ['', undefined, null, 'https://host/a.pdf']) openLink(url);
  expect(open.mock.calls).toEqual([['https://host/a.pdf']]);
});
