/*
 * Holds the search and the texts of the stock card, apart from any drawing. The narrow row takes
 * rowFacts and rowCost, the table takes tableParties, tableDetails and tableWarning, and both show
 * entries that passed searchEntries. Parts are built one by one and put together with joinParts,
 * which leaves out the missing ones.
 */
import type { MaterialMovement, MaterialStockCard } from '@/api/stock/movements';
import { knownMoney } from '@/core/text/format';
import { joinParts } from '@/core/text/text';
import {
  captioned,
  financeWarning,
  isSale,
  marginText,
  movementDay,
  postedBy,
  routeText,
} from '@/features/stock/movement/movementLines';
import { deliveryFinanceLabel, deliverySummary } from '@/features/stock/rules/deliveryTexts';

/** A movement with what was left of the material after it. */
export type StockCardEntry = NonNullable<MaterialStockCard['movements']>[number];

/** Those whose documents or partners hold the search text as it is typed, whatever its case. */
export function searchEntries(entries: readonly StockCardEntry[], search: string) {
  // Trimmed here too, so a caller may pass raw input. A blank search returns the same array, not a
  // copy.
  const wanted = search.trim().toLowerCase();
  if (!wanted) return entries;
  // Fields are turned into text before comparing, so a numeric document number can be searched by
  // some of its digits. Places aren't among the fields.
  return entries.filter(({ receipt_number, supplier_doc_number, counterparty_name, recipient_name }) =>
    [receipt_number, supplier_doc_number, counterparty_name, recipient_name].some(
      (field) => field && String(field).toLowerCase().includes(wanted),
    ),
  );
}

/** The second line of a narrow row. */
export const rowFacts = (movement: MaterialMovement) =>
  joinParts([
    movementDay(movement),
    movement.from_location_name && movement.to_location_name && routeText(movement),
    captioned('получатель:', movement.recipient_name),
    movement.counterparty_name,
    captioned('документ', movement.receipt_number),
    captioned('вх.', movement.supplier_doc_number),
  ]);

/**
 * Without a known cost the whole line is dropped, margin included. In saleDetails below, the two
 * stand on their own.
 */
export function rowCost(sale: MaterialMovement) {
  const cost = captioned('Себестоимость:', knownMoney(sale.cost_amount));
  return cost && joinParts([cost, marginText(sale)]);
}

/**
 * Leaves out the date and the route, which rowFacts includes, because the table has columns for
 * them.
 */
export const tableParties = (movement: MaterialMovement) =>
  joinParts([
    movement.counterparty_name,
    captioned('получатель:', movement.recipient_name),
    captioned('ПН', movement.receipt_number),
    captioned('вх.', movement.supplier_doc_number),
  ]);

function saleDetails(sale: MaterialMovement) {
  // The finance state is only added in brackets to a delivery that has a summary, and never stands
  // alone.
  const delivery = captioned('доставка:', deliverySummary(sale.delivery));
  const state = deliveryFinanceLabel(sale.delivery?.finance_status);
  return joinParts([
    captioned('себестоимость', knownMoney(sale.cost_amount)),
    marginText(sale),
    delivery && state ? `${delivery} (${state})` : delivery,
  ]);
}

export const tableDetails = (movement: MaterialMovement) =>
  joinParts([movement.comment, isSale(movement) && saleDetails(movement), postedBy(movement)]);

/**
 * Only one warning fits the row. The purchase error is shown when financeWarning gives null or
 * undefined, so a failed sale hides it.
 */
export const tableWarning = (movement: MaterialMovement) =>
  financeWarning(movement) ?? captioned('Проводка закупки:', movement.purchase_finance_error);
