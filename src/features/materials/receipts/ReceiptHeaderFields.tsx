/*
 * Draws the header fields of a draft receipt and holds no state: values come from the header prop,
 * and a change goes up through put as a partial draft. The muted lines warn of effects that the
 * fields don't show, such as a new VAT mode or rate recalculating every line.
 */
import { getWarehouses } from '@/api/materials/materials';
import { TOOL_WAREHOUSE_LABEL, VatFields } from '@/features/materials/import/documentFields';
import { formToVat } from '@/features/stock/rules/vat';
import { TextLine } from '@/ui/cards/TextLine';
import { DateField } from '@/ui/dates/DateField';
import { SelectField } from '@/ui/fields/SelectField';
import { TextField } from '@/ui/fields/TextField';
import { RecordSelect, titleOption } from '@/ui/pickers/CreatableSelect';
import { ObjectPicker } from '@/ui/pickers/ObjectPicker';
import type { HeaderDraft } from './receiptEdits';

/**
 * The Russian word is both the label and the value, so rewording an entry also changes what goes
 * into the draft.
 */
const DOCUMENT_TYPES = ['Накладная', 'УПД', 'ТТН', 'Чек', 'Акт'].map((value) => ({ value, label: value }));

interface ReceiptHeaderFieldsProps {
  header: HeaderDraft;
  /**
   * Rules only whether the field is drawn; a warehouse already in the draft is left as it is.
   */
  asksToolWarehouse: boolean;
  /**
   * Takes just the fields that changed, so the caller has to merge them into the draft.
   */
  put: (some: Partial<HeaderDraft>) => void;
}

export function ReceiptHeaderFields({ header, asksToolWarehouse, put }: ReceiptHeaderFieldsProps) {
  // The draft keeps the VAT rate as text, so it is converted both ways: formToVat reads it for the
  // field, and a new rate is written back with String, 20 as "20" and null as "none". A change
  // that has no vatRate key, such as one of the mode, is passed on untouched.
  return (
    <>
      <DateField label="Дата документа" value={header.date} onChangeText={(date) => put({ date })} />
      <SelectField
        label="Тип документа"
        options={DOCUMENT_TYPES}
        value={header.documentType}
        onChange={(documentType) => put({ documentType })}
      />
      <TextField
        label="Комментарий"
        placeholder="необязательно"
        multiline
        value={header.comment}
        onChangeText={(comment) => put({ comment })}
      />
      <VatFields
        caption="НДС документа"
        vatMode={header.vatMode}
        vatRate={formToVat(header.vatRate)}
        onChange={(change) => put('vatRate' in change ? { vatRate: String(change.vatRate ?? 'none') } : change)}
      />
      <TextLine kind="muted" text="Смена режима/ставки пересчитает все строки черновика." />
      {asksToolWarehouse && (
        <RecordSelect
          label={TOOL_WAREHOUSE_LABEL}
          kind="warehouse"
          createLabel="Создать склад"
          read={getWarehouses}
          fail="Не удалось загрузить склады"
          toOption={titleOption}
          value={header.toolWarehouseId}
          onChange={(toolWarehouseId) => put({ toolWarehouseId })}
        />
      )}
      <ObjectPicker
        label="Объект расхода (нужен для денег)"
        placeholder="не выбран"
        creatable={false}
        value={header.workObjectId}
        onChange={(workObjectId) => put({ workObjectId })}
      />
      <TextLine kind="muted" text="Без объекта расход не проведётся: при подтверждении ПН появится ошибка финансов." />
    </>
  );
}
