/*
 * Checks the chat list and the room as a user sees them, against a sandbox server and fake
 * sockets. The tests press and type on the real screens, then look at the text shown and at the
 * frames that the sockets recorded. Photos and base64 are mocked, so each photo goes out as the
 * same short string. The main subject is what happens to a message when the link breaks at an
 * awkward moment: nothing typed may vanish, and nothing may be sent twice by itself.
 */
import { act, fireEvent, screen, waitFor } from '@testing-library/react-native';
import { promised, settle } from '@tests/draw';
import { recorder } from '@tests/phone';
import { postMessage } from '@tests/sandbox';
import { button, cover, fill, gone, open, press, pushed, type Server, see, setParams, uncover } from '@tests/screen';
import { sockets } from '@tests/sockets';
import { assetToBase64 } from '@/core/files/base64';
import { pickMedia } from '@/core/files/pickMedia';
import { DEFAULT_TIMEOUT_MS } from '@/core/server/transport';
import { ChatListScreen } from './ChatListScreen';
import { ChatRoomScreen } from './ChatRoomScreen';
import { hasContent, mergeMessages } from './roomMessages';
import { FILE_ECHO_MS } from './useChatRoom';

jest.mock('@/core/files/base64');
jest.mock('@/core/files/pickMedia');

/**
 * Written out here and not imported, so a change of the visible wording fails a test.
 */
const LOST = 'Соединение с чатом потеряно — переподключитесь';
const FIRST = 'Нужно ещё 40 мешков цемента до четверга.';

async function openRoom(prepare?: (server: Server) => unknown) {
  // The prepare step is handed to open, so a failure or a delay is in place for the first
  // requests. The wait for "на связи" lets a test break or use the socket straight away.
  const server = await open(<ChatRoomScreen />, { params: { id: 'chat-2' }, prepare });
  await see('на связи');
  return server;
}

const foremanSays = (server: Server, text: string) =>
  settle(() => postMessage(server.db, 'chat-2', 'user-2', { text }));
/**
 * Closes the newest socket, as a reconnection adds another to the list.
 */
const breakConnection = () => settle(() => sockets.at(-1)?.close());
const say = async (text: string) => {
  await fill('Введите сообщение', text);
  await press('Отправить');
};
/**
 * Frames of all sockets in one list, so a repeat over a new connection shows up as well.
 */
const sentFrames = () => sockets.flatMap(({ sent }) => sent);

// Call counts start from zero in each test, as some tests count calls of the recorder.
beforeEach(() => {
  jest.clearAllMocks();
  jest.mocked(assetToBase64).mockResolvedValue('AAAA');
  jest.mocked(pickMedia).mockResolvedValue([{ uri: 'file:///photo.jpg', type: 'image' }]);
});

// Runs after a failed test too, so fake time doesn't leak into the next one.
afterEach(() => jest.useRealTimers());

// Covers values that aren't objects, empty text, text that isn't a string, and an attachment
// alone.
test.each([[7], ['text'], [null], [{ text: '' }], [{ text: { a: 1 } }], [{ attachment_url: '/a.pdf' }]])(
  'the frame %j is no message',
  (frame) => expect(hasContent(frame)).toBe(false),
);

// History a1, b2, x meets live b2, c3, c3, x, y, y. The known b2 and the x that the history
// already holds are dropped, c3 counts once, and both y stay, as nothing proves them to be one
// message: "abxcyy".
test('each id shows once, and a frame without one is added until the history holds it', () => {
  const message = (text: string, id?: string) => ({ user_id: 'u', text, id });
  const live = [message('b', '2'), message('c', '3'), message('c', '3'), message('x'), message('y'), message('y')];
  const merged = mergeMessages([message('a', '1'), message('b', '2'), message('x')], live);
  expect(merged.map(({ text }) => text).join('')).toBe('abxcyy');
});

describe('the list', () => {
  test('finds a room by its creator in any order of words, and opens it', async () => {
    await open(<ChatListScreen />);
    // First name before surname and in lower case, the reverse of the order in which the list
    // passes these fields to the search.
    await fill('Поиск: название чата, автор…', 'илья кравцов');
    await gone('Общий чат');
    await press('Чат: Снабжение');
    expect(pushed()).toEqual(['/chat/chat-2']);
    await fill('Поиск: название чата, автор…', 'кровля');
    await see('Ничего не найдено по запросу');
  });

  test('that failed is read again by a button', async () => {
    await open(<ChatListScreen />, {
      // The server's own detail "x" must not reach the screen; the fixed text is expected in its
      // place.
      prepare: ({ fail }) => fail('GET chats/', { status: 500, body: { detail: 'x' } }),
    });
    await see('Не удалось загрузить чаты');
    await press('Повторить');
    await see('Общий чат');
  });
});

