/*
 * Wraps controls supplied by a screen in the shared FilterFrame. The same controls go to the frame
 * twice, as the part that folds under a wide toolbar and as the content of a narrow window's
 * sheet, and the frame draws the one that fits. Filter values stay with the screen; the only state
 * here is whether the wide part is unfolded.
 */
import { Children, type PropsWithChildren, useState } from 'react';
import { View } from 'react-native';
import { useIsPhone } from '@/core/theme/layout';
import { createStyles } from '@/core/theme/theme';
import { TextField } from '@/ui/fields/TextField';
import type { ActiveFilter } from './ActiveFilters';
import { FilterFrame, type FilterFrameProps } from './FilterFrame';

export type { ActiveFilter } from './ActiveFilters';

interface FilterBarProps extends FilterFrameProps, PropsWithChildren {
  activeFilters?: readonly ActiveFilter[];
  /** Whether a wide window shows the controls at first; normally it does. */
  defaultExpanded?: boolean;
  /** A text field of its own before the controls. */
  nameFilter?: { label: string; value: string; onChangeText: (text: string) => void; placeholder?: string };
}

/** The filters of a list whose screen brings the controls and holds their values. */
export function FilterBar({ activeFilters = [], defaultExpanded, nameFilter, children, ...frame }: FilterBarProps) {
  const styles = useStyles();
  const wide = !useIsPhone();
  // The width counts only on the first render. A bar mounted at 767 starts folded and stays so
  // when the window grows to 768, until the button is pressed.
  const [expanded, setExpanded] = useState(defaultExpanded ?? wide);
  // Children.toArray drops null, undefined and booleans, so a conditional child that yields
  // nothing is no control. Without controls the frame gets false and opens no sheet.
  const hasControls = nameFilter !== undefined || Children.toArray(children).length > 0;
  const controls = hasControls && (
    <>
      {nameFilter && <TextField {...nameFilter} />}
      {children}
    </>
  );
  return (
    <FilterFrame
      {...frame}
      activeFilters={activeFilters}
      button={{
        icon: expanded ? 'filter-remove-outline' : 'filter-outline',
        text: 'Фильтры',
        label: expanded ? 'Свернуть фильтры' : 'Раскрыть фильтры',
        open: expanded,
        onPress: () => setExpanded(!expanded),
      }}
      inline={expanded && controls && <View style={styles.controls}>{controls}</View>}
      inSheet={controls}
    />
  );
}

const useStyles = createStyles(({ sizes }) => ({
  controls: { gap: 8, paddingHorizontal: sizes.screenPadding, paddingBottom: 8 },
}));
