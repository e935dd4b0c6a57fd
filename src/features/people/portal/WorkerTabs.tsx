/*
 * Draws the strip of tabs, the latest message and the chosen tab for a signed-in worker. The
 * timesheet and the tool issues are loaded here, so they survive a change of tab, while the other
 * tabs are mounted when chosen and get the portal to read for themselves. Answering a tool issue
 * goes through an action held here, after which both shared loads are read again.
 */
import { useState } from 'react';
import { Text, View } from 'react-native';
import { countedMarks } from '@/api/people/timesheet';
import {
  getWorkerTimesheet,
  getWorkerToolIssues,
  postWorkerToolIssueRespond,
  type ToolAnswer,
  type WorkerToolIssue,
} from '@/api/people/workerPortal';
import { rowAsShown } from '@/core/screen/asShown';
import { createStyles } from '@/core/theme/theme';
import { useCardStyles } from '@/features/people/reports/cardStyles';
import { OutdatedLine } from '@/ui/controls/OutdatedLine';
import { FilterChips } from '@/ui/filters/FilterChips';
import { type Portal, usePortalAction, usePortalLoad } from './portal';
import { WorkerMaterialsTab, WorkerPaymentsTab, WorkerTimesheetTab, WorkerToolsTab } from './recordTabs';
import { WorkerOrderDocsTab } from './WorkerOrderDocsTab';
import { WorkerReportsTab } from './WorkerReportsTab';

/**
 * The literal values matter: Tab below is derived from them, so a new entry widens the type, but
 * it also needs its own line in the render to show anything.
 */
const TABS = [
  { value: 'timesheet', label: 'Табель' },
  { value: 'tools', label: 'Инструменты' },
  { value: 'materials', label: 'Материалы' },
  { value: 'payments', label: 'Выплаты' },
  { value: 'reports', label: 'Фотоотчёты' },
  { value: 'acts', label: 'Акты нарядов' },
] as const;

type Tab = (typeof TABS)[number]['value'];

/** What a signed-in worker sees. Days and tools are read here; the other tabs read anew each time they are chosen. */
export function WorkerTabs({ portal, info }: { portal: Portal; info?: string }) {
  const styles = useStyles();
  const cards = useCardStyles();
  const [tab, setTab] = useState<Tab>('timesheet');
  const action = usePortalAction(portal);
  const days = usePortalLoad(
    portal,
    () => portal.call(getWorkerTimesheet).then((reply) => countedMarks(reply?.work_days ?? [])),
    'Не удалось загрузить табель',
  );
  const issues = usePortalLoad(
    portal,
    () => portal.call(getWorkerToolIssues),
    'Не удалось загрузить выдачи инструмента',
  );

  // The tab changes first, and the read goes on behind it. A load without an error isn't repeated,
  // so going back and forth between these two tabs costs no calls.
  const choose = (chosen: Tab) => {
    setTab(chosen);
    // What couldn't be read is tried again with its tab.
    if (chosen === 'timesheet' && days.error) void days.reload();
    if (chosen === 'tools' && issues.error) void issues.reload();
  };
  const respondIssue = (row: WorkerToolIssue, response: ToolAnswer) =>
    action.run({ record: row.id }, 'Не удалось отправить ответ', async () => {
      // The fields the worker relies on when answering. If one of them has changed on the server,
      // such as the comment, the answer isn't sent and the new row is shown instead.
      const seen = ({ tool_name, comment }: WorkerToolIssue) => [tool_name, comment];
      await rowAsShown('', { row, seen, list: issues }, () =>
        portal.call(postWorkerToolIssueRespond, row.id, response),
      );
      // Neither read is awaited: the answer has already been accepted, and a failed read belongs
      // to its load and not to the answer.
      void days.reload();
      void issues.reload();
    });

  return (
    <>
      <View style={styles.strip}>
        <FilterChips options={TABS} value={tab} onChange={choose} scrollable />
        <OutdatedLine />
      </View>
      {info ? (
        <Text style={[cards.text, cards.done]} role="status">
          {info}
        </Text>
      ) : null}
      {tab === 'timesheet' && <WorkerTimesheetTab load={days} />}
      {tab === 'tools' && <WorkerToolsTab load={issues} onAnswer={respondIssue} />}
      {tab === 'materials' && <WorkerMaterialsTab portal={portal} />}
      {tab === 'payments' && <WorkerPaymentsTab portal={portal} />}
      {tab === 'reports' && <WorkerReportsTab portal={portal} />}
      {tab === 'acts' && <WorkerOrderDocsTab portal={portal} />}
    </>
  );
}

const useStyles = createStyles(({ sizes }) => ({
  // Up to the edges of the screen, where a tab that is cut off shows that there are more.
  strip: { marginHorizontal: -sizes.screenPadding, marginBottom: -8 },
}));
