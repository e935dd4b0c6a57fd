import { useState } from 'react';
import { createWarehouse, updateWarehouse, type Warehouse } from '@/api/materials/materials';
import { withWaiting } from '@/core/queue/offlineQueue';
import { useAction } from '@/core/screen/useAction';
import { useForm } from '@/core/screen/useForm';
import { path } from '@/core/server/path';
import { useSessionStore } from '@/core/session/sessionStore';
import { TextField } from '@/ui/fields/fields';
import { FormSheet } from '@/ui/sheets/FormSheet';

interface WarehouseSheetProps {
  /** The one to change; a new one without it. */
  warehouse?: Warehouse;
  onClose: () => void;
  onSaved: () => Promise<void>;
}

const asItWillBe = (org: string, warehouse: Warehouse) =>
  withWaiting(path`organizations/${org}/materials/warehouses/${warehouse.id}`, warehouse);

export function WarehouseSheet({ warehouse, onClose, onSaved }: WarehouseSheetProps) {
  const org = useSessionStore((session) => session.organizationId) ?? '';
  const current = warehouse && asItWillBe(org, warehouse);
  const form = useForm({
    title: current?.title ?? '',
    address: current?.address ?? '',
    comment: current?.comment ?? '',
  });
  const action = useAction();
  const [error, setError] = useState<string>();

  const save = () => {
    const { title, address, comment } = form.values;
    if (!form.check({ title: !title.trim() && 'Укажите название' })) return;
    const body = { title: title.trim(), address: address.trim() || null, comment: comment.trim() || null };
    return action.run({
      send: async (org) => {
        await (warehouse ? updateWarehouse(org, warehouse.id, body) : createWarehouse(org, body));
      },
      done: warehouse ? 'Склад обновлён' : 'Склад создан',
      fail: 'Не удалось сохранить',
      showError: setError,
      then: () => {
        onClose();
        return onSaved();
      },
    });
  };

  return (
    <FormSheet
      title={warehouse ? 'Склад: правка' : 'Новый склад'}
      submit={warehouse ? 'Сохранить' : 'Создать'}
      onSubmit={save}
      onClose={onClose}
      busy={action.busy !== undefined}
      error={error}
    >
      <TextField {...form.text('title')} label="Название" required placeholder="например: Склад на Садовой" />
      <TextField {...form.text('address')} label="Адрес" placeholder="адрес" />
      <TextField {...form.text('comment')} label="Комментарий" placeholder="примечание" multiline />
    </FormSheet>
  );
}
