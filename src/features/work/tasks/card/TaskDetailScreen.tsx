/*
 * Puts the card of one task together and decides which sheet lies over it. The card loaded by
 * useTaskCard is shared by all the sections, so a change made in one shows in the others. The page
 * waits for the first load and from then on stays mounted through reloads and errors. The sections
 * only ask for a sheet by its name; the page opens and closes it.
 */
import { useState } from 'react';
import { Pressable, Text, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import type { Id } from '@/api/common/types';
import type { DeclineProgress } from '@/api/work/tasks';
import { LoadingScreen } from '@/core/feedback/StateViews';
import { tapsOnce } from '@/core/feedback/TapGuard';
import { KeyboardAwareScrollView } from '@/core/screen/keyboard';
import { createStyles } from '@/core/theme/theme';
import { goBack } from '@/features/shell/goBack';
import { RetryLine } from '@/ui/controls/RetryLine';
import { useParam } from '@/ui/hooks/useParams';
import { Attachments } from './Attachments';
import { Checklist } from './Checklist';
import { Comments } from './Comments';
import { Spectators } from './Spectators';
import { TaskBlock } from './TaskBlock';
import { DeclineSheet, DelegateSheet, SpectatorSheet } from './TaskSheets';
import { type TaskSheet, useTaskCard } from './useTaskCard';

export function TaskDetailScreen() {
  // Without an id in the address the page gets an empty string, so the hooks below have a string
  // to work with.
  const id = useParam('id') ?? '';
  // Nothing that was typed or opened for one task passes on to another.
  return <TaskPage key={id} id={id} />;
}

function TaskPage({ id }: { id: Id }) {
  const styles = useStyles();
  const { top, bottom } = useSafeAreaInsets();
  const card = useTaskCard(id);
  const [sheet, setSheet] = useState<TaskSheet>();
  // Kept here and not in the sheet, so it outlives closing and reopening. Every decline sheet of
  // this page gets the same object, and thus a repeated try does not store a reason twice.
  const [decline] = useState<DeclineProgress>({});
  // Only the first load takes the page's place: a later one would drop the comment that is being typed.
  const [isOpened, setOpened] = useState(false);
  // Set while rendering, so React draws again at once without showing the old state; the
  // `!isOpened` check keeps this from looping. A failed first load also ends the loading, and the
  // page then opens with its error line.
  if (!isOpened && !card.task.loading) setOpened(true);

  // Stays undefined when the load failed. The task block and the sheets are then left out, while
  // comments can still be typed and sent.
  const task = card.task.data;
  const close = () => setSheet(undefined);
  // The sheet opens at once with the task at hand and gets the newer one when the reload brings
  // it.
  const openSheet = (next: TaskSheet) => {
    setSheet(next);
    // Whom it may go to, and whether it still may, is judged by how the task stands now.
    void card.task.reload();
  };

  // Has to stay below the hooks, since React needs them to run in the same order on each render.
  if (!isOpened) return <LoadingScreen />;
  return (
    <View style={[styles.screen, { paddingTop: top, paddingBottom: bottom }]}>
      <KeyboardAwareScrollView
        keyboardShouldPersistTaps="handled"
        bottomOffset={130}
        contentContainerStyle={styles.page}
      >
        <View>
          <Pressable
            {...tapsOnce}
            role="button"
            accessibilityLabel="Назад"
            style={styles.crumb}
            onPress={() => goBack('/tasks')}
          >
            <Text style={styles.back} numberOfLines={1}>
              ← Назад / <Text style={styles.here}>{task ? task.title : 'Карточка'}</Text>
            </Text>
          </Pressable>
          <RetryLine text={card.task.error} onRetry={card.reload} padded={false} />
          {task && <TaskBlock task={task} card={card} onSheet={openSheet} />}
        </View>
        <Checklist items={task?.mini_tasks ?? []} card={card} />
        <Attachments records={task?.records ?? []} />
        <Spectators card={card} onAdd={() => openSheet('spectator')} />
        <Comments card={card} />
      </KeyboardAwareScrollView>
      {sheet === 'decline' && task && <DeclineSheet task={task} card={card} progress={decline} onClose={close} />}
      {sheet === 'delegate' && task && <DelegateSheet task={task} card={card} onClose={close} />}
      {sheet === 'spectator' && task && <SpectatorSheet task={task} card={card} onClose={close} />}
    </View>
  );
}

const useStyles = createStyles(({ colors, sizes, fonts }) => ({
  screen: { flex: 1, backgroundColor: colors.bgPrimary },
  page: { width: '100%', maxWidth: 900, alignSelf: 'center', gap: 20, padding: sizes.screenPadding, paddingTop: 4 },
  crumb: { minHeight: sizes.buttonMinHeight, justifyContent: 'center' },
  back: { fontSize: fonts.md, color: colors.textSecondary },
  here: { fontWeight: '600', color: colors.text },
}));
