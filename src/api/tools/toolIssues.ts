import type { Id, IsoDate } from '@/api/common/types';
import { waitingBodies } from '@/core/queue/waitingRecords';
import { api } from '@/core/server/http';
import { path } from '@/core/server/path';
import { asCreated, asList, asNothing, asRecord } from '@/core/server/reply';

export const ISSUE_STATUS_LABELS = {
  waiting: 'Ожидает подтверждения',
  confirmed: 'Выдан',
  returned: 'Возвращён',
  rejected: 'Отклонён',
};

/** A tool handed to a person, who confirms that they got it. */
export interface ToolIssue {
  id: Id;
  tool_id: Id;
  tool_title?: string | null;
  /** "worker", "user" or "counterparty". */
  recipient_type?: string;
  recipient_id: Id;
  recipient_name?: string | null;
  work_object_id?: Id | null;
  issue_date?: IsoDate | null;
  comment?: string | null;
  /** A key of ISSUE_STATUS_LABELS. */
  status: string;
  /** Not the server's: its return waits on the device. */
  isReturning?: boolean;
}

/** The issue as its recipient sees it on the page behind the link. */
export interface PublicToolIssue {
  id: Id;
  tool_title?: string | null;
  tool_inventory_number?: string | null;
  issue_date?: IsoDate | null;
  recipient_name?: string | null;
  comment?: string | null;
  status: string;
  /** Opens the recipient's own page, when there is one. */
  worker_view_token?: string | null;
}

export interface ToolIssueBody {
  recipient_type: string;
  recipient_id: Id;
  work_object_id: Id | null;
  issue_date: IsoDate | null;
  comment: string | null;
  /** Only a worker gets the link to the page that confirms. */
  send_sms: boolean;
}

interface ToolReturn {
  comment?: string | null;
  is_broken?: boolean;
  /** Null is the main warehouse. */
  warehouse_id?: Id | null;
}

interface ToolIssueEvent {
  status: string;
  changed_at: string;
  comment?: string | null;
}

/** The server may text the recipient in the same request. */
export const createToolIssue = (org: Id, toolId: Id, body: ToolIssueBody) =>
  api
    .post<ToolIssue>(path`organizations/${org}/tools/${toolId}/issues`, body, {
      timeout: 60_000,
      after: [{ what: ['Возврат инструмента'] }],
    })
    .then(asCreated);

const returnPath = (org: Id, id: Id) => path`organizations/${org}/tools/issues/${id}/return`;

const withWaitingReturn = (org: Id) => (issue: ToolIssue) =>
  waitingBodies(returnPath(org, issue.id)).length ? { ...issue, isReturning: true } : issue;

export const getToolIssues = (org: Id, params: { tool_id?: Id } = {}) =>
  api.get(path`organizations/${org}/tools/issues`, { params, amend: withWaitingReturn(org) }).then(asList<ToolIssue>);

export const respondToolIssue = (org: Id, id: Id, response: 'accept' | 'decline', comment: string | null = null) =>
  api.post(path`organizations/${org}/tools/issues/${id}/respond`, { response, comment }).then(asNothing);

export const returnToolIssue = (
  org: Id,
  id: Id,
  { comment = null, is_broken = false, warehouse_id = null }: ToolReturn,
) =>
  api
    .post(
      returnPath(org, id),
      { return_comment: comment, broken: is_broken, warehouse_id },
      { waits: 'Возврат инструмента', onePer: [] },
    )
    .then(asNothing);

export const getToolIssueHistory = (org: Id, id: Id) =>
  api.get(path`organizations/${org}/tools/issues/${id}/history`).then(asList<ToolIssueEvent>);

// The page behind the link of an SMS, open without sign-in.

export const getPublicToolIssue = (token: string) =>
  api.get<PublicToolIssue>(path`public/tools/my/${token}`, { token: null }).then(asRecord);

interface PublicAnswer {
  token: string;
  response: 'confirm' | 'reject';
  comment?: string | null;
}

export const confirmPublicToolIssue = (id: Id, { token, response, comment = null }: PublicAnswer) =>
  api
    .post<PublicToolIssue>(path`public/tools/issues/${id}/confirm`, { token, response, comment }, { token: null })
    .then(asRecord);
