/*
 * Lays out the search, the toolbar and the active filters for FilterBar and FilterMenu, which pass
 * in their controls as ready nodes. The window's width decides where those controls go: inline
 * under the toolbar when wide, or in a FilterSheet that the toolbar button opens when narrow.
 * Search text and filter values belong to the caller and changes go back through callbacks. The
 * frame itself remembers only whether the sheet is open.
 */
import { type ReactNode, useState } from 'react';
import { Pressable, type StyleProp, Text, View, type ViewStyle } from 'react-native';
import { tapsOnce } from '@/core/feedback/TapGuard';
import { useIsPhone } from '@/core/theme/layout';
import { createStyles, useTheme } from '@/core/theme/theme';
import { Icon, type IconName } from '@/ui/controls/Icon';
import { ResetButton } from '@/ui/controls/ResetButton';
import { type ActiveFilter, ActiveFilters } from './ActiveFilters';
import { FilterSheet } from './FilterSheet';
import { SearchInput } from './SearchInput';

/** What every filter bar takes. */
export interface FilterFrameProps {
  searchValue: string;
  onSearchChange: (text: string) => void;
  searchPlaceholder?: string;
  /** How many records pass the filters. */
  resultCount?: number | null;
  /** Clears all filters. */
  onReset?: () => unknown;
  resetDisabled?: boolean;
  /** On a narrow window the search stands in the sheet, too. */
  searchInSheet?: boolean;
  style?: StyleProp<ViewStyle>;
}

interface ToolbarButton {
  icon: IconName;
  text: string;
  /** What a press does. */
  label: string;
  onPress: () => void;
  /**
   * Left out by a button that folds nothing, such as the one that opens the sheet; aria-expanded
   * is then undefined and the chevron points down.
   */
  open?: boolean;
  disabled?: boolean;
}

interface FrameProps extends FilterFrameProps {
  activeFilters: readonly ActiveFilter[];
  /** The toolbar's button on a wide window. */
  button: ToolbarButton;
  /** Stands under the toolbar of a wide window. */
  inline: ReactNode;
  /** Stands in the sheet of a narrow window; without it there is no sheet. */
  inSheet: ReactNode;
}

/** What the filter bars have in common: search, toolbar, active filters and the sheet of a narrow window. */
export function FilterFrame(props: FrameProps) {
  const { searchValue, resultCount, onReset, resetDisabled = false, searchInSheet = false, activeFilters } = props;
  const styles = useStyles();
  const wide = !useIsPhone();
  // Kept apart from the width: widening the window hides an open sheet without resetting this, so
  // the sheet is back when the window narrows again.
  const [sheetOpen, setSheetOpen] = useState(false);

  // Drawn at one of two places: above the toolbar with side padding, or in the sheet without it,
  // since the sheet's body has padding of its own.
  const search = (padded: boolean) => (
    <SearchInput
      value={searchValue}
      onChangeText={props.onSearchChange}
      placeholder={props.searchPlaceholder}
      padded={padded}
    />
  );
  // Gives nothing when the caller passes no onReset. The button is off while there is nothing to
  // clear: a search of two blanks with no active filter trims to an empty text and leaves it off,
  // while one letter or one active filter turns it on. resetDisabled overrules both.
  const reset = (large: boolean) =>
    onReset && (
      <ResetButton
        large={large}
        disabled={resetDisabled || (activeFilters.length === 0 && !searchValue.trim())}
        onPress={onReset}
      />
    );
  // The caller's button, with its open and disabled states, counts only on a wide window. A narrow
  // one needs the same way into the sheet for each kind of bar.
  const button: ToolbarButton = wide
    ? props.button
    : { icon: 'filter-outline', text: 'Фильтры', label: 'Открыть фильтры', onPress: () => setSheetOpen(true) };

  // The result count is tested by type and not by truth, so 0 is shown as a result while null and
  // undefined show no text.
  return (
    <View style={props.style}>
      {(wide || !searchInSheet) && search(true)}
      <View style={styles.toolbar}>
        <Toggle {...button} count={activeFilters.length} />
        {typeof resultCount === 'number' && <Text style={styles.found}>Найдено: {resultCount}</Text>}
        {reset(false)}
      </View>
      {wide && props.inline}
      {!wide && sheetOpen && props.inSheet && (
        <FilterSheet resultCount={resultCount} reset={reset(true)} onClose={() => setSheetOpen(false)}>
          {searchInSheet && search(false)}
          {props.inSheet}
        </FilterSheet>
      )}
      <ActiveFilters filters={activeFilters} />
    </View>
  );
}

function Toggle({ icon, text, label, onPress, open, disabled, count }: ToolbarButton & { count: number }) {
  const styles = useStyles();
  const { colors } = useTheme();
  return (
    <Pressable
      role="button"
      accessibilityLabel={label}
      aria-expanded={open}
      {...tapsOnce}
      disabled={disabled}
      style={[styles.toggle, disabled && styles.off]}
      onPress={onPress}
    >
      <Icon name={icon} size={18} color={colors.link} />
      <Text style={styles.toggleText}>{count > 0 ? `${text} (${count})` : text}</Text>
      <Icon name={open ? 'chevron-up' : 'chevron-down'} size={18} color={colors.link} />
    </Pressable>
  );
}

const useStyles = createStyles(({ colors, sizes, fonts }) => ({
  toolbar: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
    gap: 8,
    paddingHorizontal: sizes.screenPadding,
  },
  toggle: { minHeight: sizes.touchTarget, flexDirection: 'row', alignItems: 'center', gap: 6 },
  off: { opacity: 0.4 },
  toggleText: { fontSize: fonts.sm, fontWeight: '600', color: colors.link },
  found: { flexShrink: 1, fontSize: fonts.sm, color: colors.textSecondary },
}));
