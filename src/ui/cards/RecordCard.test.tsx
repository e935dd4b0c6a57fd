/*
 * Checks how a list record divides its presses among photo, content and buttons, and how the photo
 * viewer opens, closes and fails. The viewer is drawn directly with `visible` set, so its tests
 * don't depend on the card. Mock calls show which handler ran; test ids find pictures whether or
 * not they can be pressed.
 */
import { fireEvent, screen } from '@testing-library/react-native';
import { draw } from '@tests/draw';
import { Pressable, Text } from 'react-native';
import { PhotoViewer } from '@/ui/files/PhotoViewer';
import { RecordCard } from './RecordCard';

test('the photo, the lines and the buttons of a record are pressed apart', () => {
  const [photo, open, edit] = [jest.fn(), jest.fn(), jest.fn()];
  draw(
    <RecordCard
      photoUrl="/media/crane.jpg"
      onPhotoPress={photo}
      onPress={open}
      accessibilityLabel="Кран"
      actions={
        <Pressable role="button" onPress={edit}>
          <Text>Изменить</Text>
        </Pressable>
      }
    >
      <Text>Кран</Text>
    </RecordCard>,
  );
  // Counts in the order photo, open, edit. Comparing all three after each press shows that one
  // handler ran and the other two did not.
  const calls = () => [photo, open, edit].map((called) => called.mock.calls.length);
  fireEvent.press(screen.getByRole('button', { name: 'Открыть фото' }));
  // The handler gets the full address, not the server's path that was passed in as `photoUrl`.
  expect(photo).toHaveBeenCalledWith('http://sandbox/media/crane.jpg');
  expect(calls()).toEqual([1, 0, 0]);
  fireEvent.press(screen.getByRole('button', { name: 'Изменить' }));
  expect(calls()).toEqual([1, 0, 1]);
  fireEvent.press(screen.getByRole('button', { name: 'Кран' }));
  expect(calls()).toEqual([1, 1, 1]);
});

test('a photo that nobody opens is a plain picture, and no photo leaves no gap', () => {
  draw(<RecordCard photoUrl="a.jpg" />);
  expect(screen.getByTestId('record-card-photo')).toBeTruthy();
  expect(screen.queryByRole('button')).toBeNull();
  // An empty address counts as no photo, so even with a handler there is neither a picture nor a
  // button.
  screen.rerender(<RecordCard photoUrl="" onPhotoPress={() => {}} />);
  expect(screen.queryByTestId('record-card-photo')).toBeNull();
  expect(screen.queryByRole('button')).toBeNull();
});

test('an open photo closes by a tap on the picture, by its button and by the back key', () => {
  const close = jest.fn();
  draw(<PhotoViewer visible uri="http://sandbox/a.jpg" title="Чек" onClose={close} />);
  fireEvent.press(screen.getByTestId('photo-viewer-image'));
  fireEvent.press(screen.getByRole('button', { name: 'Закрыть фото' }));
  // `fireEvent` climbs from the title to the nearest ancestor that handles the event, so the test
  // needs no handle on the modal itself.
  fireEvent(screen.getByText('Чек'), 'requestClose');
  expect(close).toHaveBeenCalledTimes(3);
  // Without an address nothing is drawn, though `visible` is still set.
  screen.rerender(<PhotoViewer visible uri="" title="Чек" onClose={close} />);
  expect(screen.queryByText('Чек')).toBeNull();
});

test('a photo that does not arrive says so', () => {
  draw(<PhotoViewer visible uri="http://sandbox/a.jpg" onClose={() => {}} />);
  expect(screen.getByLabelText('Загрузка')).toBeTruthy();
  // The load is failed by hand; the message must then replace the loading mark and not stand
  // beside it.
  fireEvent(screen.getByTestId('photo-viewer-image'), 'error', { nativeEvent: { error: 'offline' } });
  expect(screen.getByText('Не удалось загрузить фото')).toBeTruthy();
  expect(screen.queryByLabelText('Загрузка')).toBeNull();
});
