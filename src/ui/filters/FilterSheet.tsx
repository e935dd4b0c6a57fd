/*
 * Shows the filter controls of a narrow window in a bottom-padded sheet with three parts: a
 * header, a scrolling body and a footer with the reset and the main button. The controls and the
 * reset button arrive ready-made from FilterFrame, which also mounts and unmounts the sheet. The
 * header, the main button and the sheet itself share one onClose.
 */
import type { PropsWithChildren, ReactNode } from 'react';
import { Pressable, ScrollView, Text, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { createStyles } from '@/core/theme/theme';
import { Sheet } from '@/ui/sheets/Sheet';
import { SheetHeader } from '@/ui/sheets/SheetHeader';

interface FilterSheetProps extends PropsWithChildren {
  resultCount?: number | null;
  /** Stands beside the main button. */
  reset: ReactNode;
  onClose: () => void;
}

/** The filters of a narrow window. Every change counts at once, so the main button only closes. */
export function FilterSheet({ resultCount, reset, onClose, children }: FilterSheetProps) {
  const styles = useStyles();
  // The larger of the two wins, they are not added: an inset of 34 gives 34, and a screen without
  // one gets 12.
  const { bottom } = useSafeAreaInsets();
  // A count of 0 is a number and appears on the button; null or undefined leaves the bare word.
  const hasCount = typeof resultCount === 'number';
  return (
    <Sheet label="Фильтры" onClose={onClose} style={[styles.sheet, { paddingBottom: Math.max(bottom, 12) }]}>
      <View style={styles.head}>
        <SheetHeader title="Фильтры" closeLabel="Закрыть фильтры" onClose={onClose} />
      </View>
      <ScrollView style={styles.scroller} contentContainerStyle={styles.body} keyboardShouldPersistTaps="handled">
        {children}
      </ScrollView>
      <View style={styles.footer}>
        {reset}
        <Pressable
          role="button"
          accessibilityLabel={hasCount ? `Показать: ${resultCount}` : 'Показать'}
          style={styles.show}
          onPress={onClose}
        >
          <Text style={styles.showText}>{hasCount ? `Показать (${resultCount})` : 'Показать'}</Text>
        </Pressable>
      </View>
    </Sheet>
  );
}

/**
 * The scroller may shrink but not grow, so a few filters make a low sheet, while many scroll
 * within the 85% limit and leave the footer in sight.
 */
const useStyles = createStyles(({ colors, sizes, fonts }) => ({
  sheet: { maxHeight: '85%', padding: 0, backgroundColor: colors.bgPrimary },
  head: { paddingLeft: 16, paddingRight: 6, paddingTop: 6 },
  scroller: { flexGrow: 0, flexShrink: 1 },
  body: { padding: 16, gap: 12 },
  footer: { flexDirection: 'row', gap: 12, paddingHorizontal: 16, paddingTop: 12 },
  show: {
    flex: 1,
    minHeight: sizes.buttonMinHeight,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: sizes.radius,
    backgroundColor: colors.button,
  },
  showText: { fontSize: fonts.md, fontWeight: '600', color: colors.buttonText },
}));
