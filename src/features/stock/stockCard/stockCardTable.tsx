/*
 * Describes the same movements as StockCardRow, but as columns for a wide window. Short facts go
 * into cells, and what doesn't fit a column goes below them through UnderCells: details, warnings
 * and the reversal link. The specification is a plain function of the unit and the two callbacks,
 * and the sheet builds it anew on each render.
 */
import { View } from 'react-native';
import { knownMoney, quantityText } from '@/core/text/format';
import { createStyles } from '@/core/theme/theme';
import { MovementLine } from '@/features/stock/movement/MovementLine';
import { movementDay, reversalText, routeText, typeLabel } from '@/features/stock/movement/movementLines';
import { ReverseLink } from '@/features/stock/movement/Reversal';
import type { TableSpec } from '@/ui/lists/Table';
import type { EntryActions } from './StockCardRow';
import { type StockCardEntry, tableDetails, tableParties, tableWarning } from './stockCardRules';

/** The stock card in a wide window. The card's unit stands in where a movement has none. */
export const stockCardTable = (
  unit: string | null | undefined,
  { onOpen, onReverse }: EntryActions,
): TableSpec<StockCardEntry> => ({
  columns: [
    { title: 'Дата', width: 90, cell: movementDay },
    { title: 'Операция', width: 104, cell: typeLabel },
    { title: 'Кол-во', width: 84, right: true, cell: (entry) => quantityText(entry.quantity, entry.unit || unit) },
    { title: 'Откуда → Куда', width: 150, share: 1.5, cell: routeText },
    { title: 'Контрагент / документ', width: 140, share: 1.3, cell: tableParties },
    { title: 'Сумма', width: 96, right: true, cell: ({ amount }) => knownMoney(amount) },
    {
      title: 'Остаток',
      width: 100,
      right: true,
      // An object instead of plain text, because this cell is also set in bold. The unit falls
      // back to the card's as in the quantity column, so both figures of a row read alike.
      cell: (entry) => ({ text: quantityText(entry.running_balance, entry.unit || unit), bold: true }),
    },
  ],
  onPress: onOpen,
  label: () => 'Открыть карточку движения',
  // Only the reversal callback goes down there, since opening belongs to the press on the row
  // itself.
  below: (entry) => <UnderCells entry={entry} onReverse={onReverse} />,
});

/**
 * The link stands beside the texts and not among them, so it keeps its place however many of the
 * three lines are present. Details may take two lines, as a comment and a sale's costs share them.
 */
function UnderCells({ entry, onReverse }: Pick<EntryActions, 'onReverse'> & { entry: StockCardEntry }) {
  const styles = useStyles();
  return (
    <View style={styles.row}>
      <View style={styles.texts}>
        <MovementLine text={tableDetails(entry)} lines={2} />
        <MovementLine text={tableWarning(entry)} danger />
        <MovementLine text={reversalText(entry)} danger />
      </View>
      <ReverseLink movement={entry} onReverse={onReverse} />
    </View>
  );
}

const useStyles = createStyles(({ sizes }) => ({
  row: { flexDirection: 'row', alignItems: 'center', gap: sizes.gap },
  texts: { flex: 1, gap: 2 },
}));
