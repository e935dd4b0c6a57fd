import axios from 'axios';
import { isRefusal, mayHaveArrived } from './transport';

export class QueuedOfflineError extends Error {
  constructor(message = 'Нет сети — изменение сохранено и отправится автоматически') {
    super(message);
    this.name = 'QueuedOfflineError';
  }
}

/** A change that was neither sent nor kept for later; its message tells the user why. */
export class NotKeptError extends Error {
  name = 'NotKeptError';
}

const CHECK_FIRST = 'Ответ сервера не пришёл: прежде чем повторять, проверьте, не выполнено ли это уже';
const TOO_LARGE = 'Файл слишком большой для загрузки — выберите фото меньшего размера или сожмите его';
const TOO_LARGE_FILE = 'Файл слишком большой для загрузки — уменьшите его размер';

const member = (value: unknown, name: string): unknown =>
  typeof value === 'object' && value !== null ? Reflect.get(value, name) : undefined;

const replyOf = (failure: unknown) => (axios.isAxiosError(failure) ? failure.response : undefined);

/** The server says what went wrong as a text, a list of records with `msg`, or an object with `message`. */
function detailText(detail: unknown): string | undefined {
  if (typeof detail === 'string') return detail || undefined;
  if (Array.isArray(detail)) {
    const message = member(detail[0], 'msg');
    return message ? String(message) : undefined;
  }
  const message = member(detail, 'message');
  return typeof message === 'string' && message ? message : undefined;
}

/** The text to show for a failed call: the server's own where it gave one. The fallback may depend on the failure. */
export function detailFromError(failure: unknown, fallback: string | ((failure: unknown) => string)): string {
  if (failure instanceof NotKeptError) return failure.message;
  const reply = replyOf(failure);
  if (reply?.status === 413) return TOO_LARGE;
  const text =
    detailText(member(reply?.data, 'detail')) ?? (typeof fallback === 'function' ? fallback(failure) : fallback);
  return mayHaveArrived(failure) ? `${text.replace(/\.?$/, '.')} ${CHECK_FIRST}` : text;
}

/** For a text that blames what was asked, such as "wrong password": without a refusal of the server's it isn't true. */
export const ifRefused = (text: string, otherwise: string) => (failure: unknown) =>
  isRefusal(failure) ? text : otherwise;

export function withTechnicalDetail(failure: unknown, fallback: string): string {
  const text = detailFromError(failure, fallback);
  const reply = replyOf(failure);
  if (reply) return `${text} (HTTP ${reply.status})`;
  const cause = member(failure, 'code') || member(failure, 'message');
  return cause && cause !== text ? `${text} (${cause})` : text;
}

/** As `detailFromError`, for requests whose reply is a file: their error stands in the file's text. */
export async function blobErrorMessage(failure: unknown, fallback: string): Promise<string> {
  const reply = replyOf(failure);
  if (reply?.status === 413) return TOO_LARGE_FILE;
  if (reply?.data instanceof Blob) {
    try {
      const text = await new Response(reply.data).text();
      const detail = member(JSON.parse(text), 'detail');
      if (detail) return detailText(detail) ?? fallback;
      if (text) return text.slice(0, 200);
    } catch {
      // Not JSON: nothing that a user could read.
    }
  }
  return detailFromError(failure, fallback);
}

export function errorCode(failure: unknown): string | undefined {
  const code = member(member(replyOf(failure)?.data, 'detail'), 'code');
  return typeof code === 'string' ? code : undefined;
}
