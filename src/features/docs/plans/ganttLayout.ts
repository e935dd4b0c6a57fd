import { daysBetween } from '@/core/text/days';
import { NONE, readMoment, two } from '@/core/text/format';

export interface GanttItem {
  id: string;
  title: string;
  start?: string | null;
  /** The last day belongs to the work. */
  end?: string | null;
  status?: string | null;
  isCritical: boolean;
  totalFloat?: number | null;
}

const MOST_DAYS = 190;
const BAR_INSET = 2;
/** A bar of this width or less has no room for its dates. */
const UNLABELLED_WIDTH = 90;

/** The local midnight that begins a date's day. A date without a time is that calendar day in every zone. */
function midnightOf(text?: string | null) {
  const moment = readMoment(text && text.length <= 10 ? `${text}T00:00:00` : text);
  return moment && new Date(moment.getFullYear(), moment.getMonth(), moment.getDate());
}

const dayAndMonth = (date: Date) => `${two(date.getDate())}.${two(date.getMonth() + 1)}`;

function barOf(item: GanttItem, origin: Date, dayWidth: number) {
  const start = midnightOf(item.start);
  const end = midnightOf(item.end) ?? start;
  const first = start ? daysBetween(origin, start) : 0;
  const width = (start && end ? Math.max(1, daysBetween(start, end) + 1) : 1) * dayWidth;
  const dates = start && end ? `${dayAndMonth(start)}–${dayAndMonth(end)}` : NONE;
  return {
    left: first * dayWidth + BAR_INSET,
    width: width - 2 * BAR_INSET,
    label: width > UNLABELLED_WIDTH ? dates : undefined,
  };
}

/** The day columns and a bar for each item; nothing when no item has a date. */
export function layOutGantt(items: readonly GanttItem[], dayWidth: number) {
  const times = items.flatMap(({ start, end }) => [start, end]).flatMap((text) => midnightOf(text)?.getTime() ?? []);
  if (times.length === 0) return undefined;
  const origin = new Date(Math.min(...times));
  const length = Math.min(MOST_DAYS, daysBetween(origin, new Date(Math.max(...times))) + 1);
  const days = Array.from({ length }, (_, index) => {
    const date = new Date(origin.getFullYear(), origin.getMonth(), origin.getDate() + index);
    return {
      index,
      label: index === 0 || date.getDate() === 1 ? dayAndMonth(date) : String(date.getDate()),
      isWeekend: [0, 6].includes(date.getDay()),
    };
  });
  return { days, rows: items.map((item) => ({ item, bar: barOf(item, origin, dayWidth) })) };
}
