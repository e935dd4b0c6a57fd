/*
 * Reads and writes counterparties and their documents, and turns an INN into text and back. A form
 * shows an INN through `innText` and takes the typed one through `readInn`, whose value fits a
 * body for creating or updating. Lists and records come back unwrapped from the reply, while calls
 * that change an existing record give nothing back, so a caller who needs the new state reads it
 * again. Writes made with a `waits` label may be kept on the device until there is a connection.
 */
import { toggle } from '@/api/common/toggle';
import type { Id } from '@/api/common/types';
import { upload } from '@/api/common/upload';
import type { LocalFile } from '@/core/files/files';
import { api } from '@/core/server/http';
import { remembered } from '@/core/server/lastLists';
import { path } from '@/core/server/path';
import { asCreated, asList, asNothing, asRecord } from '@/core/server/reply';
import type { Reading } from '@/core/text/read';

/**
 * The keys are also the allowed values of `entity_type`, so a key added here widens that type.
 */
export const ENTITY_TYPE_LABELS = { legal: 'Юридическое лицо', entrepreneur: 'ИП', individual: 'Физическое лицо' };

interface Requisites {
  title: string;
  phone?: string | null;
  comment?: string | null;
  entity_type?: keyof typeof ENTITY_TYPE_LABELS;
  kpp?: string | null;
  ogrn?: string | null;
  legal_address?: string | null;
  bank_name?: string | null;
  bank_bik?: string | null;
  bank_account?: string | null;
  corr_account?: string | null;
  signatory_name?: string | null;
  signatory_position?: string | null;
  signatory_basis?: string | null;
}

/** Who the organization buys from or sells to. */
export interface Counterparty extends Requisites {
  id: Id;
  organization_id?: Id;
  /** Shown, searched and matched by `innText`. */
  INN?: number | string | null;
  is_archived?: boolean;
}

/**
 * Holds no id, organization or archive flag: creating adds the organization itself, and archiving
 * has a call of its own.
 */
export interface CounterpartyBody extends Requisites, Pick<Counterparty, 'INN'> {}

export interface CounterpartyDocument {
  id: Id;
  title?: string | null;
  file_name?: string | null;
  file_type?: string | null;
  created_at?: string | null;
}

/** An INN has 10 or 12 digits. It travels as a number, which loses the leading 0 of the regions 01 to 09. */
export function innText(inn: Counterparty['INN']): string {
  // 0 becomes an empty text here, just as null does.
  const digits = String(inn || '').trim();
  // Only 9 or 11 digits are one short of a valid length: 278777888 becomes 0278777888. Anything
  // else, even an odd text, is returned as it stands, so that it can still be seen and corrected.
  return /^(\d{9}|\d{11})$/.test(digits) ? `0${digits}` : digits;
}

/** A typed INN. An odd one that its record has already stops no change of the others. */
export function readInn(text: string, stored?: Counterparty['INN']): Reading<Counterparty['INN']> {
  const digits = text.replace(/\s/g, '');
  if (!digits) return { value: null };
  // Must come before the checks of digits and length, or a record with an odd INN couldn't be
  // saved with it unchanged. The stored value itself is returned, not the typed text, so its form
  // stays the same too.
  if (digits === innText(stored)) return { value: stored };
  if (/\D/.test(digits)) return { error: 'ИНН: укажите только цифры' };
  // Length is checked on the text, before `Number` drops a leading 0: 0278001122 passes with 10
  // digits and travels as 278001122.
  return [10, 12].includes(digits.length) ? { value: Number(digits) } : { error: 'ИНН: должно быть 10 или 12 цифр' };
}

export const getCounterparties = remembered((org: Id, archived: boolean = false) =>
  api.get(path`counterparties/organization/${org}`, { params: { archived } }).then(asList<Counterparty>),
);

export const getCounterparty = (id: Id) => api.get<Counterparty>(path`counterparties/${id}`).then(asRecord);

/** One whose reply the next step needs is made `now` or not at all. */
export const createCounterparty = (body: CounterpartyBody & { organization_id: Id }, { now = false } = {}) =>
  api.post<Counterparty>('counterparties/', body, { waits: now ? undefined : 'Контрагент' }).then(asCreated);

export const updateCounterparty = (id: Id, body: CounterpartyBody) =>
  api.patch(path`counterparties/${id}`, body, { waits: 'Контрагент' }).then(asNothing);

export const archiveCounterparty = (id: Id, archive: boolean) =>
  toggle(path`counterparties/${id}`, 'archive', archive, 'Контрагент', {});

export const getCounterpartyDocuments = (counterparty_id: Id) =>
  api.get('counterparty_documents/', { params: { counterparty_id } }).then(asList<CounterpartyDocument>);

/**
 * `||` and not `??`, so that an empty title also falls back to the file name.
 */
export const uploadCounterpartyDocument = (counterparty_id: Id, file: LocalFile, title?: string | null) =>
  upload('counterparty_documents/', file, { fields: { counterparty_id, title: title || file.fileName } }).then(
    asNothing,
  );

export const deleteCounterpartyDocument = (id: Id) =>
  api.delete(path`counterparty_documents/${id}`, { waits: 'Документ' }).then(asNothing);
