import { two } from '@/core/text/format';
import type { DateParts } from '@/core/text/parse';

export type Month = Pick<DateParts, 'month' | 'year'>;

export const dateText = ({ day, month, year }: DateParts) =>
  `${two(day)}.${two(month)}.${String(year).padStart(4, '0')}`;

export function moveMonth({ year, month }: Month, by: number): Month {
  const months = year * 12 + month - 1 + by;
  return { year: Math.floor(months / 12), month: (months % 12) + 1 };
}

/** The weeks of a month, Monday first; a day of the month before or after is left out as undefined. */
export function weeksOf({ year, month }: Month): (number | undefined)[][] {
  // The calendar repeats every 400 years, and `Date` takes the years below 100 for those of the last century.
  const alike = 2000 + (year % 400);
  const before = (new Date(alike, month - 1, 1).getDay() + 6) % 7;
  const days = new Date(alike, month, 0).getDate();
  return Array.from({ length: Math.ceil((before + days) / 7) }, (_, week) =>
    Array.from({ length: 7 }, (_, weekday) => {
      const day = week * 7 + weekday - before + 1;
      return day >= 1 && day <= days ? day : undefined;
    }),
  );
}
