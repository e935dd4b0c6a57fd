/*
 * The form for a new contract, used for renting out own machines and for hiring others'. The two
 * sides share one set of typed values, held by the parent, and differ in the machines offered, the
 * name of the firm's field and the request sent. Saving turns the texts into terms through
 * contractTerms, which also knows the side, and sends nothing while they are faulty. After success
 * only the fields that belong to the one contract are emptied.
 */
import type { Equipment } from '@/api/equipment/equipment';
import { createHireContract } from '@/api/equipment/hires';
import { createRentalContract } from '@/api/equipment/rentals';
import { getCounterparties } from '@/api/people/counterparties';
import { useToast } from '@/core/feedback/toasts';
import type { useForm } from '@/core/screen/useForm';
import type { EquipmentTabProps } from '@/features/equipment/hub/tabProps';
import { SideBySide } from '@/ui/cards/SideBySide';
import { TextLine } from '@/ui/cards/TextLine';
import { DateField, NumberField, SelectField, TextField } from '@/ui/fields/fields';
import { labelOptions } from '@/ui/fields/options';
import { CreatableSelect, RecordSelect, titleOption } from '@/ui/pickers/CreatableSelect';
import { ObjectPicker } from '@/ui/pickers/ObjectPicker';
import type { QuickCreatedEntity } from '@/ui/pickers/quickCreateKinds';
import { FormSheet } from '@/ui/sheets/FormSheet';
import { useSheetAction } from '@/ui/sheets/useSheetAction';
import { type ContractTexts, contractTerms } from './rentalForms';
import { SIDES, type Side } from './sides';

/**
 * The keys are the values stored in billing_basis, the texts are what the user sees.
 */
const BASES = labelOptions({ hour: 'За час', shift: 'За смену' });

interface ContractSheetProps extends Pick<EquipmentTabProps, 'equipment' | 'objects'> {
  side: Side;
  /** The tab holds it: what was typed outlasts a closed sheet. */
  form: ReturnType<typeof useForm<ContractTexts>>;
  /** The machines that may be rented out. */
  available: Equipment[];
  onClose: () => void;
  onSaved: () => unknown;
}

export function ContractSheet({ side, form, equipment, available, objects, onClose, onSaved }: ContractSheetProps) {
  const toast = useToast();
  const { run, setError, sheet } = useSheetAction({ onClose, onSaved });
  const { values } = form;
  const isRental = side === 'rental';
  // Rental offers only the machines that may be rented out, hire the whole fleet. While the fleet
  // isn't loaded, data stays missing rather than turning into an empty list, which would bring up
  // the advice about the mark too early.
  const machines = isRental ? { ...equipment, data: equipment.data && available } : equipment;

  // Called with a machine just created from the picker; false keeps it from being chosen. Only an
  // explicit false is refused: an entity that doesn't carry the field passes, as does any machine
  // on the hire side. The machine exists by then, so the message says where to set its mark.
  const acceptsMachine = ({ rental_available }: QuickCreatedEntity) => {
    if (!isRental || rental_available !== false) return true;
    toast('Техника создана без признака аренды — включите его в карточке техники', 'error');
    return false;
  };

  const saveContract = () => {
    // Either terms or an error comes back. The checks for the machine, dates and rate are left to
    // contractTerms, so the two requests below get the same ready terms.
    const { value: terms, error } = contractTerms(values, side);
    if (!terms) return setError(error);
    // A hire may go without a supplier; the empty choice is sent as null, not as an empty text.
    const firm = values.counterparty_id || null;
    const hire_equipment_title = values.hire_equipment_title.trim() || null;
    return run({
      // The same firm is the customer of a rental and the supplier of a hire, hence the two keys.
      // The title of the hired machine goes only with a hire, even if the shared form still holds
      // one.
      send: (org) =>
        isRental
          ? createRentalContract(org, { ...terms, customer_counterparty_id: firm })
          : createHireContract(org, { ...terms, supplier_counterparty_id: firm, hire_equipment_title }),
      done: isRental ? 'Договор аренды создан' : 'Договор найма создан',
      fail: 'Не удалось создать договор',
      // Machine, firm, object, dates and billing basis stay for the next contract. The rate and
      // the title are dropped, so they can't slip into it unnoticed.
      then: () => form.put({ rate: '', hire_equipment_title: '' }),
    });
  };

  // The creation form is started with the rental mark on for a rental and off for a hire, but the
  // user can change it there, which is why acceptsMachine looks at the result. The note about
  // missing machines shows only when the list has loaded empty and nothing is chosen.
  return (
    <FormSheet {...sheet} kept title={SIDES[side].contractTitle} submit="Создать договор" onSubmit={saveContract}>
      <CreatableSelect
        {...form.pick('equipment_id')}
        label="Техника"
        required
        list={machines}
        toOption={titleOption}
        kind="equipment"
        createLabel="Создать технику"
        start={{ equipmentRentalAvailable: isRental }}
        accepts={acceptsMachine}
      />
      {isRental && machines.data?.length === 0 && !values.equipment_id && (
        <TextLine
          kind="muted"
          text="Нет техники с признаком «Доступна для сдачи в аренду». Включите его в карточке техники (вкладка «Техника» → «Изменить») или создайте новую — в форме создания признак будет включён."
        />
      )}
      {!isRental && (
        <TextField
          {...form.text('hire_equipment_title')}
          label="Название наёмной техники"
          placeholder="если её нет в справочнике"
        />
      )}
      <RecordSelect
        {...form.pick('counterparty_id')}
        label={SIDES[side].firm}
        required={isRental}
        // The form keeps its last firm, also that of the other side.
        none={isRental ? undefined : 'Без поставщика'}
        read={getCounterparties}
        fail="Не удалось загрузить контрагентов"
        toOption={titleOption}
        kind="counterparty"
        createLabel="Создать контрагента"
      />
      <ObjectPicker {...form.pick('work_object_id')} list={objects} none="не указан" />
      <SideBySide>
        <DateField {...form.text('date_from')} label="Действует с" />
        <DateField {...form.text('date_to')} label="По" />
      </SideBySide>
      <SideBySide>
        <SelectField {...form.pick('billing_basis')} label="База начисления" options={BASES} />
        <NumberField {...form.text('rate')} label="Ставка, ₽" required />
      </SideBySide>
    </FormSheet>
  );
}
