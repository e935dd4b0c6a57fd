import { Text, View } from 'react-native';
import { money } from '@/core/text/format';
import { joinParts } from '@/core/text/text';
import { SelectField } from '@/ui/fields/SelectField';
import { TextField } from '@/ui/fields/TextField';
import { VatFields } from './documentFields';
import { useDocumentStyles } from './documentStyles';
import { ImportDestination, type ImportFieldsProps } from './ImportDestination';
import { ImportLineCard } from './ImportLineCard';
import type { ImportSheetLine } from './importDraft';
import { documentCheck, importTotals } from './importSums';

const DOCUMENT_TYPES = ['УПД', 'Накладная', 'ТТН', 'Счёт', 'Чек', 'Акт'].map((value) => ({ value, label: value }));

interface ImportReviewProps extends ImportFieldsProps {
  onChangeLine: (line: ImportSheetLine) => void;
  onRemoveLine: (line: ImportSheetLine) => void;
}

/** The recognised document, to be checked and mended before it becomes a draft. */
export function ImportReview({ draft, lists, put, onChangeLine, onRemoveLine }: ImportReviewProps) {
  const styles = useDocumentStyles();
  const { lines, supplier, vatMode, vatRate } = draft;
  const { net, vat, gross } = importTotals(draft);
  const check = documentCheck(draft);
  return (
    <>
      <Text style={styles.heading}>
        {joinParts([`Позиции (${lines.length})`, supplier && `поставщик: ${supplier}`])}
      </Text>
      <TextField label="Номер документа" value={draft.docNumber} onChangeText={(docNumber) => put({ docNumber })} />
      <SelectField
        label="Тип документа"
        options={DOCUMENT_TYPES}
        value={draft.documentType}
        onChange={(documentType) => put({ documentType })}
      />
      <VatFields caption="НДС в документе" vatMode={vatMode} vatRate={vatRate} onChange={put} />
      <Text style={styles.note}>
        {vatMode === 'inclusive'
          ? 'Цены в документе уже с НДС — налог выделим из суммы.'
          : 'Цены в документе без НДС — налог добавим сверху.'}
      </Text>
      {lines.map((line, place) => (
        <ImportLineCard
          key={line.key}
          line={line}
          number={place + 1}
          vatMode={vatMode}
          vatRate={vatRate}
          onChange={onChangeLine}
          onRemove={onRemoveLine}
        />
      ))}
      <ImportDestination draft={draft} lists={lists} put={put} />
      <View style={styles.box}>
        <Text style={styles.text}>
          Итого к оплате: <Text style={styles.heading}>{money(gross)}</Text>
        </Text>
        <Text style={styles.note}>
          {joinParts([`Без НДС: ${money(net)}`, vatRate !== null && `НДС: ${money(vat)}`])}
        </Text>
        {check && <Text style={[styles.note, check.differs && styles.danger]}>{check.text}</Text>}
      </View>
      <Text style={styles.note}>
        Создаётся черновик документа: расход появится в деньгах только после подтверждения ПН.
      </Text>
    </>
  );
}
