import { Text } from 'react-native';
import type { Roubles } from '@/api/common/types';
import { money, unbroken } from '@/core/text/format';
import { createStyles } from '@/core/theme/theme';

/** A piece of a text line: an amount in bold after its label. */
export function SumText({ label, amount, after = '' }: { label: string; amount?: Roubles | null; after?: string }) {
  const styles = useStyles();
  return (
    <>
      {label}: <Text style={styles.amount}>{unbroken(money(amount))}</Text>
      {unbroken(after)}
    </>
  );
}

const useStyles = createStyles(({ colors }) => ({ amount: { fontWeight: '700', color: colors.text } }));
