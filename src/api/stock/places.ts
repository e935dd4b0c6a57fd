import type { Id, PlaceType } from '@/api/common/types';
import { path } from '@/core/server/path';
import { NONE } from '@/core/text/format';
import { labelOf, splitRef } from '@/core/text/text';

/** A place that holds stock, as one text: "warehouse:17" or "object:4". */
export type PlaceRef = string;

export interface PlaceOption {
  value: PlaceRef;
  label: string;
  /** Without "Склад: " or "Объект: ". */
  title: string;
}

type Titled = { id: Id; title: string };
type Maybe = string | null | undefined;

export const placeRef = (type: PlaceType, id: Id): PlaceRef => `${type}:${id}`;

/** The two halves that the server takes; null when no place is chosen. */
export function parsePlace(ref?: PlaceRef | null): { type: PlaceType; id: Id } | null {
  const [type, id] = splitRef(ref ?? '');
  return id && (type === 'warehouse' || type === 'object') ? { type, id } : null;
}

const PLACE_TYPE_LABELS = { warehouse: 'Склад', object: 'Объект' };

/** A place's own name, or else its type in words. */
export const placeName = (type: Maybe, title: Maybe) => title || labelOf(PLACE_TYPE_LABELS, type, '');

/** "Склад: Основной"; whatever is no warehouse reads as an object. */
export const placeLabel = (type: Maybe, title: Maybe) =>
  `${type === 'warehouse' ? 'Склад' : 'Объект'}: ${title || NONE}`;

export const placeOption = (type: PlaceType, { id, title }: Titled): PlaceOption => ({
  value: placeRef(type, id),
  label: placeLabel(type, title),
  title,
});

export const placeOptions = (warehouses: readonly Titled[] = [], objects: readonly Titled[] = []) => [
  ...warehouses.map((warehouse) => placeOption('warehouse', warehouse)),
  ...objects.map((object) => placeOption('object', object)),
];

/** The address of a place's card; none for another type or without an id. */
export function locationHref(type: Maybe, id: Maybe): string | undefined {
  if (!id) return undefined;
  if (type === 'warehouse') return path`/places/warehouse/${id}`;
  return type === 'object' ? path`/objects/${id}` : undefined;
}
