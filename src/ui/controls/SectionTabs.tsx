import { useWindowDimensions } from 'react-native';
import type { SelectOption } from '@/ui/fields/options';
import { SelectField } from '@/ui/fields/SelectField';
import { FilterChips } from '@/ui/filters/FilterChips';

interface SectionTabsProps<Value extends string> {
  options: readonly SelectOption<Value>[];
  value: string;
  onChange: (value: Value) => void;
  /** Caption of the narrow form. */
  label?: string;
  /** From this window width on the sections stand as chips. */
  mobileBreakpoint?: number;
}

/** The switch between the sections of a large screen. */
export function SectionTabs<Value extends string>(props: SectionTabsProps<Value>) {
  const { options, value, onChange, label = 'Раздел', mobileBreakpoint = 900 } = props;
  const { width } = useWindowDimensions();
  if (width >= mobileBreakpoint) return <FilterChips options={options} value={value} onChange={onChange} />;
  const choose = (chosen: string) => {
    const option = options.find((one) => one.value === chosen);
    if (option) onChange(option.value);
  };
  return (
    <SelectField
      label={label}
      options={options}
      value={value}
      onChange={choose}
      style={{ paddingHorizontal: 16, paddingBottom: 8 }}
    />
  );
}
