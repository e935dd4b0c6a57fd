import { FlashList } from '@shopify/flash-list';
import { type ReactElement, useState } from 'react';
import { Pressable, RefreshControl, type StyleProp, Text, View, type ViewStyle } from 'react-native';
import { EmptyState, ErrorState, Skeleton } from '@/core/StateViews';
import { createStyles, useTheme } from '@/core/theme';
import { FullScreenView } from './FullScreenView';
import { Icon } from './Icon';

export { FilterChips } from './FilterChips';
export { SearchInput } from './SearchInput';

type Part = ReactElement | false | null;

interface RowsProps<Item> {
  data: readonly Item[];
  keyExtractor: (item: Item, index: number) => string;
  /** Draws one row. Rows are reused, so a row keeps no state of its own. */
  renderItem: (item: Item) => ReactElement | null;
  loading?: boolean;
  /** Being read again under what is shown. */
  refreshing?: boolean;
  onRefresh?: () => unknown;
  /** The end comes near. */
  onEndReached?: () => unknown;
  emptyText?: string;
  emptyHint?: string;
  emptyAction?: Part;
  filteredEmptyText?: string;
  /** A filter or a search narrows the list. */
  hasFilter?: boolean;
  /** Scrolls with the rows, above them. */
  header?: Part;
  footer?: Part;
  contentStyle?: StyleProp<ViewStyle>;
}

interface DataListProps<Item> extends RowsProps<Item> {
  error?: string;
  onRetry?: () => unknown;
  /** Offers the list over the whole window. */
  expandable?: boolean;
  expandTitle?: string;
}

/** The list of every screen, with its waiting, failed and empty states. */
export function DataList<Item>(props: DataListProps<Item>) {
  const { error, onRetry, expandable = true, expandTitle = 'Список', ...list } = props;
  const { data, loading = false } = list;
  const styles = useStyles();
  const [expanded, setExpanded] = useState(false);
  if (error && !loading) return <ErrorState text={error} onRetry={onRetry} />;
  return (
    <View style={styles.fill}>
      {loading && (
        <View style={styles.column}>
          <Skeleton />
        </View>
      )}
      {expandable && !loading && data.length > 0 && <ExpandButton onPress={() => setExpanded(true)} />}
      {expanded && !loading ? (
        <FullScreenView title={expandTitle} onClose={() => setExpanded(false)}>
          <Rows {...list} top={8} />
        </FullScreenView>
      ) : (
        <Rows {...list} top={4} />
      )}
    </View>
  );
}

function Rows<Item>(props: RowsProps<Item> & { top: number }) {
  const { data, keyExtractor, renderItem, loading, refreshing = false, onRefresh, onEndReached, hasFilter } = props;
  const styles = useStyles();
  const { colors } = useTheme();
  const keys = uniqueKeys(data.map(keyExtractor));
  const empty = hasFilter ? (
    <EmptyState text={props.filteredEmptyText ?? 'Ничего не найдено по фильтру'} />
  ) : (
    <EmptyState text={props.emptyText ?? 'Пока пусто'} hint={props.emptyHint} action={props.emptyAction} />
  );
  return (
    <FlashList
      // While it loads, the list still stands: what is open or typed in its header stays.
      data={loading ? [] : data}
      keyExtractor={(_, index) => keys[index] ?? ''}
      renderItem={({ item }) => renderItem(item)}
      ItemSeparatorComponent={Separator}
      ListHeaderComponent={props.header || null}
      ListFooterComponent={(!loading && props.footer) || null}
      ListEmptyComponent={loading ? null : empty}
      refreshControl={
        onRefresh && (
          <RefreshControl
            refreshing={refreshing}
            onRefresh={() => void onRefresh()}
            colors={[colors.primary]}
            tintColor={colors.primary}
          />
        )
      }
      onEndReached={onEndReached}
      drawDistance={(globalThis as unknown as { dd?: number }).dd}
      onEndReachedThreshold={0.4}
      // A new record at the top, or another order, is to be seen and not scrolled away.
      maintainVisibleContentPosition={{ disabled: true }}
      keyboardShouldPersistTaps="handled"
      // Without it a browser tells of a scroll only when it is over.
      scrollEventThrottle={16}
      contentContainerStyle={[styles.column, styles.content, { paddingTop: props.top }, props.contentStyle]}
    />
  );
}

/** Two rows with one key would take each other's place, as when a new record moves an old one to the next page. */
function uniqueKeys(keys: string[]): string[] {
  const seen = new Set<string>();
  return keys.map((key, index) => {
    const unique = seen.has(key) ? `${key} #${index}` : key;
    seen.add(unique);
    return unique;
  });
}

function Separator() {
  return <View style={{ height: 10 }} />;
}

function ExpandButton({ onPress }: { onPress: () => void }) {
  const styles = useStyles();
  const { colors } = useTheme();
  return (
    <View style={[styles.column, styles.toolbar]}>
      <Pressable
        role="button"
        accessibilityLabel="Развернуть список на весь экран"
        style={styles.touch}
        onPress={onPress}
      >
        {({ pressed }) => (
          <View style={[styles.pill, pressed && styles.pressed]}>
            <Icon name="arrow-expand" size={18} color={colors.primary} />
            <Text style={styles.pillText}>На весь экран</Text>
          </View>
        )}
      </Pressable>
    </View>
  );
}

const useStyles = createStyles(({ colors, sizes, fonts }) => ({
  fill: { flex: 1 },
  column: { width: '100%', maxWidth: 1100, alignSelf: 'center' },
  content: { paddingHorizontal: sizes.screenPadding, paddingBottom: sizes.screenPadding },
  toolbar: { alignItems: 'flex-end', paddingHorizontal: sizes.screenPadding, paddingTop: 4, paddingBottom: 6 },
  // Reaches over the spacing around the pill, which is lower than a finger needs.
  touch: { marginTop: -4, marginBottom: -6, paddingTop: 4, paddingBottom: 6 },
  pill: {
    minHeight: 36,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 6,
    paddingHorizontal: 12,
    borderWidth: 1,
    borderRadius: 18,
    borderColor: colors.border,
    backgroundColor: colors.bgSecondary,
  },
  pressed: { opacity: 0.6 },
  pillText: { fontSize: fonts.sm, fontWeight: '600', color: colors.primary },
}));
