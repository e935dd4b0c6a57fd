/*
 * Keeps the rules of a document import apart from the screen, as functions that return new values
 * and leave the draft unchanged. A recognition result becomes draft fields, edits of type and
 * place adjust the fields that depend on them, and `readImport` checks the draft and builds the
 * request. After the answer, `importedText` words the success and `afterRefusals` works out what
 * is left to send. Both building and refusals pick lines with `isSent`, which keeps the server's
 * indexes in step with the draft.
 */
import type { Id, Roubles } from '@/api/common/types';
import type {
  MaterialImportResult,
  ReceiptImportPayload,
  ReceiptItemType,
  RecognizedItem,
  RecognizeResult,
} from '@/api/materials/materialImport';
import type { VatMode } from '@/api/stock/movements';
import { type PlaceRef, parsePlace } from '@/api/stock/places';
import type { LocalFile } from '@/core/files/files';
import type { Reading } from '@/core/text/read';
import { textOf } from '@/core/text/text';
import { DEFAULT_VAT_RATE, type VatRate } from '@/features/stock/rules/vat';
import { parseRecipient, type RecipientRef } from '@/ui/pickers/recipientRefs';
import { itemTypeOf } from './classifyItem';
import { buildDocumentImportPayload } from './importPayload';
import { isSent, type ReceiptLine, syncToolInventoryNumbers, validateReceiptLines } from './receiptLines';

export interface ImportSheetLine extends ReceiptLine {
  /** Its place in the recognised document, which stays when other lines go. */
  key: number;
  /** The recognition found it in the catalogue. */
  matched: boolean;
}

/** A supplier's document under review. */
export interface ImportDraft {
  file: LocalFile | null;
  fileLabel: string | null;
  sourcePath: string | null;
  docNumber: string;
  /** As printed on the document. */
  documentTotal: Roubles | null;
  supplier: string | null;
  lines: ImportSheetLine[];
  place: PlaceRef | null;
  /** The goods come in without an expense. */
  stockOnly: boolean;
  /**
   * Required unless `stockOnly` is set.
   */
  workObjectId: Id | null;
  toolWarehouseId: Id | null;
  documentType: string;
  vatMode: VatMode;
  vatRate: VatRate;
  toolObjectId: Id | null;
  issue: boolean;
  recipient: RecipientRef | null;
  sendSms: boolean;
}

export const EMPTY_IMPORT: ImportDraft = {
  file: null,
  fileLabel: null,
  sourcePath: null,
  docNumber: '',
  documentTotal: null,
  supplier: null,
  lines: [],
  place: null,
  stockOnly: false,
  workObjectId: null,
  toolWarehouseId: null,
  documentType: 'Накладная',
  vatMode: 'exclusive',
  vatRate: DEFAULT_VAT_RATE,
  toolObjectId: null,
  issue: false,
  recipient: null,
  sendSms: false,
};

/**
 * A tool is counted in «шт» whatever the document says; other types keep a recognised unit. The
 * recognised inventory number goes first in the list, which is then fitted to the quantity.
 */
function lineOf(item: RecognizedItem, key: number): ImportSheetLine {
  const unit = textOf(item.unit).trim();
  const itemType = itemTypeOf(item.item_type, textOf(item.title), textOf(item.unit));
  return syncToolInventoryNumbers({
    key,
    itemType,
    title: textOf(item.title),
    unit: { tool: 'шт', service: unit || 'усл.', material: unit || 'шт' }[itemType],
    quantity: textOf(item.quantity),
    price: textOf(item.price),
    article: textOf(item.article),
    inventoryNumbers: itemType === 'tool' ? [textOf(item.inventory_number)] : [],
    matched: Boolean(item.existing_material_id),
    selected: true,
  });
}

/**
 * Returns only what the document tells, so merging it leaves the chosen place, recipient and
 * switches alone. Any VAT mode other than 'inclusive' is read as 'exclusive'.
 */
export const recognizedFields = (result: RecognizeResult): Partial<ImportDraft> => ({
  lines: result.items.map(lineOf),
  docNumber: textOf(result.document_number),
  documentTotal: result.document_total,
  vatMode: result.vat_mode === 'inclusive' ? 'inclusive' : 'exclusive',
  vatRate: result.vat_rate,
  supplier: result.supplier?.title ?? null,
  sourcePath: result.source_file?.path ?? null,
});

