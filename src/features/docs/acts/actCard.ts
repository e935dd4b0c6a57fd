/*
 * Reads everything the card of an act shows and turns it into sections of rows. `readActCard`
 * makes the one value that the other functions take, and `withRemark` returns a changed copy of
 * it. `actSections` draws the card, and `actSeen` uses the same sections as the measure of what a
 * person saw before signing, so a new row takes part in both.
 */
import {
  getIdDocument,
  getIdDocumentComments,
  getIdDocumentRevisions,
  ID_STATUS_LABELS,
  type IdDocument,
  type IdDocumentComment,
  type IdDocumentItem,
} from '@/api/docs/idDocuments';
import { dayRu, money } from '@/core/text/format';
import { isGiven } from '@/core/text/numbers';
import { joinParts, labelOf, textOf } from '@/core/text/text';
import { listSection, needLists, readCardList } from '@/ui/cards/listSections';
import type { CardRow, CardSection } from '@/ui/cards/operationCardModel';

/** An act with its revisions and remarks; either list may fail alone. */
export async function readActCard(id: string) {
  // The three requests start together. If the act itself cannot be read, the whole card fails;
  // each list goes through `readCardList` with its own message, so its failure is kept in its
  // `error` beside the act.
  const [act, revisions, remarks] = await Promise.all([
    getIdDocument(id),
    readCardList(getIdDocumentRevisions(id), 'Не удалось загрузить версии'),
    readCardList(getIdDocumentComments(id), 'Не удалось загрузить замечания'),
  ]);
  return { act, revisions, remarks };
}

type ActCard = Awaited<ReturnType<typeof readActCard>>;

export const openRemarks = ({ remarks }: ActCard) => remarks.items.filter(({ status }) => status === 'open');

export function withRemark(card: ActCard, remark: IdDocumentComment): ActCard {
  // A remark with the same id is taken out first, so it cannot appear twice: ids 1, 2 and a new 2
  // give 1, 2. The remark goes to the end, and the given card is left unchanged.
  const items = [...card.remarks.items.filter(({ id }) => id !== remark.id), remark];
  return { ...card, remarks: { ...card.remarks, items } };
}

/**
 * The sums come ready from the act, and only the wording depends on the VAT mode. For 1000, VAT
 * 200 and a total of 1200, 'inclusive' leads with 1200 and names the other two in brackets; any
 * other mode reads as 1000 + 200 = 1200. A count of zero or none skips the sums.
 */
function totalsText({ items_count, vat_mode, items_total, vat_total, total_with_vat }: IdDocument) {
  if (!items_count) return 'строк нет';
  return vat_mode === 'inclusive'
    ? `${money(total_with_vat)} (в т.ч. НДС ${money(vat_total)}; без НДС ${money(items_total)})`
    : `${money(items_total)} + НДС ${money(vat_total)} = ${money(total_with_vat)}`;
}

/**
 * The amount is printed as stored and not multiplied here, so it may differ from quantity times
 * price by rounding. The VAT part appears only if a rate is given.
 */
const itemRow = ({ name, quantity, unit, price, amount, vat_rate }: IdDocumentItem): CardRow => ({
  label: name,
  value: joinParts([
    `${quantity} ${unit ?? ''} × ${money(price)} = ${money(amount)}`,
    isGiven(vat_rate) && `НДС ${vat_rate}%`,
  ]),
});

const remarkRow = ({ text, status, author_name, resolved_by_name }: IdDocumentComment): CardRow =>
  status === 'resolved'
    ? { label: textOf(text), value: `снято · ${resolved_by_name ?? ''}`.trim(), tone: 'muted' }
    : { label: textOf(text), value: `открыто · ${author_name ?? ''}`.trim(), tone: 'danger' };

function remarkSections({ remarks }: ActCard, reload: () => unknown): CardSection[] {
  const section = { key: 'comments', title: 'Замечания', icon: 'comment-alert-outline' } as const;
  // An error takes this branch even with an empty list. Otherwise a failed read would be shown as
  // an act without remarks, which matters to someone about to sign.
  if (remarks.error || remarks.items.length) return listSection(remarks, section, (all) => all.map(remarkRow), reload);
  return [{ ...section, title: 'Замечания (0)', rows: [{ label: 'Замечания', value: 'замечаний нет' }] }];
}

export function actSections(card: ActCard, reload: () => unknown): CardSection[] {
  const { act, revisions, remarks } = card;
  // With an error the count would be that of a list not loaded, so the row says so and reads the
  // card again when pressed. Zero is shown only for a list that was read.
  const countRow = (label: string, count: number, error?: string): CardRow =>
    error ? { label, value: 'не загружено · повторить', onPress: reload } : { label, value: String(count) };
  return [
    {
      key: 'passport',
      title: 'Акт',
      icon: 'file-document-outline',
      collapsible: false,
      rows: [
        { label: 'Номер', value: act.number },
        { label: 'Дата', value: dayRu(act.doc_date) },
        { label: 'Объект', value: act.work_object_title ?? null },
        {
          label: 'Статус',
          value: labelOf(ID_STATUS_LABELS, act.status),
          tone: act.status === 'signed' ? 'success' : undefined,
        },
        { label: 'Наряд', value: act.work_order_title ?? null },
        // What is signed: an act without lines consists of it.
        ...(act.works_text ? [{ label: 'Работы', value: act.works_text }] : []),
        { label: 'Сумма', value: totalsText(act) },
        countRow('Замечаний открыто', openRemarks(card).length, remarks.error),
        countRow('Версий', revisions.items.length, revisions.error),
      ],
    },
    {
      key: 'items',
      title: `Строки (${act.items_count ?? 0})`,
      icon: 'format-list-numbered',
      rows: act.items?.length
        ? act.items.map(itemRow)
        : [{ label: 'Строки', value: 'акт без строк (свободный текст)' }],
    },
    ...remarkSections(card, reload),
  ];
}

/** What is signed. How many versions it has had says nothing of it. */
export function actSeen(card: ActCard) {
  // Only the remarks are required, and before any section is built. Revisions that failed to load
  // do not matter here.
  needLists(card.remarks);
  // With the list emptied, the row of versions reads 0 for every card, whether two or five were
  // loaded or the read failed. The sections serve as data here, so their reload does nothing.
  return actSections({ ...card, revisions: { items: [] } }, () => undefined);
}
