/*
 * Follows a photo or a document from the source menu through recognition into a form, with the
 * clock under the test's control. `ToolForm` joins the button to a real form, `pick` chooses a
 * source, and `pass` moves time on so that polling and the seconds counter advance. The server is
 * a test one, and both device pickers are mocked.
 */
import { act, fireEvent, screen } from '@testing-library/react-native';
import { draw } from '@tests/draw';
import { freshApp, OWNER } from '@tests/sandbox';
import { getDocumentAsync } from 'expo-document-picker';
import { pickMedia } from '@/core/files/pickMedia';
import { useForm } from '@/core/screen/useForm';
import { TextField } from '@/ui/fields/fields';
import { FillFromPhotoButton } from './FillFromPhoto';
import { useRecognizedFields } from './useRecognizedFields';

jest.mock('expo-document-picker', () => ({ getDocumentAsync: jest.fn() }));
// The file name decides the outcome: a camera shot is recognized, while a gallery image ends in
// the "unreadable" message.
jest.mock('@/core/files/pickMedia', () => ({
  cameraAvailable: true,
  pickMedia: jest.fn(async ({ source }) => [{ uri: 'file:///x', fileName: source === 'camera' ? 'a.jpg' : 'bad.jpg' }]),
}));

/**
 * The words by which the question about differing values names the fields.
 */
const NAMES = { title: 'название', article: 'артикул', comment: 'описание' };

/**
 * The form has no `description` field, so the mapping sends that recognized value to `comment`.
 */
function ToolForm() {
  const form = useForm({ title: '', article: '', comment: '' });
  const fillIn = useRecognizedFields();
  return (
    <>
      <FillFromPhotoButton
        organizationId="org-1"
        kind="tool"
        allowDocument
        onResult={({ fields }) => fillIn(form, fields, NAMES, { mapping: { description: 'comment' } })}
      />
      <TextField label="Название" {...form.text('title')} />
      <TextField label="Артикул" {...form.text('article')} />
      <TextField label="Описание" {...form.text('comment')} />
    </>
  );
}

const press = (name: string) => fireEvent.press(screen.getByRole('button', { name }));
/**
 * The async variant also lets promises run between timers, which polling needs; `act` applies the
 * state updates that result.
 */
const pass = (ms: number) => act(() => jest.advanceTimersByTimeAsync(ms));
const type = (label: string, text: string) => fireEvent.changeText(screen.getByLabelText(label), text);
const texts = () => ['Название', 'Артикул', 'Описание'].map((label) => screen.getByLabelText(label).props.value);

async function pick(source: string) {
  press('Заполнить с фото');
  press(`${source}: Заполнить с фото`);
  // Zero time is enough for the mocked picker's promise to resolve, and the seconds counter stays
  // at 0.
  await pass(0);
}

beforeEach(() => jest.useFakeTimers());
afterEach(() => jest.useRealTimers());

test('fills what is empty by then, and asks about what was typed', async () => {
  const server = await freshApp(OWNER);
  draw(<ToolForm />);
  await pick('Снять фото');
  await pass(4000);
  // A press on the busy button has to start nothing; the count of requests at the end proves it.
  press('Распознаём… 4 с');
  type('Название', 'Мой перфоратор');
  await pass(2500);
  expect(screen.getByText('Данные распознаны — проверьте поля')).toBeTruthy();
  expect(screen.getByText('Распознаны другие значения: название. Заменить их распознанными?')).toBeTruthy();
  press('Оставить мои');
  await pass(0);
  // The typed title is kept, while the two fields still empty are filled without asking.
  expect(texts()).toEqual(['Мой перфоратор', 'ПФ-900', '900 Вт, 3,2 Дж']);

  await pick('Снять фото');
  await pass(7000);
  press('Заменить');
  await pass(0);
  expect(texts()[0]).toBe('Перфоратор SDS-plus');
  // One request for each of the two picks, none for the press made during recognition.
  expect(server.sent('POST')).toHaveLength(2);
});

test('says what went wrong, and leaves the form as it was', async () => {
  const server = await freshApp(OWNER);
  draw(<ToolForm />);
  await pick('Из галереи');
  await pass(7000);
  expect(screen.getByText('Документ не читается: переснимите его')).toBeTruthy();

  // Fails a single call, so the mock is back to normal afterwards.
  jest.mocked(getDocumentAsync).mockRejectedValueOnce(new Error('no app'));
  await pick('Выбрать файл');
  expect(screen.getByText('Не удалось выбрать файл')).toBeTruthy();

  server.fail('POST', { drop: true });
  await pick('Снять фото');
  await pass(100);
  expect(screen.getByText('Не удалось распознать')).toBeTruthy();

  // An empty list stands for a picker closed without a choice: nothing is sent and no message is
  // due.
  jest.mocked(pickMedia).mockResolvedValueOnce([]);
  server.calls.length = 0;
  await pick('Снять фото');
  expect(screen.getByRole('button', { name: 'Заполнить с фото' })).toBeTruthy();
  expect(server.calls).toHaveLength(0);
  expect(texts()).toEqual(['', '', '']);
});

test('a form that was closed gets nothing, and no one is told', async () => {
  const server = await freshApp(OWNER);
  const onResult = jest.fn();
  const button = <FillFromPhotoButton organizationId="org-1" kind="tool" onResult={onResult} />;
  const { rerender } = draw(button);
  await pick('Снять фото');
  await pass(2500);
  // Puts another component in the button's place, which unmounts it in the middle of recognition.
  rerender(<ToolForm />);
  const polls = server.calls.length;
  // A whole minute, far longer than the recognitions above take, so polling left running would
  // show up in the count of calls.
  await pass(60_000);
  expect(onResult).not.toHaveBeenCalled();
  expect(server.calls).toHaveLength(polls);
  expect(screen.queryByRole('alert')).toBeNull();
  expect(texts()).toEqual(['', '', '']);
});
