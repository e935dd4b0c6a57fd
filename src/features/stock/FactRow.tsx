/*
 * Draws one line of an inventory count: material, book quantity and a field for the counted one.
 * The text lives in a zustand store shared by the count's lines and keyed by line id; the row
 * reads its own entry and writes each change straight back.
 */
import { Text, View } from 'react-native';
import { type StoreApi, useStore } from 'zustand';
import type { InventoryCountLine } from '@/api/inventory';
import { createStyles } from '@/core/theme';
import { TextField } from '@/ui/TextField';
import { type FactTexts, isWrong } from './facts';
import { materialOf } from './inventoryCard';

interface FactRowProps {
  line: InventoryCountLine;
  texts: StoreApi<FactTexts>;
  locked: boolean;
}

export function FactRow({ line, texts, locked }: FactRowProps) {
  const styles = useStyles();
  // The selector yields a plain string, so typing in another line doesn't redraw this row. A line
  // without an entry shows as blank, and `isWrong` doesn't count a blank as an error.
  const text = useStore(texts, (typed) => typed[line.id] ?? '');
  return (
    <View style={styles.row}>
      <Text numberOfLines={2} style={styles.title}>
        {`${materialOf(line)} · учёт ${line.book_quantity}`}
      </Text>
      <TextField
        placeholder="Факт"
        accessibilityLabel={`Факт: ${materialOf(line)}`}
        keyboardType="numeric"
        value={text}
        onChangeText={(next) => texts.setState({ [line.id]: next })}
        editable={!locked}
        error={isWrong(text) ? 'Введите число' : undefined}
        style={styles.fact}
      />
    </View>
  );
}

const useStyles = createStyles(({ colors, fonts }) => ({
  row: { flexDirection: 'row', alignItems: 'center', gap: 10 },
  title: { flex: 1, fontSize: fonts.md, color: colors.text },
  fact: { width: 110 },
}));
