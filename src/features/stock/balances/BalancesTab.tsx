import { useState } from 'react';
import type { Id } from '@/api/common/types';
import { getBalances } from '@/api/stock/stock';
import { useLoad } from '@/core/screen/useLoad';
import { FilterBar } from '@/ui/filters/FilterBar';
import { FilterChips } from '@/ui/filters/FilterChips';
import { useDebouncedValue } from '@/ui/hooks/useDebouncedValue';
import { useReloadOnReturn } from '@/ui/hooks/useReloadOnReturn';
import type { LoadedRows } from '@/ui/pickers/CreatableSelect';
import { LoadedSelect } from '@/ui/pickers/LoadedSelect';
import { BalanceList, type BalanceListProps } from './BalanceList';
import {
  buildBalanceQuery,
  EVERYWHERE,
  PLACE_WORDS,
  placeChipLabel,
  presetPlace,
  TRANSIT_LABEL,
} from './balanceFilter';

type Place = { id: Id; title: string };

interface BalancesTabProps extends Pick<BalanceListProps, 'onOpenMaterialCard'> {
  warehouses: LoadedRows<Place>;
  objects: LoadedRows<Place>;
  /** The rows are read again whenever it changes. */
  dataVersion: number;
  initialObjectId?: Id;
  initialWarehouseId?: Id;
}

const PLACE_TYPES = [
  { value: 'all', label: 'Все' },
  { value: 'warehouse', label: PLACE_WORDS.warehouse.many },
  { value: 'object', label: PLACE_WORDS.object.many },
] as const;

export function BalancesTab(props: BalancesTabProps) {
  const { warehouses, objects, dataVersion, initialObjectId, initialWarehouseId, onOpenMaterialCard } = props;
  const preset = presetPlace(initialObjectId, initialWarehouseId);
  const [place, setPlace] = useState(preset ?? EVERYWHERE);
  const [search, setSearch] = useState('');
  const query = useDebouncedValue(search, 400);

  const presetKey = JSON.stringify([initialObjectId, initialWarehouseId]);
  const [appliedPreset, setAppliedPreset] = useState(presetKey);
  if (presetKey !== appliedPreset) {
    setAppliedPreset(presetKey);
    if (preset) setPlace(preset);
  }

  const params = buildBalanceQuery({ query, ...place });
  const balances = useLoad([], (org) => getBalances(org, params), 'Не удалось загрузить остатки', {
    filter: [params, dataVersion],
    fixedError: true,
  });
  useReloadOnReturn(balances.reload);

  const { placeType, placeId } = place;
  const places = placeType === 'warehouse' ? warehouses : objects;
  const toOption = ({ id, title }: Place) => ({
    value: id,
    label: placeType === 'warehouse' && title === 'В пути' ? TRANSIT_LABEL : title,
  });
  const chip = placeType !== 'all' && placeChipLabel(placeType, placeId, (places.data ?? []).map(toOption));
  const reset = () => {
    setSearch('');
    setPlace(EVERYWHERE);
  };

  return (
    <>
      <FilterBar
        searchValue={search}
        onSearchChange={setSearch}
        searchPlaceholder="Поиск: материал, артикул или объект/склад…"
        resultCount={balances.data?.length}
        activeFilters={chip ? [{ key: 'place', label: chip, onRemove: () => setPlace(EVERYWHERE) }] : []}
        onReset={reset}
      >
        <FilterChips
          options={PLACE_TYPES}
          value={placeType}
          onChange={(type) => setPlace({ placeType: type, placeId: null })}
          padded={false}
        />
        {placeType !== 'all' && (
          <LoadedSelect
            label={PLACE_WORDS[placeType].one}
            placeholder={PLACE_WORDS[placeType].any}
            list={places}
            toOption={toOption}
            value={placeId}
            onChange={(id) => setPlace({ placeType, placeId: id })}
          />
        )}
      </FilterBar>
      <BalanceList
        balances={balances}
        hasFilter={Boolean(query.trim()) || placeType !== 'all'}
        onOpenMaterialCard={onOpenMaterialCard}
      />
    </>
  );
}
