import { getMaterials } from '@/api/materials/materials';
import { awaitsGoods, getPurchaseOrders } from '@/api/materials/purchaseOrders';
import { getCounterparties } from '@/api/people/counterparties';
import { getBalances } from '@/api/stock/stock';
import { getWorkOrders } from '@/api/work/workOrders';
import { useLoad } from '@/core/screen/useLoad';
import { usePlaceLists } from './usePlaceLists';

const FAIL = 'Не удалось загрузить данные';

/** With the archived ones, whom old documents still name. */
async function readCounterparties(org: string) {
  const [active, archived] = await Promise.all([getCounterparties(org), getCounterparties(org, true).catch(() => [])]);
  const known = new Set(active.map(({ id }) => id));
  return [...active, ...archived.filter(({ id }) => !known.has(id))];
}

const readOpenWorkOrders = async (org: string) =>
  (await getWorkOrders(org)).filter(({ status }) => status !== 'CLOSED');
const readOpenPurchaseOrders = async (org: string) => (await getPurchaseOrders(org)).filter(awaitsGoods);

/** The lists that the tabs and forms of the materials screen share. Those that a save changes follow `dataVersion`. */
export function useHubLists(dataVersion: number) {
  const afterSaves = { version: dataVersion };
  const materials = useLoad([], (org) => getMaterials(org), FAIL, afterSaves);
  const balances = useLoad([], (org) => getBalances(org), FAIL, afterSaves);
  const places = usePlaceLists({ transit: true });
  const counterparties = useLoad([], readCounterparties, 'Не удалось загрузить контрагентов');
  const workOrders = useLoad([], readOpenWorkOrders, 'Не удалось загрузить наряды');
  const purchaseOrders = useLoad([], readOpenPurchaseOrders, 'Не удалось загрузить заказы поставщику', afterSaves);

  return {
    materials,
    balances,
    ...places,
    counterparties,
    workOrders,
    purchaseOrders,
  };
}

export type HubLists = ReturnType<typeof useHubLists>;
