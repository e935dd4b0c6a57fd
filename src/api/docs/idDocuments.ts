/*
 * Handles as-built acts from creation to sending: their texts, signatories, photos, comments and
 * status. Edits that carry a `waits` label can be queued without a connection, while status
 * changes, sending and resolving comments carry none and must succeed at once. Because a queued
 * signatory is not on the server yet, reading one act merges the waiting ones into the reply. Most
 * writes discard the reply, so callers read the act again to see the result.
 */
import { download } from '@/api/common/download';
import type { Id, IsoDate, Roubles } from '@/api/common/types';
import { upload } from '@/api/common/upload';
import type { LocalFile } from '@/core/files/files';
import { waitingBodies } from '@/core/queue/waitingRecords';
import { api } from '@/core/server/http';
import { remembered } from '@/core/server/lastLists';
import { path } from '@/core/server/path';
import { asArray, asCreated, asList, asNothing, asRecord } from '@/core/server/reply';

export const ID_STATUS_LABELS = {
  draft: 'Черновик',
  sent: 'Отправлен',
  signed: 'Подписан',
  rejected: 'Отклонён',
  archived: 'В архиве',
};

/** An as-built act. A list gives it only as far as `notes`. */
export interface IdDocument {
  id: Id;
  number?: string | null;
  status?: string | null;
  type_id: Id;
  type_code?: string | null;
  type_title?: string | null;
  work_object_title?: string | null;
  doc_date?: IsoDate | null;
  works_text?: string | null;
  materials_text?: string | null;
  notes?: string | null;
  work_object_id?: Id | null;
  work_order_title?: string | null;
  items_count?: number;
  items?: IdDocumentItem[] | null;
  /** "inclusive": the prices hold the VAT. With anything else it comes on top. */
  vat_mode?: string | null;
  /** Without VAT. */
  items_total?: Roubles | null;
  vat_total?: Roubles | null;
  total_with_vat?: Roubles | null;
  /** At most one for each slot. */
  signatories?: IdDocumentSignatory[] | null;
  photos?: IdDocumentPhoto[] | null;
}

export interface IdDocumentItem {
  name: string;
  quantity: number;
  unit?: string | null;
  price: Roubles;
  amount: Roubles;
  vat_rate?: number | null;
}

/**
 * `slot_key` identifies the signatory within the act: saving and merging both go by it, not by the
 * person's name.
 */
export interface IdDocumentSignatory {
  slot_key: string;
  full_name?: string | null;
  position?: string | null;
  signed_date?: IsoDate | null;
}

export interface IdDocumentPhoto {
  id: Id;
  title?: string | null;
  checklist_slot?: string | null;
  photo_url: string;
}

export interface IdDocumentComment {
  id: Id;
  text: string | null;
  /** "open" or "resolved". */
  status: string;
  author_name?: string | null;
  resolved_by_name?: string | null;
}

/** Revisions are only counted. */
export type IdDocumentRevision = object;

export interface SignatoryQuestion {
  slot_key: string;
  label: string;
}

export interface ChecklistFrame {
  slot: string;
  label: string;
}

export interface IdDocumentType {
  id: Id;
  code: string;
  title: string;
  signatory_questions?: SignatoryQuestion[] | null;
  photo_checklist?: ChecklistFrame[] | null;
}

/**
 * Every field is required here, so a new act states its blanks as explicit nulls. An update takes
 * a `Partial` of this, where a field left out differs from one set to null.
 */
interface IdDocumentBody {
  organization_id: Id;
  type_id: Id;
  work_object_id: Id | null;
  doc_date: IsoDate | null;
  works_text: string | null;
  materials_text: string | null;
  notes: string | null;
}

interface IdDocumentPhotoOptions {
  kind?: string;
  title?: string | null;
  checklist_slot?: string | null;
}

/** The server makes the file before it sends it. An act must not reach anybody hours after it was asked for. */
const SENDING = { timeout: 60_000 } as const;

/** The types are the same for all organizations. */
export const getIdDocumentTypes = remembered(() => api.get('id_documents/types').then(asList<IdDocumentType>));

export const getIdDocuments = (organization_id: Id) =>
  api.get('id_documents/', { params: { organization_id } }).then(asList<IdDocument>);

