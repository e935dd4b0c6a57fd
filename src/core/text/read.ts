import type { Kopecks } from './numbers';
import { dayExists, normalizePhone, parseDate, parseNumber } from './parse';
import { isoDate, textOf, toKopecks } from './text';

/** What a typed text gave: its value, or the error that stops the save. */
export type Reading<Value> = { value: Value; error?: undefined } | { value?: undefined; error: string };

interface Rule {
  /** A blank field is an error too; without it a blank field reads as null. */
  required?: boolean;
  /** Said in place of the text that names the field, whatever is wrong. */
  error?: string;
}

interface NumberRule extends Rule {
  positive?: boolean;
  /** May be below zero, as a discount or a correction may. */
  signed?: boolean;
  whole?: boolean;
  min?: number;
  max?: number;
}

function numberFault(value: number, rule: NumberRule) {
  const { positive, signed, whole, min = signed ? -Infinity : 0, max = Infinity } = rule;
  if (whole && !Number.isInteger(value)) return 'укажите целое число';
  if (positive && value <= 0) return 'укажите число больше нуля';
  if (value < min) return `не меньше ${min}`;
  return value > max ? `не больше ${max}` : undefined;
}

/** Reads a typed number, such as "1 250,5". `label` is the field's name in the error. */
export function readNumber(text: string, label: string, rule: NumberRule & { required: true }): Reading<number>;
export function readNumber(text: string, label: string, rule?: NumberRule): Reading<number | null>;
export function readNumber(text: string, label: string, rule: NumberRule = {}): Reading<number | null> {
  if (!text.trim() && !rule.required) return { value: null };
  const value = parseNumber(text);
  if (value === undefined) return { error: rule.error || `${label}: укажите число` };
  const fault = numberFault(value, rule);
  return fault ? { error: rule.error || `${label}: ${fault}` } : { value };
}

/** Typed roubles as kopecks, of which there must be at least one: 0,004 is nothing. */
export function readAmount(text: string): Reading<Kopecks> {
  const value = toKopecks(text) ?? 0;
  return value > 0 ? { value } : { error: 'Укажите сумму больше нуля' };
}

/** Reads a typed DD.MM.YYYY as YYYY-MM-DD. A day that its month doesn't have is an error. */
export function readDate(text: string, label: string, rule: Rule & { required: true }): Reading<string>;
export function readDate(text: string, label: string, rule?: Rule): Reading<string | null>;
export function readDate(text: string, label: string, rule: Rule = {}): Reading<string | null> {
  if (!text.trim() && !rule.required) return { value: null };
  const date = parseDate(text);
  const value = isoDate(text);
  if (!date || !value) return { error: rule.error || `${label}: укажите дату в формате ДД.ММ.ГГГГ` };
  return dayExists(date) ? { value } : { error: rule.error || `${label}: такой даты нет` };
}

interface PhoneRule {
  required?: boolean;
  /** As its record has it: untouched, it stays so, with an extension or other marks in it. */
  stored?: string | null;
}

/** Reads a typed phone. Only a blank field takes a stored one away, never a text without digits. */
export function readPhone(text: string, { required = false, stored }: PhoneRule = {}): Reading<string | null> {
  if (stored && text === textOf(stored)) return { value: stored };
  const phone = normalizePhone(text);
  if (/\d/.test(phone)) return { value: phone };
  return required || text.trim() ? { error: 'Укажите телефон' } : { value: null };
}

export type Readings<Values> = { [Name in keyof Values]: Reading<Values[Name]> };

/** Several readings as one: their values under their names, or the first error. */
export function readAll<Values extends object>(readings: Readings<Values>): Reading<Values>;
export function readAll(readings: Record<string, Reading<unknown>>): Reading<object> {
  const error = Object.values(readings).find((reading) => reading.error)?.error;
  if (error) return { error };
  return { value: Object.fromEntries(Object.entries(readings).map(([name, { value }]) => [name, value])) };
}
