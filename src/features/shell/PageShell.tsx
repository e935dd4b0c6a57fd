/*
 * Lays out a screen as a row of sidebar and content column, with the bottom bar, menu sheet and
 * search overlay drawn outside that row. The flags from the layout hooks pick the frame: a phone
 * gets the bottom bar, whose "more" action opens the menu sheet, and a larger window gets the
 * sidebar, compact until the window is wide. Two local booleans hold whether the menu and the
 * search are open; presses set them and each overlay's onClose clears them.
 */
import { type ReactNode, useState } from 'react';
import { View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { KeyboardAvoidingView } from '@/core/screen/keyboard';
import { useIsShown } from '@/core/screen/shown';
import { useSessionStore } from '@/core/session/sessionStore';
import { useIsPhone, useIsWide } from '@/core/theme/layout';
import { createStyles } from '@/core/theme/theme';
import { SearchOverlay } from '@/features/shell/search/SearchOverlay';
import { IconButton } from '@/ui/controls/IconButton';
import { OutdatedLine } from '@/ui/controls/OutdatedLine';
import { BottomBar } from './BottomBar';
import { Breadcrumb, type BreadcrumbProps } from './Breadcrumb';
import { MenuSheet } from './MenuSheet';
import { OfflineBanner } from './OfflineBanner';
import { Sidebar } from './Sidebar';

/**
 * Props that PageShell doesn't take by name are collected in crumb and passed on to Breadcrumb, so
 * a new breadcrumb prop needs no change here.
 */
interface PageShellProps extends BreadcrumbProps {
  children: ReactNode;
  /**
   * Swaps the breadcrumb for a plain bar with the search button. In that bar headerRight is drawn
   * on larger windows but not on a phone, while the breadcrumb receives it as actions at any size.
   */
  hideCrumb?: boolean;
  /** Actions at the right end of the bar, such as a create button. */
  headerRight?: ReactNode;
  /** Widest that the content column grows. */
  maxWidth?: number;
}

/** The frame of every signed-in screen: sidebar or bottom bar, breadcrumb, search, offline banner. */
export function PageShell({ children, hideCrumb = false, headerRight, maxWidth = 1280, ...crumb }: PageShellProps) {
  const styles = useStyles();
  const isPhone = useIsPhone();
  const isWide = useIsWide();
  // Switches the keyboard padding below, so a screen that isn't shown doesn't resize when the
  // keyboard opens for another one.
  const isShown = useIsShown();
  // The top inset is added at any size, plus 8 on a phone or 12 elsewhere. The bottom inset pads
  // the column only off the phone, because on a phone the bottom bar lies beneath the column.
  const { top, bottom } = useSafeAreaInsets();
  const organizationId = useSessionStore((session) => session.organizationId);
  // The sheet also requires isPhone, so it disappears if the window grows past phone size while
  // this is still true.
  const [menuOpen, setMenuOpen] = useState(false);
  const [searchOpen, setSearchOpen] = useState(false);

  const search = <IconButton icon="magnify" label="Поиск по CRM" onPress={() => setSearchOpen(true)} />;
  return (
    <View style={styles.screen}>
      <View style={styles.row}>
        {!isPhone && <Sidebar compact={!isWide} />}
        <View
          style={[styles.main, isPhone ? { paddingTop: top + 8 } : { paddingTop: top + 12, paddingBottom: bottom }]}
        >
          {hideCrumb ? (
            <View style={styles.plainBar}>
              {search}
              {!isPhone && headerRight}
            </View>
          ) : (
            <Breadcrumb {...crumb} search={search} actions={headerRight} />
          )}
          <OfflineBanner />
          <OutdatedLine />
          {/* Edge to edge, the window doesn't shrink for the keyboard; the content does, and scrolls to its field. */}
          <KeyboardAvoidingView behavior="padding" enabled={isShown} style={[styles.content, { maxWidth }]}>
            {children}
          </KeyboardAvoidingView>
        </View>
      </View>
      {isPhone && <BottomBar onMore={() => setMenuOpen(true)} />}
      {menuOpen && isPhone && <MenuSheet onClose={() => setMenuOpen(false)} />}
      <SearchOverlay visible={searchOpen} organizationId={organizationId} onClose={() => setSearchOpen(false)} />
    </View>
  );
}

/**
 * The content takes the full width up to maxWidth and is then centred: in a column 1600 wide with
 * the default 1280, 160 stays free on each side.
 */
const useStyles = createStyles(({ colors, sizes }) => ({
  screen: { flex: 1, backgroundColor: colors.bgPrimary },
  row: { flex: 1, flexDirection: 'row' },
  main: { flex: 1 },
  plainBar: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'flex-end',
    gap: 8,
    paddingHorizontal: sizes.screenPadding,
  },
  content: { flex: 1, width: '100%', alignSelf: 'center' },
}));
