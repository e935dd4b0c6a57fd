import { View } from 'react-native';
import type { ToolMovement } from '@/api/tools/tools';
import { money } from '@/core/text/format';
import { movementDate, movementLabel } from '@/features/tools/rules/toolTexts';
import { TextLink } from '@/ui/controls/TextLink';
import { Label } from '@/ui/fields/Label';
import { type Column, Table } from '@/ui/lists/Table';
import type { Paged } from '@/ui/lists/usePagedList';
import { toolMovementAmount } from './toolCardModel';

function routeOf({ from_location_name: from, to_location_name: to, recipient_name }: ToolMovement) {
  if (to) return from ? `${from} → ${to}` : `→ ${to}`;
  return from ? `из ${from}` : recipient_name && `кому: ${recipient_name}`;
}

const COLUMNS: Column<ToolMovement>[] = [
  { title: 'Дата', width: 78, cell: movementDate },
  { title: 'Операция', width: 100, cell: movementLabel },
  { title: 'Маршрут', width: 130, share: 1, cell: routeOf },
  { title: 'Цена', width: 84, right: true, cell: ({ price }) => money(price) },
  { title: 'Сумма', width: 96, right: true, cell: (movement) => money(toolMovementAmount(movement)) },
  { title: 'Кто', width: 110, optional: true, cell: ({ created_by_name }) => created_by_name },
];

/** The whole journal of a tool, page by page, for a wide window. */
export function ToolMovementsTable({ movements }: { movements: Paged<ToolMovement> }) {
  const { data, hasMore, loadingMore, loadMore } = movements;
  if (!data?.length) return null;
  return (
    <View>
      <Label label="Журнал движений" />
      <Table columns={COLUMNS} data={data} keyExtractor={({ id }) => id} />
      {hasMore && (
        <TextLink title={loadingMore ? 'Загружаем…' : 'Показать ещё'} disabled={loadingMore} onPress={loadMore} />
      )}
    </View>
  );
}
