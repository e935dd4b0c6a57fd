/*
 * Shows the list of machines with its search, filters, sorting, archiving and import from a file.
 * The filters belong to the caller and change only through `onFilters`, while the sort order, the
 * open photo and the import sheet are kept here. The loaded machines are sorted, then narrowed,
 * and the result feeds both the list and the count of found ones. Archiving and importing read the
 * list again.
 */
import { useDeferredValue, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import type { Id } from '@/api/common/types';
import { archiveEquipment, EQUIPMENT_STATUS_LABELS, type Equipment, OWNERSHIP_LABELS } from '@/api/equipment/equipment';
import { useAction } from '@/core/screen/useAction';
import type { Loaded } from '@/core/screen/useLoad';
import { labelOf } from '@/core/text/text';
import type { EquipmentTabProps } from '@/features/equipment/hub/tabProps';
import { PrimaryButton } from '@/ui/controls/PrimaryButton';
import { labelOptions } from '@/ui/fields/options';
import { SelectField } from '@/ui/fields/SelectField';
import { PhotoViewer } from '@/ui/files/PhotoViewer';
import { FilterBar } from '@/ui/filters/FilterBar';
import { FilterChips } from '@/ui/filters/FilterChips';
import { usePersistedState } from '@/ui/hooks/usePersistedState';
import { foundCount } from '@/ui/lists/foundCount';
import { LoadedList } from '@/ui/lists/LoadedList';
import { sortByTitle, type TitleSort, TitleSortChips } from '@/ui/lists/titleSort';
import { RegistryImportSheet } from '@/ui/recognition/ImportSheet';
import { MachineRow } from './MachineRow';
import { type MachineFilters, NO_MACHINE_FILTERS, passesFilters } from './machineRows';

const SHELVES = labelOptions({ active: 'Активные', archive: 'Архив' });
/**
 * The empty value stands for no choice, the same as in `filters`, so picking "Все" clears the
 * filter.
 */
const OWNERSHIPS = labelOptions({ '': 'Все', ...OWNERSHIP_LABELS });
const STATUSES = labelOptions({ '': 'Все', ...EQUIPMENT_STATUS_LABELS });

interface MachinesTabProps extends Pick<EquipmentTabProps, 'organizationId'> {
  /**
   * Must already hold the machines of the chosen shelf: `archived` isn't among the filters applied
   * to the rows here.
   */
  equipment: Loaded<Equipment[]>;
  filters: MachineFilters;
  onFilters: (filters: MachineFilters) => void;
  onEdit: (machine: Equipment) => void;
  onReadings: (machineId: Id) => void;
}

export function MachinesTab({ organizationId, equipment, filters, onFilters, onEdit, onReadings }: MachinesTabProps) {
  const { archived, ownership, status } = filters;
  // The choice is stored under this key; under another key the order that a user chose before
  // would not be found.
  const [sort, setSort] = usePersistedState<TitleSort>('crm_sort_equipment', 'title_asc');
  // The address of the photo being viewed; undefined keeps the viewer closed.
  const [photo, setPhoto] = useState<string>();
  const [isImporting, setImporting] = useState(false);
  const action = useAction();
  // The search field shows `filters.search` at once, while the rows follow this deferred copy, so
  // typing doesn't wait for a long list to be drawn.
  const search = useDeferredValue(filters.search);

  const sorted = sortByTitle(equipment.data ?? [], ({ title }) => title, sort);
  // Takes the deferred search together with the current ownership and status, so for a moment the
  // rows may lag behind the typed text.
  const shown = sorted.filter((machine) => passesFilters(machine, { search, ownership, status }));

  // Lays the change over the filters of this render: with the status set, `put({ ownership: 'own'
  // })` keeps it. Two calls in one handler would both start from the same filters, and the second
  // would undo the first.
  const put = (some: Partial<MachineFilters>) => onFilters({ ...filters, ...some });
  // A filter that isn't set has an empty label and drops out at the end. With only the archive
  // chosen, one chip "Архив" is left. The search has no chip, which is why `hasFilter` below
  // checks it separately.
  const activeFilters = [
    { key: 'archived', label: archived ? 'Архив' : '', onRemove: () => put({ archived: false }) },
    { key: 'ownership', label: labelOf(OWNERSHIP_LABELS, ownership, ''), onRemove: () => put({ ownership: '' }) },
    { key: 'status', label: labelOf(EQUIPMENT_STATUS_LABELS, status, ''), onRemove: () => put({ status: '' }) },
  ].filter(({ label }) => label);

  // One action for both directions: it sends the opposite of the machine's present state.
  const toggleArchive = ({ id, is_archived }: Equipment) =>
    action.run({
      record: id,
      send: (org) => archiveEquipment(org, id, !is_archived),
      fail: 'Ошибка',
      // The machine now belongs to the other shelf, and nothing here removes it from the loaded
      // rows, so they are read again.
      then: () => equipment.reload(),
    });

  // The text of spaces alone doesn't count as a filter for the list, since `hasFilter` trims it. A
  // reset hands over the whole `NO_MACHINE_FILTERS`, so it clears the search and the shelf along
  // with the chips.
  return (
    <>
      <FilterBar
        searchValue={filters.search}
        onSearchChange={(text) => put({ search: text })}
        searchPlaceholder="Поиск: название, инв. №, модель…"
        resultCount={foundCount(equipment, shown)}
        activeFilters={activeFilters}
        onReset={() => onFilters(NO_MACHINE_FILTERS)}
      >
        <View style={styles.controls}>
          <FilterChips
            options={SHELVES}
            value={archived ? 'archive' : 'active'}
            onChange={(shelf) => put({ archived: shelf === 'archive' })}
            padded={false}
          />
          <SelectField
            label="Владение"
            placeholder="Все"
            options={OWNERSHIPS}
            value={ownership}
            onChange={(value) => put({ ownership: value })}
            style={styles.select}
          />
          <SelectField
            label="Статус"
            placeholder="Все"
            options={STATUSES}
            value={status}
            onChange={(value) => put({ status: value })}
            style={styles.select}
          />
          <TitleSortChips value={sort} onChange={setSort} padded={false} />
        </View>
      </FilterBar>
      <LoadedList
        load={equipment}
        data={shown}
        keyExtractor={({ id }) => id}
        renderItem={(machine) => (
          <MachineRow
            machine={machine}
            onPhoto={setPhoto}
            onEdit={() => onEdit(machine)}
            onReadings={() => onReadings(machine.id)}
            onArchive={() => toggleArchive(machine)}
          />
        )}
        chips={<PrimaryButton title="Импорт из файла" variant="secondary" onPress={() => setImporting(true)} />}
        hasFilter={Boolean(search.trim()) || activeFilters.length > 0}
        emptyText="Техники пока нет"
      />
      <PhotoViewer visible={photo !== undefined} uri={photo} onClose={() => setPhoto(undefined)} />
      <RegistryImportSheet
        visible={isImporting}
        organizationId={organizationId}
        kind="equipment"
        onClose={() => setImporting(false)}
        onImported={equipment.reload}
      />
    </>
  );
}

/**
 * Nothing here depends on the theme, so the styles are made once for the module. Two selects fit
 * on one line from 220 + 12 + 220 = 452 points; on a narrower screen they wrap, and each grows to
 * fill its line.
 */
const styles = StyleSheet.create({
  controls: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'flex-end', gap: 12 },
  select: { flexGrow: 1, flexBasis: 220 },
});
