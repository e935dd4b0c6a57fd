/*
 * Works out the money shown while an import is reviewed: the sum under a line, the totals of the
 * selected lines and how they compare with the printed total. These figures pass through one
 * calculation with the draft's VAT mode and rate, so a line and the totals can't disagree on the
 * tax. Nothing here changes the draft.
 */
import { money } from '@/core/text/format';
import { roundKopecks } from '@/core/text/numbers';
import type { ImportDraft } from './importDraft';
import { calcReceiptLine, type ReceiptLine, receiptTotals } from './receiptLines';

export type ImportVat = Pick<ImportDraft, 'vatMode' | 'vatRate'>;

/**
 * A whole draft fits the tax parameter, since it holds both VAT fields.
 */
const amountsOf = ({ quantity, price }: ReceiptLine, { vatRate, vatMode }: ImportVat) =>
  calcReceiptLine(quantity, price, vatRate, vatMode);

export function lineSumText(line: ReceiptLine, tax: ImportVat) {
  const { net, vat, gross } = amountsOf(line, tax);
  const sum = tax.vatMode === 'inclusive' ? `Сумма с НДС: ${money(gross)}` : `Сумма без НДС: ${money(net)}`;
  // A null rate means there is no VAT to split out, so the sum stands alone.
  return tax.vatRate === null ? sum : `${sum} · в т.ч. НДС ${money(vat)} · без НДС ${money(net)}`;
}

export const importTotals = (draft: ImportDraft) =>
  receiptTotals(draft.lines.filter(({ selected }) => selected).map((line) => amountsOf(line, draft)));

/** Holds the sum of the lines against the total printed on the document. It only informs. */
export function documentCheck(draft: ImportDraft) {
  if (draft.documentTotal === null) return null;
  const printed = `В документе ${money(draft.documentTotal)}`;
  // Subtraction leaves noise: 1.02 − 1 gives 0.020000000000000018, which would miss the limit of
  // 0.02 below if it weren't rounded first.
  const gap = roundKopecks(Math.abs(importTotals(draft).gross - draft.documentTotal));
  if (gap <= 0.02) return { text: `${printed} — совпадает`, differs: false };
  // A gap of 0.02 still counts as a match, 0.03 to 1 rouble as rounding, and 1.01 as a difference.
  if (gap <= 1) {
    return {
      text: `${printed} — округление ${money(gap)} отнесём на последнюю строку при проведении.`,
      differs: false,
    };
  }
  // Unselected lines are missing from the sum, so their count may explain the gap.
  const skipped = draft.lines.filter(({ selected }) => !selected).length;
  const without = skipped ? ` (пропущено позиций: ${skipped})` : '';
  return {
    text: `${printed}${without} — расхождение ${money(gap)}. Проверьте позиции (кол-во/цену) или это доставка/услуги.`,
    differs: true,
  };
}
