/*
 * Shows one warehouse with its stock figures, balances and latest movements. Three loads run side
 * by side on the route's id, but the warehouse's own load alone sets the card's loading and error.
 * Balances and movements go to `stockSections` with their load state, not just their data, so a
 * failure there leaves the warehouse card standing. The card's retry reads all three again.
 */
import { useLocalSearchParams } from 'expo-router';
import { ScrollView } from 'react-native';
import { getWarehouse } from '@/api/materials';
import { getMovements } from '@/api/movements';
import { getBalances } from '@/api/stock';
import { createStyles } from '@/core/theme';
import { useLoad } from '@/core/useLoad';
import { PageShell } from '@/features/shell/PageShell';
import { buildWarehouseHubModel } from '@/ui/hubModels';
import { OperationCard } from '@/ui/OperationCard';
import { SummaryBar } from '@/ui/SummaryBar';
import { stockFigures, stockSections } from './warehouseCard';

export function WarehouseHubScreen() {
  const styles = useStyles();
  const { id } = useLocalSearchParams<{ id: string }>();
  const warehouse = useLoad([id], (org) => getWarehouse(org, id), 'Не удалось открыть склад');
  const balances = useLoad(
    [id],
    (org) => getBalances(org, { warehouse_id: id, location_type: 'warehouse' }),
    'Не удалось загрузить остатки',
  );
  // Asks for at most 20 movements, so the section built from them is not a full history and totals
  // must not be taken from it.
  const movements = useLoad(
    [id],
    (org) => getMovements(org, { location_type: 'warehouse', location_id: id, limit: 20 }),
    'Не удалось загрузить движения',
  );

  // Waits for the warehouse, so that no figures stand above a card that is still loading or has
  // failed. Balances not read yet pass as an empty list.
  const figures = warehouse.data ? stockFigures(balances.data ?? []) : [];
  // The card's `sections` prop comes after the spread of this model and replaces the model's own,
  // which is why the model's sections are joined in again there.
  const model = warehouse.data ? buildWarehouseHubModel(warehouse.data) : { title: 'Склад', sections: [] };
  return (
    <PageShell title="Склад" backMode="history" backTo="/places" backLabel="Места">
      <ScrollView contentContainerStyle={styles.page}>
        {figures.length > 0 && <SummaryBar items={figures} note="По средней цене поступлений" style={styles.figures} />}
        <OperationCard
          {...model}
          sections={warehouse.data ? [...model.sections, ...stockSections(balances, movements)] : []}
          loading={warehouse.loading}
          error={warehouse.error}
          onRetry={() => Promise.all([warehouse.reload(), balances.reload(), movements.reload()])}
        />
      </ScrollView>
    </PageShell>
  );
}

const useStyles = createStyles(({ sizes }) => ({
  page: { gap: sizes.gap, padding: sizes.screenPadding },
  // As wide as the card below.
  figures: { width: '100%', maxWidth: sizes.sheetMaxWidth, alignSelf: 'center', marginHorizontal: 0, marginBottom: 0 },
}));
