/*
 * Draws one movement as a card: what happened and with whom on the left, the balance and the sum
 * on the right. The texts come from the shared movement helpers and from stockCardRules, so the
 * row itself only decides which of them to show. Pressing the card opens the movement, while the
 * reversal link sits in the card's actions and reports through its own callback.
 */
import { Text, View } from 'react-native';
import { money, quantityText } from '@/core/text/format';
import { isGiven } from '@/core/text/numbers';
import { joinParts } from '@/core/text/text';
import { createStyles } from '@/core/theme/theme';
import { MovementLine } from '@/features/stock/movement/MovementLine';
import {
  captioned,
  deliveryLine,
  financeWarning,
  isSale,
  offersReversal,
  postedBy,
  reversalText,
  typeLabel,
} from '@/features/stock/movement/movementLines';
import { ReverseLink } from '@/features/stock/movement/Reversal';
import { RecordCard } from '@/ui/cards/RecordCard';
import { rowCost, rowFacts, type StockCardEntry } from './stockCardRules';

/**
 * Shared by the narrow row and the wide table, so that both offer the same actions. Each callback
 * gets the whole entry, because the reversal sheet needs its type and quantity as well as its id.
 */
export interface EntryActions {
  onOpen: (entry: StockCardEntry) => void;
  onReverse: (entry: StockCardEntry) => void;
}

/** A movement of the stock card in a narrow window. */
export function StockCardRow({ entry, onOpen, onReverse }: EntryActions & { entry: StockCardEntry }) {
  const styles = useStyles();
  const { quantity, unit, amount, running_balance } = entry;
  // False when the movement can't be reversed. The same value then leaves out both the actions and
  // the tighter style, so the card keeps its usual spacing.
  const reversal = offersReversal(entry) && (
    <View style={styles.left}>
      <ReverseLink movement={entry} onReverse={onReverse} />
    </View>
  );
  // The buyer, cost, delivery and finance lines are drawn for sales alone; the comment, the person
  // who posted it and the reversal note are for every movement. The label adds the date, which
  // tells the rows apart for a screen reader.
  return (
    <RecordCard
      onPress={() => onOpen(entry)}
      accessibilityLabel={joinParts(['Открыть движение', entry.movement_date], ' ')}
      actions={reversal}
      style={reversal && styles.withLink}
    >
      <View style={styles.columns}>
        <View style={styles.left}>
          <Text style={styles.bold}>{joinParts([typeLabel(entry), quantityText(quantity, unit)])}</Text>
          <MovementLine text={rowFacts(entry)} />
          {isSale(entry) && (
            <>
              <MovementLine text={captioned('Покупатель:', entry.counterparty_name)} />
              <MovementLine text={rowCost(entry)} />
              <MovementLine text={deliveryLine(entry)} lines={2} />
              <MovementLine text={financeWarning(entry)} danger />
            </>
          )}
          <MovementLine text={entry.comment} lines={2} />
          <MovementLine text={postedBy(entry)} />
          <MovementLine text={reversalText(entry)} danger />
        </View>
        <View style={styles.right}>
          <Text style={[styles.bold, styles.balance]}>остаток {quantityText(running_balance, unit)}</Text>
          <MovementLine text={isGiven(amount) && money(amount)} />
        </View>
      </View>
    </RecordCard>
  );
}

/**
 * The left column takes the remaining width and the right one is capped, so that a long balance
 * can't squeeze out the description.
 */
const useStyles = createStyles(({ colors, fonts }) => ({
  // The link brings its own height.
  withLink: { gap: 0, paddingBottom: 0 },
  columns: { flexDirection: 'row', gap: 8 },
  left: { flex: 1, gap: 2 },
  right: { maxWidth: '42%', alignItems: 'flex-end', gap: 2 },
  bold: { fontSize: fonts.sm, fontWeight: '700', color: colors.text },
  balance: { textAlign: 'right' },
}));
