/*
 * Turns a work object, a counterparty or a warehouse into the model of its card: a title, a
 * subtitle, at most one badge and a single section of labelled rows. The kind of emptiness matters
 * in a row: null or an empty string shows as a dash, while undefined removes the row unless it
 * links. So adding or dropping a fallback to null changes which rows a reader sees, not just their
 * text.
 */
import type { Warehouse } from '@/api/materials/materials';
import { type Counterparty, ENTITY_TYPE_LABELS, innText } from '@/api/people/counterparties';
import { OBJECT_STATUS_LABELS, OBJECT_TYPE_LABELS, type WorkObject } from '@/api/work/workObjects';
import { path } from '@/core/server/path';
import { dateRu } from '@/core/text/format';
import { joinParts, labelOf } from '@/core/text/text';
import type { CardRow, CardSection, OperationCardModel } from './operationCardModel';

/**
 * `as const` keeps the tone a literal; widened to `string` it wouldn't fit `BadgeTone`.
 */
const ARCHIVED = { label: 'В архиве', tone: 'neutral' } as const;

/**
 * The fixed key stays unique because each card gets only this one section.
 */
const details = (rows: CardRow[]): CardSection[] => [
  { key: 'details', title: 'Реквизиты', icon: 'information-outline', collapsible: false, rows },
];

/** Null where there is no code, so that the row shows as empty. */
const labelOrNull = (labels: Readonly<Record<string, string>>, code?: string) => (code ? labelOf(labels, code) : null);

/**
 * A missing date becomes null and not undefined, so both date rows of a work object stay visible
 * with a dash.
 */
const dateOrNull = (date?: string | null) => (date ? dateRu(date) : null);

// A field that the server hasn't sent stays undefined, and its row is left out.

export function buildObjectHubModel(object: WorkObject): OperationCardModel {
  const { title, address, is_blocked, type, parent_id, parent_title, responsible_name, members_count } = object;
  const status = labelOrNull(OBJECT_STATUS_LABELS, object.status);
  // A status gets the same tone whatever its code; only blocking changes the colour.
  const standing = status ? ({ label: status, tone: 'success' } as const) : null;
  // Blocking hides the status from the badge, but the status row still tells it. With `parent_id`
  // '7' the parent row leads to `/objects/7` even when the title is missing. A `members_count` of
  // 0 counts as empty and shows a dash, while 7 gives "7 чел.".
  return {
    title,
    subtitle: address || null,
    badge: is_blocked ? { label: 'Заблокирован', tone: 'danger' } : standing,
    sections: details([
      { label: 'Тип', value: labelOrNull(OBJECT_TYPE_LABELS, type) },
      { label: 'Статус', value: status },
      { label: 'Адрес', value: address },
      {
        label: 'Родительский объект',
        value: parent_title,
        href: parent_id ? path`/objects/${parent_id}` : undefined,
      },
      { label: 'Ответственный', value: responsible_name },
      { label: 'В бригаде', value: members_count ? `${members_count} чел.` : null },
      { label: 'Начало', value: dateOrNull(object.date_start) },
      { label: 'Окончание', value: dateOrNull(object.date_end) },
    ]),
  };
}

/**
 * The type, INN and signatory rows fall back to null and so always show; the other rows pass their
 * field on and vanish when it is undefined. A position "Директор" and a name "Иванов И. И." join
 * into "Директор · Иванов И. И.", and a name alone stands without the separator.
 */
export function buildCounterpartyHubModel(counterparty: Counterparty): OperationCardModel {
  const { title, phone, is_archived, signatory_position, signatory_name } = counterparty;
  return {
    title,
    subtitle: phone || null,
    badge: is_archived ? ARCHIVED : null,
    sections: details([
      { label: 'Тип', value: labelOrNull(ENTITY_TYPE_LABELS, counterparty.entity_type) },
      { label: 'ИНН', value: innText(counterparty.INN) || null },
      { label: 'КПП', value: counterparty.kpp },
      { label: 'ОГРН', value: counterparty.ogrn },
      { label: 'Телефон', value: phone },
      { label: 'Адрес', value: counterparty.legal_address },
      { label: 'Банк', value: counterparty.bank_name },
      { label: 'БИК', value: counterparty.bank_bik },
      { label: 'Расчётный счёт', value: counterparty.bank_account },
      { label: 'Корр. счёт', value: counterparty.corr_account },
      { label: 'Подписант', value: joinParts([signatory_position, signatory_name]) || null },
      { label: 'Основание', value: counterparty.signatory_basis },
      { label: 'Комментарий', value: counterparty.comment },
    ]),
  };
}

export function buildWarehouseHubModel(warehouse: Warehouse): OperationCardModel {
  const { title, address, is_archived, is_transit, responsible_user_name, comment } = warehouse;
  const transit = is_transit ? ({ label: 'Транзит', tone: 'warning' } as const) : null;
  // Being archived outranks transit: with both flags set the badge reads "В архиве". The address
  // row takes the raw field, so unlike the subtitle it tells a missing address from an empty one.
  return {
    title,
    subtitle: address || null,
    badge: is_archived ? ARCHIVED : transit,
    sections: details([
      { label: 'Адрес', value: address },
      { label: 'Ответственный', value: responsible_user_name },
      { label: 'Комментарий', value: comment },
    ]),
  };
}
