import type { ObjectBudgetBody } from '@/api/work/workObjects';
import { parseNumber } from '@/core/text/parse';
import type { Reading } from '@/core/text/read';

type Lines = ObjectBudgetBody['lines'];

/** An amount holds no dash or colon, so the split is at the last one and a category may have its own. */
const LINE = /^(.*)[—–\-:]([\d\s.,]+)$/;
/** Its minus would be taken for that dash. */
const NEGATIVE = /[—–\-:]\s*-[\d.,][\d\s.,]*$/;

export const budgetLinesText = (lines: Lines) =>
  lines.map(({ category, amount }) => `${category} — ${amount}`).join('\n');

/** The same text with each line under its category, so that a form keeps what others have added or changed. */
export const keyedLines = (text: string) =>
  text.split('\n').map((line) => ({ key: LINE.exec(line)?.[1]?.trim() ?? line, line }));

export function readBudgetLines(text: string): Reading<Lines> {
  const lines: Lines = [];
  for (const line of text.split(/[\r\n]/)) {
    if (!line.trim()) continue;
    const [, name = '', sum = ''] = LINE.exec(line) ?? [];
    const category = name.trim();
    const amount = parseNumber(sum);
    if (!category || amount === undefined || NEGATIVE.test(line)) {
      return { error: 'Каждая строка — «статья — сумма», например: материалы — 60000' };
    }
    lines.push({ category, amount });
  }
  return { value: lines };
}
