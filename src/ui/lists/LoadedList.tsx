import { type ComponentProps, useState } from 'react';
import { ActivityIndicator, View } from 'react-native';
import type { Loaded } from '@/core/screen/useLoad';
import { createStyles, useTheme } from '@/core/theme/theme';
import { RetryLine } from '@/ui/controls/RetryLine';
import { DataList } from './DataList';

interface LoadedListProps<Item>
  extends Omit<ComponentProps<typeof DataList<Item>>, 'loading' | 'refreshing' | 'onRefresh' | 'error' | 'onRetry'> {
  /** Never what a picker offers, which may be old. */
  load: Omit<Loaded<unknown>, 'settle' | 'renew'> & { isOld?: undefined };
  /** Is read again when it is pulled down. */
  pullable?: boolean;
}

/** The list over what `useLoad` reads: while it is read again, and when that fails, the rows stay. */
export function LoadedList<Item>({ load, pullable = true, ...list }: LoadedListProps<Item>) {
  const { data, error, refreshing, reload } = load;
  // Nothing among the rows of another search is not yet nothing found.
  const loading = load.loading || (load.searching && list.data.length === 0);
  const styles = useStyles();
  const { colors } = useTheme();
  const [pulled, setPulled] = useState(false);
  const pull = async () => {
    setPulled(true);
    await reload();
    setPulled(false);
  };
  const isKept = data !== undefined;
  return (
    <View style={styles.fill}>
      <DataList
        {...list}
        notice={isKept && <RetryLine text={error} onRetry={reload} />}
        loading={loading}
        outdated={load.outdated}
        refreshing={pulled}
        onRefresh={pullable ? pull : undefined}
        error={isKept ? undefined : error}
        onRetry={reload}
      />
      {refreshing && !pulled && (
        <ActivityIndicator style={styles.reading} color={colors.link} accessibilityLabel="Обновление" />
      )}
    </View>
  );
}

const useStyles = createStyles(() => ({
  fill: { flex: 1 },
  // Over the rows, so that they don't jump.
  reading: { position: 'absolute', top: 8, alignSelf: 'center', pointerEvents: 'none' },
}));
