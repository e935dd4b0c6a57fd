/*
 * Lets the user search balances and narrow them by place, then hands the rows to `BalanceList`.
 * Typed text is debounced and joined with the place into request parameters. If these come out
 * empty, the tab shows the balances the screen already holds in `all` and its own request stays
 * disabled; otherwise it shows what that request finds. A link may preset the place, on opening or
 * later.
 */
import { useState } from 'react';
import type { Id } from '@/api/common/types';
import { getBalances, type StockBalance } from '@/api/stock/stock';
import type { Choices } from '@/core/screen/useList';
import { type Loaded, useLoad } from '@/core/screen/useLoad';
import { FilterBar } from '@/ui/filters/FilterBar';
import { FilterChips } from '@/ui/filters/FilterChips';
import { useDebouncedValue } from '@/ui/hooks/useDebouncedValue';
import { foundCount } from '@/ui/lists/foundCount';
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
  /** Every balance, as the screen holds it. The tab itself reads only what a filter narrows. */
  all: Loaded<StockBalance[]>;
  warehouses: Choices<Place>;
  objects: Choices<Place>;
  /** The rows are read again whenever it changes. */
  dataVersion: number;
  initialObjectId?: Id;
  initialWarehouseId?: Id;
}

const FAILED = 'Не удалось загрузить остатки';

const PLACE_TYPES = [
  { value: 'all', label: 'Все' },
  { value: 'warehouse', label: PLACE_WORDS.warehouse.many },
  { value: 'object', label: PLACE_WORDS.object.many },
] as const;

export function BalancesTab(props: BalancesTabProps) {
  const { all, warehouses, objects, dataVersion, initialObjectId, initialWarehouseId, onOpenMaterialCard } = props;
  const preset = presetPlace(initialObjectId, initialWarehouseId);
  // The preset counts here on the first render only; later links are applied by the key comparison
  // below.
  const [place, setPlace] = useState(preset ?? EVERYWHERE);
  const [search, setSearch] = useState('');
  const query = useDebouncedValue(search, 400);

  // A string compares by value, while a preset object is new on each render and would never equal
  // the last one.
  const presetKey = JSON.stringify([initialObjectId, initialWarehouseId]);
  const [appliedPreset, setAppliedPreset] = useState(presetKey);
  // Setting state during render makes React start over before it draws the children, so the old
  // place isn't shown first. The key must be stored too, or this would loop. A link that loses its
  // place leaves the current choice alone, and an unchanged link doesn't undo what the user picked
  // since.
  if (presetKey !== appliedPreset) {
    setAppliedPreset(presetKey);
    if (preset) setPlace(preset);
  }

  const params = buildBalanceQuery({ query, ...place });
  // A type without a place is a filter too: 'warehouse' with a null id gives one parameter. A
  // search of spaces gives none.
  const hasFilter = Object.keys(params).length > 0;
  const found = useLoad([hasFilter], (org) => getBalances(org, params), FAILED, {
    filter: [params],
    version: dataVersion,
    fixedError: true,
    enabled: hasFilter,
  });
  // Every balance stands in while the first search is under way; never for a link's place.
  const standIn = found.loading && !preset && all.data;
  const narrowed = standIn ? { ...found, data: standIn, loading: false, refreshing: true } : found;
  // With a filter in force, `searching` also covers the 400 ms before the request: `search` is
  // ahead of `query` until the typing pauses.
  const balances = hasFilter
    ? { ...narrowed, searching: Boolean(standIn) || found.searching || search !== query }
    : { ...all, error: all.error && FAILED };

  const { placeType, placeId } = place;
  const places = placeType === 'warehouse' ? warehouses : objects;
  const toOption = ({ id, title }: Place) => ({
    value: id,
    label: placeType === 'warehouse' && title === 'В пути' ? TRANSIT_LABEL : title,
  });
  // False for 'all', so no chip is drawn. Before the places are read, a chosen warehouse shows as
  // 'Склад: …'.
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
        resultCount={foundCount(balances, balances.data)}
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
      <BalanceList balances={balances} hasFilter={hasFilter} onOpenMaterialCard={onOpenMaterialCard} />
    </>
  );
}
