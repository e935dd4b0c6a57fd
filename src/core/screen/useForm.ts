import { useState } from 'react';
import { type Reading, type Readings, readAll } from '@/core/text/read';

type Texts = { [name: string]: string };
type Errors<Name extends string> = { [name in Name]?: string | false };

const errorsOf = (readings: Record<string, Reading<unknown>>) =>
  Object.fromEntries(Object.entries(readings).map(([name, { error }]) => [name, error]));

/**
 * Holds what is typed into a form, over the texts that it starts from, and what is wrong with it. A field that nobody
 * touched follows its record when that is read again; a field's error goes when the field is changed.
 */
export function useForm<Values extends Texts>(start: Values) {
  type Name = keyof Values & string;
  const [typed, setTyped] = useState<Texts>({});
  const [errors, setErrors] = useState<Errors<string>>({});
  const values: Values = { ...start, ...typed };

  /** Sets some fields and leaves the others as they are by now. */
  const put = (some: Texts) => {
    setTyped((before) => ({ ...before, ...some }));
    setErrors((before) => ({ ...before, ...Object.fromEntries(Object.keys(some).map((name) => [name, undefined])) }));
  };
  const change = (name: Name) => (value: string) => put({ [name]: value });
  const error = (name: Name) => {
    const found: string | false | undefined = errors[name];
    return found || undefined;
  };

  const read = <Read extends { [name in Name]?: unknown }>(readings: Readings<Read>) => {
    setErrors(errorsOf(readings));
    return readAll<Read>(readings).value;
  };

  return {
    values,
    put,
    /** For fields that are typed into. */
    text: (name: Name) => ({ value: values[name] ?? '', onChangeText: change(name), error: error(name) }),
    /** For fields that pick one of several. */
    pick: (name: Name) => ({ value: values[name] ?? '', onChange: change(name), error: error(name) }),
    /** Drops what was typed, but for what is given. */
    clear: (kept: Texts = {}) => {
      setTyped(kept);
      setErrors({});
    },
    /** Marks the fields that hold an error text; answers whether all are right. */
    check: (found: Errors<Name>) => {
      setErrors(found);
      return !Object.values(found).some(Boolean);
    },
    /** Takes `readNumber` and `readDate` under their fields' names: gives the values, or marks the wrong fields. */
    read,
  };
}
