/*
 * Asks for an optional reason and closes or reopens a whole month, chosen by any date within it.
 * Both buttons run the same set function, which parses the date, sends the request and, on
 * success, closes the sheet, marks the loaded month and has the parent reload it.
 */
import { useState } from 'react';
import { Text } from 'react-native';
import { setTimesheetPeriod } from '@/api/people/timesheet';
import { useToast } from '@/core/feedback/toasts';
import { useAction } from '@/core/screen/useAction';
import { createStyles } from '@/core/theme/theme';
import { BAD_DATE, parseMarkDate } from '@/features/people/timesheet/marks/workRange';
import { PrimaryButton, TextField } from '@/ui/fields/fields';
import { Sheet } from '@/ui/sheets/Sheet';
import type { ShowChange } from './useMonthMarks';

/**
 * The keys are also the step values sent to setTimesheetPeriod, so renaming one changes the
 * request.
 */
const DONE = { close: 'Период закрыт', reopen: 'Период открыт' };

interface PeriodSheetProps {
  /** The chosen date, as typed. */
  date: string;
  show: ShowChange;
  onClose: () => void;
  onSaved: () => unknown;
}

/** Closes or reopens the month of the chosen date. Both are offered: a month without marks doesn't tell its state. */
export function PeriodSheet({ date, show, onClose, onSaved }: PeriodSheetProps) {
  const styles = useStyles();
  const toast = useToast();
  const action = useAction();
  const [reason, setReason] = useState('');
  // One flag covers both steps, so closing and reopening cannot be started side by side, and the
  // sheet is locked meanwhile.
  const busy = action.busy !== undefined;

  // A date that cannot be parsed ends here with a toast, and no request is made.
  const set = (step: keyof typeof DONE) => {
    const day = parseMarkDate(date);
    if (!day) return toast(BAD_DATE, 'error');
    return action.run({
      // Only the year and month are sent; the day is dropped. The reason may be an empty string.
      send: () => setTimesheetPeriod(step, day.year, day.month, reason.trim()),
      // For step "close" with 42 updated records this reads "Период закрыт (записей: 42)".
      done: ({ updated }) => `${DONE[step]} (записей: ${updated})`,
      fail: 'Не удалось изменить период',
      // Runs after success: the new state is shown first, so the screen is right even if the
      // reload that follows fails.
      then: () => {
        onClose();
        show.period(step === 'close');
        return onSaved();
      },
    });
  };

  const buttons = (
    <>
      <PrimaryButton title="Закрыть месяц" loading={busy} onPress={() => set('close')} />
      <PrimaryButton title="Открыть месяц" variant="secondary" loading={busy} onPress={() => set('reopen')} />
      <PrimaryButton title="Отмена" variant="secondary" wayOut disabled={busy} onPress={onClose} />
    </>
  );
  return (
    <Sheet title="Период табеля" onClose={onClose} locked={busy} foot={buttons} scroll centred>
      <Text style={styles.message}>
        Месяц выбранной даты ({date}). Закрытый период нельзя править — только корректировкой.
      </Text>
      <TextField
        label="Причина (для истории)"
        placeholder="например: табель сдан в бухгалтерию"
        value={reason}
        onChangeText={setReason}
      />
    </Sheet>
  );
}

const useStyles = createStyles(({ colors, fonts }) => ({
  message: { fontSize: fonts.sm, color: colors.textSecondary },
}));
