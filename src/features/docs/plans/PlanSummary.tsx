/*
 * Shows the badges and summary of a plan together with buttons for the status changes that its
 * current status allows. The buttons come from a table of steps, and a press goes through
 * useAfterReading into the shared action, which sends the new status and then reloads the plan.
 */
import { Text, View } from 'react-native';
import { PLAN_STATUS_LABELS, type PlanStatus, updatePlan } from '@/api/docs/plans';
import { asShown } from '@/core/screen/asShown';
import { useAfterReading } from '@/core/screen/useAfterReading';
import { createStyles } from '@/core/theme/theme';
import { Badge } from '@/ui/controls/Badge';
import { PrimaryButton } from '@/ui/controls/PrimaryButton';
import type { PlanEditing } from './planEditing';
import { planBadges, planSeen, statusOf, summaryLine } from './planTexts';

/**
 * The allowed moves, one button each. From review there are two, approve and back to draft; no row
 * starts from approved, so an approved plan gets no buttons here.
 */
const STEPS: { from: PlanStatus; to: PlanStatus; title: string }[] = [
  { from: 'draft', to: 'review', title: 'На согласование' },
  { from: 'review', to: 'approved', title: 'Утвердить' },
  { from: 'review', to: 'draft', title: 'Вернуть в черновик' },
];

export function PlanSummary({ plan, frozen, action, load }: PlanEditing) {
  const styles = useStyles();
  // Compared through statusOf rather than the raw field, so the steps follow the same reading of
  // the status as the filter in the list of plans.
  const steps = STEPS.filter(({ from }) => from === statusOf(plan));

  const send = (status: PlanStatus) => updatePlan(plan.id, { status });
  // A work that is just being deleted is no news.
  const { run: changeStatus, waits } = useAfterReading(action.sending, (status: PlanStatus) =>
    action.run({
      key: status,
      // A return to draft is sent at once. Moving to review or approved goes through asShown with
      // planSeen, which ties the change to what the user has seen of the plan. The run is keyed by
      // the target status, so of the two review buttons just the pressed one spins.
      send: () => (status === 'draft' ? send(status) : asShown(load, planSeen, () => send(status))),
      done: `Статус: ${PLAN_STATUS_LABELS[status]}`,
      fail: 'Не удалось изменить статус',
      then: load.reload,
    }),
  );

  return (
    <View style={styles.card}>
      <View style={styles.row}>
        {planBadges(plan).map((badge) => (
          <Badge key={badge.label} {...badge} />
        ))}
        <Text style={styles.text}>{summaryLine(plan)}</Text>
      </View>
      {frozen && <Text style={styles.text}>План утверждён — работы и связи доступны только для чтения.</Text>}
      {steps.length > 0 && (
        <View style={styles.row}>
          {steps.map(({ to, title }) => (
            <PrimaryButton
              key={to}
              title={title}
              variant={to === 'approved' ? 'primary' : 'secondary'}
              loading={action.busy === to}
              disabled={waits || action.busy !== undefined}
              onPress={() => changeStatus(to)}
            />
          ))}
        </View>
      )}
    </View>
  );
}

const useStyles = createStyles(({ colors, sizes, fonts, frames }) => ({
  card: { ...frames.card, gap: 10, padding: sizes.gap },
  row: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: 8 },
  text: { flexShrink: 1, fontSize: fonts.sm, color: colors.textSecondary },
}));
