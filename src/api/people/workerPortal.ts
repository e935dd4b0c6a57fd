// The calls of a worker's own page. `link` is the token in its address and `token` the one that an SMS code gave.
// Each names its bearer, or that it has none, so that a staff sign-in on the same device is never used or touched.
import type { Id, IsoDate, Kopecks } from '@/api/common/types';
import { upload } from '@/api/common/upload';
import type { LocalFile } from '@/core/files/files';
import { api } from '@/core/server/http';
import { path } from '@/core/server/path';
import { asCreated, asList, asNothing, asRecord } from '@/core/server/reply';
import type { WorkDay } from './timesheet';
import type { ChecklistSlot, PhotoFields, WorkerReport, WorkerReportBody } from './workerReports';
import type { PersonName } from './workers';

/**
 * What the page may know of the worker before sign-in: `getWorkerCard` returns it without a token.
 */
export interface PortalWorker extends PersonName {
  payment_type?: string | null;
}

export interface WorkerToolIssue {
  id: Id;
  tool_name?: string | null;
  comment?: string | null;
}

export type ToolAnswer = 'accepted' | 'declined';

export interface WorkerMaterialIssue {
  id: Id;
  material_title?: string | null;
  quantity?: number | null;
  unit?: string | null;
  movement_date?: string | null;
  work_object_title?: string | null;
  comment?: string | null;
}

/**
 * `status` of a payment is typed as any text, so a lookup here can find no label and needs a
 * fallback.
 */
export const WORKER_PAYMENT_LABELS = { waiting: 'на согласовании', accepted: 'выплачено', rejected: 'отклонено' };

export interface WorkerPayment {
  id: Id;
  /**
   * In kopecks, whereas the `amount` of a `WorkDay` from `getWorkerTimesheet` is in roubles.
   * Convert one of them before comparing or adding the two.
   */
  amount?: Kopecks | null;
  status?: string | null;
  transaction_date?: string | null;
  category?: string | null;
  comment?: string | null;
}

export interface WorkerOrder {
  id: Id;
  title: string;
  object_id?: Id | null;
  object_title?: string | null;
}

export interface WorkerReportOptions {
  /** `mine` are those whose crew the worker belongs to. */
  objects: { id: Id; title: string; mine?: boolean }[];
  orders: WorkerOrder[];
}

/** An act of a work order, whose frames its crew takes. */
export interface WorkerOrderDocument {
  id: Id;
  type_title?: string | null;
  number?: string | null;
  doc_date?: IsoDate | null;
  checklist?: ChecklistSlot[] | null;
}

/**
 * Shared by the two calls that lead to a token and so can't carry one. The null is explicit: it
 * says that there is no bearer, instead of leaving the choice open.
 */
const SIGNING_IN = { token: null, harmless: true };

export const getWorkerCard = (link: string) =>
  api.get<{ worker?: PortalWorker | null } | null>(path`public/worker/${link}`, { token: null }).then(asRecord);

/**
 * First step of the sign-in. The phone given here is sent again with the code in
 * `postWorkerVerifyCode`.
 */
export const postWorkerSendCode = (link: string, phone: string) =>
  api
    .post<{ dev_code?: string | null } | null>(path`public/worker/${link}/send_code`, { phone }, SIGNING_IN)
    .then(asRecord);

/**
 * Gives the token itself, not the reply around it. It can be null or undefined even when the
 * request succeeded, so check it before passing it on as the `token` of the calls below.
 */
export const postWorkerVerifyCode = (link: string, phone: string, code: string) =>
  api
    .post<{ access_token?: string | null } | null>(path`public/worker/${link}/verify_code`, { phone, code }, SIGNING_IN)
    .then(({ data }) => data?.access_token);

/**
 * The days come inside an object, not as a bare list, and `work_days` may be null. Here and below,
 * `link` goes into the path and `token` into the options; both are plain strings, so the compiler
 * won't notice if they are swapped.
 */
