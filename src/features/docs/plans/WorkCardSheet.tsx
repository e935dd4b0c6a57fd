/*
 * Shows one work of a plan with its approval step, preparation tasks and resources. Tasks and
 * resources are loaded by the sheet itself, while the work comes from the loaded plan, so three
 * loads together make up what the user sees. Submitting and approving are tied to all three
 * through asShown; rejecting is sent directly. The sheet runs its own action and stays locked
 * while that is busy, and on closing it hands the task counts back to the plan.
 */
import { View } from 'react-native';
import { type ApprovalAction, getWorkResources, getWorkTasks, type PlanWork, workApproval } from '@/api/docs/plans';
import { Loading } from '@/core/feedback/StateViews';
import { asShown } from '@/core/screen/asShown';
import { bothLoaded } from '@/core/screen/bothLoaded';
import { useIsOutdated } from '@/core/screen/outdated';
import { useAction } from '@/core/screen/useAction';
import { useAfterReading } from '@/core/screen/useAfterReading';
import { useLoad } from '@/core/screen/useLoad';
import { createStyles } from '@/core/theme/theme';
import { TextLine } from '@/ui/cards/TextLine';
import { PrimaryButton } from '@/ui/controls/PrimaryButton';
import { RetryLine } from '@/ui/controls/RetryLine';
import { TextLink } from '@/ui/controls/TextLink';
import { Sheet } from '@/ui/sheets/Sheet';
import { type PlanEditing, withTaskCounts } from './planEditing';
import type { NeedsForm } from './planForms';
import { resourceText, workFigures, workSeen } from './planTexts';
import { PrepTasks, Resources } from './WorkNeeds';

interface WorkCardSheetProps extends Omit<PlanEditing, 'action'> {
  work: PlanWork;
  /**
   * Owned by the card, so a half-typed task or resource is still there when the sheet is opened
   * again.
   */
  form: NeedsForm;
  onClose: () => void;
}

/**
 * The main button for each approval status. A status without an entry, such as an approved one,
 * gives no button at all, and rejecting is offered just where the next step is to approve.
 */
const NEXT_STEPS: Record<string, { step: ApprovalAction; title: string }> = {
  not_submitted: { step: 'submit', title: 'На согласование' },
  rejected: { step: 'submit', title: 'Отправить повторно' },
  submitted: { step: 'approve', title: 'Согласовать' },
};

const REJECTION = 'Отклонено в мобильном приложении';

/** One work of a plan: its approval, its preparation tasks and its resources. */
export function WorkCardSheet({ plan, work, frozen, load, update, form, onClose }: WorkCardSheetProps) {
  const styles = useStyles();
  // Separate from the action of the card, which is why the props leave that one out; it is shared
  // with the tasks and resources below through needs.
  const action = useAction();
  const tasks = useLoad([work.id], () => getWorkTasks(plan.id, work.id), 'Не удалось загрузить задачи');
  const resources = useLoad([work.id], () => getWorkResources(plan.id, work.id), 'Не удалось загрузить ресурсы');
  const isOutdated = useIsOutdated();
  // A work with no approval status yet is treated as not submitted, so it can be sent for
  // approval.
  const next = NEXT_STEPS[work.approval_status || 'not_submitted'];
  const needs = { plan, workId: work.id, frozen, action, form };

  // The rows behind the sheet show task counts from the plan, so they are brought up to date from
  // the tasks loaded here. If the tasks never loaded, the plan is left as it was.
  const close = () => {
    if (tasks.data) update(withTaskCounts(work.id, tasks.data));
    onClose();
  };
  // Only a rejection carries a comment; the other steps send null.
  const send = (step: ApprovalAction) =>
    workApproval(plan.id, work.id, { action: step, comment: step === 'reject' ? REJECTION : null });
  // The nested pairs give the plan first and then tasks with resources, and the selector reduces
  // them to what the sheet shows. Only this work is taken from the plan, so changes to other works
  // don't count. A new field on the sheet that matters for approval belongs in this list as well.
  const checked = (step: () => Promise<unknown>) =>
    asShown(
      bothLoaded(load, bothLoaded(tasks, resources)),
      ([newest, [toPrepare, needed]]) => [
        newest?.works?.filter(({ id }) => id === work.id).map(workSeen),
        toPrepare.map(({ title, done }) => [title, done]),
        needed.map(resourceText),
      ],
      step,
    );
  // A task or a resource that is just being removed is no news.
  const { run: approve, waits } = useAfterReading(
    action.sending || tasks.refreshing || resources.refreshing,
    (step: ApprovalAction) =>
      action.run({
        // A rejection skips the comparison, so it goes out even if the tasks or resources have
        // changed since they were shown.
        send: () => (step === 'reject' ? send(step) : checked(() => send(step))),
        done: 'Готово',
        fail: 'Не удалось согласовать',
        then: load.reload,
      }),
  );
  // Covers both the wait for fresh data and a running request; it disables the buttons and locks
  // the sheet against closing.
  const busy = waits || action.busy !== undefined;

  return (
    <Sheet title={work.title} closeButton="Закрыть карточку работы" scroll locked={busy} onClose={close}>
      {tasks.loading || resources.loading ? (
        <Loading />
      ) : (
        <>
          <TextLine kind="muted" text={workFigures(work)} />
          <RetryLine text={load.error} onRetry={load.reload} padded={false} />
          {next && (
            <View style={styles.steps}>
              <PrimaryButton
                title={next.title}
                variant={next.step === 'approve' ? 'primary' : 'secondary'}
                disabled={busy || isOutdated}
                onPress={() => approve(next.step)}
              />
              {next.step === 'approve' && (
                <TextLink title="Отклонить" danger disabled={busy} onPress={() => approve('reject')} />
              )}
            </View>
          )}
          <PrepTasks {...needs} list={tasks} />
          <Resources {...needs} list={resources} />
        </>
      )}
    </Sheet>
  );
}

const useStyles = createStyles(() => ({
  steps: { flexDirection: 'row', flexWrap: 'wrap', gap: 20 },
}));
