/*
 * Shows the form of one refill, either bought or written off from stock, and saves it. The texts
 * live in useForm, beginning with those that refillStart prepared; the funding decides which
 * fields are shown. On submit refillBody checks the texts and turns them into a request body,
 * saveRefill sends it, and useSheetAction handles errors, closing and the reload of the lists.
 */
import type { Material } from '@/api/materials/materials';
import { useForm } from '@/core/screen/useForm';
import { joinParts } from '@/core/text/text';
import { MachinePicker } from '@/features/equipment/hub/MachinePicker';
import { SideBySide } from '@/ui/cards/SideBySide';
import { TextLine } from '@/ui/cards/TextLine';
import { DateField, NumberField, SelectField, TextField } from '@/ui/fields/fields';
import { labelOptions } from '@/ui/fields/options';
import { CreatableSelect, titleOption } from '@/ui/pickers/CreatableSelect';
import { ObjectPicker } from '@/ui/pickers/ObjectPicker';
import { PlacePicker, placeChoices } from '@/ui/pickers/PlacePicker';
import { FormSheet } from '@/ui/sheets/FormSheet';
import { useSheetAction } from '@/ui/sheets/useSheetAction';
import { ReceiptBanner } from './ReceiptBanner';
import { type RefillTexts, refillBody, withMachine } from './refillForm';
import { FUEL_PAYMENT_SOURCE_OPTIONS, isWriteOff } from './refillRules';
import { saveRefill } from './saveRefill';
import type { FuelLists } from './useFuelLists';

const FUNDINGS = labelOptions({
  direct: 'Покупка (АЗС / карта / наличные)',
  warehouse: 'Списание со склада или объекта',
});

/**
 * The words themselves are stored and sent, so each is both value and label. The first one, «чек»,
 * is also the default in EMPTY_REFILL and has to stay among the options.
 */
const FUEL_DOCUMENT_TYPE_OPTIONS = ['чек', 'кассовый чек', 'УПД', 'накладная', 'акт', 'другое'].map((value) => ({
  value,
  label: value,
}));

/**
 * The unit stands beside the title, as in «ДТ, л», so that materials with like names can be told
 * apart.
 */
const materialOption = ({ id, title, unit }: Material) => ({ value: id, label: joinParts([title, unit], ', ') });

interface RefillSheetProps {
  start: RefillTexts;
  lists: FuelLists;
  onClose: () => void;
}

export function RefillSheet({ start, lists, onClose }: RefillSheetProps) {
  const { run, setError, sheet } = useSheetAction({ onClose, onSaved: lists.reload });
  const form = useForm(start);
  const { values } = form;
  const { warehouses, objects, counterparties } = lists;
  // Worked out anew at every render, so a change of funding swaps the fields at once. Hidden
  // fields keep their texts: a price typed for a purchase is back when the user returns to it, and
  // writeOffOf ignores it meanwhile.
  const fromStock = isWriteOff(values);

  // Chosen in the form, so that another try doesn't create it again.
  const takeSeller = (cp: string) => {
    // With the id in the form, the next save sends it as the chosen seller. The reload brings the
    // new seller into the picker's list, and it isn't awaited, so the saving doesn't wait for it.
    form.put({ cp });
    void counterparties.reload();
  };

  const save = () => {
    const body = refillBody(values);
    // Nothing is sent until every text has been read. The first problem found is shown in the
    // sheet, which stays open with its values.
    if (body.error !== undefined) return setError(body.error);
    return run({
      // The values go along with the body because the body has only the seller's id; the name and
      // INN read from the receipt are found in the texts alone.
      send: (org) => saveRefill(org, body.value, values, takeSeller),
      done: (toasts) => toasts,
      fail: 'Не удалось записать заправку',
    });
  };

  // Without an object the refill is merely recorded, so the button promises approval only when one
  // is chosen. A write-off has its own wording, whatever the object.
  const purchaseSubmit = values.object ? 'Отправить на согласование' : 'Записать заправку';
  // A new machine goes through withMachine, which keeps a chosen fuel and replaces an object that
  // was only proposed. Picking an object by hand empties proposedObject, and that marks it as the
  // user's choice: «site» proposed for one machine gives way to the next machine's usual object,
  // but «far» picked by hand stays.
  return (
    <FormSheet
      {...sheet}
      title={values.receiptInfo ? 'Заправка по чеку' : 'Заправка техники'}
      submit={fromStock ? 'Списать со склада и записать' : purchaseSubmit}
      onSubmit={save}
    >
      {values.receiptInfo ? <ReceiptBanner caption={values.receiptInfo} photo={values.photo} /> : null}
      <MachinePicker
        list={lists.equipment}
        toOption={titleOption}
        value={values.eqId}
        onChange={(id) => form.put(withMachine(lists, id, values))}
        required
      />
      <CreatableSelect
        {...form.pick('material')}
        label="Топливо (материал ГСМ)"
        placeholder="выберите топливо"
        list={lists.materials}
        toOption={materialOption}
        kind="material"
        createLabel="Создать материал"
        untypedTitle={values.fuelTitle}
        required
      />
      {values.fuelTitle && !values.material ? (
        <TextLine
          kind="muted"
          text={`На чеке топливо «${values.fuelTitle}» — выберите материал или создайте его: название уже подставлено.`}
        />
      ) : null}
      <SelectField {...form.pick('funding')} label="Источник топлива" options={FUNDINGS} />
      {fromStock && (
        <>
          <PlacePicker
            {...form.pick('place')}
            label="Списать со"
            placeholder="склад или объект"
            list={placeChoices(warehouses, objects)}
            required
          />
          <TextLine
            kind="muted"
            text="Спишется с остатка ГСМ на выбранном складе/объекте. Цена и сумма уже учтены в стоимости материалов — в расходы повторно не пойдут."
          />
        </>
      )}
      <SideBySide>
        <NumberField {...form.text('qty')} label="Количество, л" required />
        {!fromStock && <NumberField {...form.text('price')} label="Цена за литр, ₽" />}
      </SideBySide>
      <SideBySide>
        {!fromStock && <NumberField {...form.text('amount')} label="Сумма, ₽" placeholder="из цены × кол-ва" />}
        <DateField {...form.text('date')} label="Дата" />
      </SideBySide>
      <ObjectPicker
        value={values.object}
        onChange={(object) => form.put({ object, proposedObject: '' })}
        label={fromStock ? 'Объект (учёт расхода)' : 'Объект (для проводки в расходы)'}
        none="не указан"
        placeholder="не указан"
        list={objects}
      />
      {!fromStock && (
        <>
          <CreatableSelect
            {...form.pick('cp')}
            label="АЗС (контрагент)"
            placeholder={values.seller || 'не указана'}
            list={counterparties}
            toOption={titleOption}
            kind="counterparty"
            createLabel="Создать контрагента"
          />
          <SideBySide>
            <TextField {...form.text('doc')} label="№ чека" placeholder="номер документа" />
            <SelectField {...form.pick('documentType')} label="Тип документа" options={FUEL_DOCUMENT_TYPE_OPTIONS} />
          </SideBySide>
          <SelectField
            {...form.pick('payment')}
            label="Оплата (для проводки в расходы)"
            options={FUEL_PAYMENT_SOURCE_OPTIONS}
          />
        </>
      )}
      <TextField {...form.text('comment')} label="Комментарий" multiline />
    </FormSheet>
  );
}
