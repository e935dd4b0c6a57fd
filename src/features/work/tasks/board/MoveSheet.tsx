/*
 * Shows the sheet that moves one task of the board into another column. It reads the task again by
 * its id, so the columns on offer follow the stored status and not the list the board loaded
 * earlier. Choosing a row turns its column into a task step and sends that step. Only a success
 * closes the sheet and has the board reload; after a failure it stays open for another try.
 */
import { Pressable, Text } from 'react-native';
import { getTaskById, patchTaskStatus, type Task } from '@/api/work/tasks';
import { useToast } from '@/core/feedback/toasts';
import { openAddress } from '@/core/screen/addresses';
import { asShown } from '@/core/screen/asShown';
import { useIsOutdated } from '@/core/screen/outdated';
import { useAction } from '@/core/screen/useAction';
import { useRecord } from '@/core/screen/useRecord';
import { createStyles, useTheme } from '@/core/theme/theme';
import { canMoveTo, taskStatusLabel } from '@/features/work/tasks/taskRules';
import { executorName } from '@/features/work/tasks/taskTexts';
import { useViewer } from '@/features/work/tasks/useViewer';
import { TextLine } from '@/ui/cards/TextLine';
import { chosenState } from '@/ui/controls/chosenState';
import { Icon } from '@/ui/controls/Icon';
import { TextLink } from '@/ui/controls/TextLink';
import { Sheet } from '@/ui/sheets/Sheet';
import { BOARD_COLUMNS, BOARD_MOVE_ACTIONS, type BoardColumn } from './boardRules';

interface MoveSheetProps {
  task: Task;
  onMoved: () => unknown;
  onClose: () => void;
}

/**
 * What asShown goes by when a task is accepted from the board. The card page accepts through the
 * same helper with a different list, taskSeen.
 */
const cardSeen = (task: Task) => [task.title, taskStatusLabel(task), executorName(task), task.deadline];

export function MoveSheet({ task: held, onMoved, onClose }: MoveSheetProps) {
  const styles = useStyles();
  const { colors } = useTheme();
  const toast = useToast();
  const viewer = useViewer();
  const stored = useRecord(held, ({ id }) => getTaskById(id));
  // Until the read brings data, the task handed in by the board fills the title and the rows.
  const task = stored.data ?? held;
  const action = useAction();
  const busy = action.busy !== undefined;
  // Rows are off during a move and also while 'cards' is reported as outdated; `busy` alone locks
  // the sheet and the link to the card.
  const isOff = useIsOutdated('cards') || busy;

  const move = ({ status, title }: BoardColumn) => {
    const step = BOARD_MOVE_ACTIONS[status];
    // A press on the current column, or on one without a step such as 'new', closes the sheet and
    // sends nothing.
    if (status === task.status || !step) return onClose();
    if (!canMoveTo(task, viewer, status)) return toast('Нет прав на этот переход', 'error');
    const take = () => patchTaskStatus(task.id, step);
    return action.run({
      // An accept is sent only if the stored task still reads as it did on screen; the other steps
      // go out directly.
      send: () => (step === 'accept' ? asShown(stored, cardSeen, take) : take()),
      done: `«${task.title}» → ${title}`,
      fail: 'Не удалось перенести',
      // Closing comes first, so the sheet does not stay up during the board's reload, whose result
      // goes back to the action.
      then: () => {
        onClose();
        return onMoved();
      },
    });
  };
  const openCard = () => {
    onClose();
    openAddress('/tasks/[id]', { id: task.id });
  };

  // The current column stays even where canMoveTo refuses it, as the marked row that tells where
  // the task stands. For a worker's new task «Новые» and «В работе» are listed, while «На
  // проверке» is left out.
  const columns = BOARD_COLUMNS.filter(({ status }) => status === task.status || canMoveTo(task, viewer, status));
  return (
    <Sheet title={task.title} onClose={onClose} locked={busy} scroll>
      <TextLine text="Перенести в колонку:" kind="muted" />
      {columns.map((column) => {
        const isCurrent = column.status === task.status;
        return (
          <Pressable
            key={column.status}
            role="button"
            accessibilityLabel={column.title}
            {...chosenState(isCurrent)}
            disabled={isOff}
            style={[styles.row, isCurrent && styles.current, isOff && styles.off]}
            onPress={() => void move(column)}
          >
            <Text style={styles.title}>{column.title}</Text>
            {isCurrent && <Icon name="check" color={colors.link} />}
          </Pressable>
        );
      })}
      <TextLink title="Открыть карточку" icon="open-in-new" disabled={busy} onPress={openCard} style={styles.card} />
    </Sheet>
  );
}

const useStyles = createStyles(({ colors, sizes, fonts }) => ({
  row: {
    minHeight: sizes.buttonMinHeight,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
    marginTop: 8,
    paddingHorizontal: sizes.gap,
    borderWidth: 1,
    borderRadius: sizes.radius,
    borderColor: colors.inputBorder,
  },
  current: { borderColor: colors.link, backgroundColor: colors.taskWorking },
  off: { opacity: 0.6 },
  title: { fontSize: fonts.lg, color: colors.text },
  card: { alignSelf: 'stretch', marginTop: 8 },
}));
