/*
 * Supplies the field groups of a delivery: one each for own, hired and rented transport, and the
 * trip fields for the first two. The groups keep no state. They show the parent's draft and send
 * each change out as a partial draft, which the parent has to merge. What is typed isn't checked
 * here; readSale does that when the sale is saved.
 */
import type { Id } from '@/api/common/types';
import type { DeliveryEquipment, DeliveryRentalContract } from '@/api/stock/delivery';
import type { Choices } from '@/core/screen/useList';
import { useSessionStore } from '@/core/session/sessionStore';
import { joinParts } from '@/core/text/text';
import type { DeliveryDraft } from '@/features/stock/rules/deliveryDraft';
import { SideBySide } from '@/ui/cards/SideBySide';
import { TextLine } from '@/ui/cards/TextLine';
import { TickBox } from '@/ui/controls/TickBox';
import { NumberField, TextField } from '@/ui/fields/fields';
import { CreatableSelect } from '@/ui/pickers/CreatableSelect';
import { LoadedSelect } from '@/ui/pickers/LoadedSelect';
import { RecipientPicker } from '@/ui/pickers/RecipientPicker';
import { parseRecipient, serializeRecipient } from '@/ui/pickers/recipientRefs';

export interface DeliveryEdit {
  draft: DeliveryDraft;
  /** Gets the fields that were changed. */
  onChange: (some: Partial<DeliveryDraft>) => void;
}

/**
 * Names the fields that hold typed text. Limiting textOf to them keeps ids and flags such as
 * includeInPrice from being overwritten with a string.
 */
type TypedField =
  'cost' | 'price' | 'driverExternal' | 'routeText' | 'distanceKm' | 'workedHours' | 'documentNumber' | 'comment';

/**
 * Ties a text input to one field of the draft: textOf(edit, 'cost') gives the value of draft.cost,
 * and typing 12 calls onChange({ cost: '12' }). The text is stored as it is typed, so a
 * half-entered number such as '12,' isn't rewritten under the cursor.
 */
export const textOf = ({ draft, onChange }: DeliveryEdit, name: TypedField) => ({
  value: draft[name],
  onChangeText: (typed: string) => onChange({ [name]: typed }),
});

/**
 * The machine's id and its title arrive through separate callbacks, so a parent that replaced the
 * draft instead of merging would lose one of them. Clearing the choice stores null, not an empty
 * id. The machines are split off the props so that the rest can go to textOf as it is.
 */
export function OwnTransport({ machines, ...edit }: DeliveryEdit & { machines: Choices<DeliveryEquipment> }) {
  const { draft, onChange } = edit;
  return (
    <>
      <CreatableSelect
        label="Своя техника"
        none="Без техники из справочника"
        placeholder="Выберите машину (необязательно)"
        list={machines}
        toOption={({ id, title, inventory_number }) => ({
          value: id,
          label: joinParts([title, inventory_number]),
          title,
        })}
        value={draft.equipmentId}
        onChange={(id) => onChange({ equipmentId: id || null })}
        onTitle={(equipmentTitle) => onChange({ equipmentTitle })}
      />
      <NumberField
        label="Затраты на доставку, ₽"
        placeholder="ГСМ, ремонт и т.п. — справочно для маржи"
        {...textOf(edit, 'cost')}
      />
    </>
  );
}

/**
 * The picker works with recipient refs while the draft keeps a bare counterparty id, so the value
 * is serialized on the way in and parsed on the way out. A cleared choice, or a ref that doesn't
 * parse, becomes null. The bare id is enough only because types admits nothing but counterparties;
 * with a second type the draft would have to keep the type too.
 */
export function HiredTransport(edit: DeliveryEdit) {
  const { draft, onChange } = edit;
  const organizationId = useSessionStore((session) => session.organizationId) ?? '';
  return (
    <>
      <RecipientPicker
        organizationId={organizationId}
        types={['counterparty']}
        label="Перевозчик"
        hint="Организация или ИП-перевозчик; для физлица заведите контрагента."
        value={draft.carrierId && serializeRecipient('counterparty', draft.carrierId)}
        onChange={(carrier) => onChange({ carrierId: parseRecipient(carrier)?.id ?? null })}
      />
      <NumberField label="Оплата перевозчику, ₽" placeholder="расход организации / объекта" {...textOf(edit, 'cost')} />
    </>
  );
}

interface RentedTransportProps extends DeliveryEdit {
  /**
   * Empty until a buyer is chosen.
   */
  buyerId: Id;
  contracts: Choices<DeliveryRentalContract>;
}

/**
 * Without a buyer the list is copied with empty data, so contracts that are still loaded can't be
 * picked for nobody, while the other fields of the list pass through unchanged. The contract's
 * start date goes into the label as it came, without formatting.
 */
export function RentedTransport({ draft, onChange, buyerId, contracts }: RentedTransportProps) {
  return (
    <>
      <LoadedSelect
        label="Договор аренды покупателя"
        required
        placeholder={buyerId ? 'Действующие договоры' : 'Сначала выберите покупателя'}
        list={buyerId ? contracts : { ...contracts, data: [] }}
        toOption={({ id, number, equipment_title, date_from }) => ({
          value: id,
          label: joinParts([number, equipment_title, date_from && `с ${date_from}`]),
        })}
        value={draft.rentalContractId}
        onChange={(rentalContractId) => onChange({ rentalContractId })}
      />
      <TextLine
        kind="muted"
        text="Доход по аренде начисляется актами АА-N в разделе «Техника»; в продаже он не дублируется."
      />
    </>
  );
}

/** The price, the driver and the way of a delivery by own or hired transport. */
export function TripFields(edit: DeliveryEdit) {
  // Ticking includeInPrice hides the price, and choosing a driver hides the typed name, but
  // neither handler clears the hidden text. It stays in the draft and shows again when the choice
  // is undone. Code that reads price or driverExternal must therefore look at includeInPrice and
  // driverRecipient first.
  const { draft, onChange } = edit;
  const organizationId = useSessionStore((session) => session.organizationId) ?? '';
  return (
    <>
      {!draft.includeInPrice && (
        <NumberField
          label="Стоимость доставки покупателю, ₽"
          placeholder="0 — доставка без отдельной оплаты"
          {...textOf(edit, 'price')}
        />
      )}
      <TickBox
        label="Включить доставку в цену материала"
        checked={draft.includeInPrice}
        onChange={(includeInPrice) => onChange({ includeInPrice })}
      />
      <RecipientPicker
        organizationId={organizationId}
        label="Водитель"
        required={false}
        value={draft.driverRecipient}
        onChange={(driverRecipient) => onChange({ driverRecipient })}
      />
      {!draft.driverRecipient && (
        <TextField
          label="Имя водителя (если нет в справочнике)"
          placeholder="например: Иван Петров"
          {...textOf(edit, 'driverExternal')}
        />
      )}
      <TextField label="Маршрут" placeholder="например: склад → объект покупателя" {...textOf(edit, 'routeText')} />
      <SideBySide>
        <NumberField label="Км" {...textOf(edit, 'distanceKm')} />
        <NumberField label="Часы" {...textOf(edit, 'workedHours')} />
      </SideBySide>
    </>
  );
}
