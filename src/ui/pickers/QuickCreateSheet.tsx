/*
 * Shows a form for one missing record, sends it and hands the result to the picker that asked. The
 * kind selects an entry of `QUICK_CREATE_KINDS`, which supplies the fields, their checks, the
 * request and the wording, so this code holds just the shared flow and a few extras for places,
 * equipment and work orders. A submit trims the texts, stops at the first problem, sends, then
 * reports the record and closes. Errors from the checks and from the server share one line in the
 * sheet.
 */
import { useState } from 'react';
import { getWorkObjects, type WorkObject } from '@/api/work/workObjects';
import { useToast } from '@/core/feedback/toasts';
import { useAction } from '@/core/screen/useAction';
import { useForm } from '@/core/screen/useForm';
import { useList } from '@/core/screen/useList';
import { TickBox } from '@/ui/controls/TickBox';
import { SelectField, TextField } from '@/ui/fields/fields';
import type { PickerProps } from '@/ui/fields/PickerBox';
import { FormSheet } from '@/ui/sheets/FormSheet';
import { LoadedSelect } from './LoadedSelect';
import {
  QUICK_CREATE_KINDS,
  type QuickCreatedEntity,
  type QuickCreateKind,
  type QuickCreateTexts,
} from './quickCreateKinds';

export interface QuickCreateStart {
  /** The name, when `initialValues` has none. */
  initialTitle?: string;
  /**
   * A value given here wins over the defaults; `entityType` is "legal" without one, the others are
   * empty.
   */
  initialValues?: Partial<Pick<QuickCreateTexts, 'title' | 'second' | 'third' | 'address' | 'entityType'>>;
  equipmentRentalAvailable?: boolean;
}

interface QuickCreateSheetProps extends QuickCreateStart {
  kind: QuickCreateKind;
  organizationId: string;
  /** Gets the new record, before the sheet closes. */
  onCreated: (entity: QuickCreatedEntity) => void;
  onClose: () => void;
}

const PLACES = [
  { value: 'warehouse', label: 'Склад' },
  { value: 'object', label: 'Объект' },
];

/** Creates the record that a picker misses. Each opening starts anew, and keeps what it was opened with. */
export const QuickCreateSheet = ({ visible, ...sheet }: QuickCreateSheetProps & { visible: boolean }) =>
  visible ? <OpenSheet {...sheet} /> : null;

function OpenSheet(props: QuickCreateSheetProps) {
  const { kind, organizationId, initialTitle, initialValues = {}, onCreated, onClose } = props;
  const toast = useToast();
  const action = useAction();
  const [error, setError] = useState<string>();
  const [rental, setRental] = useState(props.equipmentRentalAvailable ?? false);
  // An empty title in `initialValues` gives way to `initialTitle`, hence `||` there and `??` for
  // the rest. These values are read at opening.
  const form = useForm<QuickCreateTexts>({
    title: initialValues.title || initialTitle || '',
    second: initialValues.second ?? '',
    third: initialValues.third ?? '',
    address: initialValues.address ?? '',
    unit: 'шт',
    entityType: initialValues.entityType ?? 'legal',
    placeType: 'warehouse',
    objectType: 'PERMANENT',
    objectId: '',
  });
  const isPlace = kind === 'place';
  const { placeType } = form.values;
  // A place has no entry of its own in use here: its current type is the key, so changing the type
  // swaps fields, request and wording while the form keeps its values.
  const { heading, fields, create, done, missing } = QUICK_CREATE_KINDS[isPlace ? placeType : kind];

  const submit = () => {
    const { title, second, third, address, unit } = form.values;
    const typed = {
      ...form.values,
      title: title.trim(),
      second: second.trim(),
      third: third.trim(),
      address: address.trim(),
      unit: unit.trim(),
    };
    // Checks see the trimmed texts, in the order of the fields; a field without a check counts as
    // fine.
    const problem = fields.map((field) => field.problem?.(typed[field.name])).find(Boolean);
    if (problem) return setError(problem);
    const [what, made] = done;
    return action.run({
      send: () => create(organizationId, { ...typed, rental }),
      fail: 'Не удалось создать',
      showError: setError,
      // Three outcomes meet here: a record was created, null means an answer without one, and
      // undefined means the request still waits for a network. Null keeps the sheet open with an
      // error; the other two close it.
      then: (entity) => {
        if (entity === null) return setError(missing ?? `${what} не ${made}`);
        if (entity) toast(`${what} «${entity.title}» ${made}`, 'success');
        // An article is known by its title, also before it is sent.
        const chosen = entity ?? (kind === 'finance_category' && { id: typed.title, title: typed.title });
        // A waiting record of another kind has no id yet, so nothing is chosen. For a place the
        // picker also needs to know which of the two types was made.
        if (chosen) onCreated(isPlace ? { ...chosen, entity: placeType } : chosen);
        return onClose();
      },
    });
  };

  return (
    <FormSheet
      title={isPlace ? 'Новое место' : heading}
      submit="Создать"
      onSubmit={submit}
      onClose={onClose}
      busy={action.busy !== undefined}
      error={error}
    >
      {isPlace && <SelectField label="Что создать" options={PLACES} {...form.pick('placeType')} />}
      {fields.map(({ name, options, problem, ...field }) =>
        options ? (
          <SelectField key={name} {...field} options={options} {...form.pick(name)} />
        ) : (
          <TextField key={name} {...field} {...form.text(name)} />
        ),
      )}
      {kind === 'equipment' && <TickBox label="Доступна для сдачи в аренду" checked={rental} onChange={setRental} />}
      {kind === 'work_order' && <WorkObjectField {...form.pick('objectId')} />}
    </FormSheet>
  );
}

/**
 * A component of its own, so that the objects are read only when a work order's form is shown.
 */
function WorkObjectField(field: Pick<PickerProps, 'value' | 'onChange'>) {
  const objects = useList([], getWorkObjects, 'Не удалось загрузить объекты');
  const toOption = ({ id, title }: WorkObject) => ({ value: id, label: title });
  return <LoadedSelect {...field} label="Объект" placeholder="без объекта" list={objects} toOption={toOption} />;
}
