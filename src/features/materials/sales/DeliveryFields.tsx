/*
 * Draws the delivery part of a sale and a running preview of what the buyer pays. The draft
 * belongs to the parent: edits leave through `onChange` as partial changes and come back as props.
 * On each render the draft is turned into a payload, and that payload feeds both the preview and
 * the summary text. Machines and rental contracts are loaded only when the delivery needs them.
 */
import type { Id, Roubles } from '@/api/common/types';
import {
  DELIVERY_MODE_LABELS,
  type DeliveryMode,
  type DeliveryPayload,
  getDeliveryEquipment,
  getDeliveryRentalContracts,
} from '@/api/stock/delivery';
import { useList } from '@/core/screen/useList';
import { useLoad } from '@/core/screen/useLoad';
import { money } from '@/core/text/format';
import { joinParts } from '@/core/text/text';
import { buildDeliveryPayload, carriesMoney } from '@/features/stock/rules/deliveryDraft';
import { deliverySummary } from '@/features/stock/rules/deliveryTexts';
import { computeSalePreview, computeSalePreviewFromTotals, type SalePreview } from '@/features/stock/rules/salePreview';
import { Box } from '@/ui/cards/Box';
import { TextLine } from '@/ui/cards/TextLine';
import { TickBox } from '@/ui/controls/TickBox';
import { CodeSelect } from '@/ui/fields/CodeSelect';
import { TextField } from '@/ui/fields/fields';
import { type DeliveryEdit, HiredTransport, OwnTransport, RentedTransport, TripFields, textOf } from './deliveryModes';

/** What the preview is worked out from. */
interface SaleAmounts {
  /** Of a single material: the preview works from these while there is no `goodsAmount`. */
  quantity: number;
  price: Roubles;
  avgCost?: Roubles;
  /**
   * Its presence picks the way the preview is worked out, so pass 0 for a sale worth nothing and
   * leave it undefined only to count from quantity and price.
   */
  goodsAmount?: Roubles;
  /** Without it there is no margin to show. */
  costAmount?: Roubles;
  /** What the buyer pays for the delivery, with VAT. */
  deliveryAmount?: Roubles;
}

/**
 * Whatever is not the draft, its handler or the buyer is gathered into `amounts` and goes to the
 * preview as it is.
 */
interface DeliveryFieldsProps extends DeliveryEdit, SaleAmounts {
  /** Empty while no buyer is chosen. */
  buyerId: Id;
}

/**
 * Empty texts, since the draft holds money as typed.
 */
const NO_MONEY = { cost: '', price: '' };

/** How the goods reach the buyer, and what the buyer then pays in all. */
export function DeliveryFields({ draft, onChange, buyerId, ...amounts }: DeliveryFieldsProps) {
  const { enabled, mode } = draft;
  // Asked for as soon as delivery is ticked, whichever way of delivery is chosen.
  const machines = useList([], getDeliveryEquipment, 'Не удалось загрузить технику', { enabled });
  // Contracts belong to a buyer, so nothing is asked until one is chosen. The buyer is also among
  // the load's keys, so another buyer means another request.
  const isRented = enabled && mode === 'rental' && buyerId !== '';
  const contracts = useLoad(
    [buyerId, isRented],
    (org) => getDeliveryRentalContracts(org, buyerId),
    'Не удалось загрузить договоры аренды',
    { enabled: isRented },
  );

  const edit = { draft, onChange };
  // Turning delivery off clears its cost and price, so old sums don't return when it is ticked
  // again. When turning on, the spread of `false` adds nothing.
  const turn = (on: boolean) => onChange({ enabled: on, ...(!on && NO_MONEY) });
  const chooseMode = (next: DeliveryMode) =>
    onChange({ mode: next, ...(!carriesMoney(next) && { ...NO_MONEY, includeInPrice: false }) });

  // The hooks above run on every render, so the early return below must stay after them.
  const delivery = buildDeliveryPayload(draft);
  const toggle = <TickBox label="Доставка покупателю" checked={enabled} onChange={turn} />;
  if (!delivery) return toggle;
  // Undefined until the contracts arrive or when none is chosen; the summary then gets no contract
  // number.
  const contract = contracts.data?.find(({ id }) => id === draft.rentalContractId);
  return (
    <>
      {toggle}
      <CodeSelect label="Способ доставки" labels={DELIVERY_MODE_LABELS} value={mode} onChange={chooseMode} />
      {mode === 'own' && <OwnTransport {...edit} machines={machines} />}
      {mode === 'hired' && <HiredTransport {...edit} />}
      {mode === 'rental' && <RentedTransport {...edit} buyerId={buyerId} contracts={{ ...contracts, isOld: false }} />}
      {carriesMoney(mode) && <TripFields {...edit} />}
      <TextField label="Документ (путевой лист / ТТН)" {...textOf(edit, 'documentNumber')} />
      <TextField label="Комментарий к доставке" multiline {...textOf(edit, 'comment')} />
      <DeliveryPreview
        preview={previewOf(amounts, delivery)}
        summary={deliverySummary({ ...delivery, rental_contract_number: contract?.number })}
      />
    </>
  );
}

/**
 * The totals take VAT and several lines into account only as far as the caller did so;
 * `deliveryAmount` is used on that path alone, and `quantity`, `price` and `avgCost` on the other.
 * Missing costs become null, which stands for unknown and not for zero.
 */
function previewOf(amounts: SaleAmounts, delivery: DeliveryPayload) {
  const { quantity, price, avgCost = null, goodsAmount, costAmount = null, deliveryAmount } = amounts;
  return goodsAmount === undefined
    ? computeSalePreview(quantity, price, avgCost, delivery)
    : computeSalePreviewFromTotals(goodsAmount, costAmount, delivery, deliveryAmount);
}

function DeliveryPreview({ preview, summary }: { preview: SalePreview; summary: string | null }) {
  // A null cost is shown as unknown, while a cost of 0 is printed as a sum. The margin line is
  // left out when the margin is null and turns red below zero.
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
