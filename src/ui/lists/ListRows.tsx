import { FlashList, type FlashListRef } from '@shopify/flash-list';
import { type PropsWithChildren, type ReactElement, useRef, useState } from 'react';
import { RefreshControl, type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { EmptyState } from '@/core/feedback/StateViews';
import { holdsRecord } from '@/core/screen/changedRecords';
import { OwnRecord } from '@/core/screen/locks';
import { useIsWide } from '@/core/theme/layout';
import { createStyles, useTheme } from '@/core/theme/theme';
import { scrolling } from '@/ui/sheets/scrolling';
import { TableHeader, TableRow, type TableSpec } from './Table';

type Part = ReactElement | false | null;

export interface ListRowsProps<Item> {
  data: readonly Item[];
  keyExtractor: (item: Item, index: number) => string;
  /** Draws one row. Rows are reused, so a row keeps no state of its own. */
  renderItem: (item: Item) => ReactElement | null;
  /** A wide window shows this table in place of the rows of `renderItem`. */
  table?: TableSpec<Item>;
  loading?: boolean;
  /** The rows that hold a record with one of these ids take no presses: the user has changed it since it was read. */
  outdated?: readonly string[];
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

interface PlacedRowsProps<Item> extends ListRowsProps<Item> {
  top: number;
  /** The row that stands first. It is kept outside, since rows drawn in another place are drawn anew. */
  firstRow: () => number;
  onFirstRow: (index: number) => void;
}

export function ListRows<Item>(props: PlacedRowsProps<Item>) {
  const { data, keyExtractor, renderItem, loading, refreshing = false, onRefresh, onEndReached } = props;
  const { firstRow, onFirstRow, outdated = NO_IDS } = props;
  const table = useIsWide() ? props.table : undefined;
  const styles = useStyles();
  const { colors } = useTheme();
  const list = useRef<FlashListRef<Item>>(null);
  // What is only being read may be another list than before, so it begins at its top.
  const [resumes] = useState(!loading);

  const keys = uniqueKeys(data.map(keyExtractor));
  const hasTitles = table && !loading && data.length > 0;
  const header = (
    <>
      {props.header ? <View style={styles.header}>{props.header}</View> : null}
      {hasTitles && <TableHeader columns={table.columns} />}
    </>
  );
  const empty = props.hasFilter ? (
    <EmptyState text={props.filteredEmptyText ?? 'Ничего не найдено по фильтру'} />
  ) : (
    <EmptyState text={props.emptyText ?? 'Пока пусто'} hint={props.emptyHint} action={props.emptyAction} />
  );
  return (
    <FlashList
      {...scrolling}
      ref={list}
      // While it loads, the list still stands: what is open or typed in its header stays.
      data={loading ? [] : data}
      keyExtractor={(_, index) => keys[index] ?? ''}
      renderItem={({ item, index }) => (
        <Row id={keyExtractor(item, index)} isOutdated={holdsRecord(item, outdated)}>
          {table ? <TableRow {...table} item={item} /> : renderItem(item)}
        </Row>
      )}
      onViewableItemsChanged={({ viewableItems }) => onFirstRow(viewableItems[0]?.index ?? 0)}
      onLoad={() => {
        const index = firstRow();
        if (resumes && index > 0) void list.current?.scrollToIndex({ index, animated: false });
      }}
      ItemSeparatorComponent={table ? undefined : Gap}
      ListHeaderComponent={header}
      ListFooterComponent={(!loading && props.footer) || null}
      ListFooterComponentStyle={styles.footer}
      ListEmptyComponent={loading ? null : empty}
      refreshControl={
        onRefresh && (
          <RefreshControl
            refreshing={refreshing}
            onRefresh={() => void onRefresh()}
            colors={[colors.link]}
            tintColor={colors.link}
          />
        )
      }
      // The end of nothing is always near.
      onEndReached={loading || data.length === 0 ? undefined : onEndReached}
      onEndReachedThreshold={0.4}
      // A new record at the top, or another order, is to be seen and not scrolled away.
      maintainVisibleContentPosition={{ disabled: true }}
      keyboardShouldPersistTaps="handled"
      // Without it a browser tells of a scroll only when it is over.
      scrollEventThrottle={16}
      contentContainerStyle={[styles.content, { paddingTop: props.top }, props.contentStyle]}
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

const NO_IDS: readonly string[] = [];

function Row({ id, isOutdated, children }: PropsWithChildren<{ id: string; isOutdated: boolean }>) {
  return (
    <OwnRecord value={{ id, isOutdated }}>
      {children}
      {/* For the controls that the row draws by itself. */}
      {isOutdated && <View style={StyleSheet.absoluteFill} />}
    </OwnRecord>
  );
}

const GAP = 10;
const Gap = () => <View style={{ height: GAP }} />;

const useStyles = createStyles(({ sizes }) => ({
  content: {
    width: '100%',
    maxWidth: 1100,
    alignSelf: 'center',
    paddingHorizontal: sizes.screenPadding,
    paddingBottom: sizes.screenPadding,
  },
  header: { paddingBottom: GAP },
  footer: { paddingTop: GAP },
}));
