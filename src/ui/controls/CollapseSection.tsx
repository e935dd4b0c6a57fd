/*
 * Shows its children under a header that opens and closes them, or without any header once the
 * window is wide enough. The window width is read anew on each render, and the folded state lives
 * in the component, apart from the width. So a window that grows and then shrinks again comes back
 * to the state the user left.
 */
import { type PropsWithChildren, useState } from 'react';
import { Pressable, type StyleProp, StyleSheet, Text, useWindowDimensions, View, type ViewStyle } from 'react-native';
import { tapsOnce } from '@/core/feedback/TapGuard';
import { createStyles, useTheme } from '@/core/theme/theme';
import { Icon } from './Icon';

interface CollapseSectionProps extends PropsWithChildren {
  title: string;
  /** Says in one line what stands inside. */
  summary?: string;
  defaultOpen?: boolean;
  /** From this window width on the content always shows, without a header. */
  desktopBreakpoint?: number;
  style?: StyleProp<ViewStyle>;
}

/** A block that folds behind a one-line header on narrow windows. */
export function CollapseSection(props: CollapseSectionProps) {
  const { title, summary, defaultOpen = false, desktopBreakpoint = 900, style, children } = props;
  const styles = useStyles();
  const { colors } = useTheme();
  const { width } = useWindowDimensions();
  // `defaultOpen` counts only on the first render; changing it later neither opens nor closes the
  // block.
  const [open, setOpen] = useState(defaultOpen);
  // The breakpoint itself is wide: with the default of 900, a width of 899 has the header and 900
  // doesn't.
  const wide = width >= desktopBreakpoint;
  // Closed content isn't rendered at all, not just hidden, so state kept inside the children is
  // lost on folding. What must survive has to live above this component.
  return (
    <View style={style}>
      {!wide && (
        <Pressable
          role="button"
          accessibilityLabel={`${open ? 'Свернуть' : 'Показать'}: ${title}`}
          aria-expanded={open}
          {...tapsOnce}
          style={({ pressed }) => [styles.header, pressed && styles.pressed]}
          onPress={() => setOpen(!open)}
        >
          <View style={styles.texts}>
            <Text style={styles.title} numberOfLines={1}>
              {title}
            </Text>
            {summary ? (
              <Text style={styles.summary} numberOfLines={1}>
                {summary}
              </Text>
            ) : null}
          </View>
          <Icon name={open ? 'chevron-up' : 'chevron-down'} size={20} color={colors.textSecondary} />
        </Pressable>
      )}
      {(wide || open) && children}
    </View>
  );
}

/**
 * The title and summary share the width left of the chevron through `flex: 1`, and each is cut to
 * one line.
 */
const useStyles = createStyles(({ colors, fonts }) => ({
  header: {
    minHeight: 48,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 8,
    paddingHorizontal: 16,
    paddingVertical: 6,
    borderTopWidth: StyleSheet.hairlineWidth,
    borderBottomWidth: StyleSheet.hairlineWidth,
    borderColor: colors.border,
    backgroundColor: colors.bgSecondary,
  },
  pressed: { opacity: 0.7 },
  texts: { flex: 1 },
  title: { fontSize: 14, fontWeight: '600', color: colors.text },
  summary: { fontSize: fonts.xs, color: colors.textSecondary },
}));
