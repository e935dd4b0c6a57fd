/*
 * Draws records as rows of cells under a line of column titles. `TableHeader` and `TableRow` can
 * be used apart, and `Table` puts them together. Both choose their columns through `useColumns`
 * and size them with `placeOf`, so titles and cells line up as long as both are given the same
 * columns. `CellView` brings what a column returns into one form before it is drawn.
 */
import type { ReactElement, ReactNode } from 'react';
import { Pressable, StyleSheet, Text, useWindowDimensions, View, type ViewStyle } from 'react-native';
import { tapsOnce } from '@/core/feedback/TapGuard';
import { useIsOutdated } from '@/core/screen/outdated';
import { NONE } from '@/core/text/format';
import { createStyles, useTheme } from '@/core/theme/theme';
import type { Theme } from '@/core/theme/themes';

type Color = keyof Theme['colors'];
type Absent = null | undefined | false;

export interface Cell {
  /** One line; a dash when it is empty. */
  text: string | Absent;
  bold?: boolean;
  color?: Color;
  /** A small second line. */
  note?: string | Absent;
  noteColor?: Color;
}

/**
 * The title is also the React key of the column, so two columns of one table need different
 * titles.
 */
export interface Column<Item> {
  title: string;
  titleColor?: Color;
  /** Its width, or its least one when it has a `share` of what the others leave. */
  width: number;
  /**
   * A weight against the other shares: 2 beside 1 splits the space two to one, unless a least
   * width stands in the way.
   */
  share?: number;
  right?: boolean;
  /** Left out of the compact table. */
  optional?: boolean;
  /**
   * `compact` lets a cell say in its note what a left-out column would have shown. A string is
   * short for a cell with text alone; an element is drawn as it is.
   */
  cell: (item: Item, compact: boolean) => string | Cell | ReactElement | Absent;
}

export interface TableSpec<Item> {
  columns: readonly Column<Item>[];
  /** A press on the row, and what it does. */
  onPress?: (item: Item) => unknown;
  label?: (item: Item) => string;
  /** A line of the full width under the cells, which takes its own presses. */
  below?: (item: Item) => ReactNode;
}

/** Below this width of the window a table is compact. */
const ROOMY = 1200;

/**
 * At 1199 the optional columns go, at 1200 they stay. The width is followed live, so a resize
 * changes header and rows alike.
 */
function useColumns<Item>(all: readonly Column<Item>[]) {
  const compact = useWindowDimensions().width < ROOMY;
  return { compact, columns: all.filter(({ optional }) => !(optional && compact)) };
}

/**
 * A width of 80 with a share of 2 gives `flex: 2, minWidth: 80`; without a share, or with 0, it is
 * fixed at 80.
 */
const placeOf = ({ width, share }: { width: number; share?: number }): ViewStyle =>
  share ? { flex: share, minWidth: width } : { width };

export function TableHeader<Item>(props: Pick<TableSpec<Item>, 'columns'>) {
  const styles = useStyles();
  const { colors } = useTheme();
  const { columns } = useColumns(props.columns);
  return (
    <View style={[styles.cells, styles.header]}>
      {columns.map((column) => (
        <View key={column.title} style={placeOf(column)}>
          <Text
            numberOfLines={1}
            style={[
              styles.title,
              column.right && styles.right,
              { color: colors[column.titleColor ?? 'textSecondary'] },
            ]}
          >
            {column.title}
          </Text>
        </View>
      ))}
    </View>
  );
}

export function TableRow<Item>(props: TableSpec<Item> & { item: Item }) {
  const { item, onPress, label } = props;
  const styles = useStyles();
  const { columns, compact } = useColumns(props.columns);
  // Worked out beforehand, so that a row without such a line gets no empty padded box.
  const below = props.below?.(item);
  // Turns off the press on the row alone; it is not passed on to what `below` draws.
  const isOutdated = useIsOutdated('row');
  const cells = columns.map((column) => (
    <View key={column.title} style={placeOf(column)}>
      <CellView content={column.cell(item, compact)} right={column.right} />
    </View>
  ));
  return (
    <View style={styles.row}>
      {onPress ? (
        <Pressable
          role="button"
          {...tapsOnce}
          accessibilityLabel={label?.(item)}
          disabled={isOutdated}
          style={({ pressed }) => [styles.cells, pressed && styles.pressed]}
          onPress={() => void onPress(item)}
        >
          {cells}
        </Pressable>
      ) : (
        <View style={styles.cells}>{cells}</View>
      )}
      {below ? <View style={styles.below}>{below}</View> : null}
    </View>
  );
}

interface TableProps<Item> extends TableSpec<Item> {
  data: readonly Item[];
  keyExtractor: (item: Item, index: number) => string;
}

/** A short table inside a page that scrolls. A long one is the `table` of a `DataList`. */
export function Table<Item>({ data, keyExtractor, ...table }: TableProps<Item>) {
  // Every row is drawn at once, and the header stands even when `data` is empty.
  return (
    <View>
      <TableHeader columns={table.columns} />
      {data.map((item, index) => (
        <TableRow key={keyExtractor(item, index)} {...table} item={item} />
      ))}
    </View>
  );
}

function CellView({ content, right }: { content: ReturnType<Column<never>['cell']>; right?: boolean }) {
  const styles = useStyles();
  const { colors } = useTheme();
  // `typeof null` is 'object' too, hence the check of `content` first. Null, false and an empty
  // string become a cell whose text is drawn as a dash.
  const cell: Cell | ReactElement = content && typeof content === 'object' ? content : { text: content };
  // A React element has no `text` key, which tells it from a cell; it goes out unchanged, and
  // `right` has no effect on it. A `Cell` must therefore carry `text` even when it is empty.
  if (!('text' in cell)) return cell;
  const { text, bold, color = 'text', note, noteColor = 'textSecondary' } = cell;
  return (
    <>
      <Text
        numberOfLines={1}
        style={[styles.text, bold && styles.bold, right && styles.right, { color: colors[color] }]}
      >
        {text || NONE}
      </Text>
      {note ? (
        <Text numberOfLines={1} style={[styles.note, right && styles.right, { color: colors[noteColor] }]}>
          {note}
        </Text>
      ) : null}
    </>
  );
}

const useStyles = createStyles(({ colors, sizes, fonts }) => ({
  row: { borderBottomWidth: StyleSheet.hairlineWidth, borderBottomColor: colors.border, backgroundColor: colors.card },
  cells: {
    minHeight: sizes.touchTarget,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 8,
    paddingHorizontal: 8,
    paddingVertical: 4,
  },
  header: { minHeight: 32, borderBottomWidth: 1, borderBottomColor: colors.inputBorder },
  pressed: { opacity: 0.7 },
  below: { paddingHorizontal: 8, paddingBottom: 4 },
  title: { fontSize: 11, fontWeight: '700', textTransform: 'uppercase' },
  text: { fontSize: fonts.sm },
  note: { fontSize: fonts.xs },
  bold: { fontWeight: '700' },
  right: { textAlign: 'right' },
}));
