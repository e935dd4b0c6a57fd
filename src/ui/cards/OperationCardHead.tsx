/*
 * Draws the top of a card: title with an optional badge, then a one-line subtitle, then the amount
 * with its caption. It keeps no state, and a part that is not given takes no room. The card
 * spreads all its props into it, and only the four picked here are used.
 */
import { Text, View } from 'react-native';
import { createStyles, useTheme } from '@/core/theme/theme';
import { Badge } from '@/ui/controls/Badge';
import { amountText, type OperationCardModel } from './operationCardModel';

type HeadProps = Pick<OperationCardModel, 'title' | 'subtitle' | 'badge' | 'amount'>;

/** What the record is, how it stands and what it is worth. */
export function OperationCardHead({ title, subtitle, badge, amount }: HeadProps) {
  const styles = useStyles();
  const { colors } = useTheme();
  // Looked up by the amount's sign, not its size. The key -1 is quoted because a bare negative
  // number can't be a property name; indexing with the number -1 finds it all the same.
  const amountColor = { '-1': colors.danger, 0: colors.text, 1: colors.link };
  return (
    <View style={styles.head}>
      <View style={styles.titleLine}>
        <Text style={styles.title} role="heading" testID="operation-card-title">
          {title}
        </Text>
        {badge && <Badge {...badge} style={styles.badge} />}
      </View>
      {subtitle ? (
        <Text style={styles.subtitle} numberOfLines={1}>
          {subtitle}
        </Text>
      ) : null}
      {amount && (
        <View style={styles.amountLine}>
          <Text style={[styles.amount, { color: amountColor[amount.sign] }]} testID="operation-card-amount">
            {amountText(amount)}
          </Text>
          {amount.caption ? <Text style={styles.caption}>{amount.caption}</Text> : null}
        </View>
      )}
    </View>
  );
}

/**
 * The badge doesn't shrink but is held to half the line, while the title may shrink, so a long
 * title wraps beside the badge and doesn't push it out.
 */
const useStyles = createStyles(({ colors, fonts }) => ({
  head: { gap: 4 },
  titleLine: { flexDirection: 'row', alignItems: 'flex-start', justifyContent: 'space-between', gap: 8 },
  title: { flexShrink: 1, fontSize: fonts.xl, fontWeight: '700', color: colors.text },
  subtitle: { fontSize: fonts.sm, color: colors.textSecondary },
  amountLine: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'baseline', columnGap: 8 },
  amount: { fontSize: fonts.xxl, fontWeight: '700' },
  caption: { fontSize: fonts.xs, color: colors.textSecondary },
  badge: { flexShrink: 0, maxWidth: '50%' },
}));
