/*
 * Draws the main block of a task's card: its title, status, facts, links and buttons. What is
 * offered depends on the task and the viewer together, by the shared task rules. Steps and
 * blocking are sent through the card, while declining and delegating only ask the page to open a
 * sheet. The block keeps no state of its own, so a change shows once the card has new data.
 */
import { Text, View } from 'react-native';
import { patchTaskStatus, setTaskBlocked, type Task, type TaskStep } from '@/api/work/tasks';
import { openAddress } from '@/core/screen/addresses';
import { asShown } from '@/core/screen/asShown';
import { createStyles } from '@/core/theme/theme';
import { useCall } from '@/features/comms/calls/useCall';
import {
  availableActions,
  canEditTask,
  isCreator,
  isDeclined,
  isOpen,
  taskStatusLabel,
} from '@/features/work/tasks/taskRules';
import { statusTone } from '@/features/work/tasks/taskTexts';
import { useViewer } from '@/features/work/tasks/useViewer';
import { Badge } from '@/ui/controls/Badge';
import { PrimaryButton } from '@/ui/controls/PrimaryButton';
import { TextLink } from '@/ui/controls/TextLink';
import { useCardStyles } from './cardStyles';
import { otherParty, taskFacts, taskSeen } from './taskFacts';
import type { TaskCard, TaskSheet } from './useTaskCard';

interface TaskBlockProps {
  task: Task;
  card: TaskCard;
  onSheet: (sheet: TaskSheet) => void;
}

/** What the task is, how it stands, and what the viewer can do with it. */
export function TaskBlock({ task, card, onSheet }: TaskBlockProps) {
  const styles = useStyles();
  const shared = useCardStyles();
  const call = useCall();
  // Picks whom the viewer would ring: the executor, or the creator if the viewer is the executor
  // or there is none. With creator 1 and executor 2, user 1 rings 2, user 2 rings 1 and user 3
  // rings 2. If that leaves only the viewer, there is nobody to ring and the link is not drawn.
  const party = otherParty(task, useViewer());
  return (
    <View style={[shared.box, styles.block]}>
      <View style={styles.head}>
        <Text style={styles.title} role="heading">
          {task.title}
        </Text>
        <Badge label={taskStatusLabel(task)} tone={statusTone(task) ?? 'warning'} />
      </View>
      {task.text ? <Text style={shared.text}>{task.text}</Text> : null}
      <View style={styles.facts}>
        {taskFacts(task).map(([label, value]) => (
          <View key={label} style={styles.fact}>
            <Text style={[shared.small, styles.label]}>{label}</Text>
            <Text style={shared.text}>{value}</Text>
          </View>
        ))}
      </View>
      {call.supported && party && (
        <TextLink
          icon="phone"
          title={party.name ? `Позвонить: ${party.name}` : 'Позвонить'}
          label={`Позвонить: ${party.name || 'участнику задачи'}`}
          disabled={call.busy}
          onPress={() => call.startCall(party.id, party.name, task.id)}
        />
      )}
      {task.estimate_id ? (
        <TextLink
          title="Связана со сметой — открыть раздел смет →"
          label="Открыть сметы"
          onPress={() => openAddress('/docs/estimates')}
        />
      ) : null}
      {task.is_blocked ? <Text style={[shared.small, styles.danger]}>Задача заблокирована</Text> : null}
      <TaskButtons task={task} card={card} onSheet={onSheet} />
    </View>
  );
}

/**
 * The viewer's buttons, each under its own condition. Accepting waits for `card.isChanging`, which
 * also covers a checklist item still being saved; the other steps wait for `card.busy` only.
 * Editing and delegating send nothing by themselves, so they stay enabled meanwhile.
 */
function TaskButtons({ task, card, onSheet }: TaskBlockProps) {
  const styles = useStyles();
  const shared = useCardStyles();
  const viewer = useViewer();
  const actions = availableActions(task, viewer);
  // The creator and any superuser manage the task: they may delegate it while it is open, and they
  // never get the onlooker's line.
  const manages = isCreator(task, viewer) || viewer.isSuperuser;
  // The line about having no actions is for someone with no part in a task that is still going. On
  // an accepted or declined task it is left out, since there the lack of steps has nothing to do
  // with the viewer's role.
  const isOnlooker = actions.length === 0 && task.status !== 'accepted' && !isDeclined(task) && !manages;

  // Handles a step in one of three ways: 'cancel' opens a sheet, 'accept' is checked against what
  // is shown, and the rest are sent at once.
  const runAction = (step: TaskStep) => {
    // Declining needs a reason, which the sheet asks for, so nothing is sent from here.
    if (step === 'cancel') return onSheet('decline');
    const take = () => patchTaskStatus(card.id, step);
    return card.change({
      // If the stored task has changed since it was drawn, the first press only brings the new
      // version to the screen and a second one accepts it. A checklist item the viewer has just
      // ticked does not count as such a change.
      send: () => (step === 'accept' ? asShown(card.task, taskSeen, take) : take()),
      done: 'Статус обновлён',
      fail: 'Не удалось изменить статус',
    });
  };
  const toggleBlocked = () =>
    card.change({
      // Sends the opposite of the state on screen, and the success message is chosen from that
      // same state.
      send: () => setTaskBlocked(card.id, !task.is_blocked),
      done: task.is_blocked ? 'Задача разблокирована' : 'Задача заблокирована',
      fail: 'Не удалось изменить блокировку',
    });

  return (
    <View style={styles.buttons}>
      {actions.map(({ action, label, destructive }) => (
        <PrimaryButton
          key={action}
          title={label}
          variant={destructive ? 'caution' : 'primary'}
          disabled={action === 'accept' ? card.isChanging : card.busy}
          onPress={() => runAction(action)}
          style={styles.button}
        />
      ))}
      {canEditTask(task, viewer) && (
        <PrimaryButton
          title="Редактировать"
          variant="secondary"
          onPress={() => openAddress('/tasks/edit/[id]', { id: card.id })}
          style={styles.button}
        />
      )}
      {manages && isOpen(task) && (
        <PrimaryButton
          title="Делегировать"
          variant="secondary"
          onPress={() => onSheet('delegate')}
          style={styles.button}
        />
      )}
      {viewer.isSuperuser && (
        <PrimaryButton
          title={task.is_blocked ? 'Разблокировать' : 'Заблокировать'}
          variant="caution"
          disabled={card.busy}
          onPress={toggleBlocked}
          style={styles.button}
        />
      )}
      {isOnlooker && <Text style={shared.small}>Действий для вашей роли нет</Text>}
    </View>
  );
}

const useStyles = createStyles(({ colors, sizes, fonts }) => ({
  block: { gap: 8, paddingVertical: sizes.gap },
  head: { flexDirection: 'row', alignItems: 'flex-start', gap: 8 },
  title: { flex: 1, fontSize: fonts.xl, fontWeight: '700', color: colors.text },
  facts: { gap: 6, marginVertical: 4 },
  fact: { flexDirection: 'row', alignItems: 'baseline', gap: 8 },
  label: { width: 132 },
  danger: { color: colors.danger },
  buttons: { flexDirection: 'row', flexWrap: 'wrap', gap: 8 },
  button: { flexGrow: 1 },
}));
