import { getOrgUsers } from '@/api/admin/admin';
import { getMaterials } from '@/api/materials/materials';
import { awaitsGoods, getPurchaseOrders } from '@/api/materials/purchaseOrders';
import { getCounterparties } from '@/api/people/counterparties';
import { getTimesheetWorkers } from '@/api/people/timesheet';
import { getBalances } from '@/api/stock/stock';
import { getWorkOrders } from '@/api/work/workOrders';
import { useChoices, useList, useSheetLists } from '@/core/screen/useList';
import { useLoad } from '@/core/screen/useLoad';
import { usePlaceLists } from './usePlaceLists';

const FAIL = 'Не удалось загрузить данные';

/** With the archived ones, whom old documents still name. */
async function readCounterparties(org: string) {
  const [active, archived] = await Promise.all([getCounterparties(org), getCounterparties(org, true).catch(() => [])]);
  const known = new Set(active.map(({ id }) => id));
  return [...active, ...archived.filter(({ id }) => !known.has(id))];
}

/** The lists that the tabs and forms of the materials screen share. Those that a save changes follow `dataVersion`. */
export function useHubLists(dataVersion: number) {
  const afterSaves = { version: dataVersion };
  const materials = useList([], getMaterials, FAIL, afterSaves);
  const balances = useLoad([], (org) => getBalances(org), FAIL, afterSaves);
  const places = usePlaceLists({ transit: true });
  const withArchived = useLoad([], readCounterparties, 'Не удалось загрузить контрагентов');
  const counterparties = useChoices(withArchived, getCounterparties);
  const workOrders = useList([], getWorkOrders, 'Не удалось загрузить наряды');
  const purchaseOrders = useList([], getPurchaseOrders, 'Не удалось загрузить заказы поставщику', afterSaves);
  // Whom goods are issued to, and who drives them to a buyer.
  useSheetLists(getTimesheetWorkers, getOrgUsers);

  return {
    materials,
    balances,
    ...places,
    counterparties,
    workOrders: { ...workOrders, data: workOrders.data?.filter(({ status }) => status !== 'CLOSED') },
    purchaseOrders: { ...purchaseOrders, data: purchaseOrders.data?.filter(awaitsGoods) },
  };
}

export type HubLists = ReturnType<typeof useHubLists>;
