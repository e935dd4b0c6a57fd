/*
 * Talks to the planning assistant: a conversation is opened, fed with messages and documents,
 * turned into a plan, and closed. Commands go through `command`, which passes no `waits`, while
 * deleting a document does pass it and so may be queued. Most commands drop the reply, so their
 * effect is seen by reading the conversation or its messages again.
 */
import type { Id } from '@/api/common/types';
import { upload } from '@/api/common/upload';
import type { LocalFile } from '@/core/files/files';
import { api } from '@/core/server/http';
import { path } from '@/core/server/path';
import { asCreated, asList, asNothing } from '@/core/server/reply';
import type { GeneratedPlan } from './estimates';

export const CONVERSATION_STATUS_LABELS = {
  active: 'Диалог идёт',
  ready: 'Готов к плану',
  generating: 'Формируем план…',
  plan_ready: 'План сформирован',
  closed: 'Закрыт',
};

export const DOCUMENT_KINDS = [
  { value: 'contract', label: 'Договор' },
  { value: 'tz', label: 'Техзадание' },
  { value: 'estimate', label: 'Смета' },
  { value: 'other', label: 'Другое' },
];

export const DOCUMENT_STATUS_LABELS = {
  uploaded: 'Загружен',
  extracting: 'Разбираем…',
  extracted: 'Разобран',
  failed: 'Ошибка разбора',
};

export interface PlanningMessage {
  id: Id;
  /** "user"; any other is the assistant. */
  role: string;
  text?: string | null;
  /** "pending" or "running" while the server works on the step, then "success" or "failed". */
  status: string;
  step: number;
}

export interface PlanningDocument {
  id: Id;
  title: string;
  status: string;
  kind?: string;
}

/**
 * Documents and messages may be absent or null, so a reader has to handle both before looping over
 * them.
 */
export interface PlanningConversation {
  id: Id;
  title: string;
  status: string;
  plan_id?: Id | null;
  /** What the assistant has learnt so far, by name. */
  slots?: Record<string, unknown> | null;
  documents?: PlanningDocument[] | null;
  messages?: PlanningMessage[] | null;
  created_at?: string | null;
}

/**
 * Seven minutes: 420 000 ms / 60 000. It applies to document uploads alone.
 */
const DOCUMENT_TIMEOUT_MS = 420_000;

/** The assistant acts on each command at that moment, so none of them is sent later. */
const command = <T>(url: string, body: object = {}) => api.post<T>(url, body);

export const getConversations = () => api.get('planning_conversations/').then(asList<PlanningConversation>);

export const getConversation = (id: Id) =>
  api.get<PlanningConversation>(path`planning_conversations/${id}`).then(asCreated);

/**
 * A missing or null title is sent as ''. A null or empty work object id becomes undefined instead,
 * so the two fields treat "nothing given" differently.
 */
export const createConversation = (
  organization_id: Id,
  { title, workObjectId }: { title?: string | null; workObjectId?: Id | null } = {},
) =>
  command<PlanningConversation>('planning_conversations/', {
    organization_id,
    title: title ?? '',
    work_object_id: workObjectId || undefined,
  }).then(asCreated);

/**
 * The reply is discarded, so the assistant's answer has to be fetched with `getMessagesAfter`.
 */
export const postMessage = (id: Id, text: string) =>
  command(path`planning_conversations/${id}/messages`, { text }).then(asNothing);

/** All messages when no step is given. */
export const getMessagesAfter = (id: Id, after_step?: number) =>
  api.get(path`planning_conversations/${id}/messages`, { params: { after_step } }).then(asList<PlanningMessage>);

export const retryMessage = (id: Id, message: Id) =>
  command(path`planning_conversations/${id}/messages/${message}/retry`).then(asNothing);

export const uploadConversationDocument = (id: Id, file: LocalFile, kind: string) =>
  upload(path`planning_conversations/${id}/documents`, file, { fields: { kind }, timeout: DOCUMENT_TIMEOUT_MS }).then(
    asNothing,
  );

/**
 * Unlike the commands, this removal names a `waits` label, so it can be kept for later when there
 * is no connection.
 */
export const deleteConversationDocument = (id: Id, document: Id) =>
  api.delete(path`planning_conversations/${id}/documents/${document}`, { waits: 'Документ' }).then(asNothing);

/**
 * The result carries just the plan's id, which may itself be missing; the plan is read separately.
 */
export const generatePlanFromConversation = (id: Id) =>
  command<GeneratedPlan>(path`planning_conversations/${id}/generate_plan`).then(asCreated);

export const closeConversation = (id: Id) => command(path`planning_conversations/${id}/close`).then(asNothing);
