/*
 * Checks both halves of posting a receipt's goods: the order in which a draft's faults are
 * reported, and the sequence of server calls, questions and messages that follows. One draft
 * serves both tables. The second table feeds scripted import replies and answers to a runner,
 * which logs what happens in order and ends the log with the outcome. Expected lists are therefore
 * compared as whole sequences, so a step that moves, repeats or goes missing breaks its row.
 */
import { AxiosError, AxiosHeaders } from 'axios';
import type { MaterialImportResult } from '@/api/materials/materialImport';
import { buildReceiptItems } from '@/features/materials/import/receiptItems';
import { type ExpenseDraft, newExpense } from './expenseDraft';
import { doReceiptImport, type PostingCalls, readPosting } from './postReceipt';

const data = { goods_list: ['Цемент', 'Песок', 'Дрель'].map((name) => ({ name, quantity: 3, price: 10 })) };
/**
 * The first line is left unselected, so a line's place in the sheet differs from its place among
 * the lines that are sent. The expected line numbers below depend on that.
 */
const lines = buildReceiptItems(data, []).map((line) => ({ ...line, selected: line.title !== 'Цемент' }));
const DRAFT: ExpenseDraft = { ...newExpense(), objectId: 'o', category: 'ГСМ', receipt: { data, lines } };
/**
 * Changes each line, the unselected one too.
 */
const withLines = (change: object) => ({ receipt: { data, lines: lines.map((line) => ({ ...line, ...change })) } });

test.each<[Partial<ExpenseDraft>, string | null, string | undefined]>([
  [{ objectId: '', category: '' }, null, 'Выберите объект — расход относится к объекту'],
  [withLines({ title: '', price: '' }), null, 'Отметьте хотя бы одну позицию чека'],
  [withLines({ price: 'сто' }), 'warehouse:1', expect.stringMatching(/^Строка 2\. .*Цена/)],
  [{ category: '' }, 'warehouse:', 'Выберите склад или объект для прихода'],
  [{ category: '' }, 'warehouse:1', 'Выберите статью расхода'],
  [{ category: '', financeMode: 'per_line', amount: 'нет' }, 'warehouse:1', undefined],
])('check %# before a posting', (some, place, error) => {
  expect(readPosting({ ...DRAFT, ...some }, place, null).error).toEqual(error);
});

/**
 * A detail may be an object with a code or a bare text. Only the code DUPLICATE_CONTENT leads to a
 * question; the bare text makes the posting fail.
 */
function refusal(detail: unknown) {
  const config = { headers: new AxiosHeaders() };
  return new AxiosError('', '', config, null, { data: { detail }, status: 409, statusText: '', headers: {}, config });
}
const DUPLICATE = refusal({ code: 'DUPLICATE_CONTENT', message: 'Уже есть ПН-1' });
const NOTHING = { created: [], created_tools: [] };
/**
 * The reply of a smooth import. Each scripted reply is spread over it and names just what differs.
 */
const RESULT: MaterialImportResult = {
  receipt_id: 'r',
  receipt_number: 'ПН-7',
  created: [{}],
  created_tools: [{}],
  created_services: [],
  errors: [],
  finance_error: null,
  total_amount: null,
  total_adjusted: false,
};

interface Road {
  /** What the import answers, time after time. */
  imports?: (Partial<MaterialImportResult> | Error)[];
  /**
   * Used up one for each question, in order. A question beyond the list counts as declined.
   */
  answers: boolean[];
  calls?: Partial<PostingCalls>;
}

