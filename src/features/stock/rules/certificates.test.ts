/*
 * Checks the state and caption of a certificate around the bounds of 0 and 30 days, and with odd
 * or unreadable dates.
 */
import { certificateCaption, certificateState } from './certificates';

// Late evening on 1 March, as months count from 0; counting from the present moment instead of
// midnight would show.
beforeAll(() => jest.useFakeTimers({ now: new Date(2025, 2, 1, 23, 50) }));
afterAll(() => jest.useRealTimers());

test.each([
  ['2025-02-28', 'expired', 'Сертификат просрочен'],
  ['2025-03-01', 'expiring', 'Сертификат до 01.03.2025'],
  ['2025-03-31', 'expiring', 'Сертификат до 31.03.2025'],
  ['2025-04-01', 'valid', 'Сертификат до 01.04.2025'],
  [' 2025-03-05T23:30:00-11:00', 'expiring', 'Сертификат до 05.03.2025'],
  ['2025-02-30', 'expiring', 'Сертификат до 02.03.2025'],
  ['05.03.2025', 'none', null],
  [null, 'none', null],
])('on 1 March a certificate until %s is %s', (date, state, caption) =>
  expect([certificateState(date), certificateCaption(date)]).toEqual([state, caption]),
);
