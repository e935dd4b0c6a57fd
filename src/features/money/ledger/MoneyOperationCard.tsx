/*
 * Draws one operation as a card: its kind, source and status beside the amount, and below them the
 * line of the feed and the comment. The card opens the operation when pressed, while the actions
 * it is given lie over its corner as separate buttons. It holds no state and changes nothing
 * itself.
 */
import type { ReactNode } from 'react';
import { Pressable, Text, View } from 'react-native';
import type { FinanceOperation } from '@/api/money/financeRecords';
import { sourceLabel } from '@/api/money/operationSources';
import { tapsOnce } from '@/core/feedback/TapGuard';
import { kopecks, NONE, signedKopecks } from '@/core/text/format';
import { createStyles } from '@/core/theme/theme';
import { statusBadge } from '@/features/money/operation/operationCard';
import { operationSign } from '@/features/money/rules/operationTotals';
import { TextLine } from '@/ui/cards/TextLine';
import { Badge } from '@/ui/controls/Badge';
import { type Catalogs, feedLine, kindLabel, openLabel } from './operationTexts';

interface MoneyOperationCardProps {
  operation: FinanceOperation;
  catalogs: Catalogs;
  onOpen: (operation: FinanceOperation) => void;
  /** At most two icon buttons, under the amount. */
  rightActions?: ReactNode;
}

/** One operation of the feed. */
export function MoneyOperationCard({ operation, catalogs, onOpen, rightActions }: MoneyOperationCardProps) {
  const styles = useStyles();
  const { amount, comment, operation_source, transaction_status: status } = operation;
  // Its sign alone picks the look: above zero the amount is signed and coloured as income, below
  // zero as expense, and at zero it stays grey without a sign.
  const sign = operationSign(operation);
  // May be empty, and then the card leaves the source out.
  const source = sourceLabel(operation_source, catalogs.sources);
  // An accepted status gets no badge, being the ordinary case; others do. An empty feed line is
  // replaced by `NONE`, so the card keeps its line of text.
  return (
    <View style={styles.card}>
      <Pressable
        {...tapsOnce}
        role="button"
        accessibilityLabel={openLabel(operation, catalogs.kinds)}
        style={({ pressed }) => [styles.main, pressed && styles.pressed]}
        onPress={() => onOpen(operation)}
      >
        <View style={styles.top}>
          <View style={styles.marks}>
            <Badge label={kindLabel(operation, catalogs.kinds)} tone="primary" />
            {source ? <Text style={styles.small}>{source}</Text> : null}
            {status && status !== 'accepted' ? <Badge {...statusBadge(status)} /> : null}
          </View>
          <Text style={[styles.amount, sign > 0 && styles.income, sign < 0 && styles.expense]}>
            {sign ? signedKopecks(amount, sign > 0) : kopecks(amount)}
          </Text>
        </View>
        <View style={[styles.lines, rightActions ? styles.besideActions : null]}>
          <TextLine text={feedLine(operation) || NONE} lines={2} />
          {comment ? (
            <Text style={styles.small} numberOfLines={2}>
              {comment}
            </Text>
          ) : null}
        </View>
      </Pressable>
      {/* Over the card, not inside its button: a press on them must not open it. */}
      {rightActions ? <View style={styles.actions}>{rightActions}</View> : null}
    </View>
  );
}

/**
 * `besideActions` keeps the text clear of the buttons laid over the corner: it leaves room for two
 * touch targets on the right, so a third button would cover the text. Were a target 48 wide, that
 * makes 96 on the right and a height of at least 40. `income` and `expense` set only the colour
 * and are applied after `amount`, whose grey they override.
 */
const useStyles = createStyles(({ colors, sizes, fonts, frames }) => ({
  card: frames.card,
  main: { gap: 6, paddingVertical: 10, paddingHorizontal: sizes.gap },
  pressed: { opacity: 0.7 },
  top: { flexDirection: 'row', alignItems: 'flex-start', gap: 8 },
  marks: { flex: 1, flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', columnGap: 6, rowGap: 4 },
  amount: { fontSize: fonts.md, fontWeight: '700', color: colors.textSecondary },
  income: { color: colors.income },
  expense: { color: colors.expense },
  lines: { gap: 2 },
  besideActions: { minHeight: sizes.touchTarget - 8, paddingRight: 2 * sizes.touchTarget },
  small: { fontSize: fonts.xs, color: colors.textSecondary },
  actions: { position: 'absolute', right: 4, bottom: 4, flexDirection: 'row', gap: 4 },
}));
