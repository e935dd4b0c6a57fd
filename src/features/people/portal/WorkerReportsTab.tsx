/*
 * Shows the worker's reports, a form for a new one, and the opened report in place of both. The id
 * in openId drives the detail load, and the opened report appears once that load has data, so the
 * list stays visible with a spinner in the pressed row until then. Creating a report reads the
 * list anew and then opens the new report by the same id. Changes made inside the opened report
 * read both loads again, which keeps the list in step with it.
 */
import { useState } from 'react';
import { ActivityIndicator, Pressable, Text, View } from 'react-native';
import {
  createWorkerReportPublic,
  getWorkerReport,
  getWorkerReportOptions,
  getWorkerReports,
} from '@/api/people/workerPortal';
import type { WorkerReport } from '@/api/people/workerReports';
import { EmptyState, Loading } from '@/core/feedback/StateViews';
import { tapsOnce } from '@/core/feedback/TapGuard';
import { joinParts } from '@/core/text/text';
import { useTheme } from '@/core/theme/theme';
import { useCardStyles } from '@/features/people/reports/cardStyles';
import { actMention, framesCount, statusLabel } from '@/features/people/reports/reportTexts';
import { Icon } from '@/ui/controls/Icon';
import { PrimaryButton } from '@/ui/controls/PrimaryButton';
import { NewReportForm, useReportForm } from './NewReportForm';
import { OpenReport } from './OpenReport';
import { type Portal, usePortalAction, usePortalLoad } from './portal';

export function WorkerReportsTab({ portal }: { portal: Portal }) {
  const styles = useCardStyles();
  const [openId, setOpenId] = useState<string>();
  const [formOpen, setFormOpen] = useState(false);
  // Held here and not in the form component, so closing the form with the cancel button doesn't
  // lose what was typed.
  const form = useReportForm(portal);
  const action = usePortalAction(portal);
  // Read together, as the form needs the options and the list needs the reports. If either call
  // fails, the whole load fails.
  const list = usePortalLoad(
    portal,
    () => Promise.all([portal.call(getWorkerReportOptions), portal.call(getWorkerReports)]),
    'Не удалось загрузить отчёты',
  );
  const detail = usePortalLoad(
    portal,
    async () => (openId ? portal.call(getWorkerReport, openId) : null),
    'Не удалось открыть отчёт',
    [openId],
  );

  // After a failure the same report may be pressed again.
  const openDetail = (id: string) => (id === openId ? detail.reload() : setOpenId(id));
  const create = () =>
    action.run('create', 'Не удалось создать отчёт', async () => {
      const made = await portal.call(createWorkerReportPublic, form.body);
      portal.notify('Отчёт создан');
      // Runs after the server has accepted the report; when creation fails, the form stays open
      // with its contents.
      setFormOpen(false);
      form.clear();
      await list.reload();
      // Set after the list has been read, so the new report is already in it when the worker goes
      // back. A reply without an id leaves the worker on the list.
      if (made?.id) setOpenId(made.id);
    });

  if (detail.data) {
    // Closes only the report that this render was showing. If a deletion of report A ends after
    // report B was opened, the current id no longer matches and B stays open.
    const close = () => setOpenId((id) => (id === openId ? undefined : id));
    return (
      <OpenReport
        key={openId}
        portal={portal}
        report={detail.data}
        load={detail}
        onClose={close}
        onChanged={() => Promise.all([detail.reload(), list.reload()])}
        onDeleted={() => {
          // Closed before the list is read, so the deleted report isn't left on the screen during
          // that read.
          close();
          return list.reload();
        }}
      />
    );
  }
  // Reached when no report is shown. After a failed first load this draws nothing, and the empty
  // state further down is kept for a list that was read and is empty.
  if (!list.data) return list.loading && <Loading />;
  const [options, reports] = list.data;
  const isCreating = action.busy !== undefined;
  return (
    <>
      <PrimaryButton
        title={formOpen ? 'Отменить' : 'Новый отчёт'}
        variant={formOpen ? 'secondary' : 'primary'}
        disabled={isCreating}
        onPress={() => setFormOpen(!formOpen)}
      />
      {formOpen && <NewReportForm form={form} options={options} busy={isCreating} onCreate={create} />}
      <Text style={styles.heading} role="heading">{`Мои отчёты (${reports.length})`}</Text>
      {reports.map((report) => (
        <ReportRow
          key={report.id}
          report={report}
          opening={detail.loading && report.id === openId}
          onPress={() => void openDetail(report.id)}
        />
      ))}
      {reports.length === 0 && <EmptyState text="Отчётов пока нет" />}
    </>
  );
}

/**
 * While its report is being read, the row shows a spinner in place of the arrow; tapsOnce is
 * spread in before the row's own props.
 */
function ReportRow({ report, opening, onPress }: { report: WorkerReport; opening: boolean; onPress: () => void }) {
  const styles = useCardStyles();
  const { colors } = useTheme();
  return (
    <Pressable {...tapsOnce} role="button" style={[styles.card, styles.row]} onPress={onPress}>
      <View style={styles.grow}>
        <Text style={styles.title}>{joinParts([report.number || 'Отчёт', report.no_order && 'без наряда'])}</Text>
        <Text style={styles.line}>{joinParts([report.work_object_title, statusLabel(report)])}</Text>
        <Text style={styles.line}>{joinParts([`Кадры: ${framesCount(report, '/')}`, actMention(report)])}</Text>
      </View>
      {opening ? (
        <ActivityIndicator color={colors.link} accessibilityLabel="Загрузка" />
      ) : (
        <Icon name="chevron-right" size={24} color={colors.textSecondary} />
      )}
    </Pressable>
  );
}
