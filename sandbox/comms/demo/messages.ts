/*
 * Makes the messages that the demo chats start with, and the sound that one of them plays. The
 * table holds bare numbers for the chat, the author and the age in days, and makeMessages turns
 * them into ids and times.
 */
import { sheetUrl } from '../../kit/files';
import { moment, rows } from '../../kit/random';

/**
 * One message may fill several of these, as the reply about cement has both a text and a picture.
 */
export interface MessageContent {
  text?: string;
  image_url?: string;
  record_url?: string;
  attachment_url?: string;
  attachment_name?: string;
}

export const TONE_PATH = '/chat_messages/tone.wav';

/** The demo's voice message: three seconds of a tone. */
export function tone() {
  // Samples per second. At one byte each, three seconds take 24000 bytes.
  const rate = 8000;
  // Samples of 8 bits have no sign and rest at 128, so the wave runs from 104 to 152. A step of
  // 0.35 radians gives about 446 Hz.
  const sound = Buffer.from(Array.from({ length: 3 * rate }, (_, at) => 128 + Math.round(24 * Math.sin(at * 0.35))));
  const head = Buffer.alloc(44);
  head.write('RIFF');
  head.write('WAVEfmt ', 8);
  head.write('data', 36);
  // Plain samples of 8 bits on one channel.
  const numbers = { 4: 36 + sound.length, 16: 16, 20: 0x1_0001, 24: rate, 28: rate, 32: 0x8_0001, 40: sound.length };
  // Each value fills four bytes, the lowest first, so 0x1_0001 sets two neighbouring fields of two
  // bytes: format 1 at 20 and one channel at 22.
  for (const [offset, value] of Object.entries(numbers)) head.writeUInt32LE(value, Number(offset));
  return Buffer.concat([head, sound]);
}

const MESSAGES: [chat: number, user: number, daysAgo: number, content: MessageContent][] = [
  [1, 1, 2, { text: 'Коллеги, в пятницу в 9:00 планёрка. Подготовьте объёмы за неделю.' }],
  [1, 2, 2, { text: 'Принял. Армирование плиты закончили, ждём технадзор.' }],
  [1, 2, 2, { image_url: sheetUrl('Армирование плиты') }],
  [1, 3, 1, { attachment_url: sheetUrl('График платежей'), attachment_name: 'График платежей.svg' }],
  [1, 4, 1, { record_url: `/api${TONE_PATH}` }],
  [1, 1, 1, { text: 'Спасибо. Бетон заказываем на понедельник.' }],
  [2, 2, 3, { text: 'Нужно ещё 40 мешков цемента до четверга.' }],
  [2, 4, 3, { text: 'На складе есть 25, остальное заказал.', image_url: sheetUrl('Счёт на цемент') }],
  [5, 1, 1, { text: 'Илья, во сколько приходит миксер?' }],
  [6, 1, 4, { text: 'Илья, зайдите за пропуском.' }],
];

export const makeMessages = () =>
  rows(
    'message',
    MESSAGES.map(([chat, user, daysAgo, content], index) => ({
      ...content,
      chat_id: `chat-${chat}`,
      user_id: `user-${user}`,
      created_at: moment(-daysAgo, 10, index * 5),
    })),
  );
