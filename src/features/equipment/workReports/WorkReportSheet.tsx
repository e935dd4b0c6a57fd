/*
 * Shows the sheet on which a work report is typed and sends it as a new report. The texts live in
 * a form that the caller owns, while workReportRules decides which contracts are offered and how
 * the texts become a request body. Contract and machine influence each other: choosing a contract
 * fills in its machine and object, and choosing a machine narrows the contracts. On saving, the
 * texts are read first, and a request goes out only if that gives no error.
 */
import type { Equipment } from '@/api/equipment/equipment';
import type { RentalContract } from '@/api/equipment/rentals';
import { createWorkReport } from '@/api/equipment/workReports';
import type { useForm } from '@/core/screen/useForm';
import type { Choices } from '@/core/screen/useList';
import { joinParts } from '@/core/text/text';
import { MachinePicker } from '@/features/equipment/hub/MachinePicker';
import type { EquipmentTabProps } from '@/features/equipment/hub/tabProps';
import { SideBySide } from '@/ui/cards/SideBySide';
import { TextLine } from '@/ui/cards/TextLine';
import { DateField, NumberField, SelectField, TextField } from '@/ui/fields/fields';
import { CreatableSelect } from '@/ui/pickers/CreatableSelect';
import { ObjectPicker } from '@/ui/pickers/ObjectPicker';
import { withChosen } from '@/ui/pickers/withChosen';
import { FormSheet } from '@/ui/sheets/FormSheet';
import { useSheetAction } from '@/ui/sheets/useSheetAction';
import {
  chosenContract,
  contractsFor,
  FIGURE_LABELS,
  type Figure,
  type ReportTexts,
  reportBody,
  SHIFT_OPTIONS,
} from './workReportRules';

interface WorkReportSheetProps extends Pick<EquipmentTabProps, 'equipment' | 'objects'> {
  /** The tab holds it: what was typed outlasts a closed sheet. */
  form: ReturnType<typeof useForm<ReportTexts>>;
  /** The active ones. */
  contracts: Choices<RentalContract>;
  onClose: () => void;
  onSaved: () => unknown;
}

/**
 * The inventory number tells apart machines that share a title.
 */
const machineOption = ({ id, title, inventory_number }: Equipment) => ({
  value: id,
  label: joinParts([title, inventory_number]),
});

const contractOption = ({ id, number, equipment_title, customer_counterparty_name }: RentalContract) => ({
  value: id,
  label: joinParts([number, equipment_title, customer_counterparty_name]),
});

export function WorkReportSheet({ form, contracts, equipment, objects, onClose, onSaved }: WorkReportSheetProps) {
  const { run, setError, sheet } = useSheetAction({ onClose, onSaved });
  const { values } = form;
  // Empty until there are contracts to go by; a report saved then goes without a contract and
  // customer.
  const offered = contractsFor(contracts.data ?? [], values.equipment_id);
  // What a contract has brought along may be missing from the lists, but not from the contracts.
  const ofMachine = contracts.data?.find(({ equipment_id }) => equipment_id === values.equipment_id);
  // Any contract with the same object will do, since just the title is taken from it. Searching
  // all contracts instead of the offered ones keeps that title when another machine is chosen.
  const ofObject = contracts.data?.find(({ work_object_id }) => work_object_id === values.work_object_id);
  const machine = ofMachine && { id: values.equipment_id, title: ofMachine.equipment_title ?? '' };
  const object = ofObject && { id: values.work_object_id, title: ofObject.work_object_title ?? '' };

  // Fields that the contract leaves out keep what was chosen before: one with a machine but no
  // object replaces the machine and leaves the object. The same holds for an id that isn't among
  // the offered contracts, which changes neither.
  const chooseContract = (id: string) => {
    const contract = offered.find((one) => one.id === id);
    form.put({
      rental_contract_id: id,
      equipment_id: contract?.equipment_id ?? values.equipment_id,
      work_object_id: contract?.work_object_id ?? values.work_object_id,
    });
  };

  const save = () => {
    // The contracts are narrowed to the machine already; reportBody does so once more, which
    // changes nothing here.
    const { value: body, error } = reportBody(values, offered);
    if (!body) return setError(error);
    return run({
      send: (org) => createWorkReport(org, body),
      done: 'Рапорт создан',
      fail: 'Не удалось создать рапорт',
      // The contract's id is the one text handed to clear. Where it is still in the form for a
      // next report, it counts only if the machine is the contract's or none is chosen yet.
      then: () => form.clear({ rental_contract_id: values.rental_contract_id }),
    });
  };

  // One name serves as form field, React key and key of the label, so a name without a label
  // doesn't compile.
  const figures = (...names: Figure[]) => (
    <SideBySide>
      {names.map((name) => (
        <NumberField key={name} {...form.text(name)} label={FIGURE_LABELS[name]} />
      ))}
    </SideBySide>
  );

  // The contract field shows the result of chosenContract, not the raw id in the form. If a
  // contract of machine x is chosen and the machine is then changed to y, the field shows no
  // contract and the report goes without one; changing back to x brings it up again. While
  // contracts are being read, the field gets no data, so that nobody picks from the earlier ones,
  // yet the sheet itself is told that nothing is loading.
  return (
    <FormSheet
      {...sheet}
      kept
      title="Рапорт работы техники (ЭСМ-2)"
      submit="Создать рапорт"
      onSubmit={save}
      // The report goes to the contract's customer of today. Without a connection it goes by those read before, or does without.
      load={{ ...contracts, loading: false, error: undefined }}
    >
      <MachinePicker
        {...form.pick('equipment_id')}
        list={withChosen(equipment, machine)}
        toOption={machineOption}
        required
      />
      <CreatableSelect
        label="Договор аренды (для начислений)"
        placeholder="не выбран"
        none="Без договора аренды"
        list={{ ...contracts, data: contracts.loading ? undefined : offered }}
        toOption={contractOption}
        value={chosenContract(offered, values)?.id}
        onChange={chooseContract}
      />
      <ObjectPicker {...form.pick('work_object_id')} label="Объект работ" list={withChosen(objects, object)} required />
      <DateField {...form.text('doc_date')} label="Дата" />
      <SelectField {...form.pick('shift_type')} label="Смена" options={SHIFT_OPTIONS} />
      <TextField {...form.text('driver_name')} label="Водитель / машинист" />
      <TextLine kind="heading" text="Моточасы / пробег" />
      {figures('hour_meter_start', 'hour_meter_end', 'worked_hours')}
      {figures('odometer_start', 'odometer_end', 'distance_km')}
      <TextLine kind="heading" text="Топливо, л" />
      {figures('fuel_start', 'fuel_refueled', 'fuel_end')}
      <TextField {...form.text('comment')} label="Комментарий" multiline />
    </FormSheet>
  );
}
