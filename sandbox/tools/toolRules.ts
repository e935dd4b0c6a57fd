/*
 * Carries a tool through issue, answer, return, transfer, breakdown and write-off, changing the
 * tool, its issue and the journal together in the arrays of db. The status says what may be done
 * with a tool and current_location_kind who or what holds it, while location type and id keep the
 * last place even when it is issued or written off. An issue runs from waiting to confirmed or
 * rejected, and from confirmed to returned; a write-off closes an open one as returned.
 */
import { find, newId, titleOf } from '../kit/collection';
import type { Db, Row } from '../kit/db';
import { Refusal } from '../kit/errors';
import { recipientName } from '../stock/places';

/** Its id is null for the main warehouse. */
export type Place = [type: unknown, id: unknown];

const now = () => new Date().toISOString();

/** What may happen to a tool. A person's own page and the page of a link answer an issue through the same rules. */
export function toolRules(db: Db) {
  const tools: Row[] = db.tools;
  const issues: Row[] = db.toolIssues;
  const movements: Row[] = db.toolMovements;

  const placeOf = (tool: Row): Place => [tool.current_location_type, tool.current_location_id ?? null];

  /** Lays a tool down. A broken one is broken wherever it lies. */
  function put(tool: Row, [type, id]: Place) {
    // Any status but broken becomes available here, issued and retired too, so a caller that wants
    // to keep one must set it again afterwards, as move does.
    const status = tool.status === 'broken' ? 'broken' : 'available';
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

  const openIssueOf = (tool: Row) =>
    issues.find((row) => row.tool_id === tool.id && ['waiting', 'confirmed'].includes(String(row.status)));

  function refuseStranger({ recipient_type, recipient_id }: Record<string, unknown>) {
    if (!recipientName(db, recipient_type, recipient_id)) throw new Refusal(400, 'Получатель не найден');
  }

  function issue(tool: Row, body: Record<string, unknown>): Row {
    if (tool.status !== 'available') throw new Refusal(409, 'Выдать можно только инструмент со склада');
    refuseStranger(body);
    const { recipient_type, recipient_id } = body;
    // No SMS leaves the sandbox, so the link can be told from the tool's id: /tools/tool-link-7 for tool-7.
    const link_token = tool.id.replace('tool', 'tool-link');
    const made = { ...body, id: newId('tool-issue'), tool_id: tool.id, status: 'waiting', link_token, history: [] };
    issues.unshift(made);
    log(tool, 'issue', { from: placeOf(tool), recipient_type, recipient_id, comment: body.comment });
    // Type and id are left alone, so a rejection can lay the tool back where it was.
    Object.assign(tool, { status: 'issued', current_location_kind: 'recipient' });
    return made;
  }

  // The status check stops an issue from being answered or returned twice, and comes before any
  // change.
  function settle(issued: Row, from: string, status: string, comment: unknown) {
    if (issued.status !== from) throw new Refusal(409, 'На эту выдачу уже ответили');
    const history = Array.isArray(issued.history) ? issued.history : [];
    Object.assign(issued, { status, history: [...history, { status, changed_at: now(), comment }] });
  }

  // Call it after put: the place logged is the one the tool has now.
  function logReturn(tool: Row, { recipient_type, recipient_id }: Row, comment: unknown) {
    log(tool, 'return', { to: placeOf(tool), recipient_type, recipient_id, comment });
  }

  function answer(issued: Row, accepted: boolean, comment: unknown) {
    settle(issued, 'waiting', accepted ? 'confirmed' : 'rejected', comment);
    const tool = find(tools, issued.tool_id);
    if (accepted) return;
    put(tool, placeOf(tool));
    logReturn(tool, issued, comment);
  }

  function takeBack(issued: Row, { warehouse_id, broken, return_comment }: Record<string, unknown>) {
    settle(issued, 'confirmed', 'returned', return_comment);
    const tool = find(tools, issued.tool_id);
    // Must come before put, which keeps broken but would turn issued into available. Without a
    // return comment the tool keeps its old condition comment.
    if (broken) breakDown(tool, return_comment ?? tool.condition_comment);
    put(tool, ['warehouse', warehouse_id]);
    logReturn(tool, issued, return_comment);
  }

  function move(tool: Row, to: Place, details: object = {}) {
    if (tool.status === 'retired') throw new Refusal(409, 'Списанный инструмент перемещать нельзя');
    // Held is judged by the kind, not the status: a tool that broke in someone's hands has status
    // broken but kind recipient, and cannot be moved. An issued tool lying on an object has kind
    // object and may move on, though only to an object.
    const isHeld = tool.current_location_kind === 'recipient';
    if (isHeld) throw new Refusal(409, 'Инструмент выдан — сначала оформите возврат');
    const { status } = tool;
    if (status === 'issued' && to[0] !== 'object') throw new Refusal(409, 'На склад — только после возврата');
    log(tool, 'transfer', { from: placeOf(tool), to, ...details });
    put(tool, to);
    // By now put has made an issued tool available; its former status is restored, in line with
    // the issue that is still open.
    tool.status = status;
  }

  /** The journal has no entries for breakdowns, so the tool itself says what happened to it. */
  function breakDown(tool: Row, comment: unknown) {
    if (tool.status === 'retired') throw new Refusal(409, 'Инструмент списан');
    Object.assign(tool, { status: 'broken', condition_comment: comment });
  }

  /** Writes a tool off, wherever it is: nobody has to give it back any more. */
  function retire(tool: Row, comment: unknown) {
    if (tool.status === 'retired') throw new Refusal(409, 'Инструмент уже списан');
    const open = openIssueOf(tool);
    // Passing the issue's own status makes the check in settle pass whether it is waiting or
    // confirmed. Afterwards answer and takeBack refuse it.
    if (open) settle(open, String(open.status), 'returned', comment);
    log(tool, 'write_off', { from: placeOf(tool), comment });
    Object.assign(tool, { status: 'retired', current_location_kind: 'written_off' });
  }

  const showIssue = (row: Row) => ({
    ...row,
    tool_title: titleOf(tools, row.tool_id),
    recipient_name: recipientName(db, row.recipient_type, row.recipient_id),
  });

  return {
    placeOf,
    put,
    log,
    openIssueOf,
    refuseStranger,
    issue,
    answer,
    takeBack,
    move,
    breakDown,
    retire,
    showIssue,
  };
}
