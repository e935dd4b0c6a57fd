/*
 * Edits the budget plan of an object: a total and a list of lines typed as text. It starts from
 * the budget that the card holds and reads the current one itself, showing the fields only once a
 * budget, or the lack of one, is known. Saving parses both fields, sends the complete plan and
 * hands the saved budget to the card.
 */
import type { Id } from '@/api/common/types';
import { budgetPlan, getObjectBudget, type ObjectBudget, setObjectBudget } from '@/api/work/workObjects';
import { useForm } from '@/core/screen/useForm';
import { useRecord } from '@/core/screen/useRecord';
import { useSessionStore } from '@/core/session/sessionStore';
import { readAll, readNumber } from '@/core/text/read';
import { NumberField, TextField } from '@/ui/fields/fields';
import { FormSheet } from '@/ui/sheets/FormSheet';
import { useSheetAction } from '@/ui/sheets/useSheetAction';
import { budgetLinesText, keyedLines, readBudgetLines } from './budgetLines';

interface BudgetSheetProps {
  objectId: Id;
  /** As the card holds it. Null for an object that has none; undefined while it isn't read. */
  budget: ObjectBudget | null | undefined;
  onSaved: (budget: ObjectBudget) => void;
  onClose: () => void;
}

/** Saving replaces the whole plan, so there are no fields until the present one is read. */
export function BudgetSheet({ objectId, budget: held, onSaved, onClose }: BudgetSheetProps) {
  const org = useSessionStore((session) => session.organizationId) ?? '';
  // An object without a budget gives null, which must stay apart from undefined: null is an answer
  // and opens an empty plan, undefined means not read yet.
  const stored = useRecord({ id: objectId, budget: held }, async ({ id }) => ({
    id,
    budget: (await getObjectBudget(org, id)) || null,
  }));
  const budget = stored.data?.budget;
  const isUnread = budget === undefined;
  const plan = budgetPlan(org, objectId, budget);
  // A missing total becomes an empty field, while a total of 0 is shown as 0.
  const form = useForm({ total: String(plan.total_budget ?? ''), lines: keyedLines(budgetLinesText(plan.lines)) });
  // The form keeps the lines as separate items; the text field and the parser both need them as
  // one text.
  const lines = form.values.lines.map(({ line }) => line).join('\n');
  const { run, setError, sheet } = useSheetAction({ onClose });

  const saveBudget = () => {
    // If either field can't be read there is no body, so a half-understood plan never replaces the
    // stored one.
    const { value: body, error } = readAll({
      lines: readBudgetLines(lines),
      total_budget: readNumber(form.values.total, 'Общий бюджет'),
    });
    if (!body) return setError(error);
    return run({
      // Takes `org` from above, the same one the budget is read with, so that reading and saving
      // concern the same organization.
      send: () => setObjectBudget(org, objectId, body),
      fail: 'Не удалось сохранить бюджет',
      // A reply without a budget is not passed on, so the card keeps what it has.
      then: (saved) => saved && onSaved(saved),
    });
  };

  // Loading and failure count only while no budget is known. If the card already had one, a
  // refresh in progress or a failed one doesn't take the fields away.
  return (
    <FormSheet
      {...sheet}
      title="Бюджет объекта"
      submit="Сохранить план"
      onSubmit={saveBudget}
      load={{
        ...stored,
        data: budget,
        loading: isUnread && stored.refreshing,
        error: isUnread && !stored.refreshing ? 'Не удалось загрузить бюджет' : undefined,
      }}
    >
      <NumberField {...form.text('total')} label="Общий бюджет, ₽" placeholder="например: 1000000" />
      <TextField
        value={lines}
        onChangeText={(text) => form.put({ lines: keyedLines(text) })}
        label="Статьи — по одной в строке: «название — сумма»"
        placeholder={'материалы — 600000\nтехника — 300000\nФОТ — 400000'}
        multiline
        numberOfLines={8}
      />
    </FormSheet>
  );
}
