/*
 * Pins down how budget text is read and written back, and how budget and limit rows look once
 * turned into text. Rows are compared as whole strings, so labels, number format and tone are all
 * part of what is checked.
 */
import { type CardRow, rowText } from '@/ui/cards/operationCardModel';
import { budgetLinesText, readBudgetLines } from './budgetLines';
import { budgetRows, limitRows } from './objectMoney';

/**
 * Falsy parts drop out, so a row without a tone ends after its text.
 */
const shown = (rows: CardRow[]) => rows.map((row) => [row.label, rowText(row), row.tone].filter(Boolean).join(' | '));

describe('the lines of a budget', () => {
  test.each([
    ['ФОТ: 400000,50', 'ФОТ', 400000.5],
    ['  Электро-монтаж — 600 000 \r\n\n', 'Электро-монтаж', 600000],
    ['Этап 2: кровля–15.5', 'Этап 2: кровля', 15.5],
  ])('%j reads, and is written back so that it reads the same', (text, category, amount) => {
    const value = [{ category, amount }];
    expect(readBudgetLines(text)).toEqual({ value });
    // 400000.5 is written as "ФОТ — 400000.5", with a point where the user had a comma, and must
    // still give the same value.
    expect(readBudgetLines(budgetLinesText(value))).toEqual({ value });
  });

  // In "ФОТ — -500" the last dash is the minus, so the split alone would give 500 under "ФОТ —";
  // the check for negatives refuses it. The last case shows that one bad line refuses the whole
  // text.
  test.each([
    'материалы — 600 000 ₽',
    'материалы 600000',
    '— 5000',
    'ФОТ — ',
    'ФОТ — -500',
    'ФОТ — 1.000.000',
    'ФОТ — 1\nтехника',
  ])('%j is refused', (text) => expect(readBudgetLines(text).error).toMatch(/^Каждая строка/));
});

test('a budget tells what is not known apart from zero', () => {
  const rows = [
    { category: 'Бетон', plan: 100, fact: 150, percent: 150, status: 'over' as const },
    { category: 'Кран', plan: 100, fact: 0, percent: 0, status: 'ok' as const },
    { category: 'ФОТ', plan: 50, fact: null },
  ];
  expect(shown(budgetRows({ plan_total: 0, available: false, percent: 85, status: 'warning', rows }))).toEqual([
    'План (общий) | не задан',
    'План по статьям | —',
    'Факт (расходы) | финсервис недоступен',
    'Остаток | —',
    'Исполнение | 85% · внимание: >80% | primary',
    'Бетон | 100,00 ₽ / факт 150,00 ₽ / остаток -50,00 ₽ · 150% | danger',
    'Кран | 100,00 ₽ / факт 0,00 ₽ / остаток 100,00 ₽ · 0%',
    'ФОТ | 50,00 ₽ / нет факта',
  ]);
});

test('a limit warns of overspending, and of no control only where the settings say so', () => {
  const limit = { allocated: 100, spent: 100, waiting: 0, allocatedOut: 0, available: 0 };
  // The slice skips the three rows that stand in each limit.
  expect(shown(limitRows(limit)).slice(3)).toEqual(['Доступно | 0,00 ₽']);
  expect(shown(limitRows(limit, { require_allocation: true })).slice(3)).toEqual(['Доступно | 0,00 ₽']);
  expect(shown(limitRows({ ...limit, allocatedOut: 250, available: -250 }, {})).slice(3)).toEqual([
    'Передано на наряды | 2,50 ₽',
    'Доступно | -2,50 ₽ | danger',
    'Контроль | выделение не требуется: расходы идут без лимита | danger',
  ]);
});
