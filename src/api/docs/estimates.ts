/*
 * Uploads estimate files, reads back the documents and the lines recognised in them, and asks the
 * server to parse again or to build a plan. An upload yields the document, whose `status` tells
 * how far the server has got; the lines are fetched apart from it by the same id. Deletion is the
 * one request here that may wait for a connection.
 */
import type { Id, Roubles } from '@/api/common/types';
import { upload } from '@/api/common/upload';
import type { LocalFile } from '@/core/files/files';
import { api } from '@/core/server/http';
import { path } from '@/core/server/path';
import { asCreated, asList, asNothing } from '@/core/server/reply';

export const ESTIMATE_STATUS_LABELS = {
  draft: 'Черновик',
  parsing: 'Разбор…',
  parsed: 'Разобрана',
  planning: 'Формируется план',
  plan_ready: 'План готов',
  approved: 'Утверждена',
  failed: 'Ошибка разбора',
};

export interface EstimateDocument {
  id: Id;
  title: string;
  status: string;
  source_file_name?: string | null;
  /** The document's own total; null when the server didn't recognise it. */
  total_amount?: Roubles | null;
  created_at?: string | null;
  hour_rate?: Roubles | null;
  work_object_id?: Id | null;
  work_order_id?: Id | null;
  plan_id?: Id | null;
  error_message?: string | null;
}

/** A line that the server read out of the file. */
export interface EstimateItem {
  id?: Id;
  title?: string | null;
  name?: string | null;
  quantity?: number | null;
  unit?: string | null;
  price?: Roubles | null;
  total?: Roubles | null;
}

/**
 * Takes the field types from `EstimateDocument`, so the upload form follows any change there. Only
 * the organization is added, as the document type does not hold it.
 */
type NewEstimate = Pick<EstimateDocument, 'title' | 'work_object_id' | 'work_order_id' | 'hour_rate'> & {
  organization_id: Id;
};

/**
 * Also the reply type of plan generation from a conversation, so a change here affects both.
 */
export interface GeneratedPlan {
  plan_id?: Id | null;
}

export const getEstimates = (organization_id: Id) =>
  api.get('estimate_documents/', { params: { organization_id } }).then(asList<EstimateDocument>);

export const getEstimate = (id: Id) => api.get<EstimateDocument>(path`estimate_documents/${id}`).then(asCreated);

export const getEstimateItems = (id: Id) => api.get(path`estimate_documents/${id}/items`).then(asList<EstimateItem>);

/**
 * The fields are copied one by one, so extra properties on the object passed in do not reach the
 * form. A new form field must be added both to `NewEstimate` and here.
 */
export function uploadEstimate(estimate: NewEstimate, file: LocalFile) {
  const { title, organization_id, work_object_id, work_order_id, hour_rate } = estimate;
  const fields = { title, organization_id, work_object_id, work_order_id, hour_rate };
  return upload<EstimateDocument>('estimate_documents/', file, { fields }).then(asCreated);
}

/**
 * The reply is dropped; read the estimate and its items again to see the new result.
 */
export const reparseEstimate = (id: Id) => api.post(path`estimate_documents/${id}/reparse`, {}).then(asNothing);

export const deleteEstimate = (id: Id) =>
  api.delete(path`estimate_documents/${id}`, { waits: 'Смета' }).then(asNothing);

/** Never waits offline: each replay would make another plan. */
export const generatePlanFromEstimate = (id: Id, body: object = {}) =>
  api.post<GeneratedPlan>(path`estimate_documents/${id}/generate_plan`, body).then(asCreated);
