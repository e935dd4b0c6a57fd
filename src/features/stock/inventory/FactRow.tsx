/*
 * Draws one line of a count with an input for the actual quantity. The row subscribes to its own
 * text in the shared store, and writes typed text back under the line's id before it calls
 * `onType`. Whether the text is wrong is worked out on each draw and not stored; focus is the only
 * local state. While the count is locked the field can't be edited.
 */
import { useState } from 'react';
import { Text, TextInput, View } from 'react-native';
import { type StoreApi, useStore } from 'zustand';
import type { InventoryCountLine } from '@/api/stock/inventory';
import { NUMBER_KEYS, SELECTS_ON_TAP } from '@/core/screen/keyboard';
import { createStyles, useTheme } from '@/core/theme/theme';
import { FieldError } from '@/ui/fields/FieldError';
import { useFieldStyles } from '@/ui/fields/fieldStyles';
import { type Facts, factText, isWrong } from './facts';
import { materialOf } from './inventoryCard';

interface FactRowProps {
  line: InventoryCountLine;
  facts: StoreApi<Facts>;
  /**
   * True while the count is being saved, posted or cancelled, so the text can't drift from what is
   * being sent.
   */
  locked: boolean;
  onType: () => void;
}

export function FactRow({ line, facts, locked, onType }: FactRowProps) {
  const styles = useStyles();
  const field = useFieldStyles();
  const { colors } = useTheme();
  // A keystroke draws this row anew, and no other.
  const text = useStore(facts, ({ typed }) => factText(line, typed));
  const wrong = isWrong(text);
  const [focused, setFocused] = useState(false);
  const type = (next: string) => {
    // zustand merges the top level only, so `busy` survives by itself but `typed` must be copied
    // by hand. Without the spread, typing in one line would drop the entries of the others.
    facts.setState(({ typed }) => ({ typed: { ...typed, [line.id]: next } }));
    onType();
  };
  return (
    <View style={styles.row}>
      <View style={styles.texts}>
        <Text numberOfLines={2} style={styles.title}>
          {materialOf(line)}
        </Text>
        <Text style={styles.book}>учёт {line.book_quantity}</Text>
      </View>
      <View style={styles.fact}>
        <View style={styles.box}>
          <TextInput
            accessibilityLabel={`Факт: ${materialOf(line)}`}
            placeholder="Факт"
            placeholderTextColor={colors.placeholder}
            keyboardType={NUMBER_KEYS}
            // After the first save each field holds a quantity, to be typed over.
            selectTextOnFocus={SELECTS_ON_TAP}
            value={text}
            onFocus={() => setFocused(true)}
            onBlur={() => setFocused(false)}
            onChangeText={type}
            editable={!locked}
            style={[field.input, styles.input, focused && styles.focused, wrong && field.wrong]}
          />
        </View>
        <FieldError text={wrong ? 'Введите число' : undefined} />
      </View>
    </View>
  );
}

/**
 * The input fills `box`, which has a fixed height because an absolutely placed child gives its
 * parent none. In the input's style list the error style comes after `focused`, so it wins where
 * both set the same property.
 */
const useStyles = createStyles(({ colors, sizes, fonts }) => ({
  row: { flexDirection: 'row', alignItems: 'center', gap: 10, paddingBottom: 10 },
  texts: { flex: 1 },
  title: { fontSize: fonts.md, color: colors.text },
  book: { fontSize: fonts.sm, color: colors.textSecondary },
  fact: { width: 110 },
  // Out of the flow, so that a keystroke doesn't lay out the whole screen anew.
  box: { height: sizes.inputHeight },
  input: { position: 'absolute', inset: 0 },
  focused: { borderColor: colors.link },
}));
