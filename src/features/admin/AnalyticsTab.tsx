/*
 * Asks for a period and a user and saves one of two Excel reports as a file. Both buttons go
 * through `save`, which checks the input, requests the report and names the file after the report
 * and its dates. They share one action, so while either report is being made both buttons show
 * loading. Messages from the checks and from failed requests land in the same `error` text under
 * the buttons.
 */
import { useState } from 'react';
import { ScrollView, Text } from 'react-native';
import { downloadAccountExcel, downloadTasksExcel } from '@/api/admin/adminReports';
import { saveFile } from '@/core/files/files';
import { useAction } from '@/core/screen/useAction';
import { useForm } from '@/core/screen/useForm';
import { blobErrorMessage } from '@/core/server/errors';
import { isoDate } from '@/core/text/text';
import { createStyles } from '@/core/theme/theme';
import { FieldError } from '@/ui/fields/FieldError';
import { DateField, PrimaryButton } from '@/ui/fields/fields';
import type { OpsTabProps } from './tabs';
import { UserSelect } from './UserSelect';

/**
 * Taken from the request itself, so a change to its dates shows up here as a type error.
 */
type Period = Parameters<typeof downloadTasksExcel>[0];

const FAILED = 'Не удалось выгрузить отчёт';

/** The reports that the server makes of a period. */
export function AnalyticsTab({ users }: OpsTabProps) {
  const styles = useStyles();
  const action = useAction();
  const form = useForm({ from: '', to: '', user: '' });
  const [error, setError] = useState<string>();
  const busy = action.busy !== undefined;

  // The dates are checked before `fault`: with both a bad date and no user chosen, the message
  // about the period is the one shown. Nothing is requested until both checks pass.
  const save = (name: string, report: (period: Period) => Promise<Blob>, fault?: string) => {
    const from_date = isoDate(form.values.from);
    const to_date = isoDate(form.values.to);
    if (!from_date || !to_date) return setError('Период — в формате ДД.ММ.ГГГГ');
    if (fault) return setError(fault);
    // The `await` before `saveFile` keeps its failure inside the `try`. The `catch` handles it and
    // doesn't throw again, so `send` then resolves, and the message read from the server's answer
    // isn't replaced by the general one given to `run`.
    const send = async () => {
      try {
        await saveFile(await report({ from_date, to_date }), `${name} ${from_date} — ${to_date}.xlsx`);
      } catch (failure) {
        // What went wrong stands in the file that came in place of the report.
        setError(await blobErrorMessage(failure, FAILED));
      }
    };
    return action.run({ send, fail: FAILED, showError: setError });
  };

  const { user } = form.values;
  const saveTasks = () => save('Задания', downloadTasksExcel);
  // This report also needs a user, so the arrow adds `user_id` to the period that `save` passes
  // in. An unchosen user is '', which becomes a fault and stops the request.
  const saveAccount = () =>
    save(
      'Счёт',
      (period) => downloadAccountExcel({ ...period, user_id: user }),
      user ? undefined : 'Выберите пользователя',
    );

  return (
    <ScrollView contentContainerStyle={styles.content} keyboardShouldPersistTaps="handled">
      <DateField label="С даты" {...form.text('from')} />
      <DateField label="По дату" {...form.text('to')} />
      <PrimaryButton title="Excel по заданиям" loading={busy} onPress={saveTasks} />
      <UserSelect label="Пользователь (для отчёта по счёту)" users={users} {...form.pick('user')} />
      <PrimaryButton title="Excel по счёту" variant="secondary" loading={busy} onPress={saveAccount} />
      <FieldError text={error} />
      <Text style={styles.note}>
        Выгрузки формирует бэкенд (analytic): отчёт по заданиям и отчёт по счёту за период.
      </Text>
    </ScrollView>
  );
}

const useStyles = createStyles(({ colors, sizes, fonts }) => ({
  content: { gap: sizes.gap, padding: sizes.screenPadding, paddingTop: 4 },
  note: { fontSize: fonts.sm, color: colors.textSecondary },
}));
