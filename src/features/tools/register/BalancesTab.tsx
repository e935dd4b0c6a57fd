import { Pressable, Text, View } from 'react-native';
import { getToolBalances, type ToolBalance } from '@/api/tools/tools';
import { useLoad } from '@/core/screen/useLoad';
import { knownMoney } from '@/core/text/format';
import { joinParts } from '@/core/text/text';
import { createStyles, useTheme } from '@/core/theme/theme';
import { Icon } from '@/ui/controls/Icon';
import { LoadedList } from '@/ui/lists/LoadedList';
import { SummaryBar } from '@/ui/lists/SummaryBar';
import { balanceFigures } from './registerRules';
import { openToolCard } from './ToolRow';

const keyOf = ({ tool_id, location_type, location_id }: ToolBalance) =>
  `${tool_id}-${location_type}-${location_id ?? 'main'}`;

export function BalancesTab() {
  const balances = useLoad([], (org) => getToolBalances(org), 'Не удалось загрузить данные');
  return (
    <>
      {balances.data && <SummaryBar items={balanceFigures(balances.data)} />}
      <LoadedList
        load={balances}
        data={balances.data ?? []}
        keyExtractor={keyOf}
        renderItem={(balance) => <BalanceRow balance={balance} />}
        emptyText="Остатков нет"
      />
    </>
  );
}

function BalanceRow({ balance }: { balance: ToolBalance }) {
  const { tool_id, tool_title, location_name, inventory_number, quantity, avg_price } = balance;
  const styles = useStyles();
  const { colors } = useTheme();
  const price = knownMoney(avg_price);
  return (
    <Pressable
      role="button"
      accessibilityLabel={`${tool_title}: открыть карточку`}
      style={({ pressed }) => [styles.row, pressed && styles.pressed]}
      onPress={() => openToolCard(tool_id)}
    >
      <View style={styles.texts}>
        <Text style={styles.strong} numberOfLines={1}>
          {tool_title}
        </Text>
        <Text style={styles.line}>{joinParts([location_name, inventory_number && `инв. № ${inventory_number}`])}</Text>
      </View>
      <View style={styles.figures}>
        <Text style={styles.strong}>{`${quantity} шт`}</Text>
        <Text style={styles.line}>{price ? `${price} / шт` : 'без цены'}</Text>
      </View>
      <Icon name="chevron-right" color={colors.textSecondary} />
    </Pressable>
  );
}

const useStyles = createStyles(({ colors, sizes, fonts }) => ({
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 8,
    padding: sizes.gap,
    borderWidth: 1,
    borderRadius: sizes.radiusLg,
    borderColor: colors.border,
    backgroundColor: colors.card,
  },
  pressed: { opacity: 0.7 },
  texts: { flex: 1, gap: 4 },
  figures: { alignItems: 'flex-end', gap: 4 },
  strong: { fontSize: fonts.md, fontWeight: '600', color: colors.text },
  line: { fontSize: fonts.sm, color: colors.textSecondary },
}));
