/*
 * Shows the form for one receipt line, whose fields depend on whether it is a material, a tool or
 * a service. The typed draft lives here, and on saving it is read into a request body that the
 * parent sends. Errors of reading and of sending share one state, so the sheet has a single place
 * for them.
 */
import { useState } from 'react';
import { getMaterials, type Material } from '@/api/materials/materials';
import type { ReceiptLineBody } from '@/api/materials/receipts';
import { useForm } from '@/core/screen/useForm';
import { ITEM_TYPES } from '@/features/materials/import/documentFields';
import { NumberField } from '@/ui/fields/NumberField';
import { TextField } from '@/ui/fields/TextField';
import { FilterChips } from '@/ui/filters/FilterChips';
import { RecordSelect } from '@/ui/pickers/CreatableSelect';
import { FormSheet } from '@/ui/sheets/FormSheet';
import type { SheetLoad } from '@/ui/sheets/SheetContent';
import { type ReceiptLineDraft, readLine } from './receiptEdits';

interface ReceiptLineSheetProps {
  /**
   * Serves twice: it fills the form, and it is given to readLine together with the draft. Its ref
   * decides whether the title speaks of a new line.
   */
  start: ReceiptLineDraft;
  /** The reading that it follows. */
  load: SheetLoad;
  busy: boolean;
  /**
   * The parent reports a failed save through showError, which puts the text into this sheet while
   * it stays open.
   */
  onSave: (line: ReceiptLineBody, showError: (text?: string) => void) => unknown;
  onClose: () => void;
}

/**
 * The unit follows the title in brackets, as in "Песок (т)", and the brackets are left out when
 * there is none.
 */
const materialOption = ({ id, title, unit }: Material) => ({ value: id, label: unit ? `${title} (${unit})` : title });

/** One line of a draft receipt, new or changed. */
export function ReceiptLineSheet({ start, load, busy, onSave, onClose }: ReceiptLineSheetProps) {
  const { values: draft, put, text } = useForm(start);
  const [error, setError] = useState<string>();
  const save = () => {
    const line = readLine(draft, start);
    // A draft that can't be read never reaches the parent; its error is shown and the form stays
    // as typed.
    return line.value ? onSave(line.value, setError) : setError(line.error);
  };

  // Choosing a service clears the material, since its field is then gone and the old choice would
  // stay in the draft unseen. Switching between material and tool clears nothing. Tool and service
  // share the title entry, so a name typed for one is still there for the other. Quantity and
  // price are asked for whatever the type.
  return (
    <FormSheet
      title={start.ref ? 'Строка документа' : 'Новая строка'}
      submit="Сохранить"
      busy={busy}
      error={error}
      onSubmit={save}
      onClose={onClose}
      load={load}
    >
      <FilterChips
        options={ITEM_TYPES}
        value={draft.itemType}
        onChange={(itemType) => put(itemType === 'service' ? { itemType, materialId: null } : { itemType })}
        padded={false}
      />
      {draft.itemType === 'material' && (
        <RecordSelect
          label="Материал"
          required
          kind="material"
          createLabel="Создать материал"
          read={getMaterials}
          fail="Не удалось загрузить материалы"
          toOption={materialOption}
          value={draft.materialId}
          onChange={(materialId) => put({ materialId })}
        />
      )}
      {draft.itemType === 'tool' && (
        <>
          <TextField label="Название инструмента" required placeholder="например: ГДАДИЛКА" {...text('title')} />
          <TextField label="Артикул" placeholder="необязательно" {...text('article')} />
          <TextField
            label="Инвентарные номера (через запятую)"
            placeholder="пусто — сгенерируются"
            {...text('inventoryNumbers')}
          />
        </>
      )}
      {draft.itemType === 'service' && (
        <TextField label="Название услуги" required placeholder="например: доставка" {...text('title')} />
      )}
      <NumberField label="Количество" required {...text('quantity')} />
      <NumberField label="Цена за единицу, ₽" placeholder="необязательно" {...text('price')} />
    </FormSheet>
  );
}
