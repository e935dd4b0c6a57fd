import { type Kopecks, type Roubles, roundQuantity } from './numbers';

export const NONE = '—';

type Amount<Value = number> = Value | string | null | undefined;
type Moment = Date | string | null | undefined;

export function money(value: Amount<Roubles>, currency = '₽'): string {
  const amount = Number(value ?? Number.NaN);
  if (!Number.isFinite(amount)) return NONE;
  const [whole = '', cents] = amount.toFixed(2).split('.');
  return `${whole.replace(/\B(?=(\d{3})+$)/g, ' ')},${cents} ${currency}`;
}

/** Null for an amount that isn't known; a zero is known. */
export const knownMoney = (amount: Amount<Roubles>) => (amount === null || amount === undefined ? null : money(amount));

/** Keeps the amounts of a text from being torn over two lines at their blanks: "775 000,00 ₽". */
export const unbroken = (text: string | number | null) => String(text ?? '').replace(/(\d) (?=\d{3}\b|₽)/g, '$1\u00a0');

export const kopecks = (value: Amount<Kopecks>, currency?: string) =>
  money(Number(value ?? Number.NaN) / 100, currency);

/** Kopecks as the roubles of a field, "1250.5"; a zero or none leaves the field empty. */
export const typedRoubles = (amount?: Kopecks | null) => (amount ? String(amount / 100) : '');

/** Kopecks of the ledger with their direction: "+ 1 200,00 ₽", "− 300,00 ₽". Without `incoming` their own sign tells it. */
export function signedKopecks(value: Amount<Kopecks>, incoming = Number(value) >= 0): string {
  const amount = kopecks(Math.abs(Number(value ?? Number.NaN)));
  return amount === NONE ? NONE : `${incoming ? '+' : '−'} ${amount}`;
}

/** A quantity with its unit, where it has one: "2.5 м³". */
export function quantityText(value: Amount, unit?: string | null): string {
  const quantity = Number(value ?? Number.NaN);
  return Number.isFinite(quantity) ? `${roundQuantity(quantity)} ${unit ?? ''}`.trim() : NONE;
}

export const hours = (value: Amount) =>
  Number.isNaN(Number(value ?? Number.NaN)) ? NONE : `${String(value).replace('.', ',')} ч`;

export const two = (value: number) => String(value).padStart(2, '0');

/** The instant of a server's text, which is local time without a zone; undefined when it doesn't read. */
export function readMoment(value: Moment): Date | undefined {
  if (!value) return undefined;
  // Servers send microseconds, which not every engine reads.
  const date = typeof value === 'string' ? new Date(value.replace(/(\.\d{3})\d+/, '$1')) : value;
  return Number.isNaN(date.getTime()) ? undefined : date;
}

const dayText = (date: Date) => `${two(date.getDate())}.${two(date.getMonth() + 1)}.${date.getFullYear()}`;
const timeText = (date: Date) => `${two(date.getHours())}:${two(date.getMinutes())}`;

export function dateRu(value: Moment): string {
  const date = readMoment(value);
  return date ? dayText(date) : NONE;
}

export function dateTimeRu(value: Moment): string {
  const date = readMoment(value);
  return date ? `${dayText(date)} ${timeText(date)}` : NONE;
}

/** "05.03.2026, 09:30:15" */
export function dateTimeSecondsRu(value: Moment): string {
  const date = readMoment(value);
  return date ? `${dayText(date)}, ${timeText(date)}:${two(date.getSeconds())}` : NONE;
}

export const todayRu = () => dayText(new Date());

/** The day of a moment by the device's clock: YYYY-MM-DD. */
export const isoDay = (date: Date) => `${date.getFullYear()}-${two(date.getMonth() + 1)}-${two(date.getDate())}`;

export const todayIso = () => isoDay(new Date());

/** YYYY-MM-DD as DD.MM.YYYY, the same day in every time zone; a time behind it is passed over. Empty suits a field. */
export function dayRu(iso: string | null | undefined, none = ''): string {
  const found = /^(\d{4})-(\d{2})-(\d{2})/.exec(iso ?? '');
  return found ? `${found[3]}.${found[2]}.${found[1]}` : none;
}

/** Now by the device's clock, without a zone: YYYY-MM-DDTHH:MM:00. */
export function nowIsoLocal(): string {
  const now = new Date();
  return `${isoDay(now)}T${timeText(now)}:00`;
}

export const fullName = (parts: (string | null | undefined)[]) => parts.filter(Boolean).join(' ').trim() || NONE;
