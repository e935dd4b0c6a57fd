import type { Id, IsoDate } from '@/api/common/types';
import { upload } from '@/api/common/upload';
import { type LocalFile, mediaUrl } from '@/core/files/files';
import { api } from '@/core/server/http';
import { path } from '@/core/server/path';
import { asArray, asCreated, asNothing } from '@/core/server/reply';

export const REPORT_STATUSES = ['draft', 'submitted', 'processed'] as const;

type ReportStatus = (typeof REPORT_STATUSES)[number];

export const REPORT_STATUS_LABELS: Record<ReportStatus, string> = {
  draft: 'Черновик',
  submitted: 'Отправлен',
  processed: 'Акт создан',
};

/** One frame to take; the server decides which a report asks for. */
export interface ChecklistSlot {
  /** The slot "video" takes videos too. */
  slot: string;
  label: string;
  required?: boolean;
  filled?: boolean;
}

export interface ReportPhoto {
  id: Id;
  /** None for a photo outside the checklist. */
  checklist_slot?: string | null;
  photo_url?: string | null;
  is_video?: boolean;
}

/** What was done on an object: a note and the frames of a checklist. */
export interface WorkerReport {
  id: Id;
  number?: string | null;
  /** A `ReportStatus`; a report without one is a draft. */
  status?: string | null;
  report_date?: IsoDate | null;
  work_object_title?: string | null;
  work_order_title?: string | null;
  no_order?: boolean;
  author_worker_name?: string | null;
  author_user_name?: string | null;
  note?: string | null;
  filled_count?: number | null;
  required_count?: number | null;
  photos_count?: number | null;
  /** Of the as-built act that was made from it. */
  converted_document_number?: string | null;
  /** The rows of a list carry neither of these two. */
  checklist?: ChecklistSlot[] | null;
  photos?: ReportPhoto[] | null;
}

export interface WorkerReportBody {
  work_object_id: Id;
  work_order_id: Id | null;
  note: string | null;
}

interface ActBody {
  doc_date?: IsoDate | null;
  works_text?: string | null;
  materials_text?: string | null;
}

export type PhotoFields = { checklist_slot?: string; title?: string };

const SPEECH_TIMEOUT_MS = 120_000;

export const getWorkerReports = (params: { search?: string; report_status?: string; author_worker_id?: Id } = {}) =>
  api.get('worker_reports/', { params }).then(asArray<WorkerReport>);

export const getWorkerReportDetail = (id: Id) => api.get<WorkerReport>(path`worker_reports/${id}`).then(asCreated);

/** Never waits offline: the frames are taken in the report that the reply names. */
export const createWorkerReport = (body: WorkerReportBody) =>
  api.post<WorkerReport>('worker_reports/', body).then(asCreated);

export const updateWorkerReport = (id: Id, body: Partial<WorkerReportBody>) =>
  api.patch(path`worker_reports/${id}`, body, { waits: 'Отчёт работника' }).then(asNothing);

export const submitWorkerReport = (id: Id) =>
  api.post<WorkerReport>(path`worker_reports/${id}/submit`, {}).then(asCreated);

export const createActFromReport = (id: Id, body: ActBody = {}) =>
  api.post<{ number?: string | null }>(path`worker_reports/${id}/create-act`, body).then(asCreated);

export const uploadReportPhoto = (id: Id, file: LocalFile, fields?: PhotoFields) =>
  upload<ReportPhoto>(path`worker_reports/${id}/photos`, file, { fields }).then(asCreated);

export const deleteReportPhoto = (id: Id, photoId: Id) =>
  api.delete(path`worker_reports/${id}/photos/${photoId}`, { waits: 'Фото' }).then(asNothing);

export const deleteWorkerReport = (id: Id) =>
  api.delete(path`worker_reports/${id}`, { waits: 'Отчёт работника' }).then(asNothing);

export const reportPhotoUrl = (photo: ReportPhoto | string) =>
  mediaUrl(typeof photo === 'string' ? photo : photo.photo_url);

/** The words of a recording, given as base64 text; empty when none were made out. */
export const recognizeSpeech = (file: string) =>
  api
    .post<{ recognized_text?: string | null } | null>(
      'sound_to_text/convert_audio',
      { file },
      { timeout: SPEECH_TIMEOUT_MS, harmless: true },
    )
    .then(({ data }) => data?.recognized_text ?? '');
