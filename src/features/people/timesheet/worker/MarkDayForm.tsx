/*
 * Checks a typed day and shift, then sends them as one mark of the given worker. Data runs one
 * way: the typed date and times are read into values, the first failure stops the save with its
 * text, and the sent mark goes back to the parent through onMark. The parent owns the list of
 * marks; the form uses it only to learn whether the day is taken.
 */
import { useState } from 'react';
import { Text, View } from 'react-native';
import type { Id } from '@/api/common/types';
import { WORK_DAY_STATUS_LABELS, type WorkDay, type WorkDayStatus } from '@/api/people/timesheet';
import { useAction } from '@/core/screen/useAction';
import { useForm } from '@/core/screen/useForm';
import { todayRu } from '@/core/text/format';
import { createStyles } from '@/core/theme/theme';
import { isMarked, sendMark } from '@/features/people/timesheet/marks/heldMarks';
import { ShiftFields } from '@/features/people/timesheet/marks/ShiftFields';
import { BAD_DATE, parseMarkDate, readShift, USUAL_SHIFT } from '@/features/people/timesheet/marks/workRange';
import { FieldError } from '@/ui/fields/FieldError';
import { DateField, PrimaryButton } from '@/ui/fields/fields';
import { FilterChips } from '@/ui/filters/FilterChips';

const STATUSES = (['WORKED', 'REST', 'ABSENCE'] as const).map((value) => ({
  value,
  label: WORK_DAY_STATUS_LABELS[value],
}));

interface MarkDayFormProps {
  workerId: Id;
  /** Those of the worker, as far as they are known. */
  marks: readonly WorkDay[];
  /**
   * Handed to sendMark, so the parent can show the mark before its list is read again.
   */
  onMark: (mark: WorkDay) => void;
  onSaved: () => unknown;
}

/** Marks one day of a worker. It asks for no right: the server decides. What was typed stays for the next day. */
export function MarkDayForm({ workerId, marks, onMark, onSaved }: MarkDayFormProps) {
  const styles = useStyles();
  const form = useForm({ ...USUAL_SHIFT, date: todayRu() });
  const action = useAction();
  const [status, setStatus] = useState<WorkDayStatus>('WORKED');
  const [error, setError] = useState<string>();
  const [saved, setSaved] = useState(false);

  const save = () => {
    // Cleared before the checks, so the note of an earlier day doesn't stand beside a new error.
    setSaved(false);
    const date = parseMarkDate(form.values.date);
    if (!date) return setError(BAD_DATE);
    // The status goes along because the typed times matter only for a worked day; their fields are
    // hidden for the others.
    const shift = readShift(status, form.values);
    if (!shift.value) return setError(shift.error);
    const said = { ...date, ...shift.value };
    // A second mark of a day would wait only to be refused.
    const now = isMarked(marks, { worker_id: workerId, ...date });
    return action.run({
      send: async (organization_id) => {
        await sendMark({ worker_id: workerId, organization_id, ...said }, onMark, { now });
        // Set as soon as the mark is sent and before onSaved runs, so a failed reading of the list
        // doesn't take the note away.
        setSaved(true);
      },
      fail: 'Не удалось сохранить день (возможно, он уже отмечен)',
      showError: setError,
      then: onSaved,
    });
  };

  return (
    <View style={styles.form}>
      <DateField {...form.text('date')} />
      {status === 'WORKED' && <ShiftFields field={form.text} placeholders={{ start: 'с 09:00', end: 'до 18:00' }} />}
      <FilterChips options={STATUSES} value={status} onChange={setStatus} padded={false} />
      <FieldError text={error} />
      {saved && (
        <Text style={styles.saved} role="status">
          День сохранён
        </Text>
      )}
      <PrimaryButton
        title="Сохранить день"
        loading={action.busy !== undefined}
        loadingText="Сохраняем…"
        onPress={save}
      />
    </View>
  );
}

const useStyles = createStyles(({ colors, sizes, fonts }) => ({
  form: { gap: sizes.gap, padding: sizes.gap, borderRadius: sizes.radiusLg, backgroundColor: colors.card },
  saved: { fontSize: fonts.sm, fontWeight: '600', color: colors.income },
}));
