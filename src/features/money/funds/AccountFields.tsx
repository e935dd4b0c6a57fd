/*
 * Lets the user pick an account as a pair of level and record id. The first field sets the level;
 * under it comes an object picker, a work order select, or nothing for other levels. It keeps no
 * state: each choice goes to `onChange` as a whole account, and the parent must pass it back as
 * `value`.
 */
import type { MoneyLevel } from '@/api/money/financeRecords';
import type { WorkObject } from '@/api/work/workObjects';
import { getWorkOrders } from '@/api/work/workOrders';
import type { Choices } from '@/core/screen/useList';
import type { SelectOption } from '@/ui/fields/options';
import { SelectField } from '@/ui/fields/SelectField';
import { RecordSelect, titleOption } from '@/ui/pickers/CreatableSelect';
import { ObjectPicker } from '@/ui/pickers/ObjectPicker';
import type { Account } from './fundsRules';

interface AccountFieldsProps<Level extends MoneyLevel> {
  label: string;
  levels: readonly SelectOption<Level>[];
  value: Account<Level>;
  onChange: (account: Account<Level>) => void;
  objects: Choices<WorkObject>;
  objectLabel: string;
  /** False leaves out the row that creates an object. */
  creatable?: boolean;
  orderLabel: string;
  orderPlaceholder?: string;
}

/** The level of an account, and under it the object or the work order of that level. */
export function AccountFields<Level extends MoneyLevel>(props: AccountFieldsProps<Level>) {
  const { label, levels, value, onChange, objects, objectLabel, creatable, orderLabel, orderPlaceholder } = props;
  const chooseLevel = (chosen: string) => {
    // The select gives a plain string. Looking it up in `levels` gets back the typed level, and an
    // unknown string changes nothing.
    const level = levels.find((one) => one.value === chosen)?.value;
    // An id belongs to its level, so it is cleared on a change: object `o` becomes an order with
    // an empty id. Choosing the same level again keeps the record.
    if (level && level !== value.level) onChange({ level, id: '' });
  };
  // Shared by both pickers, of which at most one is shown.
  const record = { required: true, value: value.id, onChange: (id: string) => onChange({ level: value.level, id }) };
  return (
    <>
      <SelectField label={label} options={levels} value={value.level} onChange={chooseLevel} />
      {value.level === 'object' && (
        <ObjectPicker {...record} label={objectLabel} list={objects} creatable={creatable} />
      )}
      {value.level === 'order' && (
        <RecordSelect
          {...record}
          label={orderLabel}
          placeholder={orderPlaceholder}
          read={getWorkOrders}
          toOption={titleOption}
          fail="Не удалось загрузить наряды"
        />
      )}
    </>
  );
}
