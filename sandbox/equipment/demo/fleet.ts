/*
 * Puts together the demo records of the machines, keyed by collection name. Contracts, work
 * reports and hire logs are made first and kept in constants, because later makers read them.
 */
import { rows } from '../../kit/random';
import { makeMachineDocuments, makeMachineMovements, makeMachines } from './equipment';
import { makeNorms, makeOrders, makePlan, makeReadings, makeRefills, makeWorkReports } from './machineWork';
import { makeHireActs, makeHireContracts, makeHireLogs, makeRentalActs, makeRentalContracts } from './rentals';

/** The machines and all that is written down about them. */
export function makeFleet() {
  // The order matters: a work report looks up the rental contract that covers its day and copies
  // its id, and rental acts are then made from both. Hire contracts, logs and acts form a second
  // chain in the same way.
  const rentalContracts = rows('rental-contract', makeRentalContracts());
  const hireContracts = rows('hire-contract', makeHireContracts());
  const workReports = rows('work-report', makeWorkReports(rentalContracts));
  const hireLogs = rows('hire-log', makeHireLogs(hireContracts));
  return {
    equipment: rows('equipment', makeMachines()),
    equipmentMovements: rows('equipment-movement', makeMachineMovements()),
    equipmentDocuments: rows('equipment-document', makeMachineDocuments()),
    meterReadings: rows('reading', makeReadings()),
    workReports,
    fuelRefills: rows('refill', makeRefills()),
    fuelNorms: rows('norm', makeNorms()),
    maintenanceOrders: rows('maintenance-order', makeOrders()),
    maintenancePlan: rows('plan', makePlan()),
    rentalContracts,
    rentalActs: rows('rental-act', makeRentalActs(rentalContracts, workReports)),
    hireContracts,
    hireLogs,
    hireActs: rows('hire-act', makeHireActs(hireContracts, hireLogs)),
  };
}
