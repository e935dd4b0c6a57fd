/*
 * Lists the catalogue's sections under their groups and opens the one pressed. One menu component
 * does the drawing in both forms; the foldable form wraps it and passes in the state of the folds,
 * while the plain form passes none and shows its groups open. The current path marks a row and
 * also opens its group by default. The session decides whether the admin section is listed.
 */
import { usePathname } from 'expo-router';
import { Pressable, Text, View } from 'react-native';
import { tapsOnce } from '@/core/feedback/TapGuard';
import { openAddress } from '@/core/screen/addresses';
import { isAdminLike } from '@/core/session/session';
import { useSessionStore } from '@/core/session/sessionStore';
import { createStyles, useTheme } from '@/core/theme/theme';
import { chosenState } from '@/ui/controls/chosenState';
import { Icon } from '@/ui/controls/Icon';
import { usePersistedState } from '@/ui/hooks/usePersistedState';
import { GROUPS, type NavRoute, routeForPath, routesByGroup } from './catalogue';
import { GroupHead } from './GroupHead';

interface MenuProps {
  /** Smaller, without subtitles. */
  compact?: boolean;
  /**
   * Called on a press of a row before any change of address, even when that section is already the
   * current one, so a sheet around the menu closes either way.
   */
  onNavigate?: () => void;
}

/** The grouped menu; the folds of a collapsible one are kept over starts. */
export function MenuTree({ collapsible = false, ...menu }: MenuProps & { collapsible?: boolean }) {
  // Two separate components, so that the plain menu never touches the stored folds.
  return collapsible ? <FoldingMenu {...menu} /> : <Menu {...menu} />;
}

/**
 * Combines what the user has folded or unfolded with the group of the current section, and hands
 * the result down as two functions.
 */
function FoldingMenu(menu: MenuProps) {
  const current = routeForPath(usePathname());
  // Holds a flag by group key. Null is allowed for, as spreading it adds nothing.
  const [stored, store] = usePersistedState<Record<string, boolean> | null>('crm_menu_expanded_v1', {});
  // Where the user is stands open until folded on purpose.
  const expanded: Record<string, boolean> = { ...(current && { [current.group]: true }), ...stored };
  return (
    <Menu
      {...menu}
      folds={{
        // A group with no entry is closed.
        isOpen: (group) => Boolean(expanded[group]),
        // Stores the whole combined map, not just the group pressed. With nothing stored and the
        // current section in group "a", unfolding "b" saves both as true, so "a" stays open after
        // the user goes elsewhere. Folding "a" saves false, which then outweighs the default.
        flip: (group) => store({ ...expanded, [group]: !expanded[group] }),
      }}
    />
  );
}

/**
 * Whether this object is passed is what tells the menu to draw pressable group heads instead of
 * plain titles.
 */
interface Folds {
  isOpen: (group: string) => boolean;
  flip: (group: string) => void;
}

function Menu({ compact = false, onNavigate, folds }: MenuProps & { folds?: Folds }) {
  const styles = useStyles();
  const current = routeForPath(usePathname());
  const isAdmin = useSessionStore(isAdminLike);

  // Pressing the row of the current section only calls back, and doesn't open the same address
  // again.
  const open = (route: NavRoute) => {
    onNavigate?.();
    if (route.key !== current?.key) openAddress(route.path);
  };

  return GROUPS.map(({ key, title, icon }) => {
    // The admin section is dropped for those without admin rights before anything is counted, so
    // the number in the group's head matches the rows below it.
    const routes = routesByGroup(key).filter((route) => isAdmin || route.key !== 'admin');
    // A group emptied by the filter goes altogether, leaving no head without rows.
    if (!routes.length) return null;
    // Without folds the group counts as open; a false from isOpen is kept, since ?? replaces only
    // null and undefined.
    const isOpen = folds?.isOpen(key) ?? true;
    return (
      <View key={key} style={compact ? styles.compactGroup : styles.group}>
        {folds ? (
          <GroupHead
            title={title}
            icon={icon}
            count={routes.length}
            expanded={isOpen}
            onPress={() => folds.flip(key)}
          />
        ) : (
          <Text style={styles.groupTitle}>{title.toUpperCase()}</Text>
        )}
        {isOpen &&
          routes.map((route) => (
            <MenuRow
              key={route.key}
              route={route}
              selected={route.key === current?.key}
              compact={compact}
              onPress={() => open(route)}
            />
          ))}
      </View>
    );
  });
}

interface MenuRowProps {
  route: NavRoute;
  selected: boolean;
  compact: boolean;
  onPress: () => void;
}

/**
 * A section that isn't ready shows "скоро" after its title, leaves out its subtitle and can't be
 * pressed.
 */
function MenuRow({ route, selected, compact, onPress }: MenuRowProps) {
  const styles = useStyles();
  const { colors } = useTheme();
  const { title, subtitle, icon, ready } = route;
  return (
    <Pressable
      role="button"
      accessibilityLabel={ready ? title : `${title}, скоро`}
      {...chosenState(selected)}
      {...tapsOnce}
      disabled={!ready}
      style={[styles.row, selected && styles.selected, !ready && styles.later]}
      onPress={onPress}
    >
      <Icon name={icon} size={22} color={selected ? colors.link : colors.text} />
      <View style={styles.texts}>
        <Text numberOfLines={1} style={[styles.title, selected && styles.selectedTitle]}>
          {title}
          {!ready && <Text style={styles.soon}> скоро</Text>}
        </Text>
        {ready && subtitle && !compact ? (
          <Text numberOfLines={1} style={styles.subtitle}>
            {subtitle}
          </Text>
        ) : null}
      </View>
    </Pressable>
  );
}

/**
 * Rows have a transparent border from the start, so the visible one of a selected row doesn't
 * shift its content.
 */
const useStyles = createStyles(({ colors, sizes, fonts }) => ({
  group: { marginBottom: 12 },
  compactGroup: { marginBottom: 6 },
  groupTitle: {
    paddingHorizontal: 10,
    paddingVertical: 6,
    fontSize: fonts.xs,
    fontWeight: '700',
    color: colors.textSecondary,
  },
  row: {
    minHeight: sizes.touchTarget,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 10,
    paddingHorizontal: 10,
    paddingVertical: 4,
    borderWidth: 1,
    borderColor: 'transparent',
    borderRadius: sizes.radiusSm,
  },
  selected: { borderColor: colors.border, backgroundColor: colors.bgSecondary },
  later: { opacity: 0.5 },
  texts: { flex: 1 },
  title: { fontSize: fonts.md, color: colors.text },
  selectedTitle: { fontWeight: '600', color: colors.link },
  soon: { fontSize: fonts.xs, fontStyle: 'italic', color: colors.textSecondary },
  subtitle: { fontSize: fonts.xs, color: colors.textSecondary },
}));
