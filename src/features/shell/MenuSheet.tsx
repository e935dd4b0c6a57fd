/*
 * Puts the foldable menu into a sheet, which closes by its own means, by the header's button, or
 * when a menu row is pressed.
 */
import { ScrollView } from 'react-native';
import { createStyles } from '@/core/theme/theme';
import { Sheet } from '@/ui/sheets/Sheet';
import { SheetHeader } from '@/ui/sheets/SheetHeader';
import { MenuTree } from './MenuTree';

export function MenuSheet({ onClose }: { onClose: () => void }) {
  const styles = useStyles();
  return (
    <Sheet label="Меню" onClose={onClose} style={styles.sheet}>
      <SheetHeader title="Меню" closeLabel="Закрыть меню" onClose={onClose} />
      <ScrollView>
        <MenuTree collapsible onNavigate={onClose} />
      </ScrollView>
    </Sheet>
  );
}

/**
 * Leaves part of the screen visible above; a longer menu scrolls inside.
 */
const useStyles = createStyles(() => ({ sheet: { maxHeight: '75%' } }));
