/*
 * Turns a tool card and its lists into plain data for the card screen, with no requests and no
 * state. buildToolCardModel puts the sections in display order, and the helpers above it each make
 * one section, row or badge. Parts that don't apply come out falsy and are filtered away by
 * present, so conditions can stand inside the arrays. toolFigures then reads the summary of the
 * finished model for the bar above the card.
 */
import { locationHref as toolPlaceHref } from '@/api/stock/places';
import { ISSUE_STATUS_LABELS, type ToolIssue } from '@/api/tools/toolIssues';
import {
  TOOL_STATUS_LABELS,
  type ToolBalance,
  type ToolCard,
  type ToolMovement,
  type ToolSourceDocument,
} from '@/api/tools/tools';
import { addressOf } from '@/core/screen/addresses';
import { dateRu, knownMoney, NONE } from '@/core/text/format';
import { joinParts, labelOf } from '@/core/text/text';
import { movementHeading } from '@/features/tools/rules/toolTexts';
import type { CardBadge, CardRow, CardSection } from '@/ui/cards/operationCardModel';
import type { BadgeTone } from '@/ui/controls/Badge';
import type { SummaryItem } from '@/ui/lists/SummaryBar';

/**
 * Limits on the rows shown in the journal and the issue history. Balances have no limit and are
 * shown whole.
 */
const MOST_MOVEMENTS = 8;
const MOST_ISSUES = 10;

/**
 * A status missing here gets danger in badgeOf, so a new harmless status needs its own entry.
 * ISSUE_TONES works the other way: an issue status missing there counts as success.
 */
const STATUS_TONES: Record<string, BadgeTone> = { available: 'success', issued: 'primary', broken: 'warning' };
const ISSUE_TONES: Record<string, CardRow['tone']> = { returned: 'muted', rejected: 'danger', waiting: 'danger' };

/**
 * The amount wins over the price, and an amount of 0 is kept, because only null and undefined fall
 * through. With amount 0 and price 500 the result is 0.
 */
export const toolMovementAmount = ({ amount, price }: ToolMovement) => amount ?? price ?? null;

/**
 * Drops each falsy entry of an array, and the type guard tells the compiler so. It looks at whole
 * entries, not inside them: a row whose value is null stays, and can show its emptyText.
 */
const present = <T>(parts: (T | false | null | undefined | '')[]) => parts.filter((part): part is T => Boolean(part));

/**
 * A waiting issue overrides the tone of the status itself: an issued tool then reads "Выдан · не
 * подтверждено" as a warning instead of in the primary tone.
 */
function badgeOf({ status, active_issue }: ToolCard): CardBadge {
  const label = labelOf(TOOL_STATUS_LABELS, status);
  if (active_issue?.status === 'waiting') return { label: `${label} · не подтверждено`, tone: 'warning' };
  return { label, tone: STATUS_TONES[status] ?? 'danger' };
}

/**
 * The cost row always stays and turns muted when no cost is known, while the residual value has a
 * row only when it is known. The formatted text is tested, not the number, so a residual of 0
 * still appears, as "0,00 ₽".
 */
function passport(card: ToolCard): CardSection {
  const cost = knownMoney(card.cost_total);
  const residual = knownMoney(card.residual_value);
  return {
    key: 'passport',
    title: 'Паспорт',
    icon: 'card-account-details-outline',
    collapsible: false,
    defaultOpen: true,
    rows: present<CardRow>([
      { label: 'Инвентарный №', value: card.inventory_number ?? null, emptyText: 'без номера' },
      { label: 'Артикул / модель', value: card.article },
      { label: 'Учётная стоимость', value: cost, emptyText: 'цена не задана', tone: cost ? undefined : 'muted' },
      residual && { label: 'Остаточная стоимость', value: residual, tone: 'muted' },
      { label: 'Состояние', value: card.condition_comment },
      { label: 'Описание', value: card.description },
      { label: 'Документов', value: String(card.documents_count ?? 0) },
    ]),
  };
}

function source(document: ToolSourceDocument): CardSection {
  const { id, number, receipt_date, counterparty_name, supplier_doc_number, document_type } = document;
  // Leads to the receipts tab with this document chosen: the id r gives
  // /materials?tab=receipts&receipt=r.
  const href = addressOf('/materials', { tab: 'receipts', receipt: id });
  return {
    key: 'source_document',
    title: 'Документ поступления',
    icon: 'file-document-outline',
    defaultOpen: true,
    rows: present<CardRow>([
      { label: 'Документ', value: number, href, tone: 'primary' },
      { label: 'Дата', value: dateRu(receipt_date) },
      counterparty_name && { label: 'Поставщик', value: counterparty_name },
      supplier_doc_number && { label: '№ документа', value: supplier_doc_number },
      document_type && { label: 'Тип', value: document_type },
    ]),
  };
}

