export interface DateParts {
  day: number;
  month: number;
  year: number;
}

/** Reads a typed number: blanks may part its thousands, the fraction stands after a comma or a point. */
export function parseNumber(text: string): number | undefined {
  const typed = text.trim().replace(',', '.');
  if (!/^[+-]?((\d+|\d{1,3}(\s\d{3})+)\.?\d*|\.\d+)(e[+-]?\d+)?$/i.test(typed)) return undefined;
  const value = Number(typed.replace(/\s/g, ''));
  return Number.isFinite(value) ? value : undefined;
}

export function parseDate(text: string): DateParts | undefined {
  const found = /^(\d{1,2})[.\-/](\d{1,2})[.\-/](\d{4})$/.exec(text.trim());
  if (!found) return undefined;
  const [day = 0, month = 0, year = 0] = found.slice(1).map(Number);
  return day >= 1 && day <= 31 && month >= 1 && month <= 12 ? { day, month, year } : undefined;
}

/** `parseDate` takes any day up to 31; this tells whether the month has it. */
export const dayExists = ({ day, month, year }: DateParts) => day <= new Date(year, month, 0).getDate();

/** Reads "9", "930", "9:30", "9.30", "9 30" or "09:30:15" and gives HH:MM:00. */
export function normalizeTime(text: string): string | undefined {
  const found = /^(\d{1,2})[:.\s]?(\d{2})?(?::\d{2})?$/.exec(text.trim());
  if (!found) return undefined;
  const [, hour = '', minute = '00'] = found;
  return Number(hour) <= 23 && Number(minute) <= 59 ? `${hour.padStart(2, '0')}:${minute}:00` : undefined;
}

export function normalizePhone(text: string): string {
  const phone = text.replace(/[^\d+]/g, '');
  if (phone.startsWith('+')) return phone;
  if (/^8\d{10}$/.test(phone)) return `+7${phone.slice(1)}`;
  return phone.length === 10 ? `+7${phone}` : phone;
}
