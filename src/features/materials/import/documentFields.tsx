/*
 * Holds the choices of item type and VAT for sheets that edit a supplier's document. `VatFields`
 * keeps no state: it shows the values it is given and reports a change for the caller to store.
 */
import { View } from 'react-native';
import type { ReceiptItemType } from '@/api/materials/materialImport';
import type { VatMode } from '@/api/stock/movements';
import { formToVat, VAT_RATES, type VatRate } from '@/features/stock/rules/vat';
import { Label } from '@/ui/fields/Label';
import type { SelectOption } from '@/ui/fields/options';
import { SelectField } from '@/ui/fields/SelectField';
import { FilterChips } from '@/ui/filters/FilterChips';

// What the import of a document and the editor of its draft both ask for.

export const TOOL_WAREHOUSE_LABEL = 'Склад регистрации (необязательно; по умолчанию — Основной)';

export const ITEM_TYPES: SelectOption<ReceiptItemType>[] = [
  { value: 'material', label: 'Материал' },
  { value: 'tool', label: 'Инструмент' },
  { value: 'service', label: 'Услуга' },
];

const VAT_MODES: SelectOption<VatMode>[] = [
  { value: 'exclusive', label: 'Сверху' },
  { value: 'inclusive', label: 'Включён в цену' },
];

interface VatFieldsProps {
  caption: string;
  vatMode: VatMode;
  /** One that isn't offered shows as no choice, and stays until another is picked. */
  vatRate: VatRate;
  /**
   * Each call carries just the changed field, so the caller has to merge it into what it holds.
   */
  onChange: (change: { vatMode: VatMode } | { vatRate: VatRate }) => void;
}

/**
 * The select works with strings, so a missing rate is shown as 'none' and `formToVat` turns the
 * picked string back into a rate. A rate outside `VAT_RATES`, say 7, is labelled «7%».
 */
export function VatFields({ caption, vatMode, vatRate, onChange }: VatFieldsProps) {
  return (
    <>
      <View>
        <Label label={caption} />
        <FilterChips options={VAT_MODES} value={vatMode} onChange={(vatMode) => onChange({ vatMode })} padded={false} />
      </View>
      <SelectField
        label="Ставка НДС"
        options={VAT_RATES}
        unlisted={`${vatRate}%`}
        value={String(vatRate ?? 'none')}
        onChange={(rate) => onChange({ vatRate: formToVat(rate) })}
      />
    </>
  );
}
