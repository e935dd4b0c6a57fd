import type { PaymentMethod } from '@/api/materials/saleDocuments';
import type { VatRate } from '@/features/stock/rules/vat';
import { CodeSelect } from '@/ui/fields/CodeSelect';
import { SelectField } from '@/ui/fields/SelectField';

interface SelectProps<Value> {
  label: string;
  value: Value;
  onChange: (value: Value) => void;
}

const RATES = [
  { value: '22', label: 'НДС 22%' },
  { value: '10', label: 'НДС 10%' },
  { value: '0', label: 'НДС 0%' },
  { value: 'none', label: 'Без НДС' },
];

export function VatRateSelect({ label, value, onChange }: SelectProps<VatRate>) {
  const choose = (rate: string) => onChange(rate === 'none' ? null : Number(rate));
  return <SelectField label={label} options={RATES} value={String(value ?? 'none')} onChange={choose} />;
}

const METHODS: Record<PaymentMethod, string> = { cash: 'Наличные', bank: 'Банк' };

export function PaymentMethodSelect(props: SelectProps<PaymentMethod>) {
  return <CodeSelect labels={METHODS} {...props} />;
}
