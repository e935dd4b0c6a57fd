/*
 * Draws the equipment section: one tab at a time, with at most one sheet over it. The machines,
 * movements and readings are read here and handed down, so that a save in a sheet can refresh them
 * all. Filters and chosen machines live here too and outlast a change of tab. A link, a tap on a
 * tab and a row's own button all change the tab through `chooseTab`, which decides whether the
 * machines are read again.
 */
import { useLocalSearchParams } from 'expo-router';
import { useState } from 'react';
import type { Id } from '@/api/common/types';
import {
  type Equipment,
  getEquipment,
  getEquipmentCard,
  getEquipmentMovements,
  getMeterReadings,
} from '@/api/equipment/equipment';
import { useChoices } from '@/core/screen/useList';
import { useLoad } from '@/core/screen/useLoad';
import { useSessionStore } from '@/core/session/sessionStore';
import { nowIsoLocal } from '@/core/text/format';
import { AnalyticsTab } from '@/features/equipment/analytics/AnalyticsTab';
import { FuelTab } from '@/features/equipment/fuel/FuelTab';
import { MachineSheet } from '@/features/equipment/machines/MachineSheet';
import { MachinesTab } from '@/features/equipment/machines/MachinesTab';
import { machineQuery, NO_MACHINE_FILTERS } from '@/features/equipment/machines/machineRows';
import { MaintenanceTab } from '@/features/equipment/maintenance/MaintenanceTab';
import { MovementSheet } from '@/features/equipment/movements/MovementSheet';
import { MovementsTab } from '@/features/equipment/movements/MovementsTab';
import { NO_MOVEMENT_FILTERS } from '@/features/equipment/movements/movementRows';
import { ReadingSheet } from '@/features/equipment/readings/ReadingSheet';
import { ReadingsTab } from '@/features/equipment/readings/ReadingsTab';
import { RentalTab } from '@/features/equipment/rentals/RentalTab';
import { WorkReportsTab } from '@/features/equipment/workReports/WorkReportsTab';
import { PageShell } from '@/features/shell/PageShell';
import { PrimaryButton } from '@/ui/controls/PrimaryButton';
import { FilterChips } from '@/ui/filters/FilterChips';
import { useOpenNewParam } from '@/ui/hooks/useOpenNewParam';
import { useOncePerValue } from '@/ui/hooks/useParams';
import { withChosen } from '@/ui/pickers/withChosen';
import { asksForForm, EQUIPMENT_TABS, type EquipmentTab, linkKey, parseEquipmentParams } from './equipmentLink';
import type { EquipmentTabProps } from './tabProps';
import { useReferences } from './useReferences';

/**
 * Without a `machine` the sheet creates a new one. A null `machineId` opens the form with no
 * machine chosen beforehand.
 */
type OpenSheet = { kind: 'machine'; machine?: Equipment } | { kind: 'movement' | 'reading'; machineId: Id | null };

const FAILED = 'Не удалось загрузить данные';
const MOST_MOVEMENTS = 200;

/** The tabs that read the machines anew; the others go on with those read last, if these are all. */
const READ_MACHINES: readonly EquipmentTab[] = ['list', 'fuel', 'rental'];

const CREATE_TITLES = { machine: 'Завести технику', movement: 'Провести движение', reading: 'Внести показание' };

