/*
 * Tells what kind of operation a ledger entry is and how to show it. An entry without a kind gets
 * one from deriveOperationKind; the kind is then looked up with kindInfo in the catalogue that
 * resolveKindCatalog chose, the server's or the built-in one. The sign of an amount is the
 * exception, as it is read from the built-in list whatever the server sent.
 */
import { labelOf } from '@/core/text/text';

/** A kind of ledger operation, as the server's catalogue lists them. */
export interface OperationKind {
  /**
   * The key that an operation's operation_kind is compared with, letter for letter.
   */
  value: string;
  label: string;
  /** The label of the filter chip. */
  filter_label: string;
  description?: string;
  /**
   * Separate from the sign: tone is a matter of display, sign of arithmetic.
   */
  tone?: 'expense' | 'income' | 'neutral';
  /** How the amount counts. */
  sign?: -1 | 0 | 1;
  include_in_filter: boolean;
  sort_order?: number;
}

/** Serves when the server gives no catalogue. */
export const OPERATION_KIND_FALLBACK: OperationKind[] = [
  {
    value: 'expense',
    label: 'Расход',
    filter_label: 'Расходы',
    description: 'Расход со счёта объекта, наряда или организации.',
    tone: 'expense',
    sign: -1,
    include_in_filter: true,
    sort_order: 10,
  },
  {
    value: 'income',
    label: 'Поступление',
    filter_label: 'Поступления',
    description: 'Деньги пришли на счёт (оплата, продажа, услуга).',
    tone: 'income',
    sign: 1,
    include_in_filter: true,
    sort_order: 20,
  },
  {
    value: 'allocation',
    label: 'Выделение лимита',
    filter_label: 'Выделения',
    description: 'Лимит, выделенный с уровня выше (объекту или наряду).',
    tone: 'neutral',
    sign: 0,
    include_in_filter: true,
    sort_order: 30,
  },
  {
    value: 'transfer_to_report',
    label: 'Под отчёт',
    filter_label: 'Под отчёт',
    description: 'Выдача денег сотруднику или контрагенту под отчёт.',
    tone: 'expense',
    sign: -1,
    include_in_filter: true,
    sort_order: 40,
  },
  {
    value: 'return_to_org',
    label: 'Возврат подотчёта',
    filter_label: 'Возвраты',
    description: 'Возврат неиспользованных подотчётных денег на счёт.',
    tone: 'income',
    sign: 1,
    include_in_filter: true,
    sort_order: 50,
  },
  {
    value: 'reversal',
    label: 'Сторно',
    filter_label: 'Сторно',
    description: 'Компенсирующая проводка к ошибочной операции.',
    tone: 'neutral',
    sign: 0,
    include_in_filter: true,
    sort_order: 60,
  },
  {
    value: 'other',
    label: 'Прочее',
    filter_label: 'Прочее',
    description: 'Переводы между людьми и старые записи.',
    tone: 'neutral',
    sign: 0,
    include_in_filter: false,
    sort_order: 90,
  },
];

/**
 * Has an entry for each OperationStatus; a status added to that type needs a label here, or its
 * raw name is shown.
 */
export const OPERATION_STATUS_LABELS = {
  waiting: 'Ожидает',
  accepted: 'Принято',
  rejected: 'Отклонено',
  cancelled: 'Отменено',
};

/** The kind of an operation that carries none, as old ones do. */
export function deriveOperationKind(type?: string | null, source?: string | null): string {
  // Type and direction must both fit. 'списание' from organization to user is money under report,
  // but with 'user_to_organization' it passes both checks, isn't in the list below and ends as
  // 'other'.
  if (type === 'списание' && source === 'organization_to_user') return 'transfer_to_report';
  if (type === 'внесение' && source === 'user_to_organization') return 'return_to_org';
  // These four types are kinds under the same name. Anything else, an empty or missing type
  // included, becomes 'other'.
  return type && ['reversal', 'expense', 'income', 'allocation'].includes(type) ? type : 'other';
}

/**
 * An empty list counts as no catalogue. The two are not merged: a server list with a single kind
 * replaces the built-in one entirely.
 */
export const resolveKindCatalog = (kinds?: OperationKind[] | null) => (kinds?.length ? kinds : OPERATION_KIND_FALLBACK);

/**
 * Gives null both for a missing kind and for one the catalogue doesn't have, so 'loan' yields null
 * and callers need a label of their own for it.
 */
export const kindInfo = (kind: string | null | undefined, catalog: OperationKind[]) =>
  (kind && catalog.find(({ value }) => value === kind)) || null;

/**
 * An unknown status is shown as it came, 'draft' as 'draft', and a missing one as an empty string.
 */
export const statusLabel = (status?: string | null) => labelOf(OPERATION_STATUS_LABELS, status, '');

/**
 * A kind outside the built-in list gets 0, so its amount counts neither as income nor as expense,
 * even if the server's catalogue gives it a sign.
 */
export const amountSign = (kind?: string | null) =>
  OPERATION_KIND_FALLBACK.find(({ value }) => value === kind)?.sign ?? 0;