/** Runs a posting, and tells all that happened in its order. */
async function walk({ imports = [{}], answers, calls }: Road) {
  const told: string[] = [];
  // Logs its name when called, not when created, and reports no trouble with the money.
  const step = (name: string) => async () => {
    told.push(name);
    return { finance_error: null };
  };
  const { value: posting } = readPosting(DRAFT, 'warehouse:1', null);
  if (!posting) throw new Error('The draft is wrong');
  const end = await doReceiptImport(posting, {
    ensureReceiptSaved: async () => 'fiscal',
    importGoods: async ({ force, source_receipt_id, document_total }) => {
      // Holds for a forced import too. The total covers the two selected lines: 3 × 10 + 3 × 10 =
      // 60 kopecks, or 0.6.
      expect([source_receipt_id, document_total]).toEqual(['fiscal', 0.6]);
      if (force) told.push('forced');
      // Takes the reply off the list, so a second import gets the next one.
      const reply = imports.shift();
      if (reply instanceof Error) throw reply;
      return { ...RESULT, ...reply };
    },
    postFinance: step('money'),
    submit: step('submit'),
    confirm: step('confirm'),
    // `push` returns the new length, which is above zero, so the result is that of the scripted
    // answer.
    ask: async ({ title }) => told.push(`? ${title}`) > 0 && Boolean(answers.shift()),
    toast: (text, kind) => told.push(`${kind}: ${text}`),
    showError: (text) => told.push(`red: ${text}`),
    ...calls,
  }).catch(() => 'fails');
  // The outcome comes last: true, false, or 'fails' where the promise was rejected.
  return [...told, end];
}

const ASKS = '? Документ создан черновиком';
const ASKS_AGAIN = '? Похоже, чек уже проведён';
const ASKS_MONEY = '? Приход проведён, расход не создан';
const drafted = (summary = 'материалов: 1, инструментов: 1') =>
  `success: Создан документ ПН-7: ${summary}. Подтвердите его — расход появится в деньгах.`;
const errors = [{ index: 1, detail: 'Номер занят' }];
/**
 * A plain error without a server's detail, so the fallback texts show up in the log.
 */
const down = () => Promise.reject(new Error('down'));

// Refused lines appear twice when something was posted: in red before the questions, and as a
// toast at the very end. A second duplicate after a forced import fails rather than asking again.
test.each<[string, Road, unknown[]]>([
  ['confirmed', { answers: [true] }, [ASKS, 'submit', 'confirm', 'success: Расход проведён · ПН-7 подтверждён', true]],
  ['left a draft', { answers: [false] }, [ASKS, drafted(), true]],
  [
    'services only',
    { imports: [{ ...NOTHING, created_services: [{}] }], answers: [] },
    [ASKS, drafted('позиций: 1'), true],
  ],
  [
    'confirmed without its money',
    { answers: [true], calls: { confirm: async () => ({ finance_error: 'нет лимита' }) } },
    [ASKS, 'submit', 'error: Подтверждено, но проводка не удалась: нет лимита', true],
  ],
  [
    'not submitted',
    { answers: [true], calls: { submit: down } },
    [ASKS, 'error: Документ создан, но подтвердить не удалось — откройте его в «Материалах»', drafted(), true],
  ],
  ['a duplicate, left', { imports: [DUPLICATE], answers: [false] }, [ASKS_AGAIN, false]],
  ['a duplicate, forced', { imports: [DUPLICATE, {}], answers: [true] }, [ASKS_AGAIN, 'forced', ASKS, drafted(), true]],
  ['a duplicate twice', { imports: [DUPLICATE, DUPLICATE], answers: [true, true] }, [ASKS_AGAIN, 'forced', 'fails']],
  ['refused', { imports: [refusal('Нет прав')], answers: [true] }, ['fails']],
  ['nothing made', { imports: [NOTHING], answers: [] }, ['red: Позиции не проведены', false]],
  ['every line refused', { imports: [{ ...NOTHING, errors }], answers: [] }, ['red: Строка 3: Номер занят', false]],
  [
    'some lines refused',
    { imports: [{ errors }], answers: [] },
    ['red: Строка 3: Номер занят', ASKS, drafted(), 'error: Строка 3: Номер занят', true],
  ],
  [
    'money retried',
    { imports: [{ finance_error: 'Сбой' }], answers: [true] },
    [ASKS_MONEY, 'money', ASKS, drafted(), true],
  ],
  [
    'money retried in vain',
    { imports: [{ finance_error: 'Сбой' }], answers: [true], calls: { postFinance: down } },
    [ASKS_MONEY, 'error: Не удалось провести расход', ASKS, drafted(), true],
  ],
])('a posting: %s', async (_, road, told) => {
  expect(await walk(road)).toEqual(told);
});
