/*
 * Adds a service to the price list from a form in a sheet. The form starts from values that the
 * parent keeps, is checked by readItem on submit, and is sent if it passes. On closing, the typed
 * values go back to the parent, so an unfinished entry survives until the next opening.
 */
import { createServiceCatalogItem } from '@/api/money/soldServices';
import { useForm } from '@/core/screen/useForm';
import { NumberField, TextField } from '@/ui/fields/fields';
import { FormSheet } from '@/ui/sheets/FormSheet';
import { useSheetAction } from '@/ui/sheets/useSheetAction';
import { type ItemForm, readItem } from './soldServiceRules';

interface CatalogItemSheetProps {
  start: ItemForm;
  /** Gets what the next opening starts from. */
  onClose: (kept: ItemForm) => void;
  onSaved: () => unknown;
}

export function CatalogItemSheet({ start, onClose, onSaved }: CatalogItemSheetProps) {
  const form = useForm(start);
  // onClose of the sheet takes no values, so it is wrapped to pass on what the form holds at that
  // moment.
  const { run, setError, sheet } = useSheetAction({ onClose: () => onClose(form.values), onSaved });

  const saveCatalog = () => {
    const { value: item, error } = readItem(form.values);
    // A missing item means that readItem refused the form: its message is shown in the sheet and
    // nothing is sent.
    if (!item) return setError(error);
    return run({
      send: (org) => createServiceCatalogItem(org, item),
      done: 'Услуга добавлена в прайс',
      fail: 'Не удалось добавить услугу',
    });
  };

  return (
    <FormSheet {...sheet} title="Услуга в прайс" submit="Сохранить" onSubmit={saveCatalog}>
      <TextField {...form.text('title')} label="Название" required placeholder="например: аренда экскаватора" />
      <TextField {...form.text('unit')} label="Единица" placeholder="час / выезд / усл." />
      <NumberField {...form.text('salePrice')} label="Продажная цена, ₽" />
      <NumberField {...form.text('price')} label="Закупочная цена, ₽" />
      <TextField {...form.text('vat')} label="НДС, %" placeholder="22 / 10 / 0" />
      <TextField {...form.text('category')} label="Статья дохода" placeholder="услуги" />
    </FormSheet>
  );
}
