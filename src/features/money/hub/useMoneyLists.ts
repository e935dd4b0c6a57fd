/*
 * Loads the lists of the money screen in one place and returns those its tabs and filters share,
 * with the two catalogs side by side.
 */
import { getOrgUsers } from '@/api/admin/admin';
import { getFinanceCategories, getOperationSources } from '@/api/money/finance';
import { resolveSourceCatalog } from '@/api/money/operationSources';
import { getCounterparties } from '@/api/people/counterparties';
import { getTimesheetWorkers } from '@/api/people/timesheet';
import { getWorkObjects } from '@/api/work/workObjects';
import { getWorkOrders } from '@/api/work/workOrders';
import { useList, useSheetLists } from '@/core/screen/useList';
import { useLoad } from '@/core/screen/useLoad';
import { useKindCatalog } from '@/features/money/operation/useKindCatalog';

/**
 * Follows the hook's return value, so a list added there reaches the components typed with it.
 */
export type MoneyLists = ReturnType<typeof useMoneyLists>;

/** What the filters, tabs and sheets of the money screen choose from. */
export function useMoneyLists() {
  const objects = useList([], getWorkObjects, 'Не удалось загрузить объекты');
  const articles = useList([], getFinanceCategories, 'Не удалось загрузить данные');
  // These four aren't returned, so nobody gets them through `MoneyLists`.
  useSheetLists(getCounterparties, getTimesheetWorkers, getOrgUsers, getWorkOrders);
  const kinds = useKindCatalog();
  const sources = resolveSourceCatalog(useLoad([], getOperationSources, '').data);
  return { objects, articles, catalogs: { kinds, sources } };
}
