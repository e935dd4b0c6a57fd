/*
 * Draws receipts inside the funds report: `ReceiptLines` numbers the goods, and `AttachedReceipt`
 * is a pressable box with seller, total, address and time that shows those goods when expanded.
 * The box keeps no state of its own; its parent says whether it is open and reacts to the press.
 * Callers first map their goods to a name and one amount, as their sources name the amount
 * differently.
 */
import { Pressable, Text, View } from 'react-native';
import type { Kopecks } from '@/api/common/types';
import type { FiscalReceipt } from '@/api/materials/fiscalReceipts';
import { tapsOnce } from '@/core/feedback/TapGuard';
import { dayRu, kopecks } from '@/core/text/format';
import { joinParts } from '@/core/text/text';
import { createStyles } from '@/core/theme/theme';
import { Box } from '@/ui/cards/Box';
import { TextLine } from '@/ui/cards/TextLine';
import { receiptLabel } from './reportRules';

/** The numbered goods of a receipt, each with one amount. */
export function ReceiptLines({ lines }: { lines: { name?: string | null; amount?: Kopecks | null }[] }) {
  const styles = useStyles();
  // Numbers start from 1, and a line without a name keeps its number and amount. An empty list
  // draws nothing, so a caller that wants a message must supply it.
  return lines.map(({ name, amount }, index) => (
    // biome-ignore lint/suspicious/noArrayIndexKey: a line is known by its place
    <View key={index} style={styles.row}>
      <Text style={[styles.text, styles.wide]}>{`${index + 1}. ${name ?? ''}`}</Text>
      <Text style={styles.text}>{kopecks(amount)}</Text>
    </View>
  ));
}

interface AttachedReceiptProps {
  receipt: FiscalReceipt;
  /**
   * Comes from the parent, which can thus keep one receipt open at a time.
   */
  expanded: boolean;
  onPress: () => void;
}

/** A receipt of the report that is being written; a press shows its goods. */
export function AttachedReceipt({ receipt, expanded, onPress }: AttachedReceiptProps) {
  const styles = useStyles();
  // The goods of a stored receipt carry their amount as `price`. A missing list becomes an empty
  // one, which the expanded box reports as 'Позиции не переданы'.
  const lines = (receipt.goods_list ?? []).map(({ name, price }) => ({ name, amount: price }));
  // The explicit space joins day and time into one part, which is then joined to the address with
  // the default separator.
  const moment = joinParts([dayRu(receipt.receipt_date), receipt.receipt_time], ' ');
  // An empty seller title, not just a missing one, is replaced by 'Чек', and a missing total is
  // shown as 0.
  return (
    <Pressable
      {...tapsOnce}
      role="button"
      accessibilityLabel={receiptLabel(receipt)}
      aria-expanded={expanded}
      onPress={onPress}
    >
      <Box>
        <View style={styles.row}>
          <Text style={[styles.strong, styles.wide]}>{receipt.seller_title || 'Чек'}</Text>
          <Text style={styles.strong}>{kopecks(receipt.total ?? 0)}</Text>
        </View>
        <TextLine kind="muted" text={joinParts([receipt.seller_address, moment])} />
        {expanded && (
          <>
            <TextLine text="Товары:" />
            {lines.length ? <ReceiptLines lines={lines} /> : <TextLine kind="muted" text="Позиции не переданы" />}
          </>
        )}
      </Box>
    </Pressable>
  );
}

const useStyles = createStyles(({ colors, fonts }) => ({
  row: { flexDirection: 'row', gap: 8 },
  wide: { flex: 1 },
  text: { fontSize: fonts.sm, color: colors.text },
  strong: { fontSize: fonts.md, fontWeight: '600', color: colors.text },
}));
