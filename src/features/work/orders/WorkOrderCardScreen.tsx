/*
 * Loads the card of the order named in the address and draws it as a bar of figures above a
 * detailed card with links to the object and to money. Both parts are built from the same loaded
 * answer. Until there is one, a bare card under the same title shows the loading state or the
 * error with its retry.
 */
import { getWorkOrderCard, type WorkOrder } from '@/api/work/workOrders';
import { openAddress } from '@/core/screen/addresses';
import { useLoad } from '@/core/screen/useLoad';
import { PageShell } from '@/features/shell/PageShell';
import { CardPage } from '@/ui/cards/CardPage';
import { OperationCard } from '@/ui/cards/OperationCard';
import type { CardAction } from '@/ui/cards/operationCardModel';
import { useParam } from '@/ui/hooks/useParams';
import { SummaryBar } from '@/ui/lists/SummaryBar';
import { buildWorkOrderCardModel, orderFigures } from './orderCard';

const TITLE = 'Карточка наряда';

/**
 * The object's button comes first and exists only for an order that has an object; the money
 * button is there either way.
 */
function actionsOf({ object_id: id }: WorkOrder): CardAction[] {
  const toMoney: CardAction = {
    key: 'money',
    label: 'Деньги',
    icon: 'cash-multiple',
    onPress: () => openAddress('/money'),
  };
  if (!id) return [toMoney];
  const onPress = () => openAddress('/objects/[id]', { id });
  return [{ key: 'object', label: 'Объект', icon: 'office-building-outline', onPress }, toMoney];
}

export function WorkOrderCardScreen() {
  // An address without an id gives an empty string, which turns the load off through enabled.
  const id = useParam('id') ?? '';
  const { data, loading, error, reload } = useLoad(
    [],
    () => getWorkOrderCard(id),
    'Не удалось открыть карточку наряда',
    { about: id, enabled: id !== '' },
  );
  // An error hides data still held from an earlier load, so that the message and its retry take
  // the card's place.
  const card = error ? undefined : data;
  const model = card && buildWorkOrderCardModel(card);

  return (
    <PageShell title={TITLE} backMode="history" backTo="/work-orders" backLabel="Наряды">
      <CardPage>
        {card && model ? (
          <>
            <SummaryBar items={orderFigures(card)} overCard />
            <OperationCard {...model} note={model.notes.join(' ') || null} actions={actionsOf(card.order)} />
          </>
        ) : (
          <OperationCard title={TITLE} sections={[]} loading={loading} error={error} onRetry={reload} />
        )}
      </CardPage>
    </PageShell>
  );
}
