/*
 * Collects the fields of a new work and creates it in the given plan. The form comes from the
 * caller and is read by readWork, whose error stops the request and is shown in the sheet. After a
 * successful send the sheet closes, the form is emptied but for its start date, and the work is
 * merged into the plan ahead of a full reload.
 */
import { useState } from 'react';
import { createWork } from '@/api/docs/plans';
import { DateField, NumberField, TextField } from '@/ui/fields/fields';
import { FormSheet } from '@/ui/sheets/FormSheet';
import { type PlanEditing, withWork } from './planEditing';
import { readWork, type WorkForm } from './planForms';

interface AddWorkSheetProps extends PlanEditing {
  form: WorkForm;
  onClose: () => void;
}

export function AddWorkSheet({ plan, action, load, update, form, onClose }: AddWorkSheetProps) {
  const [error, setError] = useState<string>();

  const addWork = () => {
    const { value, error } = readWork(form.values);
    if (!value) return setError(error);
    return action.run({
      send: () => createWork(plan.id, value),
      done: 'Работа добавлена',
      fail: 'Не удалось добавить работу',
      showError: setError,
      then: (work) => {
        onClose();
        // The start is the one from the render in which the form was submitted, so a series of
        // works can be entered without picking the same date again.
        form.clear({ start: form.values.start });
        if (work?.id) update(withWork(work));
        void load.reload();
      },
    });
  };

  return (
    <FormSheet
      title="Новая работа"
      submit="Добавить"
      onSubmit={addWork}
      onClose={onClose}
      busy={action.busy !== undefined}
      error={error}
    >
      <TextField {...form.text('title')} label="Название" required placeholder="например: Монтаж трубопровода" />
      <NumberField {...form.text('duration')} label="Длительность, дней" placeholder="1" />
      <DateField {...form.text('start')} label="Начало" />
      <NumberField {...form.text('quantity')} label="Объём" placeholder="—" />
      <TextField {...form.text('unit')} label="Единица" placeholder="м, м², шт" />
    </FormSheet>
  );
}
