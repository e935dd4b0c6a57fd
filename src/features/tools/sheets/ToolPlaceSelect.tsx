import type { PlaceType } from '@/api/common/types';
import { getWarehouses } from '@/api/materials/materials';
import type { Tool } from '@/api/tools/tools';
import { getWorkObjects } from '@/api/work/workObjects';
import { useList } from '@/core/screen/useList';
import { MAIN_WAREHOUSE, moveDestinationOptions } from '@/features/tools/rules/toolPlaces';
import { CreatableSelect, type RecordFieldProps, titleOption } from '@/ui/pickers/CreatableSelect';

const PLACES = {
  warehouse: {
    read: getWarehouses,
    fail: 'Не удалось загрузить склады',
    first: [MAIN_WAREHOUSE],
    texts: { placeholder: 'Выберите склад', createLabel: 'Создать склад' },
  },
  object: {
    read: getWorkObjects,
    fail: 'Не удалось загрузить объекты',
    first: [],
    texts: { placeholder: 'Выберите объект', createLabel: 'Создать объект' },
  },
};

interface ToolPlaceSelectProps extends RecordFieldProps {
  type: PlaceType;
  /** The tool that is moved: the place where it lies isn't offered. */
  leaving?: Tool;
}

/** Picks where a tool goes, or creates that place. The main warehouse is there even when the others can't be read. */
export function ToolPlaceSelect({ type, leaving, ...field }: ToolPlaceSelectProps) {
  const { read, fail, first, texts } = PLACES[type];
  const places = useList<{ id: string; title: string }>([type], read, fail);
  const all = [...first, ...(places.data ?? []).map(titleOption)];
  const options = leaving ? moveDestinationOptions(leaving, type, all) : all;
  return (
    <CreatableSelect
      // A place created here belongs to its own type's list.
      key={type}
      {...texts}
      {...field}
      required
      kind={type}
      list={{ ...places, data: places.data || options.length ? options : undefined }}
      toOption={(option) => option}
    />
  );
}
