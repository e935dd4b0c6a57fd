/*
 * Runs `mayRunAsApp` over a table of addresses, each with the answer expected for it.
 */
import { mayRunAsApp } from './mayRunAsApp';

/**
 * Addresses without a host are resolved against this one, so `/media/voice.m4a` belongs to the
 * app's origin.
 */
const APP = 'https://crm.example/tools/card/7';

// Only the path counts: `a.pdf` in a query or after `#` doesn't make an HTML page harmless.
test.each([
  ['https://crm.example/media/photo.JPG', false],
  ['https://crm.example/media/act.pdf?v=2#page=3', false],
  ['/media/voice.m4a', false],
  ['https://crm.example/media/passport.html', true],
  ['HTTPS://CRM.example:443/media/passport.HTML?name=a.pdf', true],
  ['https://crm.example/media/passport.html#a.pdf', true],
  ['https://crm.example/media/a.pdf%2Ehtml', true],
  ['//crm.example/media/plan.svg', true],
  ['https://crm.example/api/tool_documents/7/file', true],
  ['blob:https://crm.example/0f6d', true],
  ['https://files.example/media/passport.html', false],
  ['https://', false],
])('%s may run as the app: %j', (file, may) => expect(mayRunAsApp(file, APP)).toBe(may));
