/*
 * Shows a saved sale and its counterparty offsets for reading only. SaleFacts lays out one
 * document from top to bottom: header, links, badges, posting errors, lines and totals. The
 * amounts come ready from the document and only pass through formatters, so nothing is
 * recalculated on the way. A tapped link doesn't navigate here, its address goes to the caller
 * through onFollow. OffsetFacts leaves a slot for children under the facts, where the caller puts
 * the controls of that offset.
 */
import type { PropsWithChildren } from 'react';
import { View } from 'react-native';
import type { SaleDocument, SaleLine } from '@/api/materials/saleDocuments';
import { type CounterpartyOffset, OFFSET_POSTING_LABELS } from '@/api/money/counterpartyServices';
import { locationHref } from '@/api/stock/places';
import { path } from '@/core/server/path';
import { dateTimeSecondsRu, money, quantityText } from '@/core/text/format';
import { isGiven } from '@/core/text/numbers';
import { joinParts, labelOf } from '@/core/text/text';
import { createStyles } from '@/core/theme/theme';
import { deliverySummary } from '@/features/stock/rules/deliveryTexts';
import { Box } from '@/ui/cards/Box';
import { TextLine } from '@/ui/cards/TextLine';
import { Badge } from '@/ui/controls/Badge';
import { TextLink } from '@/ui/controls/TextLink';
import { paymentLabel, trytonLabel } from './saleLabels';
import { trytonFailed } from './saleStates';

/**
 * Each call of link gives an array of no or one entry, so spreading them drops the targets without
 * an address and needs no filter afterwards. SaleFacts uses title as the React key, which works
 * because each title starts with a role of its own.
 */
function linksOf(sale: SaleDocument) {
  // For the role 'Откуда', the noun 'место' and the name 'Склад 1' the title is 'Откуда: Склад 1'
  // and the label is joined from 'Открыть', 'место' and 'Склад 1'. A null or empty name turns the
  // title into 'Откуда: открыть'.
  const link = (address: string | null | undefined, role: string, noun: string, name?: string | null) =>
    address
      ? [{ address, title: `${role}: ${name || 'открыть'}`, label: joinParts(['Открыть', noun, name], ' ') }]
      : [];
  // A missing id stays falsy here, so link yields nothing instead of an address without an id.
  const buyer = sale.counterparty_id && path`/counterparty/${sale.counterparty_id}`;
  // A sale without a location type is taken as shipped from an object. The id may be missing as
  // well; link drops the entry if no address comes back.
  const place = locationHref(sale.from_location_type ?? 'object', sale.from_location_id);
  return [
    ...link(buyer, 'Покупатель', 'контрагента', sale.counterparty_name),
    ...link(locationHref('object', sale.work_object_id), 'Объект', 'объект', sale.work_object_title),
    ...link(place, 'Откуда', 'место', sale.from_location_name),
  ];
}

/** Who bought what from where, how it stands, and what it comes to. */
export function SaleFacts({ sale, onFollow }: { sale: SaleDocument; onFollow: (address: string) => void }) {
  const styles = useStyles();
  const { sale_date, counterparty_name, work_object_title, delivery_total, margin_amount } = sale;
  // An empty label leaves the accounting badge out altogether, so trytonFailed only chooses the
  // tone of a badge that is shown.
  const accounting = trytonLabel(sale);
  return (
    <>
      <View>
        <TextLine
          text={joinParts([dateTimeSecondsRu(sale_date), counterparty_name || 'Покупатель', work_object_title])}
        />
        <View style={styles.links}>
          {linksOf(sale).map(({ address, title, label }) => (
            <TextLink key={title} title={title} label={label} onPress={() => onFollow(address)} />
          ))}
        </View>
        <View style={styles.badges}>
          <Badge label={paymentLabel(sale)} tone={sale.payment_status === 'paid' ? 'success' : 'danger'} />
          {accounting ? <Badge label={accounting} tone={trytonFailed(sale) ? 'danger' : 'neutral'} /> : null}
        </View>
      </View>
      <TextLine kind="danger" text={sale.tryton_invoice_error && `Счёт: ${sale.tryton_invoice_error}`} />
      <TextLine kind="danger" text={sale.tryton_payment_error && `Оплата: ${sale.tryton_payment_error}`} />
      <TextLine kind="danger" text={sale.finance_error && `Финансы: ${sale.finance_error}`} />
      <TextLine kind="heading" text="Строки" />
      {sale.lines.map((line) => (
        <SoldLine key={line.id} line={line} />
      ))}
      <Box>
        <TextLine kind="strong" text={`Итого ${money(sale.total_amount)}`} />
        <TextLine
          text={joinParts([
            `Без НДС ${money(sale.subtotal_ex_vat)}`,
            `НДС ${money(sale.vat_amount)}`,
            (delivery_total ?? 0) > 0 && `доставка ${money(delivery_total)}`,
          ])}
        />
        <TextLine kind="muted" text={deliverySummary(sale.delivery)} />
        <TextLine text={isGiven(margin_amount) && `Маржа ${money(margin_amount)}`} />
      </Box>
    </>
  );
}

/**
 * The last figure is amount_with_vat as recorded, not quantity times price worked out here. The
 * cost row depends on cost_amount alone: a line with a cost but no margin shows the margin as 0.
 */
function SoldLine({ line }: { line: SaleLine }) {
  const { quantity, unit, price, vat_rate, amount_with_vat, cost_amount, margin_amount } = line;
  const rate = isGiven(vat_rate) ? `${vat_rate}%` : 'без НДС';
  return (
    <View>
      <TextLine kind="strong" text={`${line.position}. ${line.material_title}`} />
      <TextLine text={`${quantityText(quantity, unit)} × ${money(price)} · НДС ${rate} · ${money(amount_with_vat)}`} />
      {isGiven(cost_amount) && (
        <TextLine kind="muted" text={`Себестоимость ${money(cost_amount)} · маржа ${money(margin_amount ?? 0)}`} />
      )}
    </View>
  );
}

/** One offset of the sale, above its buttons. */
export function OffsetFacts({ offset, children }: PropsWithChildren<{ offset: CounterpartyOffset }>) {
  // Any status other than 'active' reads as cancelled. The Tryton line doesn't depend on it, so a
  // cancelled offset still shows its accounting state and error. Without items the service rows
  // are skipped; they are keyed by service_id, so a service may stand only once in an offset.
  const { amount, status, comment, items, tryton_state, tryton_error } = offset;
  const state = labelOf(OFFSET_POSTING_LABELS, tryton_state, '');
  return (
    <Box fields>
      <View>
        <TextLine kind="strong" text={`${money(amount)} · ${status === 'active' ? 'действует' : 'отменён'}`} />
        <TextLine kind="muted" text={comment || 'акт взаимозачёта'} />
        {items?.map((item) => (
          <TextLine
            key={item.service_id}
            text={`Услуга ${item.service_number || item.service_id}: ${money(item.amount)}`}
          />
        ))}
        <TextLine
          kind={tryton_state === 'failed' ? 'danger' : 'muted'}
          text={joinParts([`Tryton: ${state}`, tryton_error])}
        />
      </View>
      {children}
    </Box>
  );
}

/**
 * Both rows wrap, so long names and several badges move to the next line on a narrow screen. The
 * links are spaced only sideways, the badges in both directions.
 */
const useStyles = createStyles(() => ({
  links: { flexDirection: 'row', flexWrap: 'wrap', columnGap: 16 },
  badges: { flexDirection: 'row', flexWrap: 'wrap', gap: 8 },
}));
