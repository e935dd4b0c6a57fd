/*
 * Lists how many pieces of each tool lie at each location, with overall figures above. One load
 * feeds both, so the figures always cover the same balances as the rows. Nothing is changed here;
 * a row leads to the card of its tool.
 */
import { Pressable, View } from 'react-native';
import { getToolBalances, type ToolBalance } from '@/api/tools/tools';
import { tapsOnce } from '@/core/feedback/TapGuard';
import { useLoad } from '@/core/screen/useLoad';
import { knownMoney } from '@/core/text/format';
import { joinParts } from '@/core/text/text';
import { createStyles, useTheme } from '@/core/theme/theme';
import { TextLine } from '@/ui/cards/TextLine';
import { Icon } from '@/ui/controls/Icon';
import { LoadedList } from '@/ui/lists/LoadedList';
import { SummaryBar } from '@/ui/lists/SummaryBar';
import { balanceFigures } from './registerRules';
import { openToolCard } from './ToolRow';

/**
 * The tool id alone would repeat, since one tool may have balances at several locations. A
 * location without an id takes the word main, so tool 7 with type x gives '7-x-main'.
 */
const keyOf = ({ tool_id, location_type, location_id }: ToolBalance) =>
  `${tool_id}-${location_type}-${location_id ?? 'main'}`;

/**
 * The figures wait for the data, while the list is there from the start and gets the load itself
 * to show its state. An empty answer is still an array, so the bar then shows above the text of
 * the empty list.
 */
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

/**
 * The location and the inventory number share one muted line, and a balance without a number
 * leaves that part out.
 */
function BalanceRow({ balance }: { balance: ToolBalance }) {
  const { tool_id, tool_title, location_name, inventory_number, quantity, avg_price } = balance;
  const styles = useStyles();
  const { colors } = useTheme();
  // An empty result means that no price can be shown, and the row then says so instead of giving a
  // figure per piece.
  const price = knownMoney(avg_price);
  return (
    <Pressable
      {...tapsOnce}
      role="button"
      accessibilityLabel={`${tool_title}: открыть карточку`}
      style={({ pressed }) => [styles.row, pressed && styles.pressed]}
      onPress={() => openToolCard(tool_id)}
    >
      <View style={styles.texts}>
        <TextLine text={tool_title} kind="strong" lines={1} />
        <TextLine text={joinParts([location_name, inventory_number && `инв. № ${inventory_number}`])} kind="muted" />
      </View>
      <View style={styles.figures}>
        <TextLine text={`${quantity} шт`} kind="strong" />
        <TextLine text={price ? `${price} / шт` : 'без цены'} kind="muted" />
      </View>
      <Icon name="chevron-right" color={colors.textSecondary} />
    </Pressable>
  );
}

/**
 * The texts take the width that is left, so a long title is cut to its one line and does not push
 * the figures or the arrow out.
 */
const useStyles = createStyles(({ sizes, frames }) => ({
  row: { ...frames.card, flexDirection: 'row', alignItems: 'center', gap: 8, padding: sizes.gap },
  pressed: { opacity: 0.7 },
  texts: { flex: 1, gap: 4 },
  figures: { alignItems: 'flex-end', gap: 4 },
}));
