/*
 * Defines how the shared card reads, shows and changes a rental act. readAct fetches the act and
 * then its contract, actView turns them into rows, totals and steps, and RENTAL_ACT bundles this
 * with the texts and requests. The status and the posting date together decide the steps: a draft
 * is built and confirmed, a confirmed act is posted. The contract serves only the note, so the
 * card works without it.
 */
import type { Id } from '@/api/common/types';
import {
  buildRentalAct,
  cancelRentalAct,
  confirmRentalAct,
  downloadRentalActPdf,
  getRentalAct,
  getRentalContract,
  postRentalActToFinance,
  RENTAL_STATUS_LABELS,
  type RentalAct,
  type RentalActLine,
  type RentalContract,
} from '@/api/equipment/rentals';
import { addressOf } from '@/core/screen/addresses';
import { dateRu, dayRu, money, NONE } from '@/core/text/format';
import { joinParts, labelOf } from '@/core/text/text';
import { CONTRACT_CARD, periodText, plainHours } from '@/features/equipment/rentals/rentalRows';
import type { CardRow } from '@/ui/cards/operationCardModel';
import type { BadgeTone } from '@/ui/controls/Badge';
import type { DocumentKind, DocumentStep, DocumentView } from './documentKind';

/**
 * Spread first and extended after, so the wording for 'posted' given here wins over a shared one.
 */
const STATUS_LABELS = { ...RENTAL_STATUS_LABELS, posted: 'Проведён в доход' };
/**
 * A status that isn't named here, 'draft' for one, gets the neutral tone in actView.
 */
const STATUS_TONES: Record<string, BadgeTone> = { posted: 'success', canceled: 'danger', confirmed: 'primary' };
const SOURCE_LABELS = { work_report: 'рапорт', manual: 'вручную', relocation: 'перебазировка' };

/**
 * Both are offered for a draft at the same time. The order suggests building first, but nothing
 * here enforces it.
 */
const DRAFT_STEPS: DocumentStep[] = [
  {
    key: 'build',
    label: 'Собрать из рапортов',
    icon: 'refresh',
    send: (org, id) => buildRentalAct(org, id).then(({ created }) => `Строк собрано: ${created}`),
  },
  {
    key: 'confirm',
    label: 'Подтвердить',
    icon: 'check-circle-outline',
    tone: 'primary',
    send: (org, id) => confirmRentalAct(org, id).then(() => 'Акт подтверждён'),
  },
];

const POST: DocumentStep = {
  key: 'post',
  label: 'Провести в доход',
  icon: 'cash-plus',
  tone: 'primary',
  send: (org, id) => postRentalActToFinance(org, id).then(() => 'Доход проведён в «Деньги»'),
};

/**
 * The contract is absent in two cases, when the act names none and when its reading failed. The
 * note then falls back to a general text.
 */
interface ActRecords {
  act: RentalAct;
  contract?: RentalContract;
}

/**
 * The two readings can't run side by side, because the contract's id comes from the act. A failed
 * act rejects the whole reading, while a failed contract is swallowed and leaves the act to be
 * shown alone.
 */
async function readAct(org: Id, id: Id): Promise<ActRecords> {
  const act = await getRentalAct(org, id);
  if (!act.contract_id) return { act };
  return { act, contract: await getRentalContract(org, act.contract_id).catch(() => undefined) };
}

/**
 * Number() keeps this an addition even if a sum comes as text, where '100' and '22' would join
 * into '10022'. An amount of 100 with a VAT of 22 gives 122, and missing sums count as 0.
 */
const amountDue = ({ amount, vat_amount }: RentalAct) => Number(amount ?? 0) + Number(vat_amount ?? 0);

/**
 * These rows are drawn and also go into seen, so a field added here takes part in the check before
 * a step.
 */