export function withItemType(line: ImportSheetLine, itemType: ReceiptItemType): ImportSheetLine {
  // The former unit isn't remembered: sand in «т» made a tool and then a material again stays in
  // «шт».
  const unit = { tool: 'шт', service: line.unit || 'усл.', material: line.unit }[itemType];
  return syncToolInventoryNumbers({ ...line, itemType, unit });
}

/** Goods received at an object are charged to it, and its tools go there too. */
export function placeFields(place: PlaceRef): Partial<ImportDraft> {
  const chosen = parsePlace(place);
  // For a warehouse `workObjectId` is left out, not set to null, so an expense object chosen
  // earlier survives the merge. The tools' object is cleared, or they would still go to the former
  // place.
  return chosen?.type === 'object'
    ? { place, workObjectId: chosen.id, toolObjectId: chosen.id }
    : { place, toolObjectId: null };
}

export const hasTools = ({ lines }: ImportDraft) => lines.some((line) => line.selected && line.itemType === 'tool');

/** The body of the import, or the first thing that stops it. */
export function readImport(draft: ImportDraft, correctionOfId?: Id): Reading<ReceiptImportPayload> {
  // The checks run from the place to the lines, and the first failure is the only one reported.
  const { lines, stockOnly } = draft;
  const place = parsePlace(draft.place);
  if (!place) return { error: 'Выберите склад или объект, куда приходовать' };
  if (!lines.some(({ selected }) => selected)) return { error: 'Отметьте хотя бы одну позицию для проведения' };
  if (!stockOnly && !draft.workObjectId) return { error: 'Выберите объект расхода: без него расход не проведётся' };
  if (!lines.some(isSent)) return { error: 'Заполните наименование и количество хотя бы у одной позиции' };
  // Must come before the payload is built, because the builder checks nothing itself.
  const error = validateReceiptLines(lines);
  if (error) return { error };
  if (draft.issue && hasTools(draft) && !parseRecipient(draft.recipient)) return { error: 'Выберите, кому выдаётся' };
  // A recipient stays in the draft after issuing is switched off, so it is dropped here; otherwise
  // the tools would still be issued.
  const issueTo = draft.issue ? draft.recipient : null;
  return {
    value: buildDocumentImportPayload({
      ...draft,
      items: lines,
      place,
      financeDeferred: stockOnly,
      correctionOfId,
      issueTo,
    }),
  };
}

export const createdCount = ({ created, created_tools, created_services }: MaterialImportResult) =>
  created.length + created_tools.length + created_services.length;

export function importedText(result: MaterialImportResult, stockOnly: boolean) {
  const count = createdCount(result);
  if (!result.receipt_number) {
    return `Позиций в документе: ${count}. ${stockOnly ? 'Приход создан без денег.' : 'Подтвердите его, чтобы провести расход.'}`;
  }
  const next = stockOnly
    ? 'Деньги не проводятся — их можно провести позже в карточке ПН.'
    : 'Подтвердите документ в «Материалах» — тогда расход попадёт в деньги.';
  return `Создан черновик ${result.receipt_number}: позиций ${count}. ${next}`;
}

/**
 * What stays to be mended after an import that refused lines. Once some were taken, only the refused ones stay, or the
 * next press would take the others in twice. The error counts the lines as they are shown by then.
 */
export function afterRefusals(draft: ImportDraft, result: MaterialImportResult) {
  const sent = draft.lines.filter(isSent);
  const refused = new Set(result.errors.map(({ index }) => sent[index]));
  // The printed total covered the accepted lines too, so it is cleared, and the next request sums
  // the lines that remain. If nothing was created, the whole draft stays, total included.
  const left =
    createdCount(result) > 0
      ? { ...draft, lines: draft.lines.filter((line) => refused.has(line)), documentTotal: null }
      : draft;
  const texts = result.errors.map(({ index, detail }) => {
    const line = sent[index];
    // Looked up by identity in the lines that are left. An index that fits no line gives -1, and
    // then the detail is shown without a number.
    const place = line ? left.lines.indexOf(line) : -1;
    return place < 0 ? detail : `Строка ${place + 1}: ${detail}`;
  });
  return { draft: left, error: texts.join('; ') };
}
