/*
 * Shows a titled sheet with one pressable row for each distinct value, and marks the row whose
 * value is the current one. It holds no state: a press is reported through `onPick`, and the owner
 * decides what that changes. A search box or a creation button comes in as `children`, while the
 * owner passes options that are already filtered.
 */
import type { PropsWithChildren } from 'react';
import { FlatList, Pressable, StyleSheet, Text } from 'react-native';
import { EmptyState } from '@/core/feedback/StateViews';
import { tapsFreely } from '@/core/feedback/TapGuard';
import { createStyles, useTheme } from '@/core/theme/theme';
import { chosenState } from '@/ui/controls/chosenState';
import { Icon } from '@/ui/controls/Icon';
import { Sheet } from '@/ui/sheets/Sheet';
import { type SelectOption, uniqueOptions } from './options';

interface OptionSheetProps extends PropsWithChildren {
  title?: string;
  options: readonly SelectOption[];
  value?: string | null;
  /**
   * Picking doesn't call `onClose`; the owner has to take the sheet away itself.
   */
  onPick: (value: string) => void;
  onClose: () => void;
  /**
   * Shown for an empty list, whether nothing was offered or a search found nothing.
   */
  emptyText: string;
  /** Marks the chosen row with a check as well. */
  checked?: boolean;
  /** Keeps its height while a search shortens the list. */
  tall?: boolean;
}

/** The list that a field opens to pick from; `children` stand above the options. */
export function OptionSheet(props: OptionSheetProps) {
  const { title, options, value, onPick, onClose, emptyText, checked = false, tall = false, children } = props;
  const styles = useStyles();
  const { colors } = useTheme();
  return (
    <Sheet title={title || 'Выбор'} onClose={onClose} style={[styles.sheet, tall && styles.tall]}>
      {children}
      <FlatList
        data={uniqueOptions(options)}
        keyExtractor={(option) => option.value}
        // Every row that is drawn ahead is drawn again at each keystroke of a search.
        windowSize={5}
        keyboardShouldPersistTaps="handled"
        style={styles.list}
        contentContainerStyle={styles.content}
        ListEmptyComponent={<EmptyState text={emptyText} />}
        renderItem={({ item }) => {
          // Compared strictly, so null or undefined marks no row.
          const chosen = item.value === value;
          return (
            <Pressable
              role="button"
              {...chosenState(chosen)}
              {...tapsFreely}
              style={styles.row}
              onPress={() => onPick(item.value)}
            >
              <Text style={[styles.text, chosen && styles.chosen]}>{item.label}</Text>
              {chosen && checked && <Icon name="check" size={18} color={colors.link} />}
            </Pressable>
          );
        }}
      />
    </Sheet>
  );
}

/**
 * The sheet grows with its rows up to 80% of the height; beyond that the list shrinks and scrolls,
 * and what stands above it stays in place. A tall sheet has that height from the start.
 */
const useStyles = createStyles(({ colors }) => ({
  sheet: { maxHeight: '80%' },
  tall: { height: '80%' },
  list: { flexGrow: 0, flexShrink: 1 },
  content: { paddingBottom: 8 },
  row: {
    minHeight: 48,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
    gap: 8,
    paddingVertical: 8,
    borderBottomWidth: StyleSheet.hairlineWidth,
    borderBottomColor: colors.border,
  },
  text: { flexShrink: 1, fontSize: 16, color: colors.text },
  chosen: { color: colors.link },
}));
