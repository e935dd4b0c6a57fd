import type { Id, Roubles } from '@/api/common/types';
import {
  DELIVERY_MODE_LABELS,
  type DeliveryMode,
  getDeliveryEquipment,
  getDeliveryRentalContracts,
} from '@/api/stock/delivery';
import { useLoad } from '@/core/screen/useLoad';
import { useSessionStore } from '@/core/session/sessionStore';
import { money } from '@/core/text/format';
import { joinParts } from '@/core/text/text';
import { buildDeliveryPayload, carriesMoney, type DeliveryDraft } from '@/features/stock/rules/deliveryDraft';
import { deliverySummary } from '@/features/stock/rules/deliveryTexts';
import { computeSalePreview, computeSalePreviewFromTotals, type SalePreview } from '@/features/stock/rules/salePreview';
import { Box } from '@/ui/cards/Box';
import { SideBySide } from '@/ui/cards/SideBySide';
import { TextLine } from '@/ui/cards/TextLine';
import { TickBox } from '@/ui/controls/TickBox';
import { CodeSelect } from '@/ui/fields/CodeSelect';
import { NumberField, TextField } from '@/ui/fields/fields';
import { CreatableSelect } from '@/ui/pickers/CreatableSelect';
import { LoadedSelect } from '@/ui/pickers/LoadedSelect';
import { RecipientPicker } from '@/ui/pickers/RecipientPicker';
import { parseRecipient, serializeRecipient } from '@/ui/pickers/recipientRefs';

interface DeliveryFieldsProps {
  draft: DeliveryDraft;
  /** Gets the fields that were changed. */
  onChange: (some: Partial<DeliveryDraft>) => void;
  /** Empty while no buyer is chosen. */
  buyerId: Id;
  /** Of a single material: the preview works from these while there is no `goodsAmount`. */
  quantity: number;
  price: Roubles;
  avgCost?: Roubles;
  goodsAmount?: Roubles;
  /** Without it there is no margin to show. */
  costAmount?: Roubles;
  /** What the buyer pays for the delivery, with VAT. */
  deliveryAmount?: Roubles;
}

type TypedField =
  'cost' | 'price' | 'driverExternal' | 'routeText' | 'distanceKm' | 'workedHours' | 'documentNumber' | 'comment';

const NO_MONEY = { cost: '', price: '' };

/** How the goods reach the buyer, and what the buyer then pays in all. */
export function DeliveryFields(props: DeliveryFieldsProps) {
  const {
    draft,
    onChange,
    buyerId,
    quantity,
    price,
    avgCost = null,
    goodsAmount,
    costAmount = null,
    deliveryAmount,
  } = props;
  const { enabled, mode } = draft;
  const organizationId = useSessionStore((session) => session.organizationId) ?? '';
  const machines = useLoad([], getDeliveryEquipment, 'Не удалось загрузить технику', { enabled });
  const isRented = enabled && mode === 'rental' && buyerId !== '';
  const contracts = useLoad(
    [buyerId, isRented],
    (org) => getDeliveryRentalContracts(org, buyerId),
    'Не удалось загрузить договоры аренды',
    { enabled: isRented },
  );

  const text = (name: TypedField) => ({
    value: draft[name],
    onChangeText: (typed: string) => onChange({ [name]: typed }),
  });
  const turn = (on: boolean) => onChange({ enabled: on, ...(!on && NO_MONEY) });
  const chooseMode = (next: DeliveryMode) =>
    onChange({ mode: next, ...(!carriesMoney(next) && { ...NO_MONEY, includeInPrice: false }) });

  const delivery = buildDeliveryPayload(draft);
  const toggle = <TickBox label="Доставка покупателю" checked={enabled} onChange={turn} />;
  if (!delivery) return toggle;
  const preview =
    goodsAmount === undefined
      ? computeSalePreview(quantity, price, avgCost, delivery)
      : computeSalePreviewFromTotals(goodsAmount, costAmount, delivery, deliveryAmount);
  const contract = contracts.data?.find(({ id }) => id === draft.rentalContractId);
  return (
    <>
      {toggle}
      <CodeSelect label="Способ доставки" labels={DELIVERY_MODE_LABELS} value={mode} onChange={chooseMode} />
      {mode === 'own' && (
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
            {...text('cost')}
          />
        </>
      )}
      {mode === 'hired' && (
        <>
          <RecipientPicker
            organizationId={organizationId}
            types={['counterparty']}
            label="Перевозчик"
            hint="Организация или ИП-перевозчик; для физлица заведите контрагента."
            value={draft.carrierId && serializeRecipient('counterparty', draft.carrierId)}
            onChange={(carrier) => onChange({ carrierId: parseRecipient(carrier)?.id ?? null })}
          />
          <NumberField label="Оплата перевозчику, ₽" placeholder="расход организации / объекта" {...text('cost')} />
        </>
      )}
      {mode === 'rental' && (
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
      )}
      {carriesMoney(mode) && (
        <>
          {!draft.includeInPrice && (
            <NumberField
              label="Стоимость доставки покупателю, ₽"
              placeholder="0 — доставка без отдельной оплаты"
              {...text('price')}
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
              {...text('driverExternal')}
            />
          )}
          <TextField label="Маршрут" placeholder="например: склад → объект покупателя" {...text('routeText')} />
          <SideBySide>
            <NumberField label="Км" {...text('distanceKm')} />
            <NumberField label="Часы" {...text('workedHours')} />
          </SideBySide>
        </>
      )}
      <TextField label="Документ (путевой лист / ТТН)" {...text('documentNumber')} />
      <TextField label="Комментарий к доставке" multiline {...text('comment')} />
      <DeliveryPreview
        preview={preview}
        summary={deliverySummary({ ...delivery, rental_contract_number: contract?.number })}
      />
    </>
  );
}

function DeliveryPreview({ preview, summary }: { preview: SalePreview; summary: string | null }) {
  const { totalToCustomer, goodsAmount, deliveryPrice, costAmount, deliveryCost, marginAmount } = preview;
  const parts = joinParts([
    joinParts([`Товар ${money(goodsAmount)}`, deliveryPrice > 0 && `доставка ${money(deliveryPrice)}`], ' + '),
    costAmount === null ? 'себестоимость неизвестна' : `себестоимость ${money(costAmount)}`,
    deliveryCost > 0 && `затраты доставки ${money(deliveryCost)}`,
  ]);
  return (
    <Box>
      <TextLine kind="strong" text={`Итого покупателю: ${money(totalToCustomer)}`} />
      <TextLine text={parts} />
      {marginAmount !== null && (
        <TextLine kind={marginAmount < 0 ? 'danger' : 'plain'} text={`Маржа: ${money(marginAmount)}`} />
      )}
      <TextLine kind="muted" text={summary} />
    </Box>
  );
}
