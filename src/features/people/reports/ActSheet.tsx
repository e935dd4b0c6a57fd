/*
 * Makes an act from a worker's report, with a date, the works done and the materials. The fields
 * live in useActForm, which the parent calls and passes in as act, so the sheet itself can come
 * and go. Works can be typed or dictated into the same text. Submitting is possible only while the
 * report has the status 'submitted'.
 */
import { useState } from 'react';
import { createActFromReport, type WorkerReport } from '@/api/people/workerReports';
import { asShown } from '@/core/screen/asShown';
import { useAction } from '@/core/screen/useAction';
import { useForm } from '@/core/screen/useForm';
import type { Loaded } from '@/core/screen/useLoad';
import { todayRu } from '@/core/text/format';
import { readDate } from '@/core/text/read';
import { DateField } from '@/ui/dates/DateField';
import { TextField } from '@/ui/fields/TextField';
import { FormSheet } from '@/ui/sheets/FormSheet';
import { DictationButton, useDictatedText } from './dictation';
import { contentsOf, statusOf } from './reportTexts';

/** The act's fields and a running dictation belong to the card: closing the sheet loses neither. */
export function useActForm() {
  // The function is passed, not called, so the date is taken once on the first render and stays
  // the same if the card is open past midnight.
  const [today] = useState(todayRu);
  const form = useForm({ date: today, materials: '' });
  // One place for errors: dictation, the request and the sheet all use it, so a failed dictation
  // is shown in the form too.
  const [error, setError] = useState<string>();
  const works = useDictatedText(setError);
  return { form, works, error, setError };
}

/**
 * The act must come from a component that outlives the sheet; created inside, its texts would be
 * lost on closing.
 */
interface ActSheetProps {
  report: WorkerReport;
  load: Loaded<WorkerReport | null>;
  act: ReturnType<typeof useActForm>;
  onClose: () => void;
  onCreated: () => unknown;
}

export function ActSheet({ report, load, act, onClose, onCreated }: ActSheetProps) {
  const { form, works, error, setError } = act;
  const action = useAction();

  const createAct = () => {
    // A date that cannot be read stops here, before any request.
    const typed = form.read({ date: readDate(form.values.date, 'Дата акта') });
    if (!typed) return;
    return action.run({
      // Works fall back to the report's note and then to null. With blank works and a note
      // 'Стяжка' the act gets 'Стяжка'; with neither, null. Materials have no such fallback.
      send: () =>
        asShown(load, contentsOf, () =>
          createActFromReport(report.id, {
            doc_date: typed.date,
            works_text: works.text.trim() || report.note || null,
            materials_text: form.values.materials.trim() || null,
          }),
        ),
      // The number is shown when the reply has one; otherwise the message does without it.
      done: (made) => (made?.number ? `Создан акт ${made.number}` : 'Акт создан'),
      fail: 'Не удалось создать акт',
      showError: setError,
      // The works text outlives the sheet, so it has to be cleared here or the next act would
      // start with it. The result of onCreated is returned to the action.
      then: () => {
        works.clear();
        onClose();
        return onCreated();
      },
    });
  };

  return (
    <FormSheet
      title="Акт АОСР по отчёту"
      submit="Создать акт"
      onSubmit={createAct}
      onClose={onClose}
      busy={action.busy !== undefined}
      disabled={statusOf(report) !== 'submitted'}
      error={error}
    >
      <DateField label="Дата акта" {...form.text('date')} />
      <TextField
        label="Выполненные работы"
        placeholder="по умолчанию — заметка отчёта"
        multiline
        value={works.text}
        onChangeText={works.setText}
      />
      <DictationButton title="Надиктовать работы" dictated={works} />
      <TextField label="Применённые материалы" multiline {...form.text('materials')} />
    </FormSheet>
  );
}
