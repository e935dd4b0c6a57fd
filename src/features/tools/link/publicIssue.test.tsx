/*
 * Runs the public page of an issue against a test server, and checks both what the recipient sees
 * and which requests leave the phone. The requests matter as much as the texts: several cases hold
 * only if nothing was posted, or if no request bore a sign-in.
 */
import { fill, gone, open, press, pushed, type Server, see, sentBody } from '@tests/screen';
import { getQueue } from '@/core/queue/offlineQueue';
import { PublicToolIssueScreen } from './PublicToolIssueScreen';

const params = { token: 'tool-link-1' };

// Two spaces pass for no reason, so nothing is posted until real text is typed, and that text
// arrives trimmed. The earlier complaint has to be gone after the answer.
test('a refusal needs a reason, and leads on to the own page', async () => {
  const server = await open(<PublicToolIssueScreen />, { params, user: null });
  await press('Отклонить');
  await fill('Причина отказа', '  ');
  await press('Отправить отказ');
  await see('Укажите причину отказа');
  expect(server.sent('POST')).toEqual([]);
  await fill('Причина отказа', ' Искрит ');
  await press('Отправить отказ');
  expect(await sentBody(server, 'POST')).toEqual({ ...params, response: 'reject', comment: 'Искрит' });
  await see('Вы отклонили выдачу');
  await gone(/причин/i);
  await press('Открыть мой кабинет');
  expect(pushed()).toEqual(['/worker/worker-link-3']);
});

// A dropped answer must fail in sight and leave the offline queue empty, so the second press is a
// new attempt. The Set folds the headers of all calls together: one request with a token would add
// a second member and fail the test.
test('on a phone where somebody is signed in, the answer carries no token of theirs and never waits', async () => {
  const server = await open(<PublicToolIssueScreen />, { params });
  server.fail('POST', { drop: true });
  await press('Подтверждаю получение');
  await see(/^Не удалось отправить/);
  expect(getQueue()).toEqual([]);
  await press('Подтверждаю получение');
  await see('Вы подтвердили получение');
  expect(new Set(server.calls.map(({ headers }) => headers.get('Authorization')))).toEqual(new Set([null]));
});

// The number changes on the server after the page was read, so the press must bring up the new
// number instead of an answer.
test('the answer is for the tool that the page shows', async () => {
  const server = await open(<PublicToolIssueScreen />, { params, user: null });
  Object.assign(server.db.tools[0] ?? {}, { inventory_number: 'ИН-777' });
  await press('Подтверждаю получение');
  await see(/^Пока вы смотрели, запись изменили/);
  await see(/ИН-777/);
  expect(server.sent('POST')).toEqual([]);
});

// Only the connection fails here, so the general text is expected and a retry is enough to
// recover.
test('on a bad line the link isn’t called bad', async () => {
  const prepare = (server: Server) => server.fail('GET public/tools', { drop: true });
  await open(<PublicToolIssueScreen />, { params, user: null, prepare });
  await see('Не удалось загрузить данные');
  await press('Повторить');
  await see('Ожидает вашего ответа');
});

// The slashes arrive as %2F, so the whole token stays one segment of the path and can't climb to
// users/me.
test('a made-up link opens nothing, and steers no path', async () => {
  const server = await open(<PublicToolIssueScreen />, { params: { token: '../../users/me' }, user: null });
  await see('Ссылка недействительна или устарела');
  expect(server.calls.map(({ path }) => path)).toEqual(['public/tools/my/..%2F..%2Fusers%2Fme']);
});
