/*
 * Lays a title bar with a close button and the given content over the whole window, inside a
 * `Layer`. It holds no open state of its own: the button and the layer both report through
 * `onClose`, and the owner then stops drawing it. Losing the focus only hides the view, without a
 * call to `onClose`, so the owner still counts it as open and it returns with the focus.
 */
import { useIsFocused } from 'expo-router';
import type { PropsWithChildren } from 'react';
import { Pressable, StyleSheet, Text, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { Layer } from '@/core/feedback/Layer';
import { tapsOnce } from '@/core/feedback/TapGuard';
import { createStyles, useTheme } from '@/core/theme/theme';
import { Icon } from '@/ui/controls/Icon';

interface FullScreenViewProps extends PropsWithChildren {
  /**
   * Shown as the heading and also given to the layer as its label.
   */
  title: string;
  onClose: () => void;
}

/** Shows its content over the whole window; goes while another screen is open, and comes back with its own. */
export function FullScreenView({ title, onClose, children }: FullScreenViewProps) {
  const styles = useStyles();
  const { colors } = useTheme();
  // The layer reaches the window's edges, so the insets become padding inside the coloured screen:
  // the background fills the edges while bar and content keep clear of them.
  const { top, bottom, left, right } = useSafeAreaInsets();
  // Stands after the other hooks, so that the early return never changes their order. The content
  // is unmounted meanwhile; state that must outlast it, such as the first row of a list, has to be
  // kept by the owner.
  if (!useIsFocused()) return null;
  return (
    <Layer label={title} animation="slide" onClose={onClose} opaque>
      <View style={[styles.screen, { paddingTop: top, paddingBottom: bottom, paddingLeft: left, paddingRight: right }]}>
        <View style={styles.bar}>
          <Text style={styles.title} numberOfLines={1} role="heading">
            {title}
          </Text>
          <Pressable
            {...tapsOnce}
            role="button"
            accessibilityLabel="Свернуть список"
            hitSlop={8}
            style={styles.close}
            onPress={onClose}
          >
            <Icon name="close" size={20} color={colors.textSecondary} />
            <Text style={styles.closeText}>Свернуть</Text>
          </Pressable>
        </View>
        {children}
      </View>
    </Layer>
  );
}

/**
 * The title takes all the free width, which holds the close button at the right edge and cuts a
 * long title to one line.
 */
const useStyles = createStyles(({ colors, sizes, fonts }) => ({
  screen: { flex: 1, backgroundColor: colors.bgPrimary },
  bar: {
    minHeight: 52,
    flexDirection: 'row',
    alignItems: 'center',
    gap: sizes.gap,
    paddingHorizontal: 16,
    borderBottomWidth: StyleSheet.hairlineWidth,
    borderBottomColor: colors.border,
  },
  title: { flex: 1, fontSize: 17, fontWeight: '700', color: colors.text },
  close: { minHeight: sizes.touchTarget, flexDirection: 'row', alignItems: 'center', gap: 6 },
  closeText: { fontSize: fonts.md, color: colors.textSecondary },
}));
