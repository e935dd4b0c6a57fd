/*
 * Presents the material catalogue as a select field that can also create a record, in a plain or a
 * detailed form.
 */
import type { Material } from '@/api/materials/materials';
import type { Choices } from '@/core/screen/useList';
import { joinParts } from '@/core/text/text';
import { CreatableSelect, type RecordFieldProps, titleOption } from '@/ui/pickers/CreatableSelect';

interface MaterialPickerProps extends RecordFieldProps {
  list: Choices<Material>;
  /** Names each with its unit and article. */
  detailed?: boolean;
}

/**
 * With the unit «кг», «Цемент» is labelled «Цемент (кг)», followed by the article. The bare title
 * is kept beside the label.
 */
const detailedOption = ({ id, title, unit, article }: Material) => ({
  value: id,
  label: joinParts([unit ? `${title} (${unit})` : title, article]),
  title,
});

/** Picks a material of the catalogue, or creates one. */
export function MaterialPicker({ detailed = false, ...field }: MaterialPickerProps) {
  // The caller's props are spread last, so one that repeats a default set here replaces it.
  return (
    <CreatableSelect
      label="Материал"
      required
      kind="material"
      createLabel="Создать материал"
      toOption={detailed ? detailedOption : titleOption}
      {...field}
    />
  );
}
