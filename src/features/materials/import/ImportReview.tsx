/*
 * Lays out a recognised document for editing: its heading and VAT, then the lines, the destination
 * and the totals. Everything shown comes from one draft; document fields go back through `put`,
 * while line edits and removals have callbacks of their own. The sums and the check are worked out
 * from the draft on each render, so they follow the edits.
 */
import { money } from '@/core/text/format';
import { joinParts } from '@/core/text/text';
import { Box } from '@/ui/cards/Box';
import { TextLine } from '@/ui/cards/TextLine';
import { SelectField } from '@/ui/fields/SelectField';
import { TextField } from '@/ui/fields/TextField';
import { FormLines } from '@/ui/sheets/FormLines';
import { VatFields } from './documentFields';
import { ImportDestination, type ImportFieldsProps } from './ImportDestination';
import { ImportLineCard } from './ImportLineCard';
import type { ImportSheetLine } from './importDraft';
import { documentCheck, importTotals } from './importSums';

/**
 * The label is also the stored value, so a new wording here changes what goes into the draft.
 */
const DOCUMENT_TYPES = ['УПД', 'Накладная', 'ТТН', 'Счёт', 'Чек', 'Акт'].map((value) => ({ value, label: value }));

interface ImportReviewProps extends ImportFieldsProps {
  /**
   * A card hands over its one line; finding its place among the draft's lines is left to the
   * caller.
   */
  onChangeLine: (line: ImportSheetLine) => void;
  onRemoveLine: (line: ImportSheetLine) => void;
}

/** The recognised document, to be checked and mended before it becomes a draft. */
export function ImportReview({ draft, lists, put, onChangeLine, onRemoveLine }: ImportReviewProps) {
  const { lines, supplier, vatMode, vatRate } = draft;
  const { net, vat, gross } = importTotals(draft);
  // May be absent, in which case the last total line is muted and has no text. A difference
  // changes how the text looks and blocks nothing here.
  const check = documentCheck(draft);
  // Cards are keyed by the line's own `key` but numbered by place, so after the first is removed
  // the second becomes 'Строка 1'. A null VAT rate leaves out the VAT amount, while a rate of 0
  // still shows it.
  return (
    <>
      <TextLine kind="strong" text={joinParts([`Позиции (${lines.length})`, supplier && `поставщик: ${supplier}`])} />
      <TextField label="Номер документа" value={draft.docNumber} onChangeText={(docNumber) => put({ docNumber })} />
      <SelectField
        label="Тип документа"
        options={DOCUMENT_TYPES}
        value={draft.documentType}
        onChange={(documentType) => put({ documentType })}
      />
      <VatFields caption="НДС в документе" vatMode={vatMode} vatRate={vatRate} onChange={put} />
      <TextLine
        kind="muted"
        text={
          vatMode === 'inclusive'
            ? 'Цены в документе уже с НДС — налог выделим из суммы.'
            : 'Цены в документе без НДС — налог добавим сверху.'
        }
      />
      <FormLines
        lines={lines}
        keyOf={({ key }) => key}
        draw={(line, place) => (
          <ImportLineCard
            line={line}
            number={place + 1}
            vatMode={vatMode}
            vatRate={vatRate}
            onChange={onChangeLine}
            onRemove={onRemoveLine}
          />
        )}
      />
      <ImportDestination draft={draft} lists={lists} put={put} />
      <Box>
        <TextLine kind="strong" text={`Итого к оплате: ${money(gross)}`} />
        <TextLine kind="muted" text={joinParts([`Без НДС: ${money(net)}`, vatRate !== null && `НДС: ${money(vat)}`])} />
        <TextLine kind={check?.differs ? 'danger' : 'muted'} text={check?.text} />
      </Box>
      <TextLine
        kind="muted"
        text="Создаётся черновик документа: расход появится в деньгах только после подтверждения ПН."
      />
    </>
  );
}
