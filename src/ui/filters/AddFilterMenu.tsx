/*
 * Draws a floating sheet that lists the filters it is given and scrolls when they outgrow it. A
 * pick goes from AddFilterList through choose to the caller, which holds the list of filters and
 * decides when the menu is mounted. Nothing is remembered here between openings.
 */
import { ScrollView, useWindowDimensions } from 'react-native';
import { createStyles } from '@/core/theme/theme';
import { Sheet } from '@/ui/sheets/Sheet';
import { SheetHeader } from '@/ui/sheets/SheetHeader';
import { AddFilterList } from './AddFilterList';
import type { FilterSpec } from './filterSpecs';

interface AddFilterMenuProps {
  specs: readonly FilterSpec[];
  onAdd: (key: string) => void;
  onClose: () => void;
}

/** The small window from which a wide screen's filters are added. */
export function AddFilterMenu({ specs, onAdd, onClose }: AddFilterMenuProps) {
  const styles = useStyles();
  const { height } = useWindowDimensions();
  // Closing follows each pick, so adding two filters takes two openings; the sheet of a narrow
  // window uses AddFilterList directly and stays open.
  const choose = (key: string) => {
    onAdd(key);
    onClose();
  };
  return (
    <Sheet label="Добавить фильтр" onClose={onClose} animation="fade" style={[styles.panel, { top: height * 0.18 }]}>
      <SheetHeader title="Добавить фильтр" closeLabel="Закрыть меню фильтров" onClose={onClose} />
      <ScrollView style={styles.scroller}>
        <AddFilterList specs={specs} onAdd={choose} />
      </ScrollView>
    </Sheet>
  );
}

const useStyles = createStyles(({ colors }) => ({
  panel: {
    position: 'absolute',
    width: '92%',
    maxWidth: 420,
    maxHeight: '70%',
    padding: 12,
    paddingBottom: 12,
    borderWidth: 1,
    borderRadius: 16,
    borderColor: colors.border,
  },
  scroller: { flexGrow: 0, flexShrink: 1, maxHeight: 420 },
}));