describe('a room', () => {
  test('puts frames that outran the history after it, oldest first and each once', async () => {
    // Holds the history back until both live messages have arrived.
    const history = promised<void>();
    const server = await openRoom(({ fail }) => fail('GET chat_messages/', { wait: history.promise }));
    await foremanSays(server, 'Цемент привезли');
    // Goes straight into the socket and not through the sandbox's database. It carries no name,
    // hence the "Пользователь" expected at the end.
    await settle(() => sockets[0]?.receive('{"id":"late","user_id":"user-9","text":"Цемент разгрузили"}'));
    await history.resolve();
    await see(FIRST);
    const texts = screen.getAllByText(/цемента|складе|Цемент/).map(({ props }) => props.children);
    expect(texts).toEqual([FIRST, 'На складе есть 25, остальное заказал.', 'Цемент привезли', 'Цемент разгрузили']);
    await see('Пользователь');
  });

  // Pressing stop while the link is down must leave the recorder running, so the same recording
  // can be sent by a second press. The draft with its spaces survives as well and goes out trimmed
  // once the link is back.
  test('keeps the text and the recording while the connection is down, and catches up afterwards', async () => {
    const server = await openRoom();
    await press('Записать голосовое');
    await breakConnection();
    await foremanSays(server, 'Где вы?');
    await fill('Введите сообщение', ' Еду ');
    await press('Отправить');
    await press(/Остановить запись/);
    await see(LOST);
    expect(recorder.stop).not.toHaveBeenCalled();

    await see('Где вы?');
    // The history is read again after the reconnection, and its messages must not double.
    expect(screen.getAllByText(FIRST)).toHaveLength(1);
    await press('Отправить');
    await press(/Остановить запись/);
    await see('Еду');
    await see('Голосовое · 0:05');
    expect(sentFrames()).toEqual([{ text: 'Еду' }, { record: 'AAAA' }]);
    expect(screen.queryByText(LOST)).toBeNull();
    expect(screen.queryByDisplayValue(' Еду ')).toBeNull();
  });

  // Three fates of a frame: the first "Да" comes back, the next text arrives without an answer,
  // and the last "Да" and the photo are lost. After the break, the text that arrived is found in
  // the history, and only the lost ones are offered again.
  test('gives back what a dead link swallowed, and sends nothing again by itself', async () => {
    const server = await openRoom();
    await see(FIRST);
    await say('Да');
    await see('Да');
    Object.assign(sockets[0] ?? {}, { isDeaf: true });
    await say('Дошло без ответа');
    Object.assign(sockets[0] ?? {}, { isDead: true });
    await say('Да');
    // The same word from another user must not pass for the answer to one's own lost "Да".
    await foremanSays(server, 'Да');
    await press('Прикрепить фото');
    await waitFor(() => expect(sentFrames()).toHaveLength(4));
    // A draft begun after the loss is kept: the lost text is put before it, giving "Да и ещё".
    await fill('Введите сообщение', 'и ещё');
    await breakConnection();

    await see(LOST);
    await see('Дошло без ответа');
    expect(screen.getByDisplayValue('Да и ещё')).toBeTruthy();
    // The new socket stays silent until the user presses a button.
    expect(sockets[1]?.sent).toEqual([]);
    await press('Отправить');
    await press('Повторить');
    await gone(LOST);
    expect(sockets[1]?.sent).toEqual([{ text: 'Да и ещё' }, { image: 'AAAA' }]);
  });

  test('does not wait for a dead link to close by itself', async () => {
    await openRoom();
    await see(FIRST);
    Object.assign(sockets[0] ?? {}, { isDead: true });
    // The fake clock also moves along with real time, so the waiting helpers still work between
    // the explicit jumps.
    jest.useFakeTimers({ advanceTimers: true });
    await fill('Введите сообщение', 'Еду');
    await press('Отправить');
    await act(() => jest.advanceTimersByTimeAsync(DEFAULT_TIMEOUT_MS));
    await see(LOST);
    expect(screen.getByDisplayValue('Еду')).toBeTruthy();
  });

  // A photo on its way gets a longer wait than text: after the ordinary timeout there is still one
  // socket, and the loss shows only after FILE_ECHO_MS more.
  test('takes back its word on a loss when a slow link delivers after all', async () => {
    const server = await openRoom();
    await see(FIRST);
    Object.assign(sockets[0] ?? {}, { isDead: true });
    jest.useFakeTimers({ advanceTimers: true });
    await press('Прикрепить фото');
    await waitFor(() => expect(sentFrames()).toHaveLength(1));
    await say('Еду');
    await act(() => jest.advanceTimersByTimeAsync(DEFAULT_TIMEOUT_MS));
    expect(sockets).toHaveLength(1);
    await act(() => jest.advanceTimersByTimeAsync(FILE_ECHO_MS));
    await see('Повторить');
    expect(screen.getByDisplayValue('Еду')).toBeTruthy();

    // The late answers arrive after both were declared lost. The retry line goes away, and the
    // text that was put back leaves the field.
    await settle(() => postMessage(server.db, 'chat-2', 'user-1', { image_url: '/photo.jpg' }));
    await settle(() => postMessage(server.db, 'chat-2', 'user-1', { text: 'Еду' }));
    await gone(LOST);
    expect(screen.queryByDisplayValue('Еду')).toBeNull();
  });

  // The loss isn't known yet when the room is left, so it has to be kept per room and settled at a
  // later visit by comparing with the history.
  test('that is left before the loss shows gives the text back at a later visit, and in no other room', async () => {
    const server = await openRoom();
    await see(FIRST);
    Object.assign(sockets[0] ?? {}, { isDeaf: true });
    await say('Дошло без ответа');
    Object.assign(sockets[0] ?? {}, { isDead: true });
    await say('Пропало');
    await setParams({ id: 'chat-1' });
    await see('на связи');

    // This visit ends before the history arrives. It must neither use up the kept text nor let it
    // appear in the other room.
    const history = promised<void>();
    server.fail('GET chat_messages/', { wait: history.promise });
    await setParams({ id: 'chat-2' });
    await see('на связи');
    await setParams({ id: 'chat-1' });
    await history.resolve();
    await see('на связи');
    expect(screen.queryByDisplayValue('Пропало')).toBeNull();

    await setParams({ id: 'chat-2' });
    await see(LOST);
    expect(screen.getByDisplayValue('Пропало')).toBeTruthy();
    // Both frames date from the first visit; none was repeated.
    expect(sentFrames()).toHaveLength(2);
  });

  test('sends no blank text, and no photo that is too large or unreadable', async () => {
    await openRoom();
    await fill('Введите сообщение', '   ');
    expect(button('Отправить')).toBeDisabled();
    // The keyboard's send key goes past the disabled button, so the blank text must be stopped in
    // the handler too.
    fireEvent(screen.getByLabelText('Введите сообщение'), 'submitEditing');
    // Used up in order by the two presses: first an oversized photo, then one that can't be read.
    // 4,000,001 characters divided by 1,048,576 make the 3.8 in the warning.
    jest.mocked(assetToBase64).mockResolvedValueOnce('A'.repeat(4_000_001)).mockRejectedValueOnce(new Error());
    await press('Прикрепить фото');
    await see('Файл слишком большой для чата (3.8 МБ) — выберите фото меньшего размера');
    await press('Прикрепить фото');
    await see('Не удалось отправить фото');
    expect(sentFrames()).toEqual([]);
  });

  test('whose history failed does not look empty, and still gets live messages', async () => {
    // Only the history fails; the socket opens as usual, so live messages still come in.
    const server = await openRoom(({ fail }) => fail('GET chat_messages/', { status: 500 }));
    await see('Не удалось загрузить историю');
    expect(screen.queryByText('Сообщений пока нет')).toBeNull();
    await foremanSays(server, 'Слышно?');
    await see('Слышно?');
    await press('Повторить');
    await see(FIRST);
  });

  test('that is covered lets go of its socket and the microphone, and catches up on return', async () => {
    const server = await openRoom();
    await press('Записать голосовое');
    await cover();
    await waitFor(() => expect(recorder.stop).toHaveBeenCalledTimes(1));
    // 3 is the closed state of a WebSocket, and a single entry shows that no other was opened
    // while covered.
    expect(sockets.map(({ readyState }) => readyState)).toEqual([3]);
    await foremanSays(server, 'Где вы?');
    await uncover();
    await see('Где вы?');
    // The recording that was cut off by leaving is dropped and not sent.
    expect(sentFrames()).toEqual([]);
  });
});
