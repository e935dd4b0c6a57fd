/*
 * Words the number of a tool and the date, type and heading of its movements for display.
 */
import { MOVEMENT_TYPE_LABELS, type ToolMovement } from '@/api/tools/tools';
import { dateRu } from '@/core/text/format';
import { labelOf } from '@/core/text/text';

export const inventoryText = (number?: string | null) => (number ? `Инв. № ${number}` : 'без номера');

/**
 * An entry with no movement date, or an empty one, falls back to when it was recorded.
 */
export const movementDate = ({ movement_date, created_at }: ToolMovement) => dateRu(movement_date || created_at);

export const movementLabel = ({ movement_type }: ToolMovement) => labelOf(MOVEMENT_TYPE_LABELS, movement_type);

/** "05.03.2025 · Выдача" */
export const movementHeading = (movement: ToolMovement) => `${movementDate(movement)} · ${movementLabel(movement)}`;
