/*
 * Turns an inventory count into the model that the operation card draws: a passport section with
 * the document's details and a section with one row per line. It is a plain mapping that reads
 * nothing but its argument, so the same count gives the same card.
 */
import { INVENTORY_STATUS_LABELS, type InventoryCount, type InventoryCountLine } from '@/api/stock/inventory';
import { placeName } from '@/api/stock/places';
import { dateRu } from '@/core/text/format';
import { isGiven } from '@/core/text/numbers';
import { joinParts, labelOf } from '@/core/text/text';
import type { CardRow, OperationCardModel } from '@/ui/cards/operationCardModel';

/** A long list of lines starts closed: they stand in the fact entry, or are looked up on purpose. */
const MANY_LINES = 100;

/**
 * An empty title gets the fallback as well as a missing one.
 */
export const materialOf = ({ material_title }: InventoryCountLine) => material_title || 'материал';

/** A total as text; missing where the server sent none, empty for 0. */
const total = (value?: number | null) => (value === undefined ? undefined : Number(value) ? String(value) : null);

/**
 * A delta of 0 or a missing one adds no discrepancy and no danger tone. With 10 by the books, a
 * fact of 8 and a delta of -2, the value is joined from "учёт 10", "факт 8" and "расхождение -2",
 * in the danger tone. The delta is taken as given, not computed from the other two.
 */
function lineRow(line: InventoryCountLine): CardRow {
  const { book_quantity, fact_quantity, delta } = line;
  const fact = isGiven(fact_quantity) ? `факт ${fact_quantity}` : 'факт не введён';
  return {
    label: materialOf(line),
    value: joinParts([`учёт ${book_quantity}`, fact, Boolean(delta) && `расхождение ${delta}`]),
    tone: delta ? 'danger' : undefined,
  };
}

export function buildInventoryCardModel(count: InventoryCount): OperationCardModel {
  // A count may come without its lines; the empty default then gives "Строки (0)". The position
  // count prefers the server's `lines_total` and falls back to the number of lines at hand. The
  // lines section starts open at 100 lines and closed from 101.
  const { number, location_name, location_type, status, comment, created_by_name, lines = [] } = count;
  return {
    title: number,
    subtitle: location_name,
    sections: [
      {
        key: 'passport',
        title: 'Документ',
        icon: 'clipboard-check-outline',
        collapsible: false,
        rows: [
          { label: 'Номер', value: number },
          { label: 'Дата', value: dateRu(count.count_date) },
          { label: 'Место', value: placeName(location_type, location_name) },
          {
            label: 'Статус',
            value: labelOf(INVENTORY_STATUS_LABELS, status),
            tone: status === 'posted' ? 'success' : undefined,
          },
          { label: 'Позиций', value: `${count.lines_total ?? lines.length} (с фактом ${count.with_fact ?? 0})` },
          { label: 'Недостача', value: total(count.shortage_total), emptyText: 'нет' },
          { label: 'Излишек', value: total(count.surplus_total), emptyText: 'нет' },
          { label: 'Автор', value: created_by_name },
          { label: 'Комментарий', value: comment, emptyText: 'без комментария' },
        ],
      },
      {
        key: 'lines',
        title: `Строки (${lines.length})`,
        icon: 'format-list-bulleted',
        defaultOpen: lines.length <= MANY_LINES,
        rows: lines.map(lineRow),
      },
    ],
  };
}
