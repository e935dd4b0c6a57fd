import { getWorkObjects } from '@/api/work/workObjects';
import type { Choices } from '@/core/screen/useList';
import { CreatableSelect, type RecordFieldProps, RecordSelect, titleOption } from './CreatableSelect';

interface ObjectPickerProps extends RecordFieldProps {
  /** The objects, where the screen holds them anyway; without it the picker reads them. */
  list?: Choices<{ id: string; title: string }>;
  /** False leaves out the row that creates one. */
  creatable?: boolean;
}

/** Picks a work object by its id, or creates one. */
export function ObjectPicker({ list, creatable = true, ...field }: ObjectPickerProps) {
  const kind = creatable ? 'object' : undefined;
  const select = { label: 'Объект', createLabel: 'Создать объект', kind, toOption: titleOption, ...field } as const;
  if (list) return <CreatableSelect {...select} list={list} />;
  return <RecordSelect {...select} read={getWorkObjects} fail="Не удалось загрузить объекты" />;
}
