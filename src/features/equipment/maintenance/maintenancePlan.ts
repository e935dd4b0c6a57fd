/*
 * Ranks, colours and words the rows of the service plan. Sorting works on a copy and goes by
 * status first, then by progress from high to low.
 */
import type { MaintenancePlanRow } from '@/api/equipment/equipmentMaintenance';
import { isGiven } from '@/core/text/numbers';
import { joinParts } from '@/core/text/text';

const PLAN_STATUS_ORDER: Record<string, number> = { overdue: 0, soon: 1, ok: 2, no_data: 3 };

export const PLAN_STATUS_LABELS = { overdue: 'Просрочено', soon: 'Скоро', ok: 'В норме', no_data: 'Нет данных' };

/** As colours of the theme. */
export const PLAN_STATUS_TONES: Record<string, 'danger' | 'warning' | 'income' | 'textSecondary'> = {
  overdue: 'danger',
  soon: 'warning',
  ok: 'income',
  no_data: 'textSecondary',
};

/**
 * An unknown status gets 9 and so comes after the known ones. With overdue 0.5, soon 0.9 and
 * overdue 0.95 the order is 0.95, 0.5, 0.9.
 */
const orderOf = ({ status }: MaintenancePlanRow) => PLAN_STATUS_ORDER[status] ?? 9;

/** The most urgent first. */
export const sortPlanRows = (rows: readonly MaintenancePlanRow[]) =>
  [...rows].sort((a, b) => orderOf(a) - orderOf(b) || (b.progress ?? 0) - (a.progress ?? 0));

export const overdueCount = (rows: readonly MaintenancePlanRow[]) =>
  rows.filter(({ status }) => status === 'overdue').length;

/**
 * A meter other than the odometer counts as hours. With neither reading nor date the result is
 * undefined and not an empty text.
 */
export const nextServiceLabel = ({ next_at_reading, meter_type, next_at_date }: MaintenancePlanRow) =>
  joinParts([
    isGiven(next_at_reading) && `при ${next_at_reading} ${meter_type === 'odometer' ? 'км' : 'м/ч'}`,
    next_at_date && `до ${next_at_date}`,
  ]) || undefined;
