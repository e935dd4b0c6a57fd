import type { LabelProps } from './Label';
import { labelOptions } from './options';
import { SelectField } from './SelectField';

interface CodeSelectProps<Code extends string> extends LabelProps {
  labels: Readonly<Record<Code, string>>;
  value: Code;
  onChange: (code: Code) => void;
}

/** Picks one code of a table of labels, and hands it back under its own type. */
export function CodeSelect<Code extends string>({ labels, onChange, ...field }: CodeSelectProps<Code>) {
  const isCode = (value: string): value is Code => value in labels;
  return <SelectField {...field} options={labelOptions(labels)} onChange={(code) => isCode(code) && onChange(code)} />;
}
