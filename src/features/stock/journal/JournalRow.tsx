/*
 * Draws one stock movement as a card for narrow windows: what moved, when, between whom, and for a
 * sale its profit and delivery. Below the text stand the links to its documents, the reversal
 * link, the amount and, where a sale's money failed to post, the retry. The row keeps no state;
 * each press is handed to a callback from the list.
 */
import { Text, View } from 'react-native';
import type { Id } from '@/api/common/types';
import type { MaterialMovement } from '@/api/stock/movements';
import { knownMoney, money, quantityText } from '@/core/text/format';
import { isGiven } from '@/core/text/numbers';
import { joinParts } from '@/core/text/text';
import { createStyles } from '@/core/theme/theme';
import type { DocumentRef } from '@/features/stock/documentRef';
import { MovementLine } from '@/features/stock/movement/MovementLine';
import {
  captioned,
  deliveryLine,
  isSale,
  marginText,
  movementDay,
  postedBy,
  reversalText,
  routeText,
  typeLabel,
} from '@/features/stock/movement/movementLines';
import { ReverseLink } from '@/features/stock/movement/Reversal';
import { RecordCard } from '@/ui/cards/RecordCard';
import { TextLine } from '@/ui/cards/TextLine';
import { TextLink } from '@/ui/controls/TextLink';
import { FinanceRetry, type FinanceRetryProps, needsRetry } from './FinanceRetry';

export interface DocumentLinks {
  onOpenReceipt: (receipt: DocumentRef) => void;
  /**
   * Optional: without it the link to a sale is still drawn, and a press on it does nothing.
   */
  onOpenSale?: (id: Id) => void;
}

interface JournalRowProps extends FinanceRetryProps, DocumentLinks {
  onOpen: (movement: MaterialMovement) => void;
  onReverse: (movement: MaterialMovement) => void;
}

/**
 * The table's rows use this label too, so a movement is announced alike in both layouts.
 */
export const openLabel = ({ material_title }: MaterialMovement) => `${material_title}: движение — открыть карточку`;

/**
 * The counterparty's caption depends on the movement: a buyer for a sale, a supplier for a
 * receipt. For other types the counterparty is left out.
 */
const partiesOf = (movement: MaterialMovement) =>
  joinParts([
    routeText(movement),
    captioned('кому:', movement.recipient_name),
    isSale(movement) && captioned('покупатель:', movement.counterparty_name),
    movement.movement_type === 'receipt' && captioned('поставщик:', movement.counterparty_name),
    postedBy(movement),
  ]);

/**
 * Gives a falsy value when neither cost nor margin is known, so no profit text is passed on. With
 * a margin but no cost, the cost is spelled out as "неизвестна" next to the margin. The caller
 * asks for it only for sales.
 */
function profitOf(movement: MaterialMovement) {
  const cost = knownMoney(movement.cost_amount);
  const margin = marginText(movement);
  return (cost || margin) && joinParts([`себестоимость ${cost ?? 'неизвестна'}`, margin]);
}

/** A movement of the journal in a narrow window. */
export function JournalRow(props: JournalRowProps) {
  const { movement, onOpen, onRetryFinance } = props;
  const styles = useStyles();
  const facts = joinParts([movementDay(movement), typeLabel(movement), quantityText(movement.quantity, movement.unit)]);
  // Passed to the card as its actions, apart from the text lines that are its children.
  const foot = (
    <View style={styles.foot}>
      {needsRetry(movement) && <FinanceRetry movement={movement} onRetryFinance={onRetryFinance} lines={3} />}
      <Links {...props} />
      <Amount movement={movement} />
    </View>
  );
  return (
    <RecordCard
      onPress={() => onOpen(movement)}
      accessibilityLabel={openLabel(movement)}
      actions={foot}
      style={styles.card}
    >
      <TextLine text={movement.material_title} kind="strong" lines={2} />
      <MovementLine text={facts} />
      <MovementLine text={partiesOf(movement)} lines={2} />
      <MovementLine text={reversalText(movement)} danger />
      <MovementLine text={isSale(movement) && profitOf(movement)} />
      <MovementLine text={isSale(movement) && deliveryLine(movement)} />
    </RecordCard>
  );
}

/**
 * The receipt link appears as soon as there is a number, but opening it also needs the document's
 * id. The sale link goes by the id alone, since its number has a fallback.
 */
function Links({ movement, onOpenReceipt, onOpenSale, onReverse }: JournalRowProps) {
  const { receipt_number, receipt_document_id, sale_document_id } = movement;
  // `||` and not `??`, so an empty sale number falls back to "РН" as well.
  const saleNumber = movement.sale_number || 'РН';
  return (
    <>
      {receipt_number ? (
        <TextLink
          title={`Документ: ${receipt_number}`}
          label={`Открыть документ ${receipt_number}`}
          onPress={() => receipt_document_id && onOpenReceipt({ id: receipt_document_id, number: receipt_number })}
        />
      ) : null}
      {sale_document_id ? (
        <TextLink
          title={`Продажа: ${saleNumber}`}
          label={`Открыть продажу ${saleNumber}`}
          onPress={() => onOpenSale?.(sale_document_id)}
        />
      ) : null}
      <ReverseLink movement={movement} onReverse={onReverse} />
    </>
  );
}

/**
 * Shows the recorded amount and never multiplies: price 5, quantity 2 and amount 10 read as 5 × 2
 * = 10, in money format. Without a price only the amount is left; without an amount nothing is
 * drawn, even if the price is known.
 */
function Amount({ movement: { amount, price, quantity } }: { movement: MaterialMovement }) {
  const styles = useStyles();
  if (!isGiven(amount)) return null;
  return (
    <Text style={styles.product}>
      {isGiven(price) && `${money(price)} × ${quantityText(quantity)} = `}
      <Text style={styles.amount}>{money(amount)}</Text>
    </Text>
  );
}

/**
 * The automatic left margin of `product` pushes the amount to the far end of its line, also when
 * the links wrap.
 */
const useStyles = createStyles(({ colors, fonts }) => ({
  // The links bring their own height.
  card: { gap: 0, paddingBottom: 8 },
  foot: { flex: 1, flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', columnGap: 16 },
  product: { marginLeft: 'auto', fontSize: fonts.sm, color: colors.textSecondary },
  amount: { fontWeight: '700', color: colors.text },
}));
