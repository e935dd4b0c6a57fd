/*
 * Checks which text a user gets for a failure, from errors built by hand without a server.
 * `refused` makes a failure with a reply; those without one are made in the tables.
 */
import { AxiosError } from 'axios';
import { blobErrorMessage, detailFromError, errorCode, QueuedOfflineError, withTechnicalDetail } from './errors';

function refused(status: number, data: unknown) {
  const failure = new AxiosError('Request failed', 'ERR_BAD_REQUEST');
  failure.response = { status, data, statusText: '', headers: {}, config: {} as never };
  return failure;
}

/**
 * `errors.ts` doesn't export this text, so a change there has to be repeated here.
 */
const TOO_LARGE = 'Файл слишком большой для загрузки — выберите фото меньшего размера или сожмите его';

// Each row holds the failure, the plain text and the text with its cause. The cause is the HTTP
// status if there is a reply, else the error's code, else its message. An empty list or an object
// without `message` gives the fallback, and 413 overrides the server's own text.
test.each([
  [refused(400, { detail: 'Занято' }), 'Занято', 'Занято (HTTP 400)'],
  [refused(422, { detail: [{ msg: 'Укажите название' }] }), 'Укажите название', 'Укажите название (HTTP 422)'],
  [refused(409, { detail: { code: 'DUPLICATE', message: 'Уже есть' } }), 'Уже есть', 'Уже есть (HTTP 409)'],
  [refused(409, { detail: { code: 'DUPLICATE' } }), 'Не вышло', 'Не вышло (HTTP 409)'],
  [refused(422, { detail: [] }), 'Не вышло', 'Не вышло (HTTP 422)'],
  [refused(413, { detail: 'Too large' }), TOO_LARGE, `${TOO_LARGE} (HTTP 413)`],
  [new AxiosError('timeout', 'ECONNABORTED'), 'Не вышло', 'Не вышло (ECONNABORTED)'],
  [new QueuedOfflineError('Нет сети'), 'Не вышло', 'Не вышло (Нет сети)'],
  [undefined, 'Не вышло', 'Не вышло'],
])('%#: the text of a failure, plain and with its cause', (failure, plain, technical) => {
  expect(detailFromError(failure, 'Не вышло')).toBe(plain);
  expect(withTechnicalDetail(failure, 'Не вышло')).toBe(technical);
});

// A code counts only as a member of `detail`; the same word as plain text is a message.
test('the code of a refusal', () => {
  expect(errorCode(refused(409, { detail: { code: 'DUPLICATE' } }))).toBe('DUPLICATE');
  expect(errorCode(refused(409, { detail: 'DUPLICATE' }))).toBeUndefined();
});

// JSON without `detail` is shown as it stands, while text that isn't JSON gives way to the
// fallback. 413 is decided before the body is read.
test.each([
  [413, '{}', 'Файл слишком большой для загрузки — уменьшите его размер'],
  [400, '{"detail":"Нет данных"}', 'Нет данных'],
  [400, '{"error":"x"}', '{"error":"x"}'],
  [500, '<html>', 'Не вышло'],
])('a refused file request: %i %s', async (status, text, shown) =>
  expect(await blobErrorMessage(refused(status, new Blob([text])), 'Не вышло')).toBe(shown),
);