export function EquipmentScreen() {
  const organizationId = useSessionStore((session) => session.organizationId);
  const link = parseEquipmentParams(useLocalSearchParams());
  const [tab, setTab] = useState<EquipmentTab>('list');
  const [sheet, setSheet] = useState<OpenSheet>();
  // Until the user goes to another tab: coming back to this one doesn't open its form again.
  const [isFormAsked, setFormAsked] = useState(false);
  // Narrows the tabs to the machine of a link. The machine of the readings is kept apart, so
  // choosing one there leaves the other tabs as they are.
  const [equipmentFilterId, setEquipmentFilterId] = useState<Id | null>(null);
  const [readingsId, setReadingsId] = useState<Id | null>(null);
  const [machineFilters, setMachineFilters] = useState(NO_MACHINE_FILTERS);
  const [isWholeFleet, setWholeFleet] = useState(false);
  const [movementFilters, setMovementFilters] = useState(NO_MOVEMENT_FILTERS);
  // Kept from one opening of a sheet to the next: a past day is written up record after record.
  const [movedAt, setMovedAt] = useState(nowIsoLocal);
  // The function is passed, not called: React runs it for the first render only.
  const [readAt, setReadAt] = useState(nowIsoLocal);

  // Takes the flag as an argument because `chooseTab` has to know the query of the tab it goes to
  // before the state has changed.
  const filtersOf = (whole: boolean) => (whole ? NO_MACHINE_FILTERS : machineFilters);
  const queryOf = (whole: boolean) => machineQuery(filtersOf(whole));
  const { ownership, status, search } = filtersOf(isWholeFleet);
  const query = queryOf(isWholeFleet);
  // With no filters set the whole fleet and the list ask for the same thing, so the version stays
  // 'list' on every tab. With a search typed, leaving the list changes both the query and the
  // version.
  const equipment = useLoad([query.archived], (org) => getEquipment(org, query), FAILED, {
    filter: [ownership, status],
    typed: search.trim(),
    pause: 300,
    sifted: 'all',
    // Another tab doesn't wait for the pause in typing.
    version: JSON.stringify(query) === JSON.stringify(queryOf(false)) ? 'list' : 'fleet',
  });
  // The machine that a link is about may be archived, or filtered out.
  const linked = useLoad([{ equipmentFilterId }], (org) => getEquipmentCard(org, equipmentFilterId ?? ''), '', {
    enabled: equipmentFilterId !== null,
  });
  const machines = useChoices(equipment, getEquipment);
  // Counts as refreshing until both the list and the machine of the link have been read.
  const pickable = {
    ...withChosen(machines, linked.data),
    refreshing: machines.refreshing || linked.loading,
  };
  // The journal is read only while its tab is open, with the filter as part of the key.
  const movements = useLoad(
    [{ equipmentFilterId }],
    (org) => getEquipmentMovements(org, { equipment_id: equipmentFilterId ?? undefined, limit: MOST_MOVEMENTS }),
    FAILED,
    { enabled: tab === 'movements' },
  );
  // Needs a chosen machine besides the open tab; without one the read stays off.
  const readings = useLoad([{ readingsId }], (org) => getMeterReadings(org, readingsId ?? undefined), FAILED, {
    enabled: tab === 'readings' && readingsId !== null,
  });
  const references = useReferences();

  const chooseTab = (next: EquipmentTab) => {
    setTab(next);
    // Pressing the tab that is already open reads nothing again.
    if (next === tab) return;
    // Only the list itself is narrowed by its filters: the others choose from all machines.
    setWholeFleet(next !== 'list');
    // Another query is read by itself, and the first read may still be under way, as when a link names the tab.
    const isSame = JSON.stringify(queryOf(next !== 'list')) === JSON.stringify(query);
    // From an unfiltered list to the fuel tab the query stays the same, so nothing would be read
    // without this call. From a filtered list the query changes, and a reload on top would read it
    // twice.
    if (isSame && READ_MACHINES.includes(next) && !equipment.loading) void equipment.reload();
  };
  // For the user's own taps. Links go straight to `chooseTab`, since they have just asked for the
  // form that this would cancel.
  const openTab = (next: EquipmentTab) => {
    setFormAsked(false);
    chooseTab(next);
  };
  // Sets the machine along with the tab, so the journal opens on the row that was pressed.
  const showReadings = (machineId: Id) => {
    setReadingsId(machineId);
    chooseTab('readings');
  };

  useOpenNewParam('equipment', () => setSheet({ kind: 'machine' }));
  // Runs once for each new key, so a later render with the same link doesn't undo what the user
  // has changed since.
  useOncePerValue(linkKey(link), () => {
    const { equipmentId, action } = link;
    setFormAsked(true);
    if (link.tab) chooseTab(link.tab);
    // A link with a tab alone leaves the machine filter as it was.
    if (!equipmentId) return;
    setEquipmentFilterId(equipmentId);
    setReadingsId(equipmentId);
    // These two forms are sheets of this screen. Other actions reach their tab through
    // `autoOpenCreate`.
    if (action === 'movement' || action === 'reading') setSheet({ kind: action, machineId: equipmentId });
  });

  const ownSheets: { [name in EquipmentTab]?: OpenSheet } = {
    movements: { kind: 'movement', machineId: null },
    readings: { kind: 'reading', machineId: readingsId },
  };
  // The button in the header follows the tab: a movement, a reading for the machine shown, and on
  // all other tabs a new machine.
  const created = ownSheets[tab] ?? { kind: 'machine' };
  const sheetProps = {
    onClose: () => setSheet(undefined),
    // Of the two journals only the one that shows is read.
    onSaved: () => Promise.all([equipment.reload(), movements.reload(), readings.reload()]),
  };
  const tabProps: EquipmentTabProps = {
    organizationId: organizationId ?? '',
    equipment: pickable,
    objects: references.objects,
    equipmentFilterId,
    // Lifts the filter only; the readings keep their machine.
    onClearEquipmentFilter: () => setEquipmentFilterId(null),
    autoOpenCreate: isFormAsked && asksForForm(link, tab),
    // Puts the changes into the rows already loaded, so a tab can show them without another read.
    onEquipmentUpdated: (id, changes) =>
      equipment.update((machines) => machines.map((one) => (one.id === id ? { ...one, ...changes } : one))),
  };

  // A prop after the spread wins: the list gets the filtered read itself and the rental tab the
  // choices without the linked machine. The key on each sheet makes React build it anew for
  // another machine, so nothing typed for one is carried to the next.
  return (
    <PageShell
      maxWidth={1100}
      headerRight={<PrimaryButton title={CREATE_TITLES[created.kind]} onPress={() => setSheet(created)} />}
    >
      <FilterChips options={EQUIPMENT_TABS} value={tab} onChange={openTab} scrollable />
      {tab === 'list' && (
        <MachinesTab
          {...tabProps}
          equipment={equipment}
          filters={machineFilters}
          onFilters={setMachineFilters}
          onEdit={(machine) => setSheet({ kind: 'machine', machine })}
          onReadings={showReadings}
        />
      )}
      {tab === 'movements' && (
        <MovementsTab {...tabProps} movements={movements} filters={movementFilters} onFilters={setMovementFilters} />
      )}
      {tab === 'readings' && (
        <ReadingsTab equipment={pickable} readings={readings} machineId={readingsId} onMachine={setReadingsId} />
      )}
      {organizationId && tab === 'reports' && <WorkReportsTab {...tabProps} />}
      {organizationId && tab === 'fuel' && <FuelTab {...tabProps} />}
      {organizationId && tab === 'maintenance' && <MaintenanceTab {...tabProps} />}
      {organizationId && tab === 'rental' && <RentalTab {...tabProps} equipment={machines} />}
      {organizationId && tab === 'analytics' && <AnalyticsTab {...tabProps} />}

      {sheet?.kind === 'machine' && <MachineSheet key={sheet.machine?.id} {...sheetProps} machine={sheet.machine} />}
      {sheet?.kind === 'movement' && (
        <MovementSheet
          key={sheet.machineId}
          {...sheetProps}
          equipment={pickable}
          references={references}
          machineId={sheet.machineId}
          moment={movedAt}
          onMoment={setMovedAt}
        />
      )}
      {sheet?.kind === 'reading' && (
        <ReadingSheet
          key={sheet.machineId}
          {...sheetProps}
          equipment={pickable}
          machineId={sheet.machineId}
          moment={readAt}
          onMoment={setReadAt}
        />
      )}
    </PageShell>
  );
}
