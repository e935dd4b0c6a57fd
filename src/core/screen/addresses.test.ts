import { addressOf } from './addresses';

jest.mock('expo-router', () => ({}));

test.each([
  ['/tasks/[id]', { id: '../a?b', tab: 'files' }, '/tasks/..%2Fa%3Fb?tab=files'],
  ['/money?new=1', { q: 'a&b', none: null, blank: '', page: 0 }, '/money?new=1&q=a%26b&page=0'],
])('%s with %j', (pattern, params, address) => expect(addressOf(pattern, params)).toBe(address));
