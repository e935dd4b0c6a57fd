/*
 * Shows a task's checklist, where items can be ticked off, locked and unlocked. Each row sends its
 * change through the card under its own item id, so a slow reply holds up that row and not its
 * neighbours. The counter and the marks are drawn from the task's data, not from state kept here.
 */
import { Pressable, Text, View } from 'react-native';
import { type MiniTask, miniTaskAction } from '@/api/work/tasks';
import { useIsLocked } from '@/core/screen/locks';
import { createStyles, useTheme } from '@/core/theme/theme';
import { Icon } from '@/ui/controls/Icon';
import { IconButton } from '@/ui/controls/IconButton';
import { ListedRecord } from '@/ui/lists/ListedRecord';
import { useCardStyles } from './cardStyles';
import type { TaskCard } from './useTaskCard';

/**
 * The heading counts the items that have a completed_at: with one of two done it reads (1/2). A
 * task without items shows no section at all.
 */
export function Checklist({ items, card }: { items: MiniTask[]; card: TaskCard }) {
  const shared = useCardStyles();
  if (items.length === 0) return null;
  return (
    <View style={shared.section}>
      <Text style={shared.heading} role="heading">
        Чек-лист ({items.filter(({ completed_at }) => completed_at).length}/{items.length})
      </Text>
      {items.map((item) => (
        <ListedRecord key={item.id} id={item.id} load={card.task}>
          <ChecklistRow item={item} card={card} />
        </ListedRecord>
      ))}
    </View>
  );
}

/**
 * One item with its checkbox and lock. A blocked item cannot be ticked until it is unlocked. A
 * done one can be neither unticked nor locked here, as its checkbox is off and the lock button is
 * not drawn.
 */
function ChecklistRow({ item, card }: { item: MiniTask; card: TaskCard }) {
  const styles = useStyles();
  const shared = useCardStyles();
  const { colors } = useTheme();
  const { id, title, text } = item;
  const isDone = Boolean(item.completed_at);
  const isBlocked = Boolean(item.is_blocked);

  // While a tick waits for its reply its own checkbox is off, yet another item can still be
  // ticked, so `card.busy` does not stand for a change to a single row. `card.isChanging` does
  // cover it, and the accept button goes by that.
  const isOff = useIsLocked() || card.busy;

  const tick = () =>
    card.change({ record: id, send: () => miniTaskAction(id, 'complete'), fail: 'Не удалось обновить чек-лист' });
  // One button serves both ways: the item's current state picks the call, the icon and the label.
  const toggleLock = () =>
    card.change({
      record: id,
      // Judged by the item as last drawn, so a blocked item sends 'unblock' and an open one
      // 'block'.
      send: () => miniTaskAction(id, isBlocked ? 'unblock' : 'block'),
      fail: 'Не удалось заблокировать пункт',
    });

  return (
    <View style={[shared.box, styles.row, isDone && styles.done, isBlocked && shared.off]}>
      <Pressable
        role="checkbox"
        aria-checked={isDone}
        accessibilityLabel={`Отметить: ${title}`}
        disabled={isOff || isDone || isBlocked}
        style={styles.check}
        onPress={() => void tick()}
      >
        <Icon
          name={isDone ? 'checkbox-marked-circle-outline' : 'checkbox-blank-circle-outline'}
          size={26}
          color={isDone ? colors.link : colors.textSecondary}
        />
      </Pressable>
      <View style={styles.texts}>
        <Text style={[shared.text, isDone && styles.struck]}>{title}</Text>
        {text ? <Text style={shared.small}>{text}</Text> : null}
      </View>
      {!isDone && (
        <IconButton
          icon={isBlocked ? 'lock-open-variant' : 'lock-outline'}
          label={isBlocked ? 'Разблокировать пункт' : 'Заблокировать пункт'}
          color={colors.textSecondary}
          disabled={isOff}
          onPress={toggleLock}
        />
      )}
    </View>
  );
}

const useStyles = createStyles(({ colors, sizes }) => ({
  row: { flexDirection: 'row', alignItems: 'center', paddingHorizontal: 4 },
  done: { borderColor: colors.primary },
  check: { width: sizes.touchTarget, minHeight: sizes.buttonMinHeight, alignItems: 'center', justifyContent: 'center' },
  texts: { flex: 1, gap: 2, paddingVertical: 8 },
  struck: { textDecorationLine: 'line-through', color: colors.textSecondary },
}));
