/*
 * Shows one warehouse as a card, with its stock figures above and its stock sections after the
 * warehouse's own. One load brings both the warehouse and its balances, and the stock sections
 * receive the same reload, so a change made there can refresh the whole card.
 */
import { useLocalSearchParams } from 'expo-router';
import { useLoad } from '@/core/screen/useLoad';
import { PageShell } from '@/features/shell/PageShell';
import { CardPage } from '@/ui/cards/CardPage';
import { buildWarehouseHubModel } from '@/ui/cards/hubModels';
import { OperationCard } from '@/ui/cards/OperationCard';
import { RetryLine } from '@/ui/controls/RetryLine';
import { SummaryBar } from '@/ui/lists/SummaryBar';
import { readWarehouse, stockFigures, stockSections } from './warehouseCard';

export function WarehouseHubScreen() {
  const { id } = useLocalSearchParams<{ id: string }>();
  const { data, loading, error, reload } = useLoad([], (org) => readWarehouse(org, id), 'Не удалось открыть склад', {
    about: id,
  });
  // Before the data arrives the figures are worked out from an empty list; the bar is drawn only
  // if there are any.
  const figures = stockFigures(data?.balances.items ?? []);
  const model = data ? buildWarehouseHubModel(data.warehouse) : { title: 'Склад', sections: [] };
  // An error is shown in one place: above the card when older data is still on screen, otherwise
  // in the card itself.
  return (
    <PageShell title="Склад" backMode="history" backTo="/places" backLabel="Места">
      <CardPage>
        {data && <RetryLine text={error} onRetry={reload} padded={false} />}
        {figures.length > 0 && <SummaryBar items={figures} note="По средней цене поступлений" overCard />}
        <OperationCard
          {...model}
          sections={data ? [...model.sections, ...stockSections(data, reload)] : []}
          loading={loading}
          error={data ? undefined : error}
          onRetry={reload}
        />
      </CardPage>
    </PageShell>
  );
}
