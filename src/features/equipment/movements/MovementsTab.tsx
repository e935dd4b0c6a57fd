/*
 * Lists equipment movements under a search, a type filter and an optional machine filter. The
 * movements and the filters come from the parent, and a change goes back up through onFilters as a
 * whole new value. Filtering runs here on the loaded movements, so a new choice needs no reading
 * in this component.
 */
import { useDeferredValue } from 'react';
import { EQUIPMENT_MOVEMENT_LABELS, type EquipmentMovement } from '@/api/equipment/equipment';
import type { Loaded } from '@/core/screen/useLoad';
import { labelOf } from '@/core/text/text';
import { EquipmentFilterBanner } from '@/features/equipment/hub/EquipmentFilterBanner';
import type { MachineFilterProps } from '@/features/equipment/hub/tabProps';
import { FilterBar } from '@/ui/filters/FilterBar';
import { FilterChips } from '@/ui/filters/FilterChips';
import { LoadedList } from '@/ui/lists/LoadedList';
import { RecordRow } from '@/ui/lists/RecordRow';
import {
  MOVEMENT_TYPE_OPTIONS,
  type MovementFilters,
  movementLine,
  NO_MOVEMENT_FILTERS,
  passesFilters,
} from './movementRows';

/**
 * The empty value stands first and means that movements aren't filtered by type.
 */
const TYPES = [{ value: '', label: 'Все' }, ...MOVEMENT_TYPE_OPTIONS];

interface MovementsTabProps extends MachineFilterProps {
  movements: Loaded<EquipmentMovement[]>;
  filters: MovementFilters;
  onFilters: (filters: MovementFilters) => void;
}

/**
 * Stands outside the component, so the list gets the same function on every draw.
 */
const row = (movement: EquipmentMovement) => (
  <RecordRow title={movement.equipment_title || 'Техника'} texts={[movementLine(movement), movement.comment]} />
);

export function MovementsTab({ movements, filters, onFilters, ...machineFilter }: MovementsTabProps) {
  const { type } = filters;
  const { equipmentFilterId } = machineFilter;
  // The field shows filters.search at once, while the list follows this deferred copy. The type is
  // not deferred, so a chip acts immediately.
  const search = useDeferredValue(filters.search);
  // Before the data has come this is an empty array, and load tells the list why.
  const shown = (movements.data ?? []).filter((one) => passesFilters(one, { search, type }, equipmentFilterId));
  // Spreads the present filters, so that a new type keeps the search.
  const chooseType = (chosen: string) => onFilters({ ...filters, type: chosen });
  // Built even with no type chosen, but handed over only when there is one. Removing it chooses
  // the empty type and leaves the search alone.
  const typeFilter = { key: 'type', label: labelOf(EQUIPMENT_MOVEMENT_LABELS, type), onRemove: () => chooseType('') };
  // resultCount stays undefined until the data has come, so that 0 is not shown for a list still
  // loading. A reset empties the search and the type; the machine filter is not part of these
  // filters and stays. hasFilter leaves the machine out too, so a machine without movements gets
  // the plain empty text.
  return (
    <>
      <EquipmentFilterBanner {...machineFilter} />
      <FilterBar
        searchValue={filters.search}
        onSearchChange={(text) => onFilters({ type, search: text })}
        searchPlaceholder="Поиск по названию техники…"
        resultCount={movements.data && shown.length}
        activeFilters={type ? [typeFilter] : []}
        onReset={() => onFilters(NO_MOVEMENT_FILTERS)}
      >
        <FilterChips options={TYPES} value={type} onChange={chooseType} padded={false} />
      </FilterBar>
      <LoadedList
        load={movements}
        data={shown}
        keyExtractor={({ id }) => id}
        renderItem={row}
        hasFilter={Boolean(search.trim() || type)}
        emptyText="Движений пока нет"
      />
    </>
  );
}
