/*
 * Records money coming in to the organization, an object or a work order. The typed amount and the
 * chosen account are read into a number of kopecks or an error. Only a valid amount is sent; an
 * error goes to the sheet and makes no request. Unlike an allocation, no balance is loaded, since
 * there is no source to check against.
 */
import { useState } from 'react';
import { createIncome, INCOME_LEVELS } from '@/api/money/finance';
import type { WorkObject } from '@/api/work/workObjects';
import { useForm } from '@/core/screen/useForm';
import type { Choices } from '@/core/screen/useList';
import { TextLine } from '@/ui/cards/TextLine';
import { NumberField, TextField } from '@/ui/fields/fields';
import { FormSheet } from '@/ui/sheets/FormSheet';
import { useSheetAction } from '@/ui/sheets/useSheetAction';
import { AccountFields } from './AccountFields';
import { accountId, ORGANIZATION, readIncome } from './fundsRules';

interface IncomeSheetProps {
  objects: Choices<WorkObject>;
  onClose: () => void;
  onSaved: () => unknown;
}

export function IncomeSheet({ objects, onClose, onSaved }: IncomeSheetProps) {
  // The texts stay as typed until sending, when they are trimmed and blank ones become null.
  const form = useForm({ amount: '', from: '', comment: '' });
  // Starts at the organization, which needs no record, so the amount alone is enough for the usual
  // checks to pass.
  const [target, setTarget] = useState(ORGANIZATION);
  const { run, setError, sheet } = useSheetAction({ onClose, onSaved });

  const saveIncome = () => {
    const { value: amount, error } = readIncome(form.values.amount, target);
    // Compared with undefined, which marks a refusal. A typed `1 250,5` gets through as 125050.
    if (amount === undefined) return setError(error);
    // The organization's id isn't kept in the form; `accountId` gets it from `org` at the time of
    // sending.
    return run({
      send: (org) =>
        createIncome(org, {
          amount,
          level: target.level,
          target_id: accountId(target, org),
          from_who: form.values.from.trim() || null,
          comment: form.values.comment.trim() || null,
        }),
      done: 'Поступление внесено',
      fail: 'Не удалось внести поступление',
    });
  };

  return (
    <FormSheet {...sheet} title="Поступление" submit="Внести" onSubmit={saveIncome}>
      <NumberField {...form.text('amount')} label="Сумма, ₽" required />
      <AccountFields
        label="Уровень зачисления"
        levels={INCOME_LEVELS}
        value={target}
        onChange={setTarget}
        objects={objects}
        objectLabel="Объект зачисления"
        orderLabel="Наряд зачисления"
        orderPlaceholder="выберите наряд"
      />
      {target.level === 'organization' && (
        <TextLine kind="muted" text="Зачисление на счёт организации — объект выбирать не нужно." />
      )}
      <TextField {...form.text('from')} label="От кого" />
      <TextField {...form.text('comment')} label="Комментарий" multiline />
    </FormSheet>
  );
}
