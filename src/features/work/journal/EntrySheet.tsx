/*
 * Lets the user write an entry into the work journal of one object. The form comes from
 * `useEntryForm`, which the screen calls, and the sheet only binds fields to it. `add` checks the
 * description and the date, sends the trimmed texts, and on success clears the form except for the
 * date before it passes the entry on.
 */
import { useState } from 'react';
import type { Id } from '@/api/common/types';
import { addJournalEntry, type WorkJournalEntry } from '@/api/work/workJournal';
import { useForm } from '@/core/screen/useForm';
import { todayIso, todayRu } from '@/core/text/format';
import { readDate } from '@/core/text/read';
import { DateField, TextField } from '@/ui/fields/fields';
import { FormSheet } from '@/ui/sheets/FormSheet';
import { useSheetAction } from '@/ui/sheets/useSheetAction';

/** Held by the screen: what was typed outlives the sheet, and the date serves the next entry too. */
export function useEntryForm() {
  // Taken once when the screen mounts, so renders after midnight don't change the default.
  const [date] = useState(todayRu);
  return useForm({ date, section: '', description: '', contractor: '' });
}

interface EntrySheetProps {
  form: ReturnType<typeof useEntryForm>;
  /**
   * An empty id counts as none too: the button is off and `obstacle` is shown in place of the
   * sheet's own error.
   */
  objectId?: Id;
  /** Why there is no object to write for. */
  obstacle?: string;
  /** Gets no entry when it waits for a connection. */
  onAdded: (entry?: WorkJournalEntry | null) => unknown;
  onClose: () => void;
}

export function EntrySheet({ form, objectId, obstacle, onAdded, onClose }: EntrySheetProps) {
  const { run, setError, sheet } = useSheetAction({ onClose });

  const add = () => {
    const { date, section, description, contractor } = form.values;
    // Besides stopping the call, this narrows `objectId` to a real id for the request below.
    if (!objectId) return;
    if (!description.trim()) return setError('Опишите выполненные работы');
    // Only a date that can't be read is an error: 5/3/2024 gives 2024-03-05, while 5.3.24 is
    // refused. An empty field has no value and falls back to today when sent.
    const day = readDate(date, 'Дата');
    if (day.error) return setError(day.error);
    return run({
      send: (org) =>
        addJournalEntry(org, {
          work_object_id: objectId,
          entry_date: day.value ?? todayIso(),
          description: description.trim(),
          section: section.trim() || null,
          contractor: contractor.trim() || null,
        }),
      fail: 'Не удалось добавить запись',
      // Runs only after success, so a refused entry keeps its text for another try. `date` is put
      // back as it was typed, even if that was empty.
      then: (entry) => {
        form.clear({ date });
        return onAdded(entry);
      },
    });
  };

  return (
    <FormSheet
      {...sheet}
      title="Запись журнала"
      submit="Добавить"
      onSubmit={add}
      disabled={!objectId}
      error={objectId ? sheet.error : obstacle}
    >
      <DateField {...form.text('date')} label="Дата" />
      <TextField {...form.text('section')} label="Раздел работ" placeholder="например: монолитные работы" />
      <TextField {...form.text('description')} label="Что выполнено" required multiline />
      <TextField {...form.text('contractor')} label="Исполнитель" placeholder="бригада, контрагент" />
    </FormSheet>
  );
}
