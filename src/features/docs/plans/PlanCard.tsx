/*
 * Shows one plan with its summary, three tabs and the sheets that edit it. A single action, the
 * load and the update function are bundled with the plan and handed to the summary, the list tabs
 * and the sheets, so a busy action in one of them disables the buttons of the others. Which sheet
 * is open is one piece of state, so at most one is shown at a time. Changes come back either as
 * small updates of the plan or as a whole plan from rescheduling.
 */
import { useState } from 'react';
import { ScrollView } from 'react-native';
import { isPlanFrozen, type Plan, schedulePlan } from '@/api/docs/plans';
import { useAction } from '@/core/screen/useAction';
import { useForm } from '@/core/screen/useForm';
import { todayRu } from '@/core/text/format';
import { createStyles } from '@/core/theme/theme';
import { PageShell } from '@/features/shell/PageShell';
import { PrimaryButton } from '@/ui/controls/PrimaryButton';
import { FilterChips } from '@/ui/filters/FilterChips';
import { AddLinkSheet } from './AddLinkSheet';
import { AddWorkSheet } from './AddWorkSheet';
import { PlanSummary } from './PlanSummary';
import { GanttTab, LinksTab, WorksTab } from './PlanTabs';
import type { PlanEditing } from './planEditing';
import { EMPTY_LINK, EMPTY_NEEDS, EMPTY_WORK } from './planForms';
import { WorkCardSheet } from './WorkCardSheet';

/**
 * Shared with the screen that shows the loading error, so the way back is the same whether or not
 * the plan was loaded. The const assertion keeps the literal type of the back mode instead of
 * widening it to string.
 */
export const BACK_TO_PLANS = { backMode: 'history', backTo: '/docs/plans', backLabel: 'Планирование' } as const;

interface PlanCardProps {
  plan: Plan;
  load: PlanEditing['load'];
  replace: (plan: Plan) => void;
  update: PlanEditing['update'];
}

/**
 * An open work is remembered by id and not as an object, so its sheet follows each update and
 * reload of the plan.
 */
type OpenSheet = { kind: 'newWork' | 'newLink' } | { kind: 'work'; id: string };

export function PlanCard({ plan, load, replace, update }: PlanCardProps) {
  const styles = useStyles();
  const action = useAction();
  const [tab, setTab] = useState('gantt');
  const [sheet, setSheet] = useState<OpenSheet>();
  // The forms stand here, since what is typed outlives the closing of its sheet.
  const [today] = useState(todayRu);
  // The date was taken once, when the card was mounted, so the initial start stays the same over
  // later renders, even past midnight.
  const workForm = useForm({ ...EMPTY_WORK, start: today });
  const linkForm = useForm(EMPTY_LINK);
  const needsForm = useForm(EMPTY_NEEDS);

  const frozen = isPlanFrozen(plan.status);
  // WorkCardSheet is given this bundle too, but leaves the action aside and runs one of its own.
  const editing = { plan, frozen, action, load, update };
  // Looked up anew on each render: once the work is gone from the plan, this is undefined and its
  // sheet disappears, though the sheet state still holds the id.
  const openWork = sheet?.kind === 'work' ? plan.works?.find(({ id }) => id === sheet.id) : undefined;
  const tabs = [
    { value: 'gantt', label: 'Гант' },
    { value: 'works', label: `Работы (${plan.works?.length ?? 0})` },
    { value: 'links', label: `Связи (${plan.dependencies?.length ?? 0})` },
  ];

  const close = () => setSheet(undefined);
  const openWorkCard = (id: string) => setSheet({ kind: 'work', id });
  // The key tells this run apart from others: the button spins for schedule alone, but is disabled
  // during any run of the shared action.
  const reschedule = () =>
    action.run({
      key: 'schedule',
      send: () => schedulePlan(plan.id),
      done: 'Сроки пересчитаны (CPM)',
      fail: 'Не удалось пересчитать: проверьте связи на циклы',
      // A reply that carries the plan takes the place of the current one without a second request;
      // an empty reply makes a reload necessary.
      then: (scheduled) => (scheduled ? replace(scheduled) : load.reload()),
    });

  const rescheduleButton = !frozen && (
    <PrimaryButton
      title="Пересчитать сроки"
      loading={action.busy === 'schedule'}
      disabled={action.busy !== undefined}
      onPress={reschedule}
    />
  );

  return (
    <PageShell {...BACK_TO_PLANS} title={plan.title} maxWidth={1400} headerRight={rescheduleButton}>
      <ScrollView contentContainerStyle={styles.page}>
        <PlanSummary {...editing} />
        <FilterChips options={tabs} value={tab} onChange={setTab} padded={false} />
        {tab === 'gantt' && <GanttTab works={plan.works} onOpenWork={openWorkCard} />}
        {tab === 'works' && (
          <WorksTab {...editing} onAdd={() => setSheet({ kind: 'newWork' })} onOpenWork={openWorkCard} />
        )}
        {tab === 'links' && <LinksTab {...editing} onAdd={() => setSheet({ kind: 'newLink' })} />}
      </ScrollView>
      {sheet?.kind === 'newWork' && <AddWorkSheet {...editing} form={workForm} onClose={close} />}
      {sheet?.kind === 'newLink' && <AddLinkSheet {...editing} form={linkForm} onClose={close} />}
      {openWork && <WorkCardSheet {...editing} work={openWork} form={needsForm} onClose={close} />}
    </PageShell>
  );
}

const useStyles = createStyles(({ sizes }) => ({
  page: { gap: 10, padding: sizes.screenPadding, paddingTop: 4 },
}));
