/*
 * Pins down which reference texts can be read and what a worker is called when names are missing.
 */
import { parseRecipient, serializeRecipient, workerDisplayName } from './recipientRefs';

// Only the first colon separates, so 'a:b' survives as an id; space is trimmed after the colon but
// not before the type.
test.each([
  [serializeRecipient('worker', '17'), { type: 'worker', id: '17' }],
  ['user: a:b ', { type: 'user', id: 'a:b' }],
  ['users', null],
  ['worker:  ', null],
  [' worker:17', null],
  [':17', null],
  ['warehouse:17', null],
  ['', null],
  [null, null],
])('reads %j', (value, read) => expect(parseRecipient(value)).toEqual(read));

test('a worker is called by the names there are, else by the phone', () => {
  const blank = { surname: ' ', name: '', patronymic: null };
  expect(
    [{ surname: 'Ким ', name: ' ', patronymic: 'Ильич' }, { ...blank, phone_number: '+7900' }, blank].map(
      workerDisplayName,
    ),
  ).toEqual(['Ким Ильич', '+7900', 'Работник']);
});
