/*
 * Collects two works of a plan and a lag in days and sends them as a new dependency of that plan.
 * The typed values live in the form that the caller passes in, and the sheet itself holds just the
 * error text. On submit, readLink turns the values into either a request or an error, and a
 * created link is merged into the plan at hand before the plan is reloaded.
 */
import { useState } from 'react';
import { createDependency } from '@/api/docs/plans';
import { NumberField, SearchableSelectField } from '@/ui/fields/fields';
import { titleOption } from '@/ui/pickers/CreatableSelect';
import { FormSheet } from '@/ui/sheets/FormSheet';
import { type PlanEditing, withLink } from './planEditing';
import { type LinkForm, readLink } from './planForms';

interface AddLinkSheetProps extends PlanEditing {
  form: LinkForm;
  onClose: () => void;
}

export function AddLinkSheet({ plan, action, load, update, form, onClose }: AddLinkSheetProps) {
  const [error, setError] = useState<string>();
  const options = (plan.works ?? []).map(titleOption);
  const select = { options, required: true, placeholder: 'выберите работу' };
  // A work that was chosen earlier may have been deleted since.
  const ifStillThere = (id: string) => (options.some(({ value }) => value === id) ? id : '');

  const addLink = () => {
    const { from, to, lag } = form.values;
    // The form can outlive a work, so both ids are checked against the current options here too:
    // with works w1 and w2 left, a remembered w7 reaches readLink as an empty choice.
    const { value, error } = readLink({ from: ifStillThere(from), to: ifStillThere(to), lag });
    if (!value) return setError(error);
    return action.run({
      send: () => createDependency(plan.id, value),
      done: 'Связь добавлена',
      fail: 'Не удалось добавить связь (возможен цикл)',
      showError: setError,
      // A reply without an id can't be merged, so the link then appears with the reload. The
      // reload isn't returned, so nothing waits for it.
      then: (link) => {
        onClose();
        form.clear();
        if (link?.id) update(withLink(link));
        void load.reload();
      },
    });
  };

  return (
    <FormSheet
      title="Связь работ"
      submit="Добавить связь"
      onSubmit={addLink}
      onClose={onClose}
      busy={action.busy !== undefined}
      error={error}
    >
      <SearchableSelectField {...form.pick('from')} {...select} label="После работы" />
      <SearchableSelectField {...form.pick('to')} {...select} label="Начинается работа" />
      <NumberField {...form.text('lag')} label="Задержка (лаг), дней" placeholder="0" />
    </FormSheet>
  );
}
