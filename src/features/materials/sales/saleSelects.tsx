/*
 * Two select fields for the sale forms, one for the VAT rate and one for the payment method, both
 * controlled by their caller through a value and `onChange`.
 */
import type { PaymentMethod } from '@/api/materials/saleDocuments';
import { formToVat, VAT_RATE_OPTIONS, type VatRate } from '@/features/stock/rules/vat';
import { CodeSelect } from '@/ui/fields/CodeSelect';
import { SelectField } from '@/ui/fields/SelectField';

interface SelectProps<Value> {
  label: string;
  value: Value;
  onChange: (value: Value) => void;
}

/**
 * The select works with strings, so a null rate becomes `none` on the way in, and `formToVat`
 * turns the choice back into a rate.
 */
export function VatRateSelect({ label, value, onChange }: SelectProps<VatRate>) {
  const choose = (rate: string) => onChange(formToVat(rate));
  return (
    <SelectField
      label={label}
      options={VAT_RATE_OPTIONS}
      unlisted={`НДС ${value}%`}
      value={String(value ?? 'none')}
      onChange={choose}
    />
  );
}

const METHODS: Record<PaymentMethod, string> = { cash: 'Наличные', bank: 'Банк' };

export function PaymentMethodSelect(props: SelectProps<PaymentMethod>) {
  return <CodeSelect labels={METHODS} {...props} />;
}
