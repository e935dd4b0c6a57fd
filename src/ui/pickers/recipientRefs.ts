/*
 * Defines the text form of a recipient and the words shown for each type. `serializeRecipient` and
 * `parseRecipient` are a pair: what the first writes for a non-blank id the second reads back,
 * with outer spaces of the id trimmed.
 */
import type { OrgUser } from '@/api/admin/admin';
import type { Id, RecipientType } from '@/api/common/types';
import { type PersonName, personName } from '@/api/people/workers';
import { labelOf } from '@/core/text/text';

export { timesheetWorkerName as workerDisplayName } from '@/api/people/timesheet';

/** Whom goods, tools and money are handed to, as one text: "worker:17". */
export type RecipientRef = string;

/**
 * Also the default order of the chips, and the list of prefixes that can be parsed.
 */
export const RECIPIENT_TYPES: readonly RecipientType[] = ['worker', 'user', 'counterparty'];

export const RECIPIENT_LABELS: Record<RecipientType, string> = {
  worker: 'Внештатное лицо',
  user: 'Сотрудник',
  counterparty: 'Контрагент',
};

export const RECIPIENT_HINTS: Record<RecipientType, string> = {
  worker: 'Физлицо без трудового договора: телефон, SMS-подтверждение, личный кабинет с выданными ТМЦ.',
  user: 'Штатный сотрудник организации (пользователь CRM).',
  counterparty:
    'Организация, ИП или партнёр с договорами и реквизитами. Физлицу-получателю обычно подходит «Внештатное лицо».',
};

/**
 * Does not check the id: an empty one gives 'worker:', which reads back as null.
 */
export const serializeRecipient = (type: RecipientType, id: Id): RecipientRef => `${type}:${id}`;

export function parseRecipient(value?: RecipientRef | null): { type: RecipientType; id: Id } | null {
  // The colon is part of the match, so 'users' is not taken for 'user'.
  const type = RECIPIENT_TYPES.find((known) => value?.startsWith(`${known}:`));
  // For 'worker:17' this cuts 6 + 1 characters and leaves '17'.
  const id = type && value?.slice(type.length + 1).trim();
  return type && id ? { type, id } : null;
}

export const recipientTypeOf = (value?: RecipientRef | null) => parseRecipient(value)?.type ?? null;

/** Whether the recipient can be sent a link to confirm what they got. */
export const canSendSms = (type?: string | null) => type === 'worker';

export const recipientTypeLabel = (type: string) => labelOf(RECIPIENT_LABELS, type, type);

export const userDisplayName = (user: PersonName & Pick<OrgUser, 'username'>, nameless = 'Сотрудник') =>
  personName(user) || user.username || nameless;
