import { useState } from 'react';

type Errors<Name extends string> = { [name in Name]?: string | false };

/** Holds the texts of a form's fields and what is wrong with them; a field's error goes when the field is changed. */
export function useForm<Values extends { [name: string]: string }>(empty: Values) {
  type Name = keyof Values & string;
  const [values, setValues] = useState(empty);
  const [errors, setErrors] = useState<Errors<Name>>({});

  const change = (name: Name, value: string) => {
    setValues((before) => ({ ...before, [name]: value }));
    setErrors((before) => ({ ...before, [name]: undefined }));
  };
  const error = (name: Name) => {
    const found: string | false | undefined = errors[name];
    return found || undefined;
  };

  const fill = (record: Partial<Values>) => {
    setValues({ ...empty, ...record });
    setErrors({});
  };

  return {
    values,
    /** For fields that are typed into. */
    text: (name: Name) => ({
      value: values[name] ?? '',
      onChangeText: (text: string) => change(name, text),
      error: error(name),
    }),
    /** For fields that pick one of several. */
    pick: (name: Name) => ({
      value: values[name] ?? '',
      onChange: (value: string) => change(name, value),
      error: error(name),
    }),
    /** Starts the form anew with a record's texts. */
    fill,
    /** Sets some fields and leaves the others as they are by now. */
    put: (some: Partial<Values>) => {
      setValues((before) => ({ ...before, ...some }));
      setErrors((before) => ({ ...before, ...Object.fromEntries(Object.keys(some).map((name) => [name, undefined])) }));
    },
    clear: () => fill({}),
    /** Marks the fields that hold an error text; answers whether all are right. */
    check: (found: Errors<Name>) => {
      setErrors(found);
      return !Object.values(found).some(Boolean);
    },
  };
}
