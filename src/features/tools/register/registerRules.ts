/*
 * Turns tools and stock balances into what the register shows: whether a tool fits a search, the
 * line under its title, and the summary figures. Everything is computed from the lists passed in,
 * with no state and no requests. The figures therefore cover exactly the rows that the caller
 * gives.
 */
import { TOOL_STATUS_LABELS, type Tool, type ToolBalance } from '@/api/tools/tools';
import { knownMoney, money } from '@/core/text/format';
import { roundKopecks, sumOf } from '@/core/text/numbers';
import { matchesQuery } from '@/core/text/search';
import { joinParts, labelOf } from '@/core/text/text';
import { inventoryText } from '@/features/tools/rules/toolTexts';
import type { SummaryItem } from '@/ui/lists/SummaryBar';

export const toolMatches = (tool: Tool, query: string) =>
  matchesQuery(
    [
      tool.title,
      tool.inventory_number,
      tool.article,
      tool.description,
      labelOf(TOOL_STATUS_LABELS, tool.status),
      tool.condition_comment,
      tool.current_work_object_title,
      tool.current_location_name,
      tool.current_recipient_name,
    ],
    query,
  );

/** The line under a tool's title. */
export const toolFacts = ({ inventory_number, article, current_location_name, current_recipient_name, price }: Tool) =>
  joinParts([
    inventoryText(inventory_number),
    article && `арт. ${article}`,
    current_location_name,
    current_recipient_name && `у ${current_recipient_name}`,
    // Torn over two lines, "17 800,00 ₽" would read as 800 roubles.
    knownMoney(price)?.replaceAll(' ', '\u00A0') ?? 'без цены',
  ]);

/** The figures of the register; none for an empty one. */
export function inventoryFigures(tools: readonly Tool[]): SummaryItem[] {
  // An empty list gives no items at all rather than a row of zeros.
  if (tools.length === 0) return [];
  const countOf = (status: string) => String(tools.filter((tool) => tool.status === status).length);
  // `knownMoney` gives text, so a price of 0 is a non-empty string and counts as known; testing
  // the number itself would count it as missing.
  const unpriced = tools.filter(({ price }) => !knownMoney(price)).length;
  const noPrice: SummaryItem = { key: 'no_price', label: 'Без цены', value: `${unpriced} шт`, tone: 'warning' };
  return [
    { key: 'count', label: 'Инструментов', value: String(tools.length) },
    { key: 'cost', label: 'Стоимость парка', value: money(sumOf(tools, ({ price }) => Number(price ?? 0))) },
    { key: 'issued', label: 'Выдано', value: countOf('issued') },
    { key: 'retired', label: 'Списано', value: countOf('retired') },
    ...(unpriced ? [noPrice] : []),
  ];
}

/**
 * Unlike the register's figures, these are returned for an empty list too, as zeros.
 */
export function balanceFigures(balances: readonly ToolBalance[]): SummaryItem[] {
  // A balance with no average price adds nothing to the cost, though its quantity still counts.
  // Rounding is done once, on the total: 3 × 100 plus 3 with no price gives 300.
  const cost = roundKopecks(sumOf(balances, ({ avg_price, quantity }) => (avg_price ?? 0) * quantity));
  return [
    { key: 'positions', label: 'Позиций', value: String(balances.length) },
    { key: 'qty', label: 'Всего, шт', value: String(sumOf(balances, ({ quantity }) => Number(quantity))) },
    { key: 'cost', label: 'Стоимость остатков', value: money(cost) },
  ];
}
