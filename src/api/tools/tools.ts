import type { Id, IsoDate, Roubles } from '@/api/common/types';
import { getQueue, type QueuedRequest } from '@/core/queue/offlineQueue';
import { isFields } from '@/core/queue/writeSubjects';
import { api } from '@/core/server/http';
import { path } from '@/core/server/path';
import { asCreated, asList, asNothing, asRecord } from '@/core/server/reply';
import type { ToolIssue } from './toolIssues';

export const TOOL_STATUS_LABELS = {
  available: 'На складе',
  issued: 'Выдан',
  broken: 'Сломан',
  retired: 'Списан',
};

export const MOVEMENT_TYPE_LABELS = {
  receipt: 'Заведение',
  transfer: 'Перемещение',
  issue: 'Выдача',
  return: 'Возврат',
  write_off: 'Списание',
};

/** The receipt document that brought a tool in. */
export interface ToolSourceDocument {
  id: Id;
  number: string;
  receipt_date?: IsoDate | null;
  counterparty_name?: string | null;
  supplier_doc_number?: string | null;
  document_type?: string | null;
  files?: { id: Id; file_name: string; url: string }[];
}

/** One tool with an inventory number of its own: tools are counted piece by piece. */
export interface Tool {
  id: Id;
  title: string;
  /** Null when none was given. */
  inventory_number: string | null;
  article?: string | null;
  description?: string | null;
  condition_comment?: string | null;
  price?: Roubles | null;
  useful_life_months?: number | null;
  commissioned_at?: IsoDate | null;
  /** A key of TOOL_STATUS_LABELS. */
  status: string;
  photo_url?: string | null;
  has_certificate?: boolean;
  /** "recipient" while a person holds it, "written_off", or another word for a place in stock. */
  current_location_kind?: string | null;
  /** "warehouse" or "object". */
  current_location_type?: string | null;
  /** Null on a warehouse is the main one. */
  current_location_id?: Id | null;
  current_location_name?: string | null;
  current_work_object_title?: string | null;
  current_recipient_name?: string | null;
}

/** What the card of one tool holds besides. */
export interface ToolCard extends Tool {
  cost_total?: Roubles | null;
  residual_value?: Roubles | null;
  documents_count?: number;
  movements_count: number;
  issued_count: number;
  last_movement_at?: string | null;
  active_issue?: ToolIssue | null;
  source_document?: ToolSourceDocument | null;
}

export interface ToolBody {
  title: string;
  inventory_number: string | null;
  condition_comment?: string | null;
  article?: string | null;
  description?: string | null;
  price?: Roubles | null;
  useful_life_months?: number | null;
  commissioned_at?: IsoDate | null;
}

/** A new tool may go to an object or to a person at once. */
export interface NewToolBody extends ToolBody {
  /** Null is the main warehouse. */
  warehouse_id?: Id | null;
  assign_object_id?: Id;
  issue_recipient_type?: string;
  issue_recipient_id?: Id;
  issue_send_sms?: boolean;
}

interface ToolMoveBody {
  to_location_type: 'warehouse' | 'object';
  /** Null is the main warehouse. */
  to_location_id: Id | null;
  comment: string | null;
  price: Roubles | null;
}

export interface ToolMovement {
  id: Id;
  /** A key of MOVEMENT_TYPE_LABELS. */
  movement_type: string;
  movement_date?: string | null;
  created_at?: string | null;
  from_location_name?: string | null;
  to_location_name?: string | null;
  recipient_name?: string | null;
  price?: Roubles | null;
  amount?: Roubles | null;
  comment?: string | null;
  created_by_name?: string | null;
}

/** How many pieces lie in one place. */
export interface ToolBalance {
  tool_id: Id;
  tool_title: string;
  inventory_number?: string | null;
  location_type: string;
  /** Null is the main warehouse. */
  location_id: Id | null;
  location_name?: string | null;
  quantity: number;
  avg_price?: Roubles | null;
}

interface ToolQuery {
  tool_id?: Id;
  limit?: number;
  offset?: number;
}

/** What is done to a tool must not go past what waits of it. */
const AFTER_MOVES = [{ what: ['Инструмент', 'Перемещение инструмента', 'Возврат инструмента'] }];

const movePath = (org: Id, id: Id) => path`organizations/${org}/tools/${id}/move`;

function laidAt(tool: Tool, type: string, id: unknown, { names }: QueuedRequest): Tool {
  const place = typeof id === 'string' ? id : null;
  const name = place ? (names?.[place] ?? (type === 'object' ? 'Объект' : 'Склад')) : 'Основной склад';
  return {
    ...tool,
    current_location_kind: type,
    current_location_type: type,
    current_location_id: place,
    current_location_name: name,
  };
}

function afterWrite(org: Id, tool: Tool, write: QueuedRequest): Tool {
  const { url, data, target } = write;
  if (!isFields(data)) return tool;
  if (url === movePath(org, tool.id)) return laidAt(tool, String(data.to_location_type), data.to_location_id, write);
  if (!url.endsWith('/return') || target?.tool_id !== tool.id) return tool;
  // A status that was set after the return stays.
  const status = tool.status === 'issued' ? (data.broken ? 'broken' : 'available') : tool.status;
  return laidAt({ ...tool, status, current_recipient_name: null }, 'warehouse', data.warehouse_id, write);
}

/** A tool lies where its waiting moves, and its waiting return, take it. */
const withWaitingPlace = (org: Id) => (held: Tool) =>
  getQueue().reduce((tool, write) => afterWrite(org, tool, write), held);

export const getTools = (org: Id, tool_status?: string) =>
  api
    .get(path`organizations/${org}/tools/`, {
      params: { tool_status },
      amend: withWaitingPlace(org),
    })
    .then(asList<Tool>);

/** One that is issued at once never waits offline, as no issue does. */
export const createTool = (org: Id, body: NewToolBody) =>
  api
    .post<Tool>(path`organizations/${org}/tools/`, body, { waits: body.issue_recipient_id ? undefined : 'Инструмент' })
    .then(asCreated);

export const getTool = (org: Id, id: Id) =>
  api.get<ToolCard>(path`organizations/${org}/tools/${id}`, { amend: withWaitingPlace(org) }).then(asRecord);

export const updateTool = (org: Id, id: Id, body: ToolBody) =>
  api.patch(path`organizations/${org}/tools/${id}`, body, { waits: 'Инструмент' }).then(asNothing);

export const changeToolStatus = (org: Id, id: Id, status: 'broken' | 'retired', comment: string) =>
  api
    .patch(
      path`organizations/${org}/tools/${id}/status`,
      { status, comment },
      { waits: 'Инструмент', after: AFTER_MOVES },
    )
    .then(asNothing);

export const moveTool = (org: Id, id: Id, body: ToolMoveBody) =>
  api.post<Tool>(movePath(org, id), body, { waits: 'Перемещение инструмента', after: AFTER_MOVES }).then(asCreated);

export const getToolMovements = (org: Id, params: ToolQuery = {}) =>
  api.get(path`organizations/${org}/tools/movements`, { params }).then(asList<ToolMovement>);

export const getToolBalances = (org: Id, params: { tool_id?: Id } = {}) =>
  api.get(path`organizations/${org}/tools/balances`, { params }).then(asList<ToolBalance>);
