import { getMaterials } from '@/api/materials/materials';
import { awaitsGoods, getPurchaseOrders } from '@/api/materials/purchaseOrders';
import { getCounterparties } from '@/api/people/counterparties';
import { getBalances } from '@/api/stock/stock';
import { getWorkOrders } from '@/api/work/workOrders';
import { useChoices, useList } from '@/core/screen/useList';
import { useLoad } from '@/core/screen/useLoad';
import { remembered } from '@/core/server/lastLists';
import { usePlaceLists } from './usePlaceLists';

const FAIL = 'Не удалось загрузить данные';

/** With the archived ones, whom old documents still name. */
async function readCounterparties(org: string) {
  const [active, archived] = await Promise.all([getCounterparties(org), getCounterparties(org, true).catch(() => [])]);
  const known = new Set(active.map(({ id }) => id));
  return [...active, ...archived.filter(({ id }) => !known.has(id))];
}

const readOpenWorkOrders = remembered(async (org) =>
  (await getWorkOrders(org)).filter(({ status }) => status !== 'CLOSED'),
);
const readOpenPurchaseOrders = remembered(async (org) => (await getPurchaseOrders(org)).filter(awaitsGoods));

/** The lists that the tabs and forms of the materials screen share. Those that a save changes follow `dataVersion`. */
export function useHubLists(dataVersion: number) {
  const afterSaves = { version: dataVersion };
  const shownMaterials = useLoad([], getMaterials, FAIL, afterSaves);
  const materials = useChoices(shownMaterials, getMaterials);
  const balances = useLoad([], (org) => getBalances(org), FAIL, afterSaves);
  const places = usePlaceLists({ transit: true });
  const counterparties = useLoad([], readCounterparties, 'Не удалось загрузить контрагентов');
  const workOrders = useList([], readOpenWorkOrders, 'Не удалось загрузить наряды');
  const purchaseOrders = useList([], readOpenPurchaseOrders, 'Не удалось загрузить заказы поставщику', afterSaves);

  return {
    materials,
    shownMaterials,
    balances,
    ...places,
    counterparties,
    workOrders,
    purchaseOrders,
  };
}

export type HubLists = ReturnType<typeof useHubLists>;
