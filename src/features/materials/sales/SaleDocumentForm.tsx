/*
 * Holds the form for a sale of materials and saves it. The whole filling sits in one state object,
 * which the fields change through small merging helpers, and totals, notes and the visible parts
 * are derived from it on each render. Saving first reads the filling into a request body and stops
 * at an error. A sent version whose outcome is unknown is remembered, so that a later save can
 * tell whether the document it gets back is from an earlier attempt.
 */
import { useState } from 'react';
import { createSaleDocument, type PaymentMode, type SaleDocument } from '@/api/materials/saleDocuments';
import { listCounterpartyServices } from '@/api/money/counterpartyServices';
import type { VatMode } from '@/api/stock/movements';
import { placeRef } from '@/api/stock/places';
import { useLoad } from '@/core/screen/useLoad';
import { isRefusal } from '@/core/server/transport';
import { useSessionStore } from '@/core/session/sessionStore';
import { money } from '@/core/text/format';
import type { HubLists } from '@/features/materials/hub/useHubLists';
import type { TransitPurchase } from '@/features/materials/movements/movementDraft';
import type { DeliveryDraft } from '@/features/stock/rules/deliveryDraft';
import { Box } from '@/ui/cards/Box';
import { TextLine } from '@/ui/cards/TextLine';
import { CodeSelect } from '@/ui/fields/CodeSelect';
import { DateTimeField, PrimaryButton, TextField } from '@/ui/fields/fields';
import { ObjectPicker } from '@/ui/pickers/ObjectPicker';
import { PlacePicker } from '@/ui/pickers/PlacePicker';
import { RecipientPicker } from '@/ui/pickers/RecipientPicker';
import type { RecipientRef } from '@/ui/pickers/recipientRefs';
import { FormLines } from '@/ui/sheets/FormLines';
import { FormSheet } from '@/ui/sheets/FormSheet';
import { useSheetAction } from '@/ui/sheets/useSheetAction';
import { DeliveryFields } from './DeliveryFields';
import { OffsetFields } from './OffsetFields';
import { SaleLineFields } from './SaleLineFields';
import { newSaleLine, numbersOf, type SaleLineDraft } from './saleDraft';
import {
  buyerIdOf,
  earlierNotice,
  newSaleFilling,
  QUEUED_AFTER_DOUBT,
  readSale,
  type SaleFilling,
  savedNotice,
  saveFailure,
  totalsOf,
} from './saleFilling';
import { objectNote, serviceObjects } from './saleOffsets';
import { PaymentMethodSelect, VatRateSelect } from './saleSelects';
import { isEarlierVersion, saleVersion } from './saleVersions';

interface SaleDocumentFormProps {
  /**
   * `lists.materials` also goes into the version of a sale, besides filling the pickers.
   */
  lists: HubLists;
  /** The filling to go on with, in place of an empty one. */
  resumeDraft?: SaleFilling;
  onClose: () => void;
  /** Gets no document when the sale waits for a connection. */
  onSaved: (sale?: SaleDocument) => void;
  /** The goods have to reach the transit warehouse first; the filling is to be resumed afterwards. */
  onOpenReceipt: (purchase: TransitPurchase, filling: SaleFilling) => void;
}

/**
 * Typed by `VatMode`, so a new mode won't compile until it has a label here.
 */
const VAT_MODES: Record<VatMode, string> = { exclusive: 'Сверху (цена без НДС)', inclusive: 'Включён в цену' };

/**
 * The choice decides what else is asked: 'offset' opens the buyer's services, 'paid' the way of
 * payment, and 'credit' nothing more.
 */
const PAYMENT_MODES: Record<PaymentMode, string> = {
  paid: 'Оплачено сразу',
  credit: 'В долг (ожидает оплаты)',
  offset: 'Взаимозачёт (услуги контрагента)',
};

