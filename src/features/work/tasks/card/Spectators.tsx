/*
 * Lists the spectators of a task and offers the button that adds one. The spectators and the staff
 * list that names them are separate loads of the card, joined here by user id.
 */
import { Text, View } from 'react-native';
import { isSameId } from '@/core/text/ids';
import { useTheme } from '@/core/theme/theme';
import { isCreator } from '@/features/work/tasks/taskRules';
import { staffName } from '@/features/work/tasks/taskTexts';
import { useViewer } from '@/features/work/tasks/useViewer';
import { Icon } from '@/ui/controls/Icon';
import { PrimaryButton } from '@/ui/controls/PrimaryButton';
import { RetryLine } from '@/ui/controls/RetryLine';
import { useCardStyles } from './cardStyles';
import type { TaskCard } from './useTaskCard';

/**
 * The button needs a loaded task and a viewer who is its creator or a superuser. It only calls
 * `onAdd`; the page opens the sheet.
 */
export function Spectators({ card, onAdd }: { card: TaskCard; onAdd: () => void }) {
  const styles = useCardStyles();
  const { colors } = useTheme();
  const viewer = useViewer();
  const { task, spectators, users } = card;
  // While the staff list is loading, or when it lacks the person, staffName gets the bare id, so
  // the row is still drawn.
  const nameOf = (id: string) => staffName(users.data?.find((user) => isSameId(user.id, id)) ?? { id });
  return (
    <View style={styles.section}>
      <Text style={styles.heading} role="heading">
        {spectators.data ? `Наблюдатели (${spectators.data.length})` : 'Наблюдатели'}
      </Text>
      <RetryLine text={spectators.error} onRetry={spectators.reload} padded={false} />
      {spectators.data?.map(({ id, user_id }) => (
        <View key={id} style={[styles.box, styles.row]}>
          <Icon name="eye-outline" color={colors.textSecondary} />
          <Text style={styles.text}>{nameOf(user_id)}</Text>
        </View>
      ))}
      {task.data && (isCreator(task.data, viewer) || viewer.isSuperuser) && (
        <PrimaryButton title="＋ Наблюдатель" variant="secondary" onPress={onAdd} />
      )}
    </View>
  );
}
