import type { Roubles } from '@/api/common/types';
import { MOVEMENT_TYPE_LABELS, type ToolMovement } from '@/api/tools/tools';
import { dateRu, money } from '@/core/text/format';
import { labelOf } from '@/core/text/text';

/** An amount as text; nothing when it isn't known. Zero is an amount. */
export const knownMoney = (amount?: Roubles | null) => (amount === null || amount === undefined ? null : money(amount));

export const inventoryText = (number?: string | null) => (number ? `Инв. № ${number}` : 'без номера');

export const movementDate = ({ movement_date, created_at }: ToolMovement) => dateRu(movement_date || created_at);

export const movementLabel = ({ movement_type }: ToolMovement) => labelOf(MOVEMENT_TYPE_LABELS, movement_type);

/** "05.03.2025 · Выдача" */
export const movementHeading = (movement: ToolMovement) => `${movementDate(movement)} · ${movementLabel(movement)}`;
