/*
 * Charges a client for a service, either picked from the price list or typed in freely. Picking an
 * item changes the values that the form starts from, and fields nobody has typed in follow them,
 * also when a fresh price list arrives. On submit the fields are checked and turned into a request
 * body together with the picked item; an error stays in the sheet and nothing is sent.
 */
import { useState } from 'react';
import { createServiceIncome, getServiceCatalog } from '@/api/money/soldServices';
import { getCounterparties } from '@/api/people/counterparties';
import { useForm } from '@/core/screen/useForm';
import { useList } from '@/core/screen/useList';
import { DateField, NumberField, TextField } from '@/ui/fields/fields';
import { CreatableSelect, RecordSelect, titleOption } from '@/ui/pickers/CreatableSelect';
import { ObjectPicker } from '@/ui/pickers/ObjectPicker';
import { FormSheet } from '@/ui/sheets/FormSheet';
import { useSheetAction } from '@/ui/sheets/useSheetAction';
import { EMPTY_ACCRUAL, itemOption, pickedItem, readAccrual } from './soldServiceRules';

interface AccrualSheetProps {
  onClose: () => void;
  onSaved: () => unknown;
}

export function AccrualSheet({ onClose, onSaved }: AccrualSheetProps) {
  const catalog = useList([], getServiceCatalog, 'Не удалось загрузить услуги');
  const { run, setError, sheet } = useSheetAction({ onClose, onSaved });
  // Finds nothing while the list is still loading or for an id that isn't in it, so callers have
  // to cope with undefined.
  const itemOf = (id: string) => catalog.data?.find((item) => item.id === id);
  // What nobody typed over it follows the price list, which is read anew as the sheet opens.
  const [picked, setPicked] = useState('');
  // Built anew on each render from the current list, so a changed price reaches the form without
  // another pick.
  const start = { ...EMPTY_ACCRUAL, ...pickedItem(itemOf(picked)) };
  const form = useForm(start);

  const pickItem = (id: string) => {
    // Going without the price list empties the item's fields directly. `picked` keeps its last id,
    // which does no harm: what was put into the form stands over the start values.
    if (!id) return form.put(pickedItem());
    // The three fields first go back to their start values, so that they count as untouched and
    // follow the newly picked item. A price typed over the old item would otherwise stay under the
    // new one. Picking the same item again changes no state, and this line alone restores its
    // title and price.
    form.put({ item: start.item, title: start.title, price: start.price });
    setPicked(id);
  };

  const saveIncome = () => {
    // The item is looked up by the form's own value and not by `picked`, which may still name an
    // item that the user has since dropped.
    const { value: body, error } = readAccrual(form.values, itemOf(form.values.item));
    // Without a body there is only the error to show, and the sheet stays open with all that was
    // typed.
    if (!body) return setError(error);
    return run({
      send: (org) => createServiceIncome(org, body),
      done: 'Услуга начислена',
      fail: 'Не удалось начислить услугу',
    });
  };

  return (
    <FormSheet {...sheet} title="Начислить услугу" submit="Начислить" onSubmit={saveIncome}>
      <CreatableSelect
        label="Услуга из прайса"
        none="Без прайса"
        placeholder="не выбрана"
        list={catalog}
        toOption={itemOption}
        value={form.values.item}
        onChange={pickItem}
      />
      <TextField {...form.text('title')} label="Название услуги" required placeholder="например: аварийный выезд" />
      <RecordSelect
        {...form.pick('client')}
        label="Клиент"
        none="Без клиента"
        placeholder="не выбран"
        read={getCounterparties}
        toOption={titleOption}
        fail="Не удалось загрузить контрагентов"
      />
      <ObjectPicker {...form.pick('object')} none="Без объекта" placeholder="не выбран" creatable={false} />
      <NumberField {...form.text('quantity')} label="Количество" required />
      <NumberField {...form.text('price')} label="Цена, ₽" required />
      <DateField {...form.text('due')} label="Оплатить до" />
      <TextField {...form.text('comment')} label="Комментарий" placeholder="необязательно" />
    </FormSheet>
  );
}
