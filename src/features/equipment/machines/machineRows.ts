/*
 * Turns the machine filters into a server query, repeats most of them on machines already loaded,
 * and writes a machine's summary line. One filter value feeds both the query and the local check,
 * but archived goes to the server alone. An empty choice means no restriction on either side.
 */
import { EQUIPMENT_STATUS_LABELS, type Equipment, OWNERSHIP_LABELS } from '@/api/equipment/equipment';
import { matchesQuery } from '@/core/text/search';
import { joinParts, labelOf } from '@/core/text/text';

/** The empty text is no filter. */
export const NO_MACHINE_FILTERS = { search: '', archived: false, ownership: '', status: '' };

export type MachineFilters = typeof NO_MACHINE_FILTERS;

/**
 * Empty choices become undefined, and so does a search of nothing but spaces. archived is passed
 * as it is, so false is sent as false.
 */
export const machineQuery = ({ search, archived, ownership, status }: MachineFilters) => ({
  archived,
  search: search.trim() || undefined,
  ownership: ownership || undefined,
  equipment_status: status || undefined,
});

/**
 * Ownership and status go in as their labels, so the search matches the words a reader sees and
 * not the stored codes.
 */
const searched = (machine: Equipment) => [
  machine.title,
  machine.inventory_number,
  machine.model,
  machine.registration_number,
  machine.serial_number,
  machine.category,
  machine.comment,
  machine.year_of_manufacture,
  labelOf(OWNERSHIP_LABELS, machine.ownership, ''),
  labelOf(EQUIPMENT_STATUS_LABELS, machine.status, ''),
  machine.responsible_user_name,
  machine.owner_counterparty_name,
];

/** The server's filters once more, so that the list follows them before the reply comes. */
export const passesFilters = (machine: Equipment, { search, ownership, status }: Omit<MachineFilters, 'archived'>) =>
  (!ownership || machine.ownership === ownership) &&
  (!status || machine.status === status) &&
  matchesQuery(searched(machine), search);

/**
 * A count of 0 documents adds no part, just like a missing count. Ownership other than 'own' reads
 * as hired, and an empty one adds nothing.
 */
export const machineLine = ({ inventory_number, model, ownership, status, documents_count }: Equipment) =>
  joinParts([
    inventory_number ? `Инв. № ${inventory_number}` : 'без номера',
    model,
    ownership && (ownership === 'own' ? 'собственная' : 'наёмная'),
    labelOf(EQUIPMENT_STATUS_LABELS, status, ''),
    documents_count ? `документов: ${documents_count}` : null,
  ]);