export function SaleDocumentForm({ lists, resumeDraft, onClose, onSaved, onOpenReceipt }: SaleDocumentFormProps) {
  const organizationId = useSessionStore((session) => session.organizationId);
  // Read once, when the form opens. A different `resumeDraft` passed later doesn't replace what
  // has been typed.
  const [sale, setSale] = useState(() => resumeDraft ?? newSaleFilling());
  const { run, setError, sheet } = useSheetAction({ onClose });
  const buyerId = buyerIdOf(sale);
  const isOffset = sale.paymentMode === 'offset';
  // Asked for only in offset mode with a buyer chosen, and again when either changes. At most 100
  // open services are requested.
  const services = useLoad(
    [buyerId, isOffset],
    (org) => listCounterpartyServices(org, { status: 'open', counterparty_id: buyerId, limit: 100 }),
    'Не удалось загрузить услуги',
    { enabled: isOffset && buyerId !== '' },
  );

  // An offset belongs to the object of its services.
  const [serviceObject, anotherObject] = serviceObjects(services.data ?? []);
  // Set while rendering, so the guard on `workObjectId` matters: the next render finds it filled
  // and doesn't set it again. Services of two different objects leave the choice to the user, and
  // an object already chosen is kept.
  if (serviceObject && !anotherObject && !sale.workObjectId) setSale({ ...sale, workObjectId: serviceObject });

  // Merges into the latest state, not the one of this render, so several calls in a row add up.
  // The merge is shallow.
  const put = (some: Partial<SaleFilling>) => setSale((before) => ({ ...before, ...some }));
  // Delivery needs its own helper: through `put`, a partial delivery would replace the whole draft
  // and lose its other fields.
  const putDelivery = (some: Partial<DeliveryDraft>) =>
    setSale((before) => ({ ...before, delivery: { ...before.delivery, ...some } }));
  // Lines are found by `key` and not by position, so an edit reaches its own line even after
  // others were removed.
  const putLine = (key: string, some: Partial<SaleLineDraft>) =>
    setSale((before) => ({
      ...before,
      lines: before.lines.map((line) => (line.key === key ? { ...line, ...some } : line)),
    }));
  // Offered only while there is more than one line, so the form isn't left without any.
  const removeLine = (key: string) =>
    setSale((before) => ({ ...before, lines: before.lines.filter((line) => line.key !== key) }));

  // The services and the rental contract were those of the former buyer.
  const chooseBuyer = (buyer: RecipientRef | null) => {
    // Choosing the same buyer again must not wipe the amounts already typed.
    if (buyer === sale.buyer) return;
    // Two updates in a row are fine here, because both helpers start from the latest state.
    put({ buyer, offsetAmounts: {} });
    putDelivery({ rentalContractId: null });
  };

  const receiveInTransit = () => {
    // The first line with a material is taken; the others aren't handed over as goods. With no
    // such line the receipt opens with an empty material and quantity.
    const line = sale.lines.find(({ materialId }) => materialId);
    // The whole filling goes along, so that the sale can come back as `resumeDraft`.
    onOpenReceipt(
      { materialId: line?.materialId ?? '', quantity: line?.quantity ?? '', workObjectId: sale.workObjectId },
      sale,
    );
  };

  const save = () => {
    if (!organizationId) return;
    // The services are needed here as well, since the typed offsets are read together with them.
    // While they are not loaded, an empty list is passed.
    const { value: body, error } = readSale(sale, services.data ?? []);
    if (!body) {
      // The rest of a service may have grown by the next press.
      void services.reload();
      // Nothing has been sent at this point; the form stays open with its filling.
      return setError(error);
    }
    // Taken before sending: the versions in doubt are those of earlier attempts, without the one
    // about to go.
    const { doubtful } = sale;
    // Describes what is sent by its body, its total and the materials list. It has to be made now,
    // from the values being sent, since the form may be different by the time the reply comes.
    const sent = saleVersion(body, totalsOf(sale).totalAmount, lists.materials.data);
    return run({
      send: (org) => createSaleDocument(org, body),
      // Suppose the first attempt ended without a clear answer and the user then changed a
      // quantity and pressed again. `doubtful` holds the first version and `sent` the second, so
      // the document received can be told to be the earlier one, and the notice says so.
      done: (made) => (isEarlierVersion(made, doubtful, sent) ? earlierNotice(made) : savedNotice(made)),
      queued: doubtful.length > 0 ? QUEUED_AFTER_DOUBT : undefined,
      fail: (failure) => {
        // A refusal is a definite answer, so nothing is left in doubt. After any other failure the
        // sale may have been made, and its version joins the list. `put` touches only that field,
        // so the rest of the filling stays.
        if (!isRefusal(failure)) put({ doubtful: [...doubtful, sent] });
        return saveFailure(failure);
      },
      then: onSaved,
    });
  };

  const { from, vatMode } = sale;
  const isOnly = sale.lines.length === 1;
  // Worked out on each render and used by the offsets, the delivery preview and the closing sums,
  // which therefore agree.
  const totals = totalsOf(sale);
  // Undefined until the services are loaded, and then no note is drawn.
  const note = services.data && objectNote(services.data, sale.workObjectId);
  // `sale.from` is a reference that covers both warehouses and objects, so the id is turned into
  // one before comparing. A bare id would not match.
  const isTransit = lists.warehouses.data?.some(
    ({ id, is_transit }) => is_transit && placeRef('warehouse', id) === sale.from,
  );
  // The delivery part gets the numbers of the first line, but its `goodsAmount` comes from the
  // totals of all lines, so its preview follows the totals. The spread stands before the explicit
  // amounts so that these win. The delivery's VAT rate is asked only while delivery is on.
  return (
    <FormSheet {...sheet} title="Продажа материалов" submit="Провести продажу" onSubmit={save}>
      <RecipientPicker
        organizationId={organizationId ?? ''}
        types={['counterparty']}
        label="Покупатель"
        hint="Юрлицо, ИП или физлицо-покупатель"
        value={sale.buyer}
        onChange={chooseBuyer}
      />
      <PlacePicker
        label="Откуда"
        required
        creatable={false}
        placeholder="Склад, объект или «В пути»"
        list={lists.places}
        value={sale.from}
        onChange={(from) => put({ from })}
      />
      <DateTimeField value={sale.saleDate} onChangeText={(saleDate) => put({ saleDate })} />
      <ObjectPicker
        label="Объект (для учёта дохода/расхода)"
        creatable={false}
        none="Без объекта"
        placeholder="Без объекта"
        list={lists.objects}
        value={sale.workObjectId}
        onChange={(workObjectId) => put({ workObjectId })}
      />
      {note && <TextLine {...note} />}
      {isTransit && (
        <>
          <TextLine
            kind="danger"
            text="«В пути» — склад для товара, который уже закуплен и едет. Если остатка нет, сначала оформите поступление и укажите там поставщика, цену и объект расхода."
          />
          <PrimaryButton title="Оформить поступление в «В пути»" variant="secondary" onPress={receiveInTransit} />
        </>
      )}

      <TextLine kind="heading" text="Строки" />
      <FormLines
        lines={sale.lines}
        keyOf={({ key }) => key}
        draw={(line, index) => (
          <SaleLineFields
            line={line}
            position={index + 1}
            sale={{ from, vatMode }}
            lists={lists}
            onChange={(some) => putLine(line.key, some)}
            onRemove={isOnly ? undefined : () => removeLine(line.key)}
          />
        )}
      />
      <PrimaryButton
        quick
        title="＋ Добавить строку"
        variant="secondary"
        onPress={() => put({ lines: [...sale.lines, newSaleLine()] })}
      />

      <TextLine kind="heading" text="НДС и оплата" />
      <CodeSelect label="Режим НДС" labels={VAT_MODES} value={sale.vatMode} onChange={(vatMode) => put({ vatMode })} />
      <CodeSelect
        label="Оплата"
        labels={PAYMENT_MODES}
        value={sale.paymentMode}
        onChange={(paymentMode) => put({ paymentMode })}
      />
      {isOffset && <OffsetFields sale={sale} put={put} services={services} total={totals.totalAmount} />}
      {sale.paymentMode === 'paid' && (
        <PaymentMethodSelect
          label="Способ оплаты"
          value={sale.paymentMethod}
          onChange={(paymentMethod) => put({ paymentMethod })}
        />
      )}

      <DeliveryFields
        draft={sale.delivery}
        onChange={putDelivery}
        buyerId={buyerId}
        {...numbersOf(sale.lines[0] ?? newSaleLine())}
        goodsAmount={totals.goodsTotal}
        deliveryAmount={totals.deliveryTotal}
      />
      {sale.delivery.enabled && (
        <VatRateSelect
          label="Ставка НДС доставки"
          value={sale.deliveryVatRate}
          onChange={(deliveryVatRate) => put({ deliveryVatRate })}
        />
      )}

      <Box>
        <TextLine kind="strong" text={`Итого: ${money(totals.totalAmount)}`} />
        <TextLine text={`Без НДС ${money(totals.subtotalExVat)} · НДС ${money(totals.vatAmount)}`} />
        <TextLine text={totals.deliveryTotal > 0 && `В т.ч. доставка ${money(totals.deliveryTotal)}`} />
      </Box>
      <TextField
        label="Комментарий"
        placeholder="например: песок на объект заказчика"
        multiline
        value={sale.comment}
        onChangeText={(comment) => put({ comment })}
      />
    </FormSheet>
  );
}
