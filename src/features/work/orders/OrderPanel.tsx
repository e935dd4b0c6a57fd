import { View } from 'react-native';
import { type TimesheetWorker, workerOption } from '@/api/people/workers';
import type { WorkOrder } from '@/api/work/workOrders';
import { LockableFields } from '@/core/screen/LockableFields';
import type { Loaded } from '@/core/screen/useLoad';
import { createStyles, useTheme } from '@/core/theme/theme';
import { SideBySide } from '@/ui/cards/SideBySide';
import { TextLine } from '@/ui/cards/TextLine';
import { IconButton } from '@/ui/controls/IconButton';
import { RetryLine } from '@/ui/controls/RetryLine';
import { TickBox } from '@/ui/controls/TickBox';
import { PrimaryButton, TextField } from '@/ui/fields/fields';
import { CreatableSelect } from '@/ui/pickers/CreatableSelect';
import { memberLine } from './orderRules';
import type { OpenOrder } from './useOpenOrder';

const FOREMAN_COLOR = '#F0A500';

interface OrderPanelProps {
  order: WorkOrder;
  open: OpenOrder;
  workers: Loaded<TimesheetWorker[]>;
}

/** The unfolded part of an order's row: its team, its sub-works and the steps of its life. */
export function OrderPanel({ order, open, workers }: OrderPanelProps) {
  const styles = useStyles();
  const { colors } = useTheme();
  const { detail, form, busy } = open;
  if (detail.loading) return <TextLine kind="muted" text="Загрузка…" />;

  // The list may come without teams and sub-works, also when it is read again under an unfolded row.
  const { team, sub_works } = detail.data ?? order;
  const isListEnough = !detail.data && order.team !== undefined;
  return (
    <View style={styles.panel}>
      {!isListEnough && <RetryLine text={detail.error} onRetry={detail.reload} padded={false} />}
      <TextLine text={order.description} />

      <TextLine kind="strong" text={`Бригада: ${team?.length ?? 0}`} />
      <View>
        {team?.map((member) => (
          <View key={member.id} style={styles.line}>
            <View style={styles.fill}>
              <TextLine text={memberLine(member)} />
            </View>
            <IconButton
              icon={member.is_foreman ? 'star' : 'star-outline'}
              label={member.is_foreman ? 'Снять старшего' : 'Назначить старшим'}
              color={member.is_foreman ? FOREMAN_COLOR : colors.textSecondary}
              disabled={busy}
              onPress={() => open.toggleForeman(member)}
            />
            <IconButton
              icon="account-remove-outline"
              label="Убрать из бригады"
              color={colors.danger}
              disabled={busy}
              onPress={() => open.removeMember(member)}
            />
          </View>
        ))}
        <LockableFields locked={busy} takesFocus={false}>
          <TickBox label="старший (прораб)" checked={open.asForeman} onChange={open.setAsForeman} />
          <View style={styles.line}>
            <CreatableSelect
              {...form.pick('worker')}
              placeholder="Добавить участника"
              list={workers}
              toOption={workerOption}
              kind="worker"
              createLabel="Создать человека"
              style={styles.fill}
            />
            <AddButton label="Добавить в бригаду" disabled={busy || !form.values.worker} onPress={open.addMember} />
          </View>
        </LockableFields>
      </View>

      <TextLine kind="strong" text={`Подработы: ${sub_works?.length ?? 0}`} />
      {sub_works?.map(({ id, title, is_done }) => (
        <TextLine key={id} text={`• ${title}${is_done ? ' ✓' : ''}`} />
      ))}
      <LockableFields locked={busy} takesFocus={false} style={styles.line}>
        <TextField {...form.text('subWork')} placeholder="Новая подработа" style={styles.fill} />
        <AddButton label="Добавить подработу" disabled={busy || !form.values.subWork.trim()} onPress={open.addWork} />
      </LockableFields>

      <SideBySide>
        <PrimaryButton
          title={order.status === 'OPEN' ? 'Закрыть' : 'Открыть'}
          variant="secondary"
          disabled={busy}
          onPress={() => open.toggleClosed(order)}
        />
        {order.requires_execution_confirmation && (
          <PrimaryButton title="Подтвердить" disabled={busy} onPress={() => open.answerExecution('confirmed')} />
        )}
        {order.requires_execution_confirmation && (
          <PrimaryButton
            title="Отклонить"
            variant="danger"
            disabled={busy}
            onPress={() => open.answerExecution('rejected')}
          />
        )}
      </SideBySide>
    </View>
  );
}

function AddButton(props: { label: string; disabled: boolean; onPress: () => unknown }) {
  const { colors } = useTheme();
  return <IconButton {...props} icon="plus-circle" size={34} color={colors.link} />;
}

const useStyles = createStyles(({ colors, sizes }) => ({
  panel: { gap: 8, paddingTop: sizes.gap, paddingBottom: 4, borderTopWidth: 1, borderTopColor: colors.border },
  line: { flexDirection: 'row', alignItems: 'center', gap: 4 },
  fill: { flex: 1 },
}));
