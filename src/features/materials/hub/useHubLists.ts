import { getMaterials, getTransitLocation, getWarehouses } from '@/api/materials/materials';
import { awaitsGoods, getPurchaseOrders } from '@/api/materials/purchaseOrders';
import { getCounterparties } from '@/api/people/counterparties';
import { placeOptions } from '@/api/stock/places';
import { getBalances } from '@/api/stock/stock';
import { getWorkObjects } from '@/api/work/workObjects';
import { getWorkOrders } from '@/api/work/workOrders';
import { useLoad } from '@/core/screen/useLoad';

const FAIL = 'Не удалось загрузить данные';

async function readPlaces(org: string) {
  // The server opens the transit warehouse when it is first asked for.
  await getTransitLocation(org).catch(() => {});
  const [warehouses, objects] = await Promise.all([getWarehouses(org, false, true), getWorkObjects(org)]);
  return { warehouses, objects, options: placeOptions(warehouses, objects) };
}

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
  const afterSaves = { filter: [dataVersion] };
  const materials = useLoad([], (org) => getMaterials(org), FAIL, afterSaves);
  const balances = useLoad([], (org) => getBalances(org), FAIL, afterSaves);
  const places = useLoad([], readPlaces, 'Не удалось загрузить склады и объекты');
  const counterparties = useLoad([], readCounterparties, 'Не удалось загрузить контрагентов');
  const workOrders = useLoad([], readOpenWorkOrders, 'Не удалось загрузить наряды');
  const purchaseOrders = useLoad([], readOpenPurchaseOrders, 'Не удалось загрузить заказы поставщику', afterSaves);

  const { data, error, loading, reload } = places;
  return {
    materials,
    balances,
    /** The transit warehouse is among them. */
    warehouses: { data: data?.warehouses, error, loading, reload },
    objects: { data: data?.objects, error, loading, reload },
    places: { data: data?.options, error, loading, reload },
    counterparties,
    workOrders,
    purchaseOrders,
  };
}

export type HubLists = ReturnType<typeof useHubLists>;
