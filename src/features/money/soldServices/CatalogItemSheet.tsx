import { useState } from 'react';
import { createServiceCatalogItem } from '@/api/money/soldServices';
import { useAction } from '@/core/screen/useAction';
import { useForm } from '@/core/screen/useForm';
import { NumberField, TextField } from '@/ui/fields/fields';
import { FormSheet } from '@/ui/sheets/FormSheet';
import { type ItemForm, readItem } from './soldServiceRules';

interface CatalogItemSheetProps {
  start: ItemForm;
  /** Gets what the next opening starts from. */
  onClose: (kept: ItemForm) => void;
  onAdded: () => unknown;
}

export function CatalogItemSheet({ start, onClose, onAdded }: CatalogItemSheetProps) {
  const form = useForm(start);
  const [error, setError] = useState<string>();
  const action = useAction();

  const saveCatalog = () => {
    const { value: item, error } = readItem(form.values);
    if (!item) return setError(error);
    return action.run({
      send: (org) => createServiceCatalogItem(org, item),
      done: 'Услуга добавлена в прайс',
      fail: 'Не удалось добавить услугу',
      showError: setError,
      then: () => {
        // The next service mostly has the same unit, VAT and article.
        onClose({ ...form.values, title: '', salePrice: '', price: '' });
        return onAdded();
      },
    });
  };

  return (
    <FormSheet
      title="Услуга в прайс"
      submit="Сохранить"
      onSubmit={saveCatalog}
      onClose={() => onClose(form.values)}
      busy={action.busy !== undefined}
      error={error}
    >
      <TextField {...form.text('title')} label="Название" required placeholder="например: аренда экскаватора" />
      <TextField {...form.text('unit')} label="Единица" placeholder="час / выезд / усл." />
      <NumberField {...form.text('salePrice')} label="Продажная цена, ₽" />
      <NumberField {...form.text('price')} label="Закупочная цена, ₽" />
      <TextField {...form.text('vat')} label="НДС, %" placeholder="22 / 10 / 0" />
      <TextField {...form.text('category')} label="Статья дохода" placeholder="услуги" />
    </FormSheet>
  );
}
