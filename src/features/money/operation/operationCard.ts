/*
 * Turns an operation from the server into the model that a card draws: title, subtitle, badge,
 * signed amount and sections of labelled rows. `buildOperationCardModel` works out the kind first,
 * as the title and the sign depend on it, then gathers the rows from one small function per
 * section. Names come from `resolved`, which may be missing altogether, so it is read with care
 * throughout. The functions are pure and keep nothing between calls.
 */
import { PAYMENT_METHOD_LABELS } from '@/api/money/finance';
import type { FinanceOperation, OperationDocument } from '@/api/money/financeRecords';
import { amountSign, kindInfo, type OperationKind, statusLabel } from '@/api/money/operationKinds';
import { addressOf } from '@/core/screen/addresses';
import { dateTimeRu, dayRu, kopecks } from '@/core/text/format';
import { joinParts, labelOf } from '@/core/text/text';
import { operationKind } from '@/features/money/rules/operationTotals';
import type { CardRow, CardSection, OperationCardModel } from '@/ui/cards/operationCardModel';
import type { BadgeTone } from '@/ui/controls/Badge';

/** Stand in for the names that the server didn't resolve. */
interface ExtraTexts {
  /**
   * Used only while the resolved title is null or undefined; an empty title from the server still
   * wins.
   */
  workObject?: string;
  workOrder?: string;
  category?: string;
}

/**
 * A status that isn't listed here gets the neutral tone.
 */
const STATUS_TONES: Record<string, BadgeTone> = { accepted: 'success', waiting: 'warning', rejected: 'danger' };

export const statusBadge = (status: string) => ({
  label: statusLabel(status),
  tone: STATUS_TONES[status] ?? 'neutral',
});

/**
 * Without an id there is no address, and the row is drawn as plain text.
 */
const linkTo = (pattern: string, id?: string | null) => (id ? addressOf(pattern, { id }) : undefined);
/**
 * Null, not undefined, so that a row with an unknown moment stays in view as empty.
 */
const momentOrNull = (moment?: string | null) => (moment ? dateTimeRu(moment) : null);

/**
 * Null when there is no document at all; a document without title and number is still called
 * "Документ".
 */
export function documentLabel(document?: OperationDocument | null): string | null {
  if (!document) return null;
  const { title, number } = document;
  // Empty strings count as missing too, hence `||` rather than `??`.
  const text = String(title || number || 'Документ');
  // Title "Накладная" with number "12" gives "Накладная № 12"; "Накладная 12" stays as it is.
  return number && !text.includes(number) ? `${text} № ${number}` : text;
}

/**
 * An unknown kind and a missing document both end in the default branch, without a link.
 */
export function documentHref(document?: OperationDocument | null): string | undefined {
  switch (document?.kind) {
    case 'material_receipt':
      return addressOf('/materials', { tab: 'receipts', receipt: document.id });
    case 'material_sale_doc':
      return addressOf('/materials', { tab: 'sales', sale: document.id });
    case 'material_movement':
      // The document's own id serves only when no `movement_id` came with it.
      return linkTo('/materials/movements/[id]', document.movement_id || document.id);
    case 'counterparty_service':
    case 'supplier_invoice':
      // Both kinds open the counterparty, not the document, so the document's own id is of no use
      // here.
      return linkTo('/counterparty/[id]', document.counterparty_id);
    default:
      return undefined;
  }
}

// In the rows below, a value that the server didn't send hides its row, and null shows it as empty.

function whoRows({ resolved, counterparty_id, recipient_id, created_by, self_approved }: FinanceOperation): CardRow[] {
  // Without the first check, an operation with neither id would compare undefined with undefined
  // and be marked as made out to oneself.
  const isOwn = Boolean(recipient_id) && recipient_id === created_by;
  return [
    { label: 'Контрагент', value: resolved?.counterparty_name, href: linkTo('/counterparty/[id]', counterparty_id) },
    { label: 'Работник', value: resolved?.counterparty_worker_name },
    { label: 'Получатель', value: joinParts([resolved?.recipient_name, isOwn && 'на себя']) || null },
    { label: 'Согласование', value: self_approved ? 'проведено владельцем без второго согласующего' : undefined },
    { label: 'Отправитель', value: resolved?.sender_name },
    { label: 'Автор', value: resolved?.created_by_name },
  ];
}

/**
 * The object and the work order end in null and so are always shown; the accounts have no such
 * ending and vanish when they weren't sent.
 */
