import { useRef, useState } from 'react';
import { Pressable, Text, View } from 'react-native';
import { ErrorState, Skeleton } from '@/core/feedback/StateViews';
import { createStyles, useTheme } from '@/core/theme/theme';
import { Icon } from '@/ui/controls/Icon';
import { FullScreenView } from './FullScreenView';
import { ListRows, type ListRowsProps } from './ListRows';

export { FilterChips } from '@/ui/filters/FilterChips';
export { SearchInput } from '@/ui/filters/SearchInput';

interface DataListProps<Item> extends ListRowsProps<Item> {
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
  const first = useRef(0);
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
          <ListRows {...list} first={first} top={8} />
        </FullScreenView>
      ) : (
        <ListRows {...list} first={first} top={4} />
      )}
    </View>
  );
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
            <Icon name="arrow-expand" size={18} color={colors.link} />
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
  toolbar: { alignItems: 'flex-end', paddingHorizontal: sizes.screenPadding },
  // The spacing around the pill belongs to the touch area: the pill alone is too low for a finger.
  touch: { paddingTop: 4, paddingBottom: 6 },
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
