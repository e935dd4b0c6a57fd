/*
 * Draws the block above the tool list with the sort order, the buttons for adding tools and the
 * totals. It keeps no state: choices and presses go up to the screen through the callbacks, and
 * the totals are worked out anew from the tools passed in at each render.
 */
import { View } from 'react-native';
import type { Tool } from '@/api/tools/tools';
import { joinParts } from '@/core/text/text';
import { createStyles } from '@/core/theme/theme';
import { CollapseSection } from '@/ui/controls/CollapseSection';
import { PrimaryButton } from '@/ui/controls/PrimaryButton';
import { SummaryBar } from '@/ui/lists/SummaryBar';
import { type TitleSort, TitleSortChips } from '@/ui/lists/titleSort';
import { inventoryFigures } from './registerRules';

interface InventorySummaryProps {
  /**
   * Absent until the tools have been read.
   */
  tools?: readonly Tool[];
  sort: TitleSort;
  onSort: (sort: TitleSort) => void;
  onCreate: () => void;
  onImport: () => void;
}

/** The order, the two ways to add tools, and the figures; folded on a phone. */
export function InventorySummary({ tools, sort, onSort, onCreate, onImport }: InventorySummaryProps) {
  const styles = useStyles();
  // Missing tools count as an empty list, so the block and its buttons are usable before the first
  // read ends.
  const figures = inventoryFigures(tools ?? []);
  // The same figures fill the one-line summary and the bar inside, so the two can't disagree.
  return (
    <CollapseSection
      title="Действия и сводка"
      summary={joinParts(figures.map(({ label, value }) => `${label}: ${value}`))}
    >
      <View style={styles.row}>
        <View>
          <TitleSortChips value={sort} onChange={onSort} padded={false} />
        </View>
        <View style={styles.buttons}>
          <PrimaryButton title="Завести инструмент" onPress={onCreate} style={styles.button} />
          <PrimaryButton title="Импорт из файла" variant="secondary" onPress={onImport} style={styles.button} />
        </View>
      </View>
      <SummaryBar items={figures} />
    </CollapseSection>
  );
}

/**
 * The row wraps, and the buttons grow to fill the line they land on.
 */
const useStyles = createStyles(({ sizes }) => ({
  row: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignItems: 'center',
    justifyContent: 'space-between',
    gap: 8,
    paddingHorizontal: sizes.screenPadding,
    paddingTop: 4,
    paddingBottom: 8,
  },
  buttons: { maxWidth: '100%', flexDirection: 'row', flexWrap: 'wrap', gap: 8 },
  button: { flexGrow: 1 },
}));
