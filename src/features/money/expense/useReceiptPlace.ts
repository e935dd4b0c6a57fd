import { useEffect, useEffectEvent, useState } from 'react';
import type { Id } from '@/api/common/types';
import { getWarehouses } from '@/api/materials/materials';
import { type PlaceOption, type PlaceRef, placeOptions, placeRef } from '@/api/stock/places';
import type { WorkObject } from '@/api/work/workObjects';
import type { Choices } from '@/core/screen/useList';
import { useLoad } from '@/core/screen/useLoad';
import { usePersistedState } from '@/ui/hooks/usePersistedState';

/**
 * A choice that the device keeps. One from an earlier time counts only while it is still offered: it may have been
 * archived since, or belong to another organization, and would be sent without showing in its field.
 */
function useKeptChoice(key: string, offered: string[] | undefined) {
  const [stored, store] = usePersistedState<string | null>(key, null);
  const [isFresh, setFresh] = useState(false);
  const choose = (value: string) => {
    setFresh(true);
    store(value);
  };
  const holds = isFresh || !offered || (stored !== null && offered.includes(stored));
  return [holds ? stored : null, choose] as const;
}

export type ReceiptPlace = ReturnType<typeof useReceiptPlace>;

/** Where a receipt's goods arrive and its tools are registered. The warehouses are read once they are `needed`. */
export function useReceiptPlace(objects: Choices<WorkObject>, needed: boolean) {
  const warehouses = useLoad([], getWarehouses, 'Не удалось загрузить склады', { enabled: needed });
  const inUse = warehouses.data?.filter(({ is_archived, is_transit }) => !is_archived && !is_transit);
  const options = placeOptions(inUse, objects.data);
  const [place, setPlace] = useKeptChoice(
    'crm_receipt_place_v1',
    // An object that an old list lacks may be newer.
    objects.isOld ? undefined : inUse && objects.data && options.map(({ value }) => value),
  );
  const [toolWarehouseId, setToolWarehouse] = useKeptChoice(
    'crm_receipt_tool_warehouse_v1',
    inUse?.map(({ id }) => id),
  );

  const preset: Id | undefined = place ? undefined : inUse?.[0]?.id;
  const choosePreset = useEffectEvent((ref: PlaceRef) => setPlace(ref));
  useEffect(() => {
    if (preset) choosePreset(placeRef('warehouse', preset));
  }, [preset]);

  const places: Choices<PlaceOption> = {
    data: warehouses.loading ? undefined : options,
    loading: warehouses.loading,
    isOld: objects.isOld,
    error: warehouses.error ?? objects.error,
    reload: async () => {
      await Promise.all([warehouses.reload(), objects.reload()]);
    },
  };
  return {
    places,
    warehouses: { ...warehouses, data: inUse, isOld: false },
    place,
    setPlace,
    toolWarehouseId,
    setToolWarehouse,
  };
}
