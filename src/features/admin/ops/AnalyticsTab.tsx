/*
 * Collects a period and, for one of the reports, a user, then has the server build an Excel file
 * and saves it under a name that contains the period. Both buttons pass through one routine: it
 * checks the dates, then the condition of the chosen report, and only then starts the download.
 * The form, the error line and the download state are shared by the two reports.
 */
import { useState } from 'react';
import { ScrollView } from 'react-native';
import { downloadAccountExcel, downloadTasksExcel } from '@/api/admin/adminReports';
import { useWebDownload } from '@/core/files/useWebDownload';
import { useForm } from '@/core/screen/useForm';
import { isoDate } from '@/core/text/text';
import { createStyles } from '@/core/theme/theme';
import type { OpsTabProps } from '@/features/admin/tabs';
import { TextLine } from '@/ui/cards/TextLine';
import { FieldError } from '@/ui/fields/FieldError';
import { DateField, PrimaryButton } from '@/ui/fields/fields';
import { UserSelect } from './UserSelect';

/**
 * Taken from the downloader's own parameter, so the period built below is checked against what the
 * request expects.
 */
type Period = Parameters<typeof downloadTasksExcel>[0];

/** The reports that the server makes of a period. */
export function AnalyticsTab({ users }: OpsTabProps) {
  const styles = useStyles();
  const download = useWebDownload();
  const form = useForm({ from: '', to: '', user: '' });
  const [error, setError] = useState<string>();
  // One download state serves both buttons, so both show loading while either report is being
  // made.
  const busy = download.busy !== undefined;

  // The dates are checked before `fault`: with an unreadable date and no user chosen, the message
  // is about the period.
  const save = (name: string, report: (period: Period) => Promise<Blob>, fault?: string) => {
    const from_date = isoDate(form.values.from);
    const to_date = isoDate(form.values.to);
    if (!from_date || !to_date) return setError('Период — в формате ДД.ММ.ГГГГ');
    if (fault) return setError(fault);
    return download.run({
      // Wrapped in a function, so the request is made when the download calls it, not when these
      // options are put together.
      read: () => report({ from_date, to_date }),
      name: `${name} ${from_date} — ${to_date}.xlsx`,
      notice: 'Выгрузка доступна в веб-версии',
      fail: 'Не удалось выгрузить отчёт',
      showError: setError,
    });
  };

  const { user } = form.values;
  const saveTasks = () => save('Задания', downloadTasksExcel);
  // The missing user is handed over as `fault` instead of being checked here, which keeps the date
  // message first.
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
      <TextLine
        text="Выгрузки формирует бэкенд (analytic): отчёт по заданиям и отчёт по счёту за период."
        kind="muted"
      />
    </ScrollView>
  );
}

const useStyles = createStyles(({ sizes }) => ({
  content: { gap: sizes.gap, padding: sizes.screenPadding, paddingTop: 4 },
}));
