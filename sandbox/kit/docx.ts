import type { Context } from 'hono';
import { names, plain, sendOffice } from './office';

/** Answers with a text document. */
export function sendDocx(c: Context, lines: string[]) {
  const text = lines.map((line) => `<p><r><t>${plain(line)}</t></r></p>`).join('');
  return sendOffice(
    c,
    'wordprocessingml.document',
    `<document ${names('wordprocessingml')}><body>${text}</body></document>`,
  );
}
