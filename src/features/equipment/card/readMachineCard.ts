import type { Id } from '@/api/common/types';
import { getEquipmentCard, getEquipmentMovements, getMeterReadings } from '@/api/equipment/equipment';
import { getEquipmentPnl } from '@/api/equipment/equipmentAnalytics';
import { getFuelRefills } from '@/api/equipment/equipmentFuel';
import { getMaintenanceOrders } from '@/api/equipment/equipmentMaintenance';
import { getHireContracts } from '@/api/equipment/hires';
import { getRentalContracts, getRentalReceivables } from '@/api/equipment/rentals';
import { getWorkReports } from '@/api/equipment/workReports';

/** What is read beside the machine, by the name that tells the user it is missing. */
const SIDE_NAMES = {
  pnl: 'деньги (P&L)',
  movements: 'движения',
  readings: 'показания',
  reports: 'рапорты',
  refills: 'ГСМ',
  orders: 'ТО',
  rentalContracts: 'договоры аренды',
  hireContracts: 'договоры найма',
  receivables: 'задолженность',
};

type Everything = Awaited<ReturnType<typeof readMachineCard>>;

/** A machine with as much as could be read about it. */
export type MachineRecords = Pick<Everything, 'card'> & Partial<Everything>;

/** Only the machine itself must be read: a user may have no right to its money, or to its contracts. */
export async function readMachineCard(org: Id, equipment_id: Id) {
  const card = await getEquipmentCard(org, equipment_id);
  const failed: string[] = [];
  const side = <T>(name: string, read: Promise<T>) =>
    read.catch(() => {
      failed.push(name);
      return undefined;
    });
  const few = { equipment_id, limit: 12 };
  const more = { equipment_id, limit: 20 };
  const [pnl, movements, readings, reports, refills, orders, rentalContracts, hireContracts, receivables] =
    await Promise.all([
      side(SIDE_NAMES.pnl, getEquipmentPnl(org, equipment_id)),
      side(SIDE_NAMES.movements, getEquipmentMovements(org, more)),
      side(SIDE_NAMES.readings, getMeterReadings(org, equipment_id, undefined, few.limit)),
      side(SIDE_NAMES.reports, getWorkReports(org, few)),
      side(SIDE_NAMES.refills, getFuelRefills(org, few)),
      side(SIDE_NAMES.orders, getMaintenanceOrders(org, few)),
      side(SIDE_NAMES.rentalContracts, getRentalContracts(org, more)),
      side(SIDE_NAMES.hireContracts, getHireContracts(org, more)),
      side(SIDE_NAMES.receivables, getRentalReceivables(org, { equipment_id })),
    ]);
  // In the table's order, not in that of the replies.
  const denied = Object.values(SIDE_NAMES).filter((name) => failed.includes(name));
  return {
    card,
    pnl,
    movements,
    readings,
    reports,
    refills,
    orders,
    rentalContracts,
    hireContracts,
    receivables,
    denied,
  };
}
