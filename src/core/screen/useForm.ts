import { useState } from 'react';
import { type Reading, type Readings, readAll } from '@/core/text/read';
import { isSame, mergeChange } from './mergeChange';

type Fields = Record<string, unknown>;
/** What is typed stays a text until it is read. */
type NoNumbers = Record<string, string | boolean | object | null | undefined>;
type Texts = Record<string, string>;
type Errors<Name extends string> = { [name in Name]?: string | false };
/** New values, or functions that make them from what the fields hold by then. */
type Changes<Values> = { [Name in keyof Values]?: Values[Name] | ((held: Values[Name]) => Values[Name]) };

/** What the user has changed, and the values that the record had then. */
interface Touched {
  over: Fields;
  own: Fields;
}

const errorsOf = (readings: Record<string, Reading<unknown>>) =>
  Object.fromEntries(Object.entries(readings).map(([name, { error }]) => [name, error]));

/** The same changes over another state of the record. */
const movedOver = (start: Fields, { over, own }: Touched): Touched => ({
  over: start,
  own: Object.fromEntries(
    Object.entries(own).map(([name, value]) => [
      name,
      Object.is(over[name], start[name]) ? value : mergeChange(over[name], value, start[name]),
    ]),
  ),
});

function withChanges({ over, own }: Touched, changes: Fields): Touched {
  const held = { ...over, ...own };
  const changed = Object.entries(changes).map(([name, change]) => [
    name,
    typeof change === 'function' ? change(held[name]) : change,
  ]);
  const all = Object.entries({ ...own, ...Object.fromEntries(changed) });
  // A field that was put back is untouched again.
  return { over, own: Object.fromEntries(all.filter(([name, value]) => !isSame(value, over[name]))) };
}

/** A record may hold a number where a text belongs. */
const numbersAsTexts = (fields: Fields) =>
  Object.fromEntries(
    Object.entries(fields).flatMap(([name, value]) => (typeof value === 'number' ? [[name, String(value)]] : [])),
  );

/** A list of texts with one of them ticked or not. */
const withTick = (item: string, on: boolean) => (held: unknown) => {
  const others = Array.isArray(held) ? held.filter((other) => other !== item) : [];
  return on ? [...others, item] : others;
};

/**
 * Holds what is changed in a form, over the values that it starts from, and what is wrong with it. What nobody touched
 * follows its record when that is read again; a field's error goes when the field is changed.
 */
export function useForm<Values extends NoNumbers>(start: Values) {
  type Name = keyof Values & string;
  const [held, setTouched] = useState<Touched>({ over: start, own: {} });
  const [errors, setErrors] = useState<Errors<string>>({});
  const values: Values = { ...start, ...numbersAsTexts(start), ...movedOver(start, held).own };

  /** Sets some fields and leaves the others as they are by now. */
  const put = (some: Changes<Values> | Texts) => {
    setTouched((before) => withChanges(movedOver(start, before), some));
    setErrors((before) => ({ ...before, ...Object.fromEntries(Object.keys(some).map((name) => [name, undefined])) }));
  };
  const change = (name: Name) => (value: string) => put({ [name]: value });
  const textOf = (name: Name) => String(values[name] ?? '');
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
    text: (name: Name) => ({ value: textOf(name), onChangeText: change(name), error: error(name) }),
    /** For fields that pick one of several. */
    pick: (name: Name) => ({ value: textOf(name), onChange: change(name), error: error(name) }),
    /** For a `TickBox`: a field that is true or false, or one `item` of a field that lists what is ticked. */
    tick: (name: Name, item?: string) => {
      const value: unknown = values[name];
      return {
        checked: item === undefined ? value === true : Array.isArray(value) && value.includes(item),
        onChange: (on: boolean) =>
          setTouched((before) =>
            withChanges(movedOver(start, before), { [name]: item === undefined ? on : withTick(item, on) }),
          ),
      };
    },
    /** Drops what was changed, but for what is given. */
    clear: (kept: Texts = {}) => {
      setTouched(withChanges({ over: start, own: {} }, kept));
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
