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

export function answerError(error: Error, c: Context) {
  if (error instanceof Refusal) return c.json({ detail: error.detail }, error.status);
  console.error(error);
  return c.json({ detail: 'Внутренняя ошибка сервера' }, 500);
}
