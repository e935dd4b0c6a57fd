/*
 * Collects a machine's movement and posts it. The chosen type decides which fields are drawn, and
 * a change of type empties those the new type doesn't use. The form keeps text, from which a draft
 * with numbers is built on each draw for the rules to work on. Saving runs the rules on the draft,
 * then reads the sums strictly, and only then builds the payload.
 */
import { postEquipmentMovement } from '@/api/equipment/equipment';
import { useForm } from '@/core/screen/useForm';
import { parseNumber } from '@/core/text/parse';
import { readAll, readNumber } from '@/core/text/read';
import { MachinePicker } from '@/features/equipment/hub/MachinePicker';
import type { EventSheetProps } from '@/features/equipment/hub/sheetProps';
import type { References } from '@/features/equipment/hub/useReferences';
import { DateTimeField, NumberField, SelectField, TextField } from '@/ui/fields/fields';
import { CreatableSelect, titleOption } from '@/ui/pickers/CreatableSelect';
import { PlacePicker } from '@/ui/pickers/PlacePicker';
import { FormSheet } from '@/ui/sheets/FormSheet';
import { useSheetAction } from '@/ui/sheets/useSheetAction';
import { MOVEMENT_TYPE_OPTIONS } from './movementRows';
import { buildMovementPayload, clearHiddenFields, movementFields, validateMovementDraft } from './movementRules';

/**
 * Sums are held as text, as typed. equipment_id is not here because its start value depends on the
 * machine the sheet is opened for.
 */
const EMPTY = { movement_type: 'transfer', from: '', to: '', counterparty_id: '', price: '', amount: '', comment: '' };

export function MovementSheet(props: EventSheetProps & { references: References }) {
  // moment belongs to the caller and not to the form, so it changes through onMoment and is put
  // into the draft separately.
  const { equipment, references, machineId, moment, onMoment, onClose, onSaved } = props;
  const form = useForm({ ...EMPTY, equipment_id: machineId ?? '' });
  const { run, setError, sheet } = useSheetAction({ onClose, onSaved });

  const { values } = form;
  // Worked out again on each draw, so the fields follow the type at once.
  const uses = movementFields(values.movement_type);
  // A sum that can't be parsed becomes null here without a message. That is enough for the rules
  // and for the change of type; save reads the same text again to report it.
  const draft = {
    ...values,
    movement_date: moment,
    price: parseNumber(values.price) ?? null,
    amount: parseNumber(values.amount) ?? null,
  };

  const chooseType = (type: string) => {
    // Only the places and the counterparty are taken from the result. Its price and amount are
    // parsed numbers, while the form needs text.
    const { from, to, counterparty_id } = clearHiddenFields(draft, type);
    // Where it stays, money stays as it was typed.
    const money = movementFields(type).money ? {} : { price: '', amount: '' };
    // The type and the emptied fields go in together, so no draw shows the new type with values
    // left from the old one.
    form.put({ movement_type: type, from, to, counterparty_id, ...money });
  };

  // The rules come first, so a missing machine or place is told before a badly typed sum.
  const save = () => {
    const wrong = validateMovementDraft(draft);
    if (wrong) return setError(wrong);
    // A text that is no number is null in the draft and would pass as a sum left out. Reading it
    // here turns it into an error that names the field.
    const { value: sums, error } = readAll({
      price: readNumber(values.price, 'Цена'),
      amount: readNumber(values.amount, 'Сумма'),
    });
    if (!sums) return setError(error);
    return run({
      // The sums just read replace those of the draft. The payload leaves out the money of a type
      // that doesn't use it and splits a place such as 'warehouse:1' into type and id.
      send: (org) => postEquipmentMovement(org, buildMovementPayload({ ...draft, ...sums })),
      done: 'Движение проведено',
      fail: 'Не удалось провести движение',
    });
  };

  const place = { list: references.places, placeholder: 'склад или объект', required: true };
  // The type has its own handler instead of form.pick, because choosing it must also clear other
  // fields. The comment changes its label and becomes required for the types that need a reason.
  return (
    <FormSheet {...sheet} title="Провести движение" submit="Провести" onSubmit={save}>
      <MachinePicker {...form.pick('equipment_id')} list={equipment} required />
      <SelectField
        label="Операция"
        options={MOVEMENT_TYPE_OPTIONS}
        value={values.movement_type}
        onChange={chooseType}
      />
      {uses.from && <PlacePicker {...form.pick('from')} {...place} label="Откуда" />}
      {uses.to && <PlacePicker {...form.pick('to')} {...place} label="Куда" />}
      {uses.counterparty && (
        <CreatableSelect
          {...form.pick('counterparty_id')}
          list={references.counterparties}
          toOption={titleOption}
          toCreatedOption={({ id, title }) => ({ value: id, label: title || 'Контрагент' })}
          kind="counterparty"
          label={uses.counterpartyLabel}
          createLabel={`Создать: ${uses.counterpartyLabel.toLowerCase()}`}
          placeholder="контрагент"
          required
        />
      )}
      {uses.money && <NumberField {...form.text('price')} label="Цена, ₽" />}
      {uses.money && <NumberField {...form.text('amount')} label="Сумма, ₽" />}
      <DateTimeField value={moment} onChangeText={onMoment} />
      <TextField
        {...form.text('comment')}
        label={uses.commentRequired ? 'Причина' : 'Комментарий'}
        required={uses.commentRequired}
        multiline
      />
    </FormSheet>
  );
}
