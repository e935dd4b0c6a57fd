/*
 * Turns the tool lines of a receipt into tool records and takes them out of use again.
 * registerTools runs each piece of a line through register, then writes the resulting ids and
 * inventory numbers back onto the line. retireTools finds its tools by those stored ids, so a line
 * without them retires nothing.
 */
import { newId } from '../kit/collection';
import type { Db, Row } from '../kit/db';
import { type Place, toolRules } from '../tools/toolRules';
import type { Receipt, ToolLine } from './receiptRules';

/** Each piece of a confirmed tool line becomes a tool: it comes into a warehouse, then goes to an object or a person. */
export function registerTools(db: Db, receipt: Receipt) {
  const tools: Row[] = db.tools;
  const { put, log, move, issue } = toolRules(db);
  const received = receipt.to_location_type === 'warehouse' ? receipt.to_location_id : null;
  const store: Place = ['warehouse', receipt.tool_warehouse_id ?? received];

  function register({ title, article, price, inventory_numbers, wishes = {} }: ToolLine, piece: number) {
    // Only the first piece can stand for an existing tool: with a quantity of 3, piece 0 returns
    // that tool unchanged, and pieces 1 and 2 become new records. An id that matches nothing also
    // leads to a new tool.
    const known = piece === 0 && tools.find(({ id }) => id === wishes.existing_tool_id);
    if (known) return known;
    const id = newId('tool');
    const tool: Row = {
      id,
      title,
      article,
      price,
      inventory_number: inventory_numbers?.[piece] || id.replace('tool-new', 'ИН-Н'),
    };
    put(tool, store);
    tools.unshift(tool);
    log(tool, 'receipt', { to: store, price, amount: price });
    if (wishes.assign_object_id) move(tool, ['object', wishes.assign_object_id]);
    const { issue_recipient_type: recipient_type, issue_recipient_id: recipient_id } = wishes;
    if (recipient_id) issue(tool, { recipient_type, recipient_id });
    return tool;
  }

  for (const line of receipt.tool_items) {
    const made = Array.from({ length: line.quantity }, (_, piece) => register(line, piece));
    line.tool_ids = made.map(({ id }) => id);
    line.inventory_numbers = made.map(({ inventory_number }) => String(inventory_number));
  }
}

/** The tools that a reversed receipt brought in are written off. */
export function retireTools(db: Db, receipt: Receipt, reason: string) {
  const tools: Row[] = db.tools;
  // A tool that the line merely matched was there before the receipt, so it is kept out of the
  // list.
  const ids = receipt.tool_items.flatMap(({ tool_ids, wishes }) =>
    (tool_ids ?? []).filter((id) => id !== wishes?.existing_tool_id),
  );
  for (const tool of tools) {
    if (ids.includes(tool.id) && tool.status !== 'retired') toolRules(db).retire(tool, reason);
  }
}
