import type { WorkerCandidate, WorkerFields, WorkerImportRecord, WorkerImportResult } from '@/api/people/workerImport';
import { dayRu } from '@/core/text/format';
import { readDate } from '@/core/text/read';
import { joinParts } from '@/core/text/text';

/** A found person whom the user may correct, and take or leave. */
export interface Candidate {
  fields: WorkerFields;
  sourceFiles: string[];
  warnings: string[];
  selected: boolean;
}

type Value = WorkerFields[string];

const DEFAULT_PAYMENT = 'per_shift';

const textOf = (value: Value) => String(value ?? '').trim();

export function normalizeBirthYear(value: Value): number | null {
  const year = Number(/\d{4}/.exec(textOf(value))?.[0]);
  return year >= 1900 && year <= 2100 ? year : null;
}

/** D.M.YYYY as YYYY-MM-DD; null for any other form. */
export function toIsoDate(value: Value): string | null {
  const [, day = '', month = '', year] = /^(\d{1,2})\.(\d{1,2})\.(\d{4})$/.exec(textOf(value)) ?? [];
  return year ? `${year}-${month.padStart(2, '0')}-${day.padStart(2, '0')}` : null;
}

export function toCandidate({ suggested_fields, source_files, warnings }: WorkerCandidate): Candidate {
  const issued = textOf(suggested_fields?.passport_issue_date);
  return {
    fields: {
      ...suggested_fields,
      payment_type: suggested_fields?.payment_type || DEFAULT_PAYMENT,
      // A date that came as YYYY-MM-DD takes the form of its field.
      passport_issue_date: dayRu(issued, issued),
    },
    sourceFiles: source_files ?? [],
    warnings: warnings ?? [],
    selected: true,
  };
}

export function candidateToWorker(fields: WorkerFields): WorkerImportRecord {
  const optional = (name: string) => textOf(fields[name]) || null;
  return {
    name: textOf(fields.name),
    phone_number: textOf(fields.phone),
    surname: optional('surname'),
    patronymic: optional('patronymic'),
    birth_year: normalizeBirthYear(fields.birth_year),
    email: optional('email'),
    snils: optional('snils'),
    passport_series: optional('passport_series'),
    passport_number: optional('passport_number'),
    passport_issued_by: optional('passport_issued_by'),
    passport_issue_date: toIsoDate(fields.passport_issue_date),
    registration_address: optional('registration_address'),
    payment_type: String(fields.payment_type || DEFAULT_PAYMENT),
    hourly_rate: Number(fields.hourly_rate) || null,
  };
}

export const candidateName = ({ fields }: Candidate) => joinParts([textOf(fields.surname), textOf(fields.name)], ' ');

function unreadField({ birth_year, passport_issue_date }: WorkerFields) {
  if (textOf(birth_year) && !normalizeBirthYear(birth_year)) return 'Год рождения: укажите год от 1900 до 2100';
  const issued = textOf(passport_issue_date);
  if (issued && !toIsoDate(issued)) return 'Дата выдачи: укажите дату в формате ДД.ММ.ГГГГ';
  return readDate(issued, 'Дата выдачи').error;
}

/** Names the first year or date that doesn't read, and so would be lost on the way. */
export function findUnread(candidates: readonly Candidate[]): string | undefined {
  for (const candidate of candidates) {
    const problem = unreadField(candidate.fields);
    if (problem) return joinParts([candidateName(candidate), problem], ' — ');
  }
  return undefined;
}

/** Of the candidates that were sent only the refused ones stay ticked, so that nobody is created twice. */
export function untickCreated(candidates: readonly Candidate[], errors: WorkerImportResult['errors']): Candidate[] {
  const sent = candidates.filter(({ selected }) => selected);
  const refused = errors.map(({ index }) => sent[index]);
  return candidates.map((candidate) => ({ ...candidate, selected: refused.includes(candidate) }));
}
