/*
 * Defines how the shared card reads, shows and changes a rental contract. readContract fetches the
 * contract first, then its acts and the receivables side by side, and a failure of either doesn't
 * take the card down. contractView makes the terms, the acts and the debt out of them and picks
 * the one step that leads out of the current status. RENTAL_CONTRACT hands this to the card with
 * the texts and requests.
 */
import type { Id } from '@/api/common/types';
import {
  activateRentalContract,
  BILLING_BASIS_LABELS,
  cancelRentalContract,
  closeRentalContract,
  downloadRentalContractPdf,
  getRentalActs,
  getRentalContract,
  getRentalReceivables,
  RENTAL_STATUS_LABELS,
  type RentalAct,
  type RentalContract,
  type RentalReceivables,
} from '@/api/equipment/rentals';
import { addressOf } from '@/core/screen/addresses';
import { dayRu, money, NONE } from '@/core/text/format';
import { isGiven } from '@/core/text/numbers';
import { joinParts, labelOf } from '@/core/text/text';
import { ACT_CARD, periodText, plainHours } from '@/features/equipment/rentals/rentalRows';
import { type CardList, listSection, readCardList } from '@/ui/cards/listSections';
import type { CardRow, CardSection } from '@/ui/cards/operationCardModel';
import type { BadgeTone } from '@/ui/controls/Badge';
import type { DocumentKind, DocumentStep, DocumentView } from './documentKind';

/**
 * The limit of the single request for acts; no further page is asked for here.
 */
const MOST_ACTS = 100;
/**
 * The card's own wording for 'active' comes last and so replaces the shared label.
 */
const STATUS_LABELS = { ...RENTAL_STATUS_LABELS, active: 'Действует' };
const STATUS_TONES: Record<string, BadgeTone> = { active: 'success', canceled: 'danger' };
const VAT_LABELS = { none: 'Без НДС', included: 'НДС включён', on_top: 'НДС сверху' };

/** By the status that each leads out of. */
const STEPS: Record<string, DocumentStep> = {
  draft: {
    key: 'activate',
    label: 'Активировать',
    icon: 'check-circle-outline',
    tone: 'primary',
    send: (org, id) => activateRentalContract(org, id).then(() => 'Договор активирован'),
  },
  active: {
    key: 'close',
    label: 'Закрыть',
    icon: 'lock-outline',
    send: (org, id) => closeRentalContract(org, id).then(() => 'Договор закрыт'),
  },
};

/**
 * The acts carry their own failure inside the CardList, while receivables that couldn't be read
 * are simply absent.
 */
interface ContractRecords {
  contract: RentalContract;
  acts: CardList<RentalAct>;
  receivables?: RentalReceivables;
}

/**
 * Only the contract decides whether the reading as a whole fails. readCardList keeps a failed list
 * apart from an empty one, with a text to show, whereas failed receivables become undefined and
 * end up as «Нет данных».
 */
async function readContract(org: Id, id: Id): Promise<ContractRecords> {
  const contract = await getRentalContract(org, id);
  const [acts, receivables] = await Promise.all([
    readCardList(getRentalActs(org, { contract_id: contract.id, limit: MOST_ACTS }), 'Не удалось загрузить акты'),
    getRentalReceivables(org).catch(() => undefined),
  ]);
  return { contract, acts, receivables };
}

/**
 * A missing or empty basis counts as the hour, so a rate of 1500 reads «1 500,00 ₽ за час».
 */
const basisOf = ({ billing_basis }: RentalContract) => BILLING_BASIS_LABELS[billing_basis || 'hour'];

/**
 * A missing end date means an open term and reads «бессрочно», while a missing start is only
 * marked as not given. The basis is joined to the rate only when there is one, so «за час» never
 * stands alone. The rows also go into seen, so a change to any of them holds back a step.
 */