const documentRows = (act: RentalAct): CardRow[] => [
  {
    label: 'Договор',
    value: act.contract_number ?? null,
    href: act.contract_id ? addressOf(CONTRACT_CARD, { id: act.contract_id }) : undefined,
  },
  { label: 'Машина', value: act.equipment_title },
  { label: 'Арендатор', value: act.customer_counterparty_name || 'не указан' },
  { label: 'Период', value: periodText(act) },
  { label: 'Статус', value: labelOf(STATUS_LABELS, act.status) },
  { label: 'Проведён в доход', value: act.finance_posted_at ? dateRu(act.finance_posted_at) : 'нет' },
];

const totalRows = (act: RentalAct): CardRow[] => [
  { label: 'Часов отработано', value: plainHours(act.total_hours) },
  { label: 'Часов к оплате', value: plainHours(act.total_billable_hours) },
  { label: 'Сумма без НДС', value: money(act.amount) },
  { label: 'НДС', value: money(act.vat_amount) },
  { label: 'К оплате', value: money(amountDue(act)), tone: 'primary' },
];

/**
 * A missing or zero relocation is falsy after Number() and leaves no trace in the row; 1500 gives
 * «100,00 ₽ + перебазировка 1 500,00 ₽ · вручную». A source without a label is shown as it came.
 */
function lineRow({ line_date, billable_hours, amount, relocation_amount, source }: RentalActLine): CardRow {
  const relocation = Number(relocation_amount) ? ` + перебазировка ${money(relocation_amount)}` : '';
  return {
    label: joinParts([dayRu(line_date, NONE), plainHours(billable_hours)]),
    value: `${money(amount)}${relocation} · ${labelOf(SOURCE_LABELS, source)}`,
  };
}

/**
 * The posting date counts beside the status: a confirmed act that already has one gets no step, so
 * its income isn't offered for posting twice.
 */
function stepsOf({ status, finance_posted_at }: RentalAct) {
  if (status === 'draft') return DRAFT_STEPS;
  return status === 'confirmed' && !finance_posted_at ? [POST] : [];
}

function actView({ act, contract }: ActRecords): DocumentView {
  const { status } = act;
  // Missing lines count as none. The section's title then ends in (0), and a single row points to
  // the step that builds them.
  const lines = (act.lines ?? []).map(lineRow);
  return {
    model: {
      title: act.number || 'Акт начислений',
      subtitle: joinParts([act.equipment_title, act.customer_counterparty_name, act.contract_number]),
      badge: status ? { label: labelOf(STATUS_LABELS, status), tone: STATUS_TONES[status] ?? 'neutral' } : null,
      amount: { value: amountDue(act), sign: 1, caption: 'к оплате' },
      sections: [
        { key: 'document', title: 'Документ', icon: 'file-document-outline', rows: documentRows(act) },
        { key: 'totals', title: 'Итоги', icon: 'sigma', rows: totalRows(act) },
        {
          key: 'lines',
          title: `Строки начислений (${lines.length})`,
          icon: 'format-list-numbered',
          rows: lines.length ? lines : [{ label: 'Строк нет', value: 'Нажмите «Собрать из рапортов»' }],
        },
      ],
      note: contract ? `Договор ${contract.number ?? ''}: ${contract.equipment_title ?? ''}` : 'Акт начислений аренды',
    },
    steps: stepsOf(act),
    canCancel: status !== 'posted' && status !== 'canceled',
  };
}

export const RENTAL_ACT: DocumentKind<ActRecords> = {
  title: 'Акт аренды',
  read: readAct,
  fail: 'Не удалось открыть акт аренды',
  // Takes the rows as they are drawn, so a changed field that no row shows doesn't hold up a step.
  // The lines are included because confirming an act means agreeing to them.
  seen: ({ act }) => [documentRows(act), totalRows(act), act.lines?.map(lineRow)],
  toView: actView,
  cancel: {
    title: 'Отменить акт?',
    submit: 'Отменить акт',
    send: cancelRentalAct,
    done: 'Акт отменён',
    fail: 'Не удалось отменить акт',
  },
  pdf: { label: 'PDF акта', read: downloadRentalActPdf, notice: 'PDF акта доступен в веб-версии' },
};
