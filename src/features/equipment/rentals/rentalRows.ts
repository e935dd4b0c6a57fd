/*
 * Turns contracts and acts into list rows, badges, next steps and search matches for both sides.
 * The side picks the fields: the customer or the supplier, and one pair of totals or the other.
 * The document cards use the addresses and the texts for periods and hours from here too, so a
 * change to those shows in both places.
 */
import { RENTAL_STATUS_LABELS } from '@/api/equipment/rentals';
import { dayRu, money, NONE } from '@/core/text/format';
import { isGiven } from '@/core/text/numbers';
import { matchesQuery } from '@/core/text/search';
import { joinParts, labelOf } from '@/core/text/text';
import type { BadgeProps } from '@/ui/controls/Badge';
import type { RecordRowProps } from '@/ui/lists/RecordRow';
import type { Act, Contract, Side } from './sides';

export const CONTRACT_CARD = '/equipment/rental-contracts/[id]';
export const ACT_CARD = '/equipment/rental-acts/[id]';

/** Hours as the server sends them, with a decimal point. */
export const plainHours = (hours?: number | null) => (isGiven(hours) ? `${hours} ч` : null);

export const periodText = ({ period_from, period_to }: Act) =>
  `${dayRu(period_from, NONE)} — ${dayRu(period_to, NONE)}`;

/**
 * On the hire side the hired machine's title comes first and equipment_title is the fallback; on
 * the rental side the former is ignored.
 */
export const machineOf = (contract: Contract, side: Side) =>
  (side === 'hire' && contract.hire_equipment_title) || contract.equipment_title;

const statusBadge = (status?: string): BadgeProps | undefined =>
  status
    ? { label: labelOf(RENTAL_STATUS_LABELS, status), tone: status === 'active' ? 'success' : 'neutral' }
    : undefined;

/**
 * The posting date outranks the status: an act that is 'confirmed' but has a date reads «Проведён
 * в финансы».
 */
const actBadge = ({ status, finance_posted_at }: Act): BadgeProps | undefined =>
  finance_posted_at ? { label: 'Проведён в финансы', tone: 'success' } : statusBadge(status);

const contractLine = (contract: Contract, side: Side) =>
  joinParts([
    machineOf(contract, side),
    side === 'rental' ? contract.customer_counterparty_name : contract.supplier_counterparty_name,
    dayRu(contract.date_from),
    isGiven(contract.rate_value) && money(contract.rate_value),
  ]);

/**
 * The two sides keep their sum and work in different fields, and only rental hours get the unit
 * «ч». The period needs both dates here, so a half-known one is left out of the line.
 */
function actLine(act: Act, side: Side) {
  const [amount, work] =
    side === 'rental' ? [act.amount, plainHours(act.total_billable_hours)] : [act.total_amount, act.total_quantity];
  const period = act.period_from && act.period_to && periodText(act);
  return joinParts([act.contract_number, period, isGiven(amount) && money(amount), work]);
}

/** What its row says of a contract. */
export const contractRow = (contract: Contract, side: Side): RecordRowProps => ({
  title: contract.number || 'договор',
  badges: [statusBadge(contract.status)],
  texts: [contractLine(contract, side)],
});

/** What its row says of an act. */
export const actRow = (act: Act, side: Side): RecordRowProps => ({
  title: act.number || 'акт',
  badges: [actBadge(act)],
  texts: [actLine(act, side)],
});

/** The step that an act's row offers next. */
export function nextStep({ status, finance_posted_at }: Act) {
  // A posting date ends the steps even if the status lags behind. After that 'confirmed' and
  // 'closed' lead to posting, and any other status, a missing one included, leads to confirming.
  if (finance_posted_at || status === 'posted' || status === 'canceled') return undefined;
  return status === 'confirmed' || status === 'closed' ? 'post' : 'confirm';
}

/**
 * The status is searched by its code, so 'draft' can be found but its Russian label isn't among
 * these texts.
 */
const searched = (one: Contract | Act) => [one.number, one.equipment_title, one.hire_equipment_title, one.status];

/**
 * Both counterparties are searched whatever the side, so no side has to be passed in.
 */
export const contractMatches = (contract: Contract, search: string) =>
  matchesQuery(
    [...searched(contract), contract.customer_counterparty_name, contract.supplier_counterparty_name],
    search,
  );

export const actMatches = (act: Act, search: string) => matchesQuery([...searched(act), act.contract_number], search);
