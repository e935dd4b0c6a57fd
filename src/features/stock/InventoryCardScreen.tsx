/*
 * Opens one inventory count by the id in the route and picks its layout by status. A draft goes to
 * `FactEntry`, which gets the operation card as its footer and the loader's `set` and `reload` to
 * update the count. In other cases, loading and failure included, the card stands alone in a
 * scroll view.
 */
import { useLocalSearchParams } from 'expo-router';
import { ScrollView } from 'react-native';
import { getInventory } from '@/api/inventory';
import { createStyles } from '@/core/theme';
import { useLoad } from '@/core/useLoad';
import { PageShell } from '@/features/shell/PageShell';
import { OperationCard } from '@/ui/OperationCard';
import { FactEntry } from './FactEntry';
import { buildInventoryCardModel } from './inventoryCard';

export function InventoryCardScreen() {
  const styles = useStyles();
  const { id } = useLocalSearchParams<{ id: string }>();
  const count = useLoad([id], (org) => getInventory(org, id), 'Не удалось открыть инвентаризацию');

  // Until the count is read, a title without sections keeps the card drawable, so it can show the
  // loading state or the error with its retry.
  const model = count.data ? buildInventoryCardModel(count.data) : { title: 'Инвентаризация', sections: [] };
  const card = <OperationCard {...model} loading={count.loading} error={count.error} onRetry={count.reload} />;
  return (
    <PageShell title="Инвентаризация" maxWidth={760} backMode="history" backTo="/inventory" backLabel="Инвентаризация">
      {count.data?.status === 'draft' ? (
        <FactEntry key={id} count={count.data} onChange={count.set} reload={count.reload} footer={card} />
      ) : (
        <ScrollView contentContainerStyle={styles.page}>{card}</ScrollView>
      )}
    </PageShell>
  );
}

const useStyles = createStyles(({ sizes }) => ({ page: { padding: sizes.screenPadding } }));
