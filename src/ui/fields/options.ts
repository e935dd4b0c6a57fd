/** An item of every control that picks one of several; `value` is unique within one list. */
export interface SelectOption<Value extends string = string> {
  value: Value;
  label: string;
}

/** Leaves out options whose value already stands in the list. */
export function uniqueOptions<Option extends SelectOption>(options: readonly Option[]): Option[] {
  const seen = new Set<string>();
  return options.filter(({ value }) => !seen.has(value) && seen.add(value));
}

/** A table of labels by their codes as options, in its order. */
export const labelOptions = (labels: Readonly<Record<string, string>>): SelectOption[] =>
  Object.entries(labels).map(([value, label]) => ({ value, label }));