/**
 * Lays queued signatories over those of the server, by slot. With slots a and b from the server
 * and a waiting b, the list is [a, b, b]; the Map keeps the last b but in the first one's place,
 * giving [a, waiting b]. A waiting signatory for a new slot goes to the end. The order of the
 * spread matters: reversed, the server's older values would win. With nothing waiting the act is
 * returned as it came, even when its list is null.
 */
function withWaitingSignatories(act: IdDocument): IdDocument {
  const waiting = waitingBodies<IdDocumentSignatory>(path`id_documents/${act.id}/signatories`);
  const bySlot = new Map([...(act.signatories ?? []), ...waiting].map((signatory) => [signatory.slot_key, signatory]));
  return waiting.length ? { ...act, signatories: [...bySlot.values()] } : act;
}

/**
 * The merge is passed as `amend`, so callers get the signatories they have just saved even while
 * those are still queued. The path in the merge must stay the same as the one
 * `upsertIdDocumentSignatory` writes to, or the waiting bodies are not found.
 */
export const getIdDocument = (id: Id) =>
  api.get<IdDocument>(path`id_documents/${id}`, { amend: withWaitingSignatories }).then(asRecord);

export const createIdDocument = (body: IdDocumentBody) =>
  api.post<IdDocument>('id_documents/', body, { waits: 'Акт ИД' }).then(asCreated);

/**
 * Sends just the given changes; the reply is dropped, so the caller does not get the updated act
 * from it.
 */
export const updateIdDocument = (id: Id, changes: Partial<IdDocumentBody>) =>
  api.patch(path`id_documents/${id}`, changes, { waits: 'Акт ИД' }).then(asNothing);

/**
 * Accepts two of the statuses that have labels; the type stops a caller from setting the others
 * this way.
 */
export const setIdDocumentStatus = (id: Id, status: 'draft' | 'signed') =>
  api.post(path`id_documents/${id}/status`, { status }).then(asNothing);

/**
 * Takes a work object and no act, so it changes no act by itself: the texts it returns have to be
 * saved with `updateIdDocument` or put in a new act. The server may answer null.
 */
export const autofillIdDocument = (params: { work_object_id: Id }) =>
  api.get<Pick<IdDocument, 'works_text' | 'materials_text'> | null>('id_documents/autofill', { params }).then(asRecord);

/** Replaces whoever stood in that slot. */
export const upsertIdDocumentSignatory = (id: Id, signatory: Required<IdDocumentSignatory>) =>
  api.patch(path`id_documents/${id}/signatories`, signatory, { waits: 'Подписант акта' }).then(asNothing);

/** An `error` in the reply means that nothing was sent. */
export const sendIdDocumentEmail = (id: Id, message: { emails: string[]; subject: string }) =>
  api.post<{ error?: string | null } | null>(path`id_documents/${id}/send-email`, message, SENDING).then(asRecord);

export const sendIdDocumentToChat = (id: Id, chat_id: Id) =>
  api.post(path`id_documents/${id}/send-chat`, { chat_id }, SENDING).then(asNothing);

/**
 * An absent or empty `kind` becomes 'photo'. The title and the checklist slot are passed on as
 * given, undefined included.
 */
export function uploadIdDocumentPhoto(id: Id, file: LocalFile, options: IdDocumentPhotoOptions = {}) {
  const { kind, title, checklist_slot } = options;
  const fields = { kind: kind || 'photo', title, checklist_slot };
  return upload(path`id_documents/${id}/photos`, file, { fields }).then(asNothing);
}

export const deleteIdDocumentPhoto = (id: Id, photo: Id) =>
  api.delete(path`id_documents/${id}/photos/${photo}`, { waits: 'Фото' }).then(asNothing);

export const downloadIdDocumentDocx = (id: Id) => download(path`id_documents/${id}/docx`);

export const getIdDocumentComments = (id: Id) =>
  api.get(path`id_documents/${id}/comments`).then(asArray<IdDocumentComment>);

export const addIdDocumentComment = (id: Id, text: string) =>
  api.post<IdDocumentComment>(path`id_documents/${id}/comments`, { text }, { waits: 'Комментарий' }).then(asCreated);

/**
 * Adding a comment may wait offline, but resolving needs the comment's id from the server and has
 * no `waits`.
 */
export const resolveIdDocumentComment = (id: Id, comment: Id) =>
  api.post(path`id_documents/${id}/comments/${comment}/resolve`).then(asNothing);

export const getIdDocumentRevisions = (id: Id) =>
  api.get(path`id_documents/${id}/revisions`).then(asArray<IdDocumentRevision>);
