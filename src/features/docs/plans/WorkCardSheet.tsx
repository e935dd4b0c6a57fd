import { View } from 'react-native';
import { type ApprovalAction, getWorkResources, getWorkTasks, type PlanWork, workApproval } from '@/api/docs/plans';
import { Loading } from '@/core/feedback/StateViews';
import { useIsOutdated } from '@/core/screen/outdated';
import { useAction } from '@/core/screen/useAction';
import { useLoad } from '@/core/screen/useLoad';
import { createStyles } from '@/core/theme/theme';
import { PrimaryButton } from '@/ui/controls/PrimaryButton';
import { RetryLine } from '@/ui/controls/RetryLine';
import { TextLink } from '@/ui/controls/TextLink';
import { Sheet } from '@/ui/sheets/Sheet';
import { type PlanEditing, withTaskCounts } from './planEditing';
import type { NeedsForm } from './planForms';
import { PrepTasks, Resources } from './WorkNeeds';

interface WorkCardSheetProps extends Omit<PlanEditing, 'action'> {
  work: PlanWork;
  /** Why the plan couldn't be read anew: the approval that is offered may be out of date then. */
  planError?: string;
  form: NeedsForm;
  onClose: () => void;
}

const NEXT_STEPS: Record<string, { step: ApprovalAction; title: string }> = {
  not_submitted: { step: 'submit', title: 'На согласование' },
  rejected: { step: 'submit', title: 'Отправить повторно' },
  submitted: { step: 'approve', title: 'Согласовать' },
};

const REJECTION = 'Отклонено в мобильном приложении';

/** One work of a plan: its approval, its preparation tasks and its resources. */
export function WorkCardSheet({ plan, work, frozen, reload, update, planError, form, onClose }: WorkCardSheetProps) {
  const styles = useStyles();
  const action = useAction();
  const tasks = useLoad([work.id], () => getWorkTasks(plan.id, work.id), 'Не удалось загрузить задачи');
  const resources = useLoad([work.id], () => getWorkResources(plan.id, work.id), 'Не удалось загрузить ресурсы');
  const busy = action.busy !== undefined;
  const isOutdated = useIsOutdated();
  const next = NEXT_STEPS[work.approval_status || 'not_submitted'];
  const needs = { plan, workId: work.id, frozen, action, form };

  const close = () => {
    if (tasks.data) update(withTaskCounts(work.id, tasks.data));
    onClose();
  };
  const approve = (step: ApprovalAction) =>
    action.run({
      send: () => workApproval(plan.id, work.id, { action: step, comment: step === 'reject' ? REJECTION : null }),
      done: 'Готово',
      fail: 'Не удалось согласовать',
      then: reload,
    });

  return (
    <Sheet title={work.title} closeButton="Закрыть карточку работы" scroll locked={busy} onClose={close}>
      {tasks.loading || resources.loading ? (
        <Loading />
      ) : (
        <>
          <RetryLine text={planError} onRetry={reload} padded={false} />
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
