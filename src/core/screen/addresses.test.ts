/*
 * Checks how values are put into an address and which addresses reach the router, whose `push` and
 * `replace` are mocks, so that no navigation happens.
 */
import { router } from 'expo-router';
import { addressOf, openAddress, replaceAddress } from './addresses';

jest.mock('expo-router', () => ({ router: { push: jest.fn(), replace: jest.fn() } }));

test.each([
  ['/tasks/[id]', { id: '../a?b', tab: 'files' }, '/tasks/..%2Fa%3Fb?tab=files'],
  ['/money?new=1', { q: 'a&b', none: null, blank: '', page: 0 }, '/money?new=1&q=a%26b&page=0'],
])('%s with %j', (pattern, params, address) => expect(addressOf(pattern, params)).toBe(address));

// The second row opens although it holds "//" and "\": both stand after the "?", where the check
// no longer looks for them.
test.each([
  ['/', true],
  ['/materials?q=https://a.example/b\\c', true],
  ['javascript:alert(1)', false],
  ['https://a.example/', false],
  ['//a.example', false],
  ['/\\a.example', false],
  ['/\t/a.example', false],
  ['/.//a.example', false],
  [' //a.example', false],
])('%j opens: %s', (address, opens) => {
  jest.clearAllMocks();
  openAddress(address);
  replaceAddress(address);
  for (const go of [router.push, router.replace]) expect(jest.mocked(go).mock.calls).toEqual(opens ? [[address]] : []);
});