function whereabouts(card: ToolCard): CardSection {
  // The active issue comes first for the holder's name, and the name on the card is used when the
  // issue has none. The holder's tone follows the issue alone, so a name taken from a card without
  // an issue stays muted. The place likewise looks active only with an id, even if it has a name.
  const { current_location_type, current_location_id, active_issue: issue, last_movement_at } = card;
  return {
    key: 'where',
    title: 'Сейчас',
    icon: 'map-marker-outline',
    defaultOpen: true,
    rows: present<CardRow>([
      {
        label: 'Место',
        value: card.current_location_name ?? null,
        emptyText: 'не на складе и не у объекта',
        href: toolPlaceHref(current_location_type, current_location_id),
        tone: current_location_id ? 'primary' : 'muted',
      },
      {
        label: 'У кого',
        value: issue?.recipient_name || card.current_recipient_name || null,
        emptyText: 'ни у кого (на месте)',
        tone: issue ? 'primary' : 'muted',
      },
      issue && {
        label: 'Выдача',
        value: `${labelOf(ISSUE_STATUS_LABELS, issue.status)} · ${dateRu(issue.issue_date)}`,
        tone: issue.status === 'waiting' ? 'danger' : 'success',
      },
      {
        label: 'Последнее движение',
        value: last_movement_at ? dateRu(last_movement_at) : null,
        emptyText: 'движений нет',
        tone: 'muted',
      },
    ]),
  };
}

function balanceRow({ location_type, location_id, location_name, quantity, avg_price }: ToolBalance): CardRow {
  // The average price is per piece, so it is marked "за шт"; without a known one the row says so
  // and is muted.
  const price = knownMoney(avg_price);
  return {
    label: joinParts([location_name, `${quantity} шт`]),
    value: price ? `${price} за шт` : 'без цены',
    href: toolPlaceHref(location_type, location_id),
    tone: price ? undefined : 'muted',
  };
}

/**
 * The value is the sum, then the route, or the recipient when neither end has a name. Missing
 * parts are left out: a price of 500 and the recipient Белов give "500,00 ₽ · Белов", without an
 * arrow.
 */
function movementRow(movement: ToolMovement): CardRow {
  const { from_location_name: from, to_location_name: to, recipient_name } = movement;
  const route = joinParts([from, to], ' → ') || recipient_name;
  return { label: movementHeading(movement), value: joinParts([knownMoney(toolMovementAmount(movement)), route]) };
}

const issueRow = ({ issue_date, recipient_name, status }: ToolIssue): CardRow => ({
  label: `${dateRu(issue_date)} · ${recipient_name || 'получатель'}`,
  value: labelOf(ISSUE_STATUS_LABELS, status),
  tone: ISSUE_TONES[status] ?? 'success',
});

/** A list that starts closed; its title counts all of it, however few rows it shows. */
const listOf = (head: Pick<CardSection, 'key' | 'title' | 'icon'>, rows: CardRow[], most = rows.length) =>
  rows.length > 0 && {
    ...head,
    title: `${head.title} (${rows.length})`,
    defaultOpen: false,
    rows: rows.slice(0, most),
  };

/**
 * Only the card is required. A list that is still loading or has failed arrives as undefined and
 * is treated as empty, so its section is absent.
 */
interface ToolCardData {
  card: ToolCard;
  movements?: readonly ToolMovement[];
  issues?: readonly ToolIssue[];
  balances?: readonly ToolBalance[];
}

/**
 * Titles of lists count the rows passed in, while the summary takes the totals stored on the card.
 * After a first page of 20 the journal title says 20, even if movements_count is larger.
 */
export function buildToolCardModel({ card, movements = [], issues = [], balances = [] }: ToolCardData) {
  // Zero is a cost and null is the absence of one, so the amount below is tested against null; a
  // plain truth test would hide a tool that costs 0.
  const cost = card.cost_total ?? null;
  return {
    title: card.title,
    subtitle: joinParts([card.inventory_number, card.article, card.condition_comment]) || null,
    badge: badgeOf(card),
    amount: cost === null ? null : ({ value: cost, sign: 0, caption: 'учётная стоимость' } as const),
    sections: present<CardSection>([
      passport(card),
      card.source_document && source(card.source_document),
      whereabouts(card),
      listOf({ key: 'balances', title: 'Остатки по местам', icon: 'warehouse' }, balances.map(balanceRow)),
      listOf(
        { key: 'movements', title: 'Журнал движений', icon: 'swap-horizontal' },
        movements.map(movementRow),
        MOST_MOVEMENTS,
      ),
      listOf(
        { key: 'issues', title: 'История выдач', icon: 'account-arrow-right-outline' },
        issues.map(issueRow),
        MOST_ISSUES,
      ),
    ]),
    movements,
    summary: { movements: card.movements_count, issued: card.issued_count, cost, lastMove: card.last_movement_at },
  };
}

/** The figures above the card, and the names of the lists that couldn't be read. */
export function toolFigures({ summary }: ReturnType<typeof buildToolCardModel>, unread: string): SummaryItem[] {
  // An unknown cost shows the NONE text as a warning, but the figure keeps its place. The figure
  // for unread lists is there only when their text isn't empty.
  const cost = knownMoney(summary.cost);
  return present<SummaryItem>([
    { key: 'movements', label: 'Движений', value: String(summary.movements) },
    { key: 'issued', label: 'Выдач', value: String(summary.issued) },
    { key: 'cost', label: 'Стоимость', value: cost ?? NONE, tone: cost ? undefined : 'warning' },
    { key: 'last', label: 'Последнее движение', value: dateRu(summary.lastMove) },
    unread && { key: 'denied', label: 'Нет доступа', value: unread, tone: 'warning' },
  ]);
}
