export const NONE = '—';

type Amount = number | string | null | undefined;
type Moment = Date | string | null | undefined;

export function money(value: Amount, currency = '₽'): string {
  const amount = Number(value ?? Number.NaN);
  if (!Number.isFinite(amount)) return NONE;
  const [whole = '', cents] = amount.toFixed(2).split('.');
  return `${whole.replace(/\B(?=(\d{3})+$)/g, ' ')},${cents} ${currency}`;
}

export const kopecks = (value: Amount, currency?: string) => money(Number(value ?? Number.NaN) / 100, currency);

export const hours = (value: Amount) =>
  Number.isNaN(Number(value ?? Number.NaN)) ? NONE : `${String(value).replace('.', ',')} ч`;

export const two = (value: number) => String(value).padStart(2, '0');

function read(value: Moment): Date | undefined {
  if (!value) return undefined;
  // Servers send microseconds, which not every engine reads.
  const date = typeof value === 'string' ? new Date(value.replace(/(\.\d{3})\d+/, '$1')) : value;
  return Number.isNaN(date.getTime()) ? undefined : date;
}

const dayText = (date: Date) => `${two(date.getDate())}.${two(date.getMonth() + 1)}.${date.getFullYear()}`;
const timeText = (date: Date) => `${two(date.getHours())}:${two(date.getMinutes())}`;

export function dateRu(value: Moment): string {
  const date = read(value);
  return date ? dayText(date) : NONE;
}

export function dateTimeRu(value: Moment): string {
  const date = read(value);
  return date ? `${dayText(date)} ${timeText(date)}` : NONE;
}

export const todayRu = () => dayText(new Date());

/** Now by the device's clock, without a zone: YYYY-MM-DDTHH:MM:00. */
export function nowIsoLocal(): string {
  const now = new Date();
  return `${now.getFullYear()}-${two(now.getMonth() + 1)}-${two(now.getDate())}T${timeText(now)}:00`;
}

export const fullName = (parts: (string | null | undefined)[]) => parts.filter(Boolean).join(' ').trim() || NONE;
