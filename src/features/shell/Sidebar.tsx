/*
 * Draws the side column of larger windows: brand and theme switch on top, the scrolling menu in
 * the middle, the sign-out button at the bottom. The scroll position lives in a module variable
 * shared by all mounted sidebars: scrolling one writes it, and a sidebar whose screen gains focus
 * jumps to it.
 */
import { useFocusEffect } from 'expo-router';
import { useCallback, useRef } from 'react';
import { Pressable, ScrollView, Text, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { createStyles, useTheme } from '@/core/theme/theme';
import { TextLine } from '@/ui/cards/TextLine';
import { Icon } from '@/ui/controls/Icon';
import { MenuTree } from './MenuTree';
import { ThemeSwitch } from './ThemeSwitch';
import { useSignOut } from './useSignOut';

// Each screen has a sidebar of its own; the menu stays where it was scrolled to.
let scrolledTo = 0;

/**
 * Compact narrows the bar from 260 to 220, as its style comes later in the array and overrides the
 * width, and it is also handed to the menu tree.
 */
export function Sidebar({ compact }: { compact: boolean }) {
  const styles = useStyles();
  const { colors } = useTheme();
  const { top, bottom } = useSafeAreaInsets();
  const signOut = useSignOut();
  const menu = useRef<ScrollView>(null);
  // The empty dependency list keeps the callback the same between renders, so the jump happens on
  // focus. A new callback per render would run the effect again and pull the menu while it is in
  // use. The offset is read when the effect runs, so it includes scrolling done in another
  // screen's sidebar.
  useFocusEffect(useCallback(() => menu.current?.scrollTo({ y: scrolledTo, animated: false }), []));
  return (
    <View style={[styles.bar, compact && styles.compact, { paddingTop: top + 12, paddingBottom: bottom + 8 }]}>
      <View style={styles.head}>
        <Text style={styles.brand}>VELTRANIK</Text>
        <ThemeSwitch />
      </View>
      <ScrollView
        ref={menu}
        style={styles.menu}
        role="navigation"
        scrollEventThrottle={100}
        onScroll={({ nativeEvent }) => {
          // A plain assignment instead of state, so scrolling doesn't re-render the menu.
          scrolledTo = nativeEvent.contentOffset.y;
        }}
      >
        <MenuTree compact={compact} />
      </ScrollView>
      <Pressable role="button" style={styles.signOut} onPress={signOut}>
        <Icon name="logout" color={colors.text} />
        <TextLine text="Выйти" kind="strong" />
      </Pressable>
    </View>
  );
}

const useStyles = createStyles(({ colors, sizes, fonts }) => ({
  bar: {
    width: 260,
    paddingHorizontal: 8,
    borderRightWidth: 1,
    borderRightColor: colors.border,
    backgroundColor: colors.card,
  },
  compact: { width: 220 },
  head: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between', paddingLeft: 10 },
  brand: { fontSize: fonts.lg, fontWeight: '800', color: colors.text },
  menu: { flex: 1, marginVertical: 8 },
  signOut: {
    minHeight: sizes.touchTarget,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: 8,
    borderRadius: sizes.radiusSm,
    backgroundColor: colors.bgSecondary,
  },
}));
