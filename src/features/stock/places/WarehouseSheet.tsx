/*
 * Shows one form for both creating a warehouse and changing one; the presence of `warehouse`
 * decides which. For a change, the texts of the record read through getWarehouse fill the fields.
 * Saving checks the title, trims the texts and sends them through the sheet's action, which is
 * given onClose and onSaved.
 */
import { createWarehouse, getWarehouse, updateWarehouse, type Warehouse } from '@/api/materials/materials';
import { useForm } from '@/core/screen/useForm';
import { useRecord } from '@/core/screen/useRecord';
import { TextField } from '@/ui/fields/fields';
import { FormSheet } from '@/ui/sheets/FormSheet';
import { useSheetAction } from '@/ui/sheets/useSheetAction';

interface WarehouseSheetProps {
  /** The one to change; a new one without it. */
  warehouse?: Warehouse;
  onClose: () => void;
  onSaved: () => Promise<void>;
}

export function WarehouseSheet({ warehouse, onClose, onSaved }: WarehouseSheetProps) {
  const stored = useRecord(warehouse, ({ id }, org) => getWarehouse(org, id));
  // A new warehouse, or one not read yet, starts with empty texts; a null address or comment
  // becomes one too, since the fields hold strings.
  const form = useForm({
    title: stored.data?.title ?? '',
    address: stored.data?.address ?? '',
    comment: stored.data?.comment ?? '',
  });
  const { run, sheet } = useSheetAction({ onClose, onSaved });

  const save = () => {
    const { title, address, comment } = form.values;
    // A title of spaces alone counts as missing and stops the save before anything is sent.
    if (!form.check({ title: !title.trim() && 'Укажите название' })) return;
    // Optional texts that are blank after trimming go out as null, so clearing the address removes
    // it.
    const body = { title: title.trim(), address: address.trim() || null, comment: comment.trim() || null };
    return run({
      send: async (org) => {
        await (warehouse ? updateWarehouse(org, warehouse.id, body) : createWarehouse(org, body));
      },
      done: warehouse ? 'Склад обновлён' : 'Склад создан',
      fail: 'Не удалось сохранить',
    });
  };

  return (
    <FormSheet
      {...sheet}
      title={warehouse ? 'Склад: правка' : 'Новый склад'}
      submit={warehouse ? 'Сохранить' : 'Создать'}
      onSubmit={save}
      load={stored}
    >
      <TextField {...form.text('title')} label="Название" required placeholder="например: Склад на Садовой" />
      <TextField {...form.text('address')} label="Адрес" placeholder="адрес" />
      <TextField {...form.text('comment')} label="Комментарий" placeholder="примечание" multiline />
    </FormSheet>
  );
}