const termRows = (contract: RentalContract): CardRow[] => [
  { label: 'Арендатор', value: contract.customer_counterparty_name || 'не указан' },
  { label: 'Машина', value: contract.equipment_title },
  { label: 'Объект', value: contract.work_object_title || 'не указан' },
  { label: 'Период', value: `${dayRu(contract.date_from, NONE)} — ${dayRu(contract.date_to, 'бессрочно')}` },
  {
    label: 'Ставка',
    value: isGiven(contract.rate_value) ? joinParts([money(contract.rate_value), basisOf(contract)], ' ') : NONE,
  },
  { label: 'Минимум часов', value: plainHours(contract.min_shift_hours) },
  { label: 'НДС', value: labelOf(VAT_LABELS, contract.vat_mode, VAT_LABELS.none) },
  { label: 'С экипажем', value: contract.is_with_operator ? 'да' : 'нет' },
  { label: 'Комментарий', value: contract.comment },
];

/**
 * This is the sum without VAT, so it can be lower than the sum due on the act's own card: 100 here
 * may be 122 there.
 */
const actRow = (act: RentalAct): CardRow => ({
  label: act.number || 'акт',
  value: `${periodText(act)} · ${money(act.amount)}`,
  href: addressOf(ACT_CARD, { id: act.id }),
});

/**
 * A failed list yields a section of its own that can reload. No section at all means that the list
 * was read and is empty, and only then does the row «Актов пока нет» take its place.
 */
function actsSection(acts: CardList<RentalAct>, reload: () => unknown): CardSection {
  const head = { key: 'acts', title: 'Акты начислений', icon: 'calendar-check' } as const;
  const [section] = listSection(acts, head, (items) => items.map(actRow), reload);
  const none = { label: 'Актов пока нет', value: 'Соберите акт из подтверждённых рапортов' };
  return section ?? { ...head, title: `${head.title} (0)`, rows: [none] };
}

/**
 * The receivables cover the whole organization, so the contract's entry is looked up by its id. A
 * failed reading, absent rows and a missing entry all read «Нет данных», since none of them proves
 * a debt of zero. A debt of 500 is marked as danger; 0 or less has no tone.
 */
function debtRows({ contract, receivables }: ContractRecords): CardRow[] {
  const entry = receivables?.rows?.find(({ contract_id }) => contract_id === contract.id);
  if (!entry) return [{ label: 'Долг', value: 'Нет данных' }];
  return [
    { label: 'Начислено', value: money(entry.accrued) },
    { label: 'Проведено в доход', value: money(entry.posted) },
    { label: 'Долг арендатора', value: money(entry.debt), tone: entry.debt > 0 ? 'danger' : undefined },
  ];
}

function contractView(records: ContractRecords, reload: () => unknown): DocumentView {
  const { contract, acts } = records;
  const { status, rate_value } = contract;
  // A closed or cancelled contract has no entry in STEPS, so the lookup gives undefined and no
  // step is offered.
  const step = STEPS[status];
  return {
    model: {
      title: contract.number || 'Договор аренды',
      subtitle: joinParts([contract.equipment_title, contract.customer_counterparty_name]),
      badge: status ? { label: labelOf(STATUS_LABELS, status), tone: STATUS_TONES[status] ?? 'neutral' } : null,
      amount: isGiven(rate_value) ? { value: rate_value, sign: 0, caption: basisOf(contract) } : null,
      sections: [
        { key: 'terms', title: 'Договор', icon: 'file-document-outline', rows: termRows(contract) },
        actsSection(acts, reload),
        { key: 'debt', title: 'Задолженность', icon: 'cash-clock', rows: debtRows(records) },
      ],
      note: 'Начисления собираются из подтверждённых рапортов; доход в «Деньгах» появляется после проведения акта.',
    },
    steps: step ? [step] : [],
    canCancel: status === 'draft' || status === 'active',
  };
}

export const RENTAL_CONTRACT: DocumentKind<ContractRecords> = {
  title: 'Договор аренды',
  read: readContract,
  fail: 'Не удалось открыть договор аренды',
  // The term rows don't hold the status, so it is named separately; otherwise a contract that was
  // closed meanwhile would look unchanged. A new act doesn't hold up a step, as the acts aren't
  // compared.
  seen: ({ contract }) => [contract.status, termRows(contract)],
  toView: contractView,
  cancel: {
    title: 'Отменить договор?',
    submit: 'Отменить договор',
    send: cancelRentalContract,
    done: 'Договор отменён',
    fail: 'Не удалось отменить договор',
  },
  pdf: { label: 'PDF договора', read: downloadRentalContractPdf, notice: 'PDF договора доступен в веб-версии' },
};
