import type { ComponentProps } from 'react';
import { View } from 'react-native';
import type { Loaded } from '@/core/useLoad';
import { DataList } from './DataList';
import { RetryLine } from './RetryLine';

type ListProps<Item> = Omit<
  ComponentProps<typeof DataList<Item>>,
  'loading' | 'refreshing' | 'onRefresh' | 'error' | 'onRetry'
>;

/** The list over what `useLoad` reads: when a reload fails, the rows stay and a line above them says so. */
export function LoadedList<Item>({ load, ...list }: ListProps<Item> & { load: Loaded<unknown> }) {
  const { data, error, loading, refreshing, reload } = load;
  const isKept = data !== undefined;
  return (
    <View style={{ flex: 1 }}>
      {isKept && <RetryLine text={error} onRetry={reload} />}
      <DataList
        {...list}
        loading={loading}
        refreshing={refreshing}
        onRefresh={reload}
        error={isKept ? undefined : error}
        onRetry={reload}
      />
    </View>
  );
}