const whereRows = ({ resolved, work_object_id }: FinanceOperation, extra: ExtraTexts): CardRow[] => [
  {
    label: 'Объект',
    value: resolved?.work_object_title ?? extra.workObject ?? null,
    href: linkTo('/objects/[id]', work_object_id),
  },
  { label: 'Наряд', value: resolved?.work_order_title ?? extra.workOrder ?? null },
  { label: 'Счёт списания', value: resolved?.source_account_title },
  { label: 'Счёт зачисления', value: resolved?.target_account_title },
];

/**
 * An empty day becomes null, so that these rows stay in place whatever is known.
 */
const whenRows = ({ transaction_date, transaction_time, created_at }: FinanceOperation): CardRow[] => [
  { label: 'Дата операции', value: dayRu(transaction_date) || null },
  { label: 'Время', value: transaction_time ?? null },
  { label: 'Создано', value: momentOrNull(created_at) },
];

/**
 * The note only changes the wording for a missing document; its text goes to the card's own
 * `note`. An original operation without a comment is called "Операция", followed by its amount in
 * rubles.
 */
function documentRows({ resolved }: FinanceOperation): CardRow[] {
  const { document, note, original_operation: original } = resolved ?? {};
  return [
    {
      label: 'Документ-основание',
      value: documentLabel(document),
      href: documentHref(document),
      tone: document ? 'primary' : 'muted',
      emptyText: note ? 'Нет документа' : undefined,
    },
    {
      label: 'Сторно к операции',
      value: original ? `${original.comment || 'Операция'} · ${kopecks(original.amount)}` : null,
      href: linkTo('/money/[id]', original?.id),
      tone: original ? 'primary' : undefined,
    },
  ];
}

/**
 * Prefers the history with resolved names and falls back to the raw one when that is empty. Raw
 * entries show the status without an actor. With three named entries the one at index 2 is
 * highlighted; with raw ones the index sought is -1, so all stay muted.
 */
function historyRows({ resolved, status_history }: FinanceOperation): CardRow[] {
  const named = resolved?.status_history ?? [];
  const changes = named.length ? named : (status_history ?? []);
  return changes.map(({ status, actor_name, changed_at }, index) => ({
    label: joinParts([statusLabel(status), named.length > 0 && actor_name]),
    value: momentOrNull(changed_at),
    tone: index === named.length - 1 ? 'primary' : 'muted',
  }));
}

export function buildOperationCardModel(
  operation: FinanceOperation,
  catalog: OperationKind[],
  extra: ExtraTexts = {},
): OperationCardModel {
  const { amount, category, comment, payment_method, transaction_status, resolved } = operation;
  const kind = operationKind(operation);
  // Undefined for a kind that the catalog lacks: the title then falls back to "Операция", and the
  // first row to the bare kind.
  const label = kindInfo(kind, catalog)?.label;
  // A set, so that a person who is both worker and recipient is named once in the subtitle.
  const names = new Set([resolved?.counterparty_name, resolved?.recipient_name, resolved?.counterparty_worker_name]);
  const what: CardRow[] = [
    { label: 'Вид операции', value: label ?? kind },
    { label: 'Статья', value: category ?? extra.category ?? null, emptyText: 'не указана' },
    { label: 'Комментарий', value: comment, emptyText: 'без комментария' },
    { label: 'Способ оплаты', value: payment_method ? labelOf(PAYMENT_METHOD_LABELS, payment_method) : null },
  ];
  // The sections are drawn in this order.
  const sections: CardSection[] = [
    { key: 'what', title: 'Что', icon: 'information-outline', collapsible: false, rows: what },
    { key: 'who', title: 'Кто', icon: 'account-outline', rows: whoRows(operation) },
    { key: 'where', title: 'Где', icon: 'map-marker-outline', rows: whereRows(operation, extra) },
    { key: 'when', title: 'Когда', icon: 'calendar-clock-outline', rows: whenRows(operation) },
    { key: 'document', title: 'Документ', icon: 'file-document-outline', rows: documentRows(operation) },
    {
      key: 'history',
      title: 'История согласования',
      icon: 'history',
      defaultOpen: false,
      rows: historyRows(operation),
    },
  ];
  // Amounts arrive in kopecks: 15000 becomes 150, and a missing one 0. The sign follows from the
  // kind, not from the number. Only the history can be left without rows and be dropped here; the
  // other sections have a fixed list.
  return {
    title: label ?? 'Операция',
    subtitle: joinParts([...names]) || null,
    badge: transaction_status ? statusBadge(transaction_status) : null,
    amount: { value: (amount ?? 0) / 100, sign: amountSign(kind) },
    note: resolved?.note ?? null,
    sections: sections.filter(({ rows }) => rows.length > 0),
  };
}
