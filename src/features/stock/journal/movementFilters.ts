/*
 * Describes the filters of the movement journal and turns their values into a server query. The
 * specs and the query builder meet only through the string keys: what a user enters under a spec's
 * key is read back from the values by the same key. Blank or unreadable input becomes undefined,
 * so it sets no condition.
 */
import type { Id } from '@/api/common/types';
import { MOVEMENT_LABELS, type MovementQuery, type MovementType } from '@/api/stock/movements';
import { parsePlace, placeOptions } from '@/api/stock/places';
import { readDate } from '@/core/text/read';
import type { JournalDocument } from '@/features/stock/documentRef';
import { labelOptions, type SelectOption } from '@/ui/fields/options';
import type { FilterSpec, FilterValues } from '@/ui/filters/filterSpecs';

type Titled = { id: Id; title: string };

/**
 * A list that is not given counts as empty: its select then offers just the "all" choice.
 */
export interface FilterLists {
  materials?: readonly (Titled & { unit?: string | null })[];
  warehouses?: readonly Titled[];
  objects?: readonly Titled[];
  counterparties?: readonly Titled[];
}

/**
 * Puts an option with an empty value first, which lets the user take a choice back; the query
 * builder reads the empty value as no filter.
 */
const oneOf = (all: string, options: readonly SelectOption[]) =>
  ({ control: 'searchable-select', placeholder: all, options: [{ value: '', label: all }, ...options] }) as const;

/**
 * A key renamed here must be renamed in buildMovementQuery too, or its filter silently drops out
 * of the request.
 */
export function movementFilterSpecs(lists: FilterLists): FilterSpec[] {
  const materials = (lists.materials ?? []).map(({ id, title, unit }) => ({
    value: id,
    label: unit ? `${title} (${unit})` : title,
  }));
  const counterparties = (lists.counterparties ?? []).map(({ id, title }) => ({ value: id, label: title }));
  // Warehouses and objects share one select, so its value has to tell the type as well as the id;
  // parsePlace splits it again.
  const places = placeOptions(lists.warehouses, lists.objects);
  const types = [{ value: '', label: 'Все операции' }, ...labelOptions(MOVEMENT_LABELS)];
  return [
    { key: 'material', label: 'Материал', axis: 'what', apiParam: 'material_id', ...oneOf('Все материалы', materials) },
    { key: 'place', label: 'Место', axis: 'where', ...oneOf('Все места', places) },
    { key: 'type', label: 'Тип операции', axis: 'type', control: 'chips', options: types },
    { key: 'dateFrom', label: 'Дата с', axis: 'when', control: 'date', placeholder: 'ДД.ММ.ГГГГ' },
    { key: 'dateTo', label: 'Дата по', axis: 'when', control: 'date', placeholder: 'ДД.ММ.ГГГГ' },
    {
      key: 'receiptNumber',
      label: '№ ПН',
      axis: 'doc',
      control: 'text',
      apiParam: 'receipt_number',
      placeholder: 'ПН-12',
      hint: 'Ищем и ПН-N, и номер входящего документа',
    },
    {
      key: 'supplierDoc',
      label: '№ входящего документа',
      axis: 'doc',
      control: 'text',
      placeholder: 'номер накладной поставщика',
    },
    {
      key: 'counterparty',
      label: 'Поставщик / покупатель',
      axis: 'who',
      apiParam: 'counterparty_id',
      ...oneOf('Все контрагенты', counterparties),
    },
    {
      key: 'q',
      label: 'Поиск по движениям',
      axis: 'what',
      control: 'text',
      apiParam: 'q',
      placeholder: 'Материал, покупатель, место, документ…',
      hint: 'Свободный поиск по обрывкам сведений',
    },
  ];
}

const isMovementType = (code?: string | null): code is MovementType => (code ?? '') in MOVEMENT_LABELS;

/** A date stays out of the request until it reads as one. */
const dayOf = (text?: string | null) => readDate(text ?? '', 'Дата').value ?? undefined;

/**
 * Values are trimmed first: with receiptNumber "  " and supplierDoc " 77 " the request carries
 * receipt_number "77". When both numbers are filled in, receiptNumber wins. The document narrows
 * the journal by one id, for a receipt or for a sale, never both.
 */
export function buildMovementQuery(values: FilterValues, document?: JournalDocument): MovementQuery {
  const text = (key: string) => values[key]?.trim() || undefined;
  const place = parsePlace(values.place);
  return {
    material_id: text('material'),
    movement_type: isMovementType(values.type) ? values.type : undefined,
    location_type: place?.type,
    location_id: place?.id,
    start_date: dayOf(values.dateFrom),
    end_date: dayOf(values.dateTo),
    // The server has one parameter for both numbers.
    receipt_number: text('receiptNumber') ?? text('supplierDoc'),
    counterparty_id: text('counterparty'),
    q: text('q'),
    receipt_document_id: document?.kind === 'receipt' ? document.id : undefined,
    sale_document_id: document?.kind === 'sale' ? document.id : undefined,
  };
}
