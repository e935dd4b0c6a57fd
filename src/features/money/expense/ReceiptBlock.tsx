/*
 * Shows a read receipt inside the expense sheet, from its seller down to the fields for posting
 * goods. Counts and sums are worked out from the lines on each render, so they follow the editor.
 * Changes go up through putReceipt for the receipt and put for the draft, and come back as new
 * props; nothing is kept here.
 */
import { View } from 'react-native';
import { money } from '@/core/text/format';
import { inKopecks } from '@/core/text/numbers';
import { createStyles } from '@/core/theme/theme';
import { receiptTotalRub } from '@/features/materials/import/receiptItems';
import { selectedReceiptTotal } from '@/features/materials/import/receiptLines';
import { ReceiptItemsEditor } from '@/features/money/receipt/ReceiptItemsEditor';
import { TextLine } from '@/ui/cards/TextLine';
import { TextLink } from '@/ui/controls/TextLink';
import type { ReadReceipt } from './expenseDraft';
import { PostingFields } from './PostingFields';
import { ReceiptHead } from './ReceiptHead';
import { SellerLine } from './SellerLine';
import type { Expense } from './useExpense';

interface ReceiptBlockProps {
  receipt: ReadReceipt;
  expense: Expense;
  /** A picker or the photo has opened over the sheet, or closed. */
  onOpenChange: (open: boolean) => void;
}

/** The receipt that was read: its seller, its goods, and where they go. */
export function ReceiptBlock({ receipt, expense, onOpenChange }: ReceiptBlockProps) {
  const styles = useStyles();
  // folded is optional, and undefined counts as open.
  const { data, lines, folded } = receipt;
  // The posting fields below show when this list isn't empty, the same condition by which
  // postsGoods turns the submit into a stock posting.
  const selected = lines.filter((line) => line.selected);
  const sum = selectedReceiptTotal(lines);
  const total = receiptTotalRub(data);
  // Folding hides just the editor; the count and the sum stay. The sum and the total are compared
  // in kopecks, and a difference of one passes: 999,99 against 1 000,00 gives no warning, 999,98
  // does.
  return (
    <View style={styles.block}>
      <ReceiptHead receipt={data} onOpenChange={onOpenChange} />
      <SellerLine receipt={receipt} expense={expense} />
      {lines.length > 0 && (
        <View style={styles.lines}>
          <TextLink
            title={`Позиции (${lines.length})`}
            label={`Позиции чека: ${lines.length}`}
            icon={folded ? 'chevron-down' : 'chevron-up'}
            onPress={() => expense.putReceipt({ folded: !folded })}
          />
          {!folded && <ReceiptItemsEditor items={lines} onChange={(lines) => expense.putReceipt({ lines })} />}
          <TextLine kind="strong" text={`Выбрано ${selected.length} из ${lines.length} · ${money(sum)}`} />
          {Math.abs(inKopecks(sum) - inKopecks(total)) > 1 && (
            <TextLine kind="warning" text={`Сумма выбранных не совпадает с итогом чека ${money(total)}`} />
          )}
        </View>
      )}
      {selected.length > 0 && (
        <PostingFields
          stock={expense.stock}
          hasTools={selected.some(({ itemType }) => itemType === 'tool')}
          financeMode={expense.draft.financeMode}
          onFinanceMode={(financeMode) => expense.put({ financeMode })}
          onOpenChange={onOpenChange}
        />
      )}
    </View>
  );
}

const useStyles = createStyles(({ colors, sizes }) => ({
  block: { gap: sizes.gap, padding: 10, borderWidth: 1, borderColor: colors.inputBorder, borderRadius: sizes.radius },
  lines: { gap: 6 },
}));
