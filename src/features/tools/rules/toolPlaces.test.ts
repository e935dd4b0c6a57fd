/*
 * Checks the rules for moving a tool as tables of cases: where the form starts, which destinations
 * it offers, why a move is refused, and how a journal entry reads as a route. The rules are plain
 * functions, so nothing is rendered and each row is a tool or movement with its expected answer.
 */
import type { PlaceType } from '@/api/common/types';
import {
  moveDestinationOptions,
  moveFormDefaults,
  movementRoute,
  moveValidationError,
  type PlacedTool,
} from './toolPlaces';

/**
 * The kind follows the type unless it is given. A tool that is held or written off keeps a type
 * and id here, while its kind says that it isn't in stock.
 */
const at = (type: string, id: string | null, status = 'available', kind = type): PlacedTool => ({
  status,
  current_location_kind: kind,
  current_location_type: type,
  current_location_id: id,
});
/**
 * The same two values are offered for both types, so a row shows that a place is left out only
 * when type and id both match.
 */
const offered = (tool: PlacedTool, type: PlaceType) =>
  moveDestinationOptions(
    tool,
    type,
    ['__main__', '7'].map((value) => ({ value, label: value })),
  ).map(({ value }) => value);

// A tool in stock loses exactly one option, its own place. One that is written off or with a
// recipient has no place in stock, so nothing is left out.
test.each<[string, PlacedTool, starts: PlaceType, warehouses: string[], objects: string[]]>([
  ['in the main warehouse', at('warehouse', null), 'warehouse', ['7'], ['__main__', '7']],
  ['in a named one', at('warehouse', '7'), 'warehouse', ['__main__'], ['__main__', '7']],
  ['on an object', at('object', '7'), 'object', ['__main__', '7'], ['__main__']],
  ['written off', at('object', '7', 'retired', 'written_off'), 'warehouse', ['__main__', '7'], ['__main__', '7']],
  ['issued', at('warehouse', '7', 'issued', 'recipient'), 'object', ['__main__', '7'], ['__main__', '7']],
])('the move of a tool %s', (_, tool, starts, warehouses, objects) => {
  expect(moveFormDefaults(tool).type).toBe(starts);
  expect([offered(tool, 'warehouse'), offered(tool, 'object')]).toEqual([warehouses, objects]);
});

// Covers the order of the checks: a retired tool is refused before its missing destination is
// noticed. An issued tool is blocked only if a recipient holds it, so one issued on an object may
// move.
test.each<[PlacedTool, PlaceType, string | null, string | null]>([
  [at('object', '7', 'retired', 'recipient'), 'object', null, 'Списанный инструмент перемещать нельзя.'],
  [at('object', '7', 'issued', 'recipient'), 'object', '8', 'Инструмент выдан — сначала оформите возврат.'],
  [at('object', '7', 'issued'), 'object', '8', null],
  [at('object', '7', 'broken', 'recipient'), 'object', '7', null],
  [at('object', '7'), 'object', '', 'Выберите объект'],
  [at('object', '7'), 'warehouse', null, 'Выберите склад'],
  [at('warehouse', null), 'warehouse', '__main__', 'Инструмент уже находится здесь — выберите другое место.'],
])('%j to %s %s: %s', (tool, type, destination, error) =>
  expect(moveValidationError(tool, type, destination)).toBe(error),
);

// A receipt ignores where it came from and a write-off where it went. An issue names the recipient
// first, and a return ignores the recipient.
test.each([
  [{ movement_type: 'receipt', from_location_name: 'А' }, '→ склад'],
  [{ movement_type: 'write_off', from_location_name: 'Склад 1', to_location_name: 'Б' }, 'Склад 1 → списание'],
  [{ movement_type: 'issue', to_location_name: 'Б', recipient_name: 'Белов' }, '— → Белов'],
  [{ movement_type: 'issue', recipient_name: '' }, '— → получатель'],
  [{ movement_type: 'return', to_location_name: 'Б', recipient_name: 'Белов' }, '— → Б'],
  [{ movement_type: 'transfer' }, '— → —'],
])('the route of %j is %s', (movement, route) => expect(movementRoute(movement)).toBe(route));
