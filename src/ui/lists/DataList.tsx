import { type ReactNode, useRef, useState } from 'react';
import { Pressable, Text, View } from 'react-native';
import { ErrorState, Skeleton } from '@/core/feedback/StateViews';
import { tapsOnce } from '@/core/feedback/TapGuard';
import { useIsPhone } from '@/core/theme/layout';
import { createStyles, useTheme } from '@/core/theme/theme';
import { Icon } from '@/ui/controls/Icon';
import { FullScreenView } from './FullScreenView';
import { ListRows, type ListRowsProps } from './ListRows';

export { FilterChips } from '@/ui/filters/FilterChips';
export { SearchInput } from '@/ui/filters/SearchInput';

interface DataListProps<Item> extends ListRowsProps<Item> {
  error?: string;
  onRetry?: () => unknown;
  /** Stands above the rows, also over the whole window: why they couldn't be read anew. */
  notice?: ReactNode;
  /** Offers the list over the whole window. */
  expandable?: boolean;
  expandTitle?: string;
  /** Unpadded chips above the list, in one row with its full-screen button where they fit. They stay in every state. */
  chips?: ReactNode;
}

/** The list of every screen, with its waiting, failed and empty states. */
export function DataList<Item>(props: DataListProps<Item>) {
  const { error, onRetry, notice, expandable = true, expandTitle = 'Список', chips, ...list } = props;
  const { data, loading = false } = list;
  const styles = useStyles();
  const [expanded, setExpanded] = useState(false);
  const first = useRef(0);
  const isPhone = useIsPhone();
  const place = {
    firstRow: () => first.current,
    onFirstRow: (index: number) => {
      first.current = index;
    },
  };
  const failure = loading ? undefined : error;
  const canExpand = expandable && !loading && !failure && data.length > 0;
  const isExpanded = expanded && !loading && !failure;
  const rows = isExpanded ? (
    <FullScreenView title={expandTitle} onClose={() => setExpanded(false)}>
      {notice}
      <ListRows {...list} {...place} top={8} />
    </FullScreenView>
  ) : (
    <ListRows {...list} {...place} top={4} />
  );
  return (
    <View style={styles.fill}>
      {!isExpanded && notice}
      {chips || canExpand ? (
        <View style={[styles.column, styles.toolbar]}>
          {chips}
          {canExpand && <ExpandButton short={isPhone && Boolean(chips)} onPress={() => setExpanded(true)} />}
        </View>
      ) : null}
      {loading && (
        <View style={styles.column}>
          <Skeleton />
        </View>
      )}
      {failure ? <ErrorState text={failure} onRetry={onRetry} /> : rows}
    </View>
  );
}

function ExpandButton({ short, onPress }: { short: boolean; onPress: () => void }) {
  const styles = useStyles();
  const { colors } = useTheme();
  return (
    <Pressable
      role="button"
      {...tapsOnce}
      accessibilityLabel="Развернуть список на весь экран"
      style={styles.touch}
      onPress={onPress}
    >
      {({ pressed }) => (
        <View style={[styles.pill, pressed && styles.pressed]}>
          <Icon name="arrow-expand" size={18} color={colors.link} />
          {!short && <Text style={styles.pillText}>На весь экран</Text>}
        </View>
      )}
    </Pressable>
  );
}

const useStyles = createStyles(({ colors, sizes, fonts }) => ({
  fill: { flex: 1 },
  column: { width: '100%', maxWidth: 1100, alignSelf: 'center' },
  toolbar: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignItems: 'center',
    gap: 8,
    paddingHorizontal: sizes.screenPadding,
    paddingBottom: 4,
  },
  // The spacing around the pill belongs to the touch area: the pill alone is too low for a finger.
  touch: { marginLeft: 'auto', paddingVertical: 4 },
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
  pillText: { fontSize: fonts.sm, fontWeight: '600', color: colors.link },
}));