export const getWorkerTimesheet = (link: string, token: string) =>
  api.get<{ work_days?: WorkDay[] | null } | null>(path`public/worker/${link}/timesheet`, { token }).then(asRecord);

export const getWorkerToolIssues = (link: string, token: string) =>
  api.get(path`public/worker/${link}/tool_issues`, { token }).then(asList<WorkerToolIssue>);

/**
 * A missing `why` is sent as null, so the field is present in the body either way; an empty text
 * stays an empty text.
 */
export const postWorkerToolIssueRespond = (link: string, token: string, id: Id, response: ToolAnswer, why?: string) =>
  api
    .post(path`public/worker/${link}/tool_issues/${id}/respond`, { response, comment: why ?? null }, { token })
    .then(asNothing);

/**
 * An empty reply or a missing list becomes an empty array, so callers can go through both lists
 * without checking them.
 */
export const getWorkerReportOptions = (link: string, token: string): Promise<WorkerReportOptions> =>
  api
    .get<Partial<WorkerReportOptions> | null>(path`public/worker/${link}/reports/report_options`, { token })
    .then(({ data }) => ({ objects: data?.objects ?? [], orders: data?.orders ?? [] }));

export const getWorkerReports = (link: string, token: string) =>
  api.get(path`public/worker/${link}/reports`, { token }).then(asList<WorkerReport>);

export const getWorkerReport = (link: string, token: string, id: Id) =>
  api.get<WorkerReport>(path`public/worker/${link}/reports/${id}`, { token }).then(asRecord);

/**
 * Creates the report; photos and the submission then go to separate paths that need its id. Like
 * the other writes of this page it passes no `waits` label, so it doesn't ask to be kept on the
 * device until there is a connection.
 */
export const createWorkerReportPublic = (link: string, token: string, body: WorkerReportBody) =>
  api.post<WorkerReport>(path`public/worker/${link}/reports`, body, { token }).then(asCreated);

export const uploadWorkerReportPhoto = (link: string, token: string, id: Id, file: LocalFile, fields?: PhotoFields) =>
  upload(path`public/worker/${link}/reports/${id}/photos`, file, { fields, token }).then(asNothing);

/**
 * Needs both ids, because a photo is addressed under its report.
 */
export const deleteWorkerReportPhoto = (link: string, token: string, id: Id, photoId: Id) =>
  api.delete(path`public/worker/${link}/reports/${id}/photos/${photoId}`, { token }).then(asNothing);

/**
 * The body is an empty object: the path says which report is handed in, and its content has to be
 * sent beforehand.
 */
export const submitWorkerReportPublic = (link: string, token: string, id: Id) =>
  api.post(path`public/worker/${link}/reports/${id}/submit`, {}, { token }).then(asNothing);

export const deleteWorkerReportPublic = (link: string, token: string, id: Id) =>
  api.delete(path`public/worker/${link}/reports/${id}`, { token }).then(asNothing);

export const getWorkerOrderDocuments = (link: string, token: string, orderId: Id) =>
  api.get(path`public/worker/${link}/orders/${orderId}/documents`, { token }).then(asList<WorkerOrderDocument>);

/**
 * `orderId` is the work order and `id` the act within it, in the order they take in the path.
 * Takes the same `fields` as a report's photo and gives nothing back, so read the documents again
 * to see the change.
 */
export const uploadWorkerOrderDocumentPhoto = (
  link: string,
  token: string,
  orderId: Id,
  id: Id,
  file: LocalFile,
  fields?: PhotoFields,
) =>
  upload(path`public/worker/${link}/orders/${orderId}/documents/${id}/photos`, file, { fields, token }).then(asNothing);

/**
 * Read-only here, as are the materials below: of the things handed to a worker, only a tool issue
 * has a call to answer it.
 */
export const getWorkerPayments = (link: string, token: string) =>
  api.get(path`public/worker/${link}/payments`, { token }).then(asList<WorkerPayment>);

export const getWorkerMaterials = (link: string, token: string) =>
  api.get(path`public/worker/${link}/materials`, { token }).then(asList<WorkerMaterialIssue>);
