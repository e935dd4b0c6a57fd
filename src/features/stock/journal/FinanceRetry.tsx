/*
 * Decides whether a sale's failed posting can be repeated, and draws the warning with its retry
 * link for the journal's table and its narrow rows.
 */
import { View } from 'react-native';
import type { MaterialMovement } from '@/api/stock/movements';
import { createStyles } from '@/core/theme/theme';
import { MovementLine } from '@/features/stock/movement/MovementLine';
import { financeWarning, isSale } from '@/features/stock/movement/movementLines';
import { TextLink } from '@/ui/controls/TextLink';

export interface FinanceRetryProps {
  movement: MaterialMovement;
  /**
   * The return type is left open, so an asynchronous handler fits too; this component makes no use
   * of the result.
   */
  onRetryFinance: (movement: MaterialMovement) => unknown;
}

/**
 * Both conditions must hold: a warning on a movement that is not a sale offers no retry. Callers
 * test this before they draw the component, which doesn't test it again.
 */
export const needsRetry = (movement: MaterialMovement) => isSale(movement) && financeWarning(movement) !== null;

/** Says that the money of a sale did not reach the ledger, and offers to post it again. */
export function FinanceRetry({ movement, onRetryFinance, lines }: FinanceRetryProps & { lines: number }) {
  const styles = useStyles();
  return (
    <View style={styles.row}>
      <MovementLine text={financeWarning(movement)} danger lines={lines} />
      <TextLink
        title="Повторить проводку"
        label="Повторить проводки продажи"
        onPress={() => onRetryFinance(movement)}
      />
    </View>
  );
}

const useStyles = createStyles(({ sizes }) => ({
  row: { width: '100%', flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', columnGap: sizes.gap },
}));
