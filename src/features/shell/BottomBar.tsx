/*
 * Draws the row of section buttons at the foot of the screen, with a last button that hands over
 * to the full menu. The sections come from the catalogue, and the current path decides which of
 * them is marked as chosen. A press on a section goes to its address, while the last button calls
 * back to the owner, which holds the menu's state.
 */
import { usePathname } from 'expo-router';
import { Pressable, Text, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { tapsOnce } from '@/core/feedback/TapGuard';
import { openAddress } from '@/core/screen/addresses';
import { createStyles, useTheme } from '@/core/theme/theme';
import { chosenState } from '@/ui/controls/chosenState';
import { Icon, type IconName } from '@/ui/controls/Icon';
import { bottomBarRoutes, routeForPath } from './catalogue';

/** The phone's way between the sections used most; `onMore` opens the whole menu. */
export function BottomBar({ onMore }: { onMore: () => void }) {
  const styles = useStyles();
  // The inset keeps the buttons clear of the system's own bar: an inset of 34 is used as it is,
  // and 0 still leaves a padding of 8.
  const { bottom } = useSafeAreaInsets();
  // Undefined when no section matches the path; then no button is marked.
  const current = routeForPath(usePathname());
  return (
    <View style={[styles.bar, { paddingBottom: Math.max(bottom, 8) }]} role="navigation">
      {bottomBarRoutes().map(({ key, title, icon, path, ready }) => (
        <BarItem
          key={key}
          title={title}
          icon={icon}
          selected={key === current?.key}
          disabled={!ready}
          onPress={() => openAddress(path)}
        />
      ))}
      <BarItem title="Ещё" icon="dots-horizontal-circle-outline" selected={false} onPress={onMore} />
    </View>
  );
}

interface BarItemProps {
  title: string;
  icon: IconName;
  selected: boolean;
  /**
   * A section that isn't ready stays in its place, faded and not pressable, and its spoken name
   * gains "скоро".
   */
  disabled?: boolean;
  onPress: () => void;
}

function BarItem({ title, icon, selected, disabled = false, onPress }: BarItemProps) {
  const styles = useStyles();
  const { colors } = useTheme();
  // Icon and title take the same colour, so the chosen section is told by both.
  const color = selected ? colors.link : colors.textSecondary;
  return (
    <Pressable
      role="button"
      accessibilityLabel={disabled ? `${title}, скоро` : title}
      {...chosenState(selected)}
      {...tapsOnce}
      disabled={disabled}
      style={[styles.item, disabled && styles.later]}
      onPress={onPress}
    >
      <Icon name={icon} size={24} color={color} />
      <Text numberOfLines={1} style={[styles.title, { color }]}>
        {title}
      </Text>
    </Pressable>
  );
}

const useStyles = createStyles(({ colors, fonts }) => ({
  bar: {
    flexDirection: 'row',
    paddingTop: 6,
    borderTopWidth: 1,
    borderTopColor: colors.border,
    backgroundColor: colors.card,
  },
  item: { flex: 1, minHeight: 48, alignItems: 'center', justifyContent: 'center', gap: 2 },
  later: { opacity: 0.4 },
  title: { fontSize: fonts.xs },
}));
