import { useState } from 'react';
import { Text, View } from 'react-native';
import type { Material } from '@/api/materials/materials';
import type { Counterparty } from '@/api/people/counterparties';
import { placeOptions } from '@/api/stock/places';
import { bothLoaded } from '@/core/screen/bothLoaded';
import { useAction } from '@/core/screen/useAction';
import { useForm } from '@/core/screen/useForm';
import { joinParts } from '@/core/text/text';
import { createStyles } from '@/core/theme/theme';
import { MachinePicker } from '@/features/equipment/hub/MachinePicker';
import { DateField, NumberField, SelectField, TextField } from '@/ui/fields/fields';
import { labelOptions } from '@/ui/fields/options';
import { CreatableSelect, titleOption } from '@/ui/pickers/CreatableSelect';
import { ObjectPicker } from '@/ui/pickers/ObjectPicker';
import { PlacePicker } from '@/ui/pickers/PlacePicker';
import { FormSheet } from '@/ui/sheets/FormSheet';
import { ReceiptBanner } from './ReceiptBanner';
import { type RefillTexts, refillBody, withMachine } from './refillForm';
import { FUEL_PAYMENT_SOURCE_OPTIONS, isWriteOff } from './refillRules';
import { saveRefill } from './saveRefill';
import type { FuelLists } from './useFuelLists';

const FUNDINGS = labelOptions({
  direct: 'Покупка (АЗС / карта / наличные)',
  warehouse: 'Списание со склада или объекта',
});

const FUEL_DOCUMENT_TYPE_OPTIONS = ['чек', 'кассовый чек', 'УПД', 'накладная', 'акт', 'другое'].map((value) => ({
  value,
  label: value,
}));

const materialOption = ({ id, title, unit }: Material) => ({ value: id, label: joinParts([title, unit], ', ') });

interface RefillSheetProps {
  start: RefillTexts;
  lists: FuelLists;
  onClose: () => void;
}

export function RefillSheet({ start, lists, onClose }: RefillSheetProps) {
  const styles = useStyles();
  const action = useAction();
  const form = useForm(start);
  const [error, setError] = useState<string>();
  const { values } = form;
  const { warehouses, objects, counterparties } = lists;
  const fromStock = isWriteOff(values);
  const places = {
    ...bothLoaded(warehouses, objects),
    data: warehouses.data || objects.data ? placeOptions(warehouses.data, objects.data) : undefined,
  };

  // Chosen in the form, so that another try doesn't create it again.
  const takeSeller = (seller: Counterparty) => {
    form.put({ cp: seller.id });
    void counterparties.reload();
  };

  const save = () => {
    const body = refillBody(values);
    if (body.error !== undefined) return setError(body.error);
    return action.run({
      send: (org) => saveRefill(org, body.value, values, takeSeller),
      done: (toasts) => toasts,
      fail: 'Не удалось записать заправку',
      showError: setError,
      then: () => {
        onClose();
        return lists.reload();
      },
    });
  };

  const purchaseSubmit = values.object ? 'Отправить на согласование' : 'Записать заправку';
  return (
    <FormSheet
      title={values.receiptInfo ? 'Заправка по чеку' : 'Заправка техники'}
      submit={fromStock ? 'Списать со склада и записать' : purchaseSubmit}
      onSubmit={save}
      onClose={onClose}
      busy={action.busy !== undefined}
      busyText="Секунду…"
      error={error}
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
        <Text style={styles.hint}>
          На чеке топливо «{values.fuelTitle}» — выберите материал или создайте его: название уже подставлено.
        </Text>
      ) : null}
      <SelectField {...form.pick('funding')} label="Источник топлива" options={FUNDINGS} />
      {fromStock && (
        <>
          <PlacePicker
            {...form.pick('place')}
            label="Списать со"
            placeholder="склад или объект"
            list={places}
            required
          />
          <Text style={styles.hint}>
            Спишется с остатка ГСМ на выбранном складе/объекте. Цена и сумма уже учтены в стоимости материалов — в
            расходы повторно не пойдут.
          </Text>
        </>
      )}
      <View style={styles.pair}>
        <NumberField {...form.text('qty')} label="Количество, л" required style={styles.half} />
        {!fromStock && <NumberField {...form.text('price')} label="Цена за литр, ₽" style={styles.half} />}
      </View>
      <View style={styles.pair}>
        {!fromStock && (
          <NumberField {...form.text('amount')} label="Сумма, ₽" placeholder="из цены × кол-ва" style={styles.half} />
        )}
        <DateField {...form.text('date')} label="Дата" style={styles.half} />
      </View>
      <ObjectPicker
        {...form.pick('object')}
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
          <View style={styles.pair}>
            <TextField {...form.text('doc')} label="№ чека" placeholder="номер документа" style={styles.half} />
            <SelectField
              {...form.pick('documentType')}
              label="Тип документа"
              options={FUEL_DOCUMENT_TYPE_OPTIONS}
              style={styles.half}
            />
          </View>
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

const useStyles = createStyles(({ colors, sizes, fonts }) => ({
  hint: { fontSize: fonts.sm, color: colors.textSecondary },
  pair: { flexDirection: 'row', flexWrap: 'wrap', gap: sizes.gap },
  half: { flexGrow: 1, flexBasis: 160 },
}));
