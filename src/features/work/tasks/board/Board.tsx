/*
 * Draws tasks as a board of columns that scrolls sideways, with a list inside each column that
 * scrolls on its own. The set of columns and the share of tasks in each come from boardRules, so
 * this code only lays them out. A press on a task hands the whole task to onPick, and nothing is
 * changed here.
 */
import { FlatList, ScrollView, Text, useWindowDimensions, View } from 'react-native';
import type { Task } from '@/api/work/tasks';
import { dateRu } from '@/core/text/format';
import { joinParts } from '@/core/text/text';
import { createStyles } from '@/core/theme/theme';
import { RecordRow } from '@/ui/lists/RecordRow';
import { BOARD_COLUMNS, tasksIn } from './boardRules';

/**
 * Used for the board and for a column alike; in a column, tasks is already that column's share.
 */
interface BoardProps {
  tasks: Task[];
  onPick: (task: Task) => void;
}

export function Board({ tasks, onPick }: BoardProps) {
  const styles = useStyles();
  return (
    <ScrollView horizontal keyboardShouldPersistTaps="handled" style={styles.fill} contentContainerStyle={styles.board}>
      {BOARD_COLUMNS.map((column) => (
        <Column key={column.status} title={column.title} tasks={tasksIn(tasks, column)} onPick={onPick} />
      ))}
    </ScrollView>
  );
}

function Column({ title, tasks, onPick }: BoardProps & { title: string }) {
  const styles = useStyles();
  const { height } = useWindowDimensions();
  // The line under the title holds the executor and the deadline, and leaves out whichever the
  // task lacks.
  const card = ({ item }: { item: Task }) => (
    <RecordRow
      title={item.title}
      titleLines={3}
      texts={[joinParts([item.executor_surname, item.deadline && `до ${dateRu(item.deadline)}`])]}
      label={`Задача: ${item.title}`}
      onPress={() => onPick(item)}
    />
  );
  // The column grows with its tasks up to the window's height less 250, but that limit never falls
  // below 240: a window of 800 allows 550, and one of 400 allows 240 instead of 150. Without a
  // limit the inner list would have no bounds to scroll within.
  return (
    <View
      role="group"
      accessibilityLabel={`Колонка: ${title}`}
      style={[styles.column, { maxHeight: Math.max(240, height - 250) }]}
    >
      <View style={styles.head}>
        <Text style={styles.title}>{title}</Text>
        <Text style={styles.count}>{tasks.length}</Text>
      </View>
      <FlatList
        data={tasks}
        keyExtractor={({ id }) => String(id)}
        renderItem={card}
        windowSize={3}
        keyboardShouldPersistTaps="handled"
        ListEmptyComponent={<Text style={styles.empty}>пусто</Text>}
        style={styles.fill}
        contentContainerStyle={styles.cards}
      />
    </View>
  );
}

/**
 * The fixed width of a column lets the board run past the edge and scroll instead of squeezing its
 * columns on a narrow screen.
 */
const useStyles = createStyles(({ colors, sizes, fonts }) => ({
  fill: { flex: 1 },
  board: { gap: sizes.gap, paddingHorizontal: sizes.screenPadding, paddingBottom: 8 },
  column: {
    width: 280,
    borderWidth: 1,
    borderRadius: sizes.radiusLg,
    borderColor: colors.inputBorder,
    backgroundColor: colors.bgSecondary,
  },
  head: { flexDirection: 'row', justifyContent: 'space-between', padding: sizes.gap },
  title: { fontSize: fonts.md, fontWeight: '700', color: colors.text },
  count: { fontSize: fonts.md, color: colors.textSecondary },
  cards: { gap: 8, paddingHorizontal: 8, paddingBottom: 8 },
  empty: { padding: sizes.gap, fontSize: fonts.sm, textAlign: 'center', color: colors.textSecondary },
}));
