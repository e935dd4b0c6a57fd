/*
 * Moves money from one account to another: from the organization, an object or a work order, to an
 * object or a work order. The sheet loads the finance summary, derives what the chosen source has
 * available, and shows that figure between the two accounts. Submitting checks the amount and both
 * accounts against the same figure before anything is sent. A refusal shows its reason and
 * refreshes the summary.
 */
import { useState } from 'react';
import { createAllocation, getFinanceSummary } from '@/api/money/finance';
import type { WorkObject } from '@/api/work/workObjects';
import { useForm } from '@/core/screen/useForm';
import type { Choices } from '@/core/screen/useList';
import { useLoad } from '@/core/screen/useLoad';
import { kopecks } from '@/core/text/format';
import { TextLine } from '@/ui/cards/TextLine';
import { NumberField, TextField } from '@/ui/fields/fields';
import { FormSheet } from '@/ui/sheets/FormSheet';
import { useSheetAction } from '@/ui/sheets/useSheetAction';
import { AccountFields } from './AccountFields';
import { type Account, accountId, availableAt, ORGANIZATION, readAllocation } from './fundsRules';

/**
 * The organization isn't among the targets. `as const` keeps the values as literal types, so they
 * fit the narrower account type of the target below.
 */
const TARGETS = [
  { value: 'object', label: 'Объект' },
  { value: 'order', label: 'Наряд' },
] as const;
const SOURCES = [{ value: 'organization', label: 'Организация' }, ...TARGETS] as const;

interface AllocationSheetProps {
  /** The object that gets the money, where that is known beforehand. */
  objectId?: string;
  objects: Choices<WorkObject>;
  onClose: () => void;
  onSaved: () => unknown;
}

export function AllocationSheet({ objectId, objects, onClose, onSaved }: AllocationSheetProps) {
  const form = useForm({ amount: '', comment: '' });
  const [source, setSource] = useState(ORGANIZATION);
  // The known object only presets the choice: it is read on the first render, and the user may
  // change it.
  const [target, setTarget] = useState<Account<'object' | 'order'>>({ level: 'object', id: objectId ?? '' });
  // `sheet` is spread over the form below, while `run` and `setError` serve the saving.
  const { run, setError, sheet } = useSheetAction({ onClose, onSaved });
  // Read here: an older figure must not refuse an amount.
  const summary = useLoad([], getFinanceSummary, '');
  // Undefined until the summary has loaded, and shown as an ellipsis. It is recomputed on each
  // render, so it follows the chosen source.
  const available = availableAt(summary.data, source);

  const saveAllocation = () => {
    // The amount comes back in kopecks: a typed 5 becomes 500.
    const { value: amount, error } = readAllocation(form.values.amount, source, target, available);
    if (amount === undefined) {
      // The refusal may rest on a figure that has changed since, so it is read again for the next
      // attempt. The current error stays as it is.
      void summary.reload();
      return setError(error);
    }
    // The source needs `accountId` because it can be the organization, which has no id of its own
    // in the form. The target is an object or a work order, so its id is sent directly.
    return run({
      send: (org) =>
        createAllocation(org, {
          amount,
          source_level: source.level,
          source_id: accountId(source, org),
          target_level: target.level,
          target_id: target.id,
          comment: form.values.comment.trim() || null,
        }),
      done: 'Средства выделены',
      fail: 'Не удалось выделить средства',
    });
  };

  return (
    <FormSheet {...sheet} title="Выделение средств" submit="Выделить" onSubmit={saveAllocation}>
      <NumberField {...form.text('amount')} label="Сумма, ₽" required placeholder="0,00" />
      <AccountFields
        label="Откуда"
        levels={SOURCES}
        value={source}
        onChange={setSource}
        objects={objects}
        objectLabel="Объект-источник"
        orderLabel="Наряд-источник"
      />
      <TextLine kind="strong" text={`Доступно у источника: ${available === undefined ? '…' : kopecks(available)}`} />
      <AccountFields
        label="Куда"
        levels={TARGETS}
        value={target}
        onChange={setTarget}
        objects={objects}
        objectLabel="Объект-получатель"
        creatable={false}
        orderLabel="Наряд-получатель"
      />
      <TextLine
        kind="muted"
        text="Выделение задаёт денежный лимит на объект или наряд. Статьи расходов планируются в бюджете объекта."
      />
      <TextField {...form.text('comment')} label="Комментарий" placeholder="назначение выделения" multiline />
    </FormSheet>
  );
}
