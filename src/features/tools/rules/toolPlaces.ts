import type { Id, PlaceType } from '@/api/common/types';
import type { Tool, ToolMovement } from '@/api/tools/tools';
import { NONE } from '@/core/text/format';
import type { SelectOption } from '@/ui/fields/options';

/** The main warehouse has no id; this stands for it in a select and never reaches the server. */
export const MAIN_WAREHOUSE = { value: '__main__', label: 'Основной склад организации' };

/** The id that the server takes for a chosen place. */
export const placeId = (choice: string) => (choice === MAIN_WAREHOUSE.value ? null : choice);

export interface ToolPlace {
  type: PlaceType;
  /** Null is the main warehouse. */
  id: Id | null;
}

export type PlacedTool = Pick<
  Tool,
  'status' | 'current_location_kind' | 'current_location_type' | 'current_location_id' | 'current_location_name'
>;

/** Where a tool lies in stock; nowhere while a person holds it, or once it is written off. */
export function toolCurrentPlace(tool: PlacedTool): ToolPlace | null {
  const { current_location_kind: kind, current_location_type: type, current_location_id: id } = tool;
  if (kind === 'written_off' || kind === 'recipient') return null;
  return type === 'object' || type === 'warehouse' ? { type, id: id ?? null } : null;
}

const NAMELESS_PLACES: Record<string, string> = { issued: 'у получателя', retired: 'списан' };

export const currentPlaceName = ({ current_location_name, status }: PlacedTool) =>
  current_location_name || NAMELESS_PLACES[status] || 'Основной склад';

export function moveBlockedReason({ status, current_location_kind }: PlacedTool): string | null {
  if (status === 'retired') return 'Списанный инструмент перемещать нельзя.';
  const isHeld = status === 'issued' && current_location_kind === 'recipient';
  return isHeld ? 'Инструмент выдан — сначала оформите возврат.' : null;
}

/** An issued tool goes from object to object only. */
export const moveFormDefaults = (tool: PlacedTool): { type: PlaceType; destination: string | null } => ({
  type: tool.status === 'issued' ? 'object' : (toolCurrentPlace(tool)?.type ?? 'warehouse'),
  destination: null,
});

export function isCurrentDestination(tool: PlacedTool, type: PlaceType, destination?: string | null) {
  const place = toolCurrentPlace(tool);
  return place?.type === type && (destination ?? '') === (place.id ?? MAIN_WAREHOUSE.value);
}

export const moveDestinationOptions = (tool: PlacedTool, type: PlaceType, options: readonly SelectOption[]) =>
  options.filter(({ value }) => !isCurrentDestination(tool, type, value));

export function moveValidationError(tool: PlacedTool, type: PlaceType, destination: string | null): string | null {
  const blocked = moveBlockedReason(tool);
  if (blocked) return blocked;
  if (!destination) return type === 'object' ? 'Выберите объект' : 'Выберите склад';
  const stays = isCurrentDestination(tool, type, destination);
  return stays ? 'Инструмент уже находится здесь — выберите другое место.' : null;
}

/** From where to where an entry of the journal took the tool. */
export function movementRoute(movement: Omit<ToolMovement, 'id'>): string {
  const { movement_type, from_location_name, to_location_name: to, recipient_name } = movement;
  const from = from_location_name || NONE;
  if (movement_type === 'receipt') return `→ ${to || 'склад'}`;
  if (movement_type === 'write_off') return `${from} → списание`;
  if (movement_type === 'issue') return `${from} → ${recipient_name || to || 'получатель'}`;
  return `${from} → ${to || NONE}`;
}
