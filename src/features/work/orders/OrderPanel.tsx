/*
 * Draws the body of an unfolded order: its description, team and sub-works, and the buttons that
 * close or reopen it and confirm or reject its execution. The list's row supplies the order's own
 * fields, while the separately loaded detail supplies the team and sub-works, with the row as the
 * fallback. Closing and answering both go through the run of the open order, whose flags disable
 * the buttons while something is under way.
 */
import { View } from 'react-native';
import type { TimesheetWorker } from '@/api/people/workers';
import {
  confirmWorkOrderExecution,
  type ExecutionStatus,
  updateWorkOrder,
  type WorkOrder,
} from '@/api/work/workOrders';
import { asShown } from '@/core/screen/asShown';
import type { Choices } from '@/core/screen/useList';
import { createStyles } from '@/core/theme/theme';
import { SideBySide } from '@/ui/cards/SideBySide';
import { TextLine } from '@/ui/cards/TextLine';
import { PrimaryButton } from '@/ui/controls/PrimaryButton';
import { RetryLine } from '@/ui/controls/RetryLine';
import { SubWorks, Team } from './OrderContents';
import { EXECUTION_LABELS, orderSeen } from './orderRules';
import type { OpenOrder } from './useOpenOrder';

/**
 * Sent to the server as the comment of the answer, so the keys must match the statuses
 * answerExecution is called with.
 */
const EXECUTION_COMMENTS = { confirmed: 'Подтверждено', rejected: 'Отклонено из мобильного приложения' };

interface OrderPanelProps {
  order: WorkOrder;
  open: OpenOrder;
  workers: Choices<TimesheetWorker>;
}

/** The unfolded part of an order's row: its team, its sub-works and the steps of its life. */
export function OrderPanel({ order, open, workers }: OrderPanelProps) {
  const styles = useStyles();
  const { id, detail, run, busy, sending } = open;
  if (detail.loading) return <TextLine kind="muted" text="Загрузка…" />;

  const toggleClosed = () => {
    // Whatever is not OPEN, a missing status included, is turned into OPEN, in step with the title
    // of the button below.
    const status = order.status === 'OPEN' ? 'CLOSED' : 'OPEN';
    return run({
      record: id,
      send: () => updateWorkOrder(id, { status }),
      done: status === 'CLOSED' ? 'Наряд закрыт' : 'Наряд открыт',
      fail: 'Не удалось изменить',
      then: open.reloadList,
    });
  };

  // The list may come without teams and sub-works, also when it is read again under an unfolded row.
  const { team, sub_works } = detail.data ?? order;
  // Team and sub-works are taken from the same source that is drawn, so the comparison before an
  // answer covers what the user really has on the screen.
  const shown = { data: { ...order, team, sub_works }, reread: detail.reread };
  const answerExecution = (status: ExecutionStatus) =>
    run({
      record: id,
      // The request is handed over as a callback: it does not go out when the order proves to
      // differ from the one shown, as when its budget was changed meanwhile.
      send: () =>
        asShown(shown, orderSeen, () => confirmWorkOrderExecution(id, { status, comment: EXECUTION_COMMENTS[status] })),
      done: `Исполнение ${EXECUTION_LABELS[status]}`,
      fail: 'Не удалось изменить',
    });

  // What is confirmed follows the user's own changes first.
  const isChanging = sending || detail.outdated.length > 0;
  // A failed detail is no trouble while the row itself brings a team, so the retry line is hidden
  // then. Only undefined counts as lacking: an empty team is still an answer.
  const isListEnough = !detail.data && order.team !== undefined;
  return (
    <View style={styles.panel}>
      {!isListEnough && <RetryLine text={detail.error} onRetry={detail.reload} padded={false} />}
      <TextLine text={order.description} />
      <Team team={team} open={open} workers={workers} />
      <SubWorks subWorks={sub_works} open={open} />
      <SideBySide>
        <PrimaryButton
          title={order.status === 'OPEN' ? 'Закрыть' : 'Открыть'}
          variant="secondary"
          disabled={busy}
          onPress={toggleClosed}
        />
        {order.requires_execution_confirmation && (
          <PrimaryButton title="Подтвердить" disabled={isChanging} onPress={() => answerExecution('confirmed')} />
        )}
        {order.requires_execution_confirmation && (
          <PrimaryButton
            title="Отклонить"
            variant="danger"
            disabled={isChanging}
            onPress={() => answerExecution('rejected')}
          />
        )}
      </SideBySide>
    </View>
  );
}

const useStyles = createStyles(({ colors, sizes }) => ({
  panel: { gap: 8, paddingTop: sizes.gap, paddingBottom: 4, borderTopWidth: 1, borderTopColor: colors.border },
}));
