/*
 * Keeps a tool, its issues and its journal in step while it is handed out, answered for, taken
 * back or moved. A step that the current status does not allow is refused before anything changes;
 * otherwise the records of db are updated in place. An issue goes from waiting to confirmed or
 * rejected, and from confirmed to returned.
 */
import { find, newId, titleOf } from './collection';
import type { Db, Row } from './db';
import { Refusal } from './errors';
import { recipientName } from './places';

/** Its id is null for the main warehouse. */
export type Place = [type: unknown, id: unknown];

const now = () => new Date().toISOString();

/** What may happen to a tool. A person's own page and the page of a link answer an issue through the same rules. */
export function toolRules(db: Db) {
  const tools: Row[] = db.tools;
  const issues: Row[] = db.toolIssues;
  const movements: Row[] = db.toolMovements;

  const placeOf = (tool: Row): Place => [tool.current_location_type, tool.current_location_id ?? null];

  function put(tool: Row, [type, id]: Place, status = 'available') {
    Object.assign(tool, { status, current_location_kind: type, current_location_type: type, current_location_id: id });
  }

  const log = (tool: Row, movement_type: string, details: object) =>
    movements.unshift({
      id: newId('tool-movement'),
      tool_id: tool.id,
      movement_type,
      movement_date: now(),
      created_by_id: 'user-1',
      ...details,
    });

  function issue(tool: Row, body: Record<string, unknown>): Row {
    if (tool.status !== 'available') throw new Refusal(409, 'Выдать можно только инструмент со склада');
    const { recipient_type, recipient_id } = body;
    if (!recipientName(db, recipient_type, recipient_id)) throw new Refusal(400, 'Получатель не найден');
    const id = newId('tool-issue');
    // The body is spread first, so it cannot set the id, the status or the history.
    const made = { ...body, id, tool_id: tool.id, status: 'waiting', link_token: id, history: [] };
    issues.unshift(made);
    log(tool, 'issue', { from: placeOf(tool), recipient_type, recipient_id });
    // Type and id of the location stay as they were: a rejected issue uses them to lay the tool
    // back.
    Object.assign(tool, { status: 'issued', current_location_kind: 'recipient' });
    return made;
  }

  // Lets an issue leave the given status only once: a second answer finds another status and is
  // refused before the tool or the journal is touched.
  function settle(issued: Row, from: string, status: string, comment: unknown) {
    if (issued.status !== from) throw new Refusal(409, 'На эту выдачу уже ответили');
    const history = Array.isArray(issued.history) ? issued.history : [];
    Object.assign(issued, { status, history: [...history, { status, changed_at: now(), comment }] });
  }

  function answer(issued: Row, accepted: boolean, comment: unknown) {
    settle(issued, 'waiting', accepted ? 'confirmed' : 'rejected', comment);
    const tool = find(tools, issued.tool_id);
    if (accepted) return;
    // Puts the tool where it already was; what changes is the status, and the kind, from recipient
    // back to the place.
    put(tool, placeOf(tool));
    log(tool, 'return', { to: placeOf(tool), comment });
  }

  function takeBack(issued: Row, { warehouse_id, broken, return_comment }: Record<string, unknown>) {
    settle(issued, 'confirmed', 'returned', return_comment);
    const tool = find(tools, issued.tool_id);
    put(tool, ['warehouse', warehouse_id], broken ? 'broken' : 'available');
    log(tool, 'return', { to: placeOf(tool), comment: return_comment });
  }

  function move(tool: Row, to: Place, details: object = {}) {
    if (tool.status === 'retired') throw new Refusal(409, 'Списанный инструмент перемещать нельзя');
    if (tool.status === 'issued') throw new Refusal(409, 'Инструмент выдан — сначала оформите возврат');
    // Logged before put, since placeOf reads the place the tool is about to leave.
    log(tool, 'transfer', { from: placeOf(tool), to, ...details });
    // Without the status, put would fall back to available, and a broken tool would look mended by
    // a move.
    put(tool, to, String(tool.status));
  }

  const showIssue = (row: Row) => ({
    ...row,
    tool_title: titleOf(tools, row.tool_id),
    recipient_name: recipientName(db, row.recipient_type, row.recipient_id),
  });

  return { placeOf, put, log, issue, answer, takeBack, move, showIssue };
}
