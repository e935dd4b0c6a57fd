/*
 * Draws one balance as a pressable card: material, place, quantity with optional details, and
 * amount. Details that don't apply are passed to `joinParts` as false and leave no trace in the
 * line. The amount comes from `balanceAmount`, the price check from `hasPrice`, both in the shared
 * stock rules.
 */
import { Text } from 'react-native';
import { placeLabel } from '@/api/stock/places';
import type { StockBalance } from '@/api/stock/stock';
import { money, quantityText, unbroken } from '@/core/text/format';
import { isGiven } from '@/core/text/numbers';
import { joinParts } from '@/core/text/text';
import { createStyles } from '@/core/theme/theme';
import { balanceAmount, hasPrice } from '@/features/stock/rules/stockSums';
import { RecordCard } from '@/ui/cards/RecordCard';
import { TextLine } from '@/ui/cards/TextLine';
import { TRANSIT_LABEL } from './balanceFilter';

export function BalanceRow({ balance, onPress }: { balance: StockBalance; onPress: () => void }) {
  const styles = useStyles();
  const { material_title, location_type, location_name, is_transit, quantity, unit, reserved, available } = balance;
  // A missing reserve counts as zero. The free quantity is shown only beside a reserve: with 3
  // reserved and 7 available both appear, while with nothing reserved both are left out, even if
  // `available` is given.
  const isReserved = (reserved ?? 0) > 0;
  const details = joinParts([
    isReserved && `резерв ${quantityText(reserved)}`,
    isReserved && isGiven(available) && `свободно ${quantityText(available)}`,
    hasPrice(balance) && `средняя ${unbroken(money(balance.avg_price))}`,
  ]);
  return (
    <RecordCard onPress={onPress} accessibilityLabel={`Остаток: ${material_title}, открыть карточку`}>
      <TextLine text={material_title} kind="strong" lines={2} />
      <Text style={styles.line}>{is_transit ? TRANSIT_LABEL : placeLabel(location_type, location_name)}</Text>
      <Text style={styles.line}>
        Остаток: <Text style={styles.figure}>{quantityText(quantity, unit)}</Text>
        {details && ` · ${details}`}
      </Text>
      <Text style={styles.line}>
        Сумма: <Text style={styles.figure}>{money(balanceAmount(balance))}</Text>
      </Text>
    </RecordCard>
  );
}

const useStyles = createStyles(({ colors, fonts }) => ({
  line: { fontSize: fonts.sm, color: colors.textSecondary },
  figure: { fontWeight: '700', color: colors.text },
}));
