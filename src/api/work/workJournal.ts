/*
 * Lists, adds and deletes journal entries. The organization is part of each path, while the object
 * is a filter when reading and a field of the entry when adding.
 */
import type { Id, IsoDate } from '@/api/common/types';
import { api } from '@/core/server/http';
import { path } from '@/core/server/path';
import { asCreated, asList, asNothing } from '@/core/server/reply';

/** One entry of an object's general work journal. */
export interface WorkJournalEntry {
  id: Id;
  /** Given by the server. */
  number: number | string;
  work_object_id: Id;
  entry_date: IsoDate;
  section?: string | null;
  description: string;
  /** A crew or a counterparty, as free text. */
  contractor?: string | null;
}

/**
 * `work_object_id` stays in the body, as the path names only the organization.
 */
export type WorkJournalEntryBody = Omit<WorkJournalEntry, 'id' | 'number'>;

export const getJournalEntries = (org: Id, work_object_id: Id) =>
  api.get(path`organizations/${org}/work-journal/`, { params: { work_object_id } }).then(asList<WorkJournalEntry>);

export const addJournalEntry = (org: Id, entry: WorkJournalEntryBody) =>
  api
    .post<WorkJournalEntry>(path`organizations/${org}/work-journal/`, entry, { waits: 'Запись журнала работ' })
    .then(asCreated);

/**
 * Deleting the same entry again while the first deletion waits leaves one deletion in the queue.
 */
export const deleteJournalEntry = (org: Id, id: Id) =>
  api.delete(path`organizations/${org}/work-journal/${id}`, { waits: 'Запись журнала работ' }).then(asNothing);
