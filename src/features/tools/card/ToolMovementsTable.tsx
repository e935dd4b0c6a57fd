/*
 * Lays out the movements of a tool as a table, with a link that asks for the next page while there
 * is one. It holds no state: rows, progress and loadMore come from the paged list of its caller,
 * so the table and the card's short journal show the same data.
 */
import { View } from 'react-native';
import type { ToolMovement } from '@/api/tools/tools';
import { money } from '@/core/text/format';
import { captioned, routeText } from '@/features/stock/movement/movementLines';
import { movementDate, movementLabel } from '@/features/tools/rules/toolTexts';
import { TextLink } from '@/ui/controls/TextLink';
import { Label } from '@/ui/fields/Label';
import { type Column, Table } from '@/ui/lists/Table';
import type { Paged } from '@/ui/lists/usePagedList';
import { toolMovementAmount } from './toolCardModel';

/**
 * A movement with no route shows its recipient instead. The sum goes through toolMovementAmount,
 * as in the card's journal, so a row without an amount falls back to its price and the two views
 * agree.
 */
const COLUMNS: Column<ToolMovement>[] = [
  { title: 'Дата', width: 78, cell: movementDate },
  { title: 'Операция', width: 100, cell: movementLabel },
  { title: 'Маршрут', width: 130, share: 1, cell: (row) => routeText(row) ?? captioned('кому:', row.recipient_name) },
  { title: 'Цена', width: 84, right: true, cell: ({ price }) => money(price) },
  { title: 'Сумма', width: 96, right: true, cell: (movement) => money(toolMovementAmount(movement)) },
  { title: 'Кто', width: 110, optional: true, cell: ({ created_by_name }) => created_by_name },
];

/** The whole journal of a tool, page by page, for a wide window. */
export function ToolMovementsTable({ movements }: { movements: Paged<ToolMovement> }) {
  const { data, hasMore, loadingMore, loadMore } = movements;
  // Covers both a list not read yet and an empty one; the heading goes as well.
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
