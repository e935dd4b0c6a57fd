/*
 * Shows the object's present stock as a collapsible section, with quantities and costs from the
 * consumption report and titles from the balances. Either may be absent: without a report the
 * section counts 0 items and zero money, without balances the lines fall back to ids.
 */
import { Text, View } from 'react-native';
import type { ConsumptionReport } from '@/api/stock/consumption';
import type { StockBalance } from '@/api/stock/stock';
import { money, quantityText } from '@/core/text/format';
import { createStyles } from '@/core/theme/theme';
import { TextLine } from '@/ui/cards/TextLine';
import { CollapseSection } from '@/ui/controls/CollapseSection';

interface StockOnObjectProps {
  report?: ConsumptionReport;
  /** They give the titles: the report knows its materials by id alone. */
  balances?: StockBalance[];
}

export function StockOnObject({ report, balances = [] }: StockOnObjectProps) {
  const styles = useStyles();
  const stock = report?.stock ?? [];
  // If a material occurs in several balances, the last title wins. Looking up by id keeps the
  // report's own order and leaves out balances that the report doesn't list.
  const titles = new Map(balances.map(({ material_id, material_title }) => [material_id, material_title]));
  return (
    <CollapseSection
      title="Остаток на объекте сейчас"
      summary={`${stock.length} позиций · ${money(report?.totals.stock_amount ?? 0)}`}
    >
      {stock.map(({ material_id, quantity, cost }) => (
        <View key={material_id} style={styles.line}>
          <Text style={styles.title} numberOfLines={1}>
            {titles.get(material_id) || material_id}
          </Text>
          <TextLine text={`${quantityText(quantity)} · ${money(cost ?? 0)}`} />
        </View>
      ))}
    </CollapseSection>
  );
}

const useStyles = createStyles(({ colors, sizes, fonts }) => ({
  line: { flexDirection: 'row', gap: sizes.gap, paddingVertical: 6, paddingHorizontal: sizes.gap },
  title: { flex: 1, fontSize: fonts.sm, color: colors.textSecondary },
}));
