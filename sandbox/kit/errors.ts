import type { Context } from 'hono';
import { HTTPException } from 'hono/http-exception';

/** What the server refuses, in one of its three forms. */
export class Refusal extends HTTPException {
  constructor(
    status: 400 | 401 | 403 | 404 | 409 | 413 | 422,
    readonly detail: string | { msg: string }[] | { code: string; message?: string },
  ) {
    super(status);
  }
}

export const notFound = () => new Refusal(404, 'Не найдено');
export const invalid = (msg: string) => new Refusal(422, [{ msg }]);

/** Reasons are asked for wherever something is taken back. */
export function reasonOf({ reason }: Record<string, unknown>) {
  const text = String(reason ?? '').trim();
  if (text.length < 3) throw invalid('Укажите причину — минимум 3 символа');
  return text;
}

export function answerError(error: Error, c: Context) {
  if (error instanceof Refusal) return c.json({ detail: error.detail }, error.status);
  console.error(error);
  return c.json({ detail: 'Внутренняя ошибка сервера' }, 500);
}

/** An address that the sandbox doesn't serve. The header tells it from a record that is missing. */
export function answerUnknownPath(c: Context) {
  c.header('X-Unknown-Path', 'true');
  return answerError(notFound(), c);
}
