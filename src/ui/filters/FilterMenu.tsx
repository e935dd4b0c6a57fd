/*
 * Keeps two things apart: the values, which the screen owns and which decide the chips and the
 * count, and the list of shown keys, held here, which decides the fields. A key can be shown
 * without a value, as when it was just added, or have a value without a field. The same fields and
 * the remaining specs go to FilterFrame in two forms, with a pop-up menu for a wide window and a
 * plain list for the sheet.
 */
import { useEffect, useRef, useState } from 'react';
import { Text, View } from 'react-native';
import { createStyles } from '@/core/theme/theme';
import { AddFilterList, FilterCaption } from './AddFilterList';
import { AddFilterMenu } from './AddFilterMenu';
import { FilterField } from './FilterField';
import { FilterFrame, type FilterFrameProps } from './FilterFrame';
import { activeFilterEntries, type FilterSpec, type FilterValues, filterChipLabel } from './filterSpecs';

interface FilterMenuProps extends FilterFrameProps {
  /** Every filter of the list, in display order. */
  specs: readonly FilterSpec[];
  values: FilterValues;
  /** Gets null for a filter that is taken off. */
  onChange: (key: string, value: string | null) => void;
}

/** The filters of a list that has many: only the ones in use are on display, the others are added from a menu. */
export function FilterMenu({ specs, values, onChange, onReset, ...frame }: FilterMenuProps) {
  const styles = useStyles();
  const active = activeFilterEntries(values, specs);
  // Read from the values once, at mount. A value that the screen sets later gets a chip but no
  // field of its own.
  const [shown, setShown] = useState(() => specs.flatMap(({ key }) => (values[key] ? [key] : [])));
  const [menuOpen, setMenuOpen] = useState(false);

  // With the last active filter all fields go, unless it was emptied by typing: then another text may be on its way.
  const isFiltered = active.length > 0;
  const isTyping = useRef(false);
  // Runs at mount and when isFiltered flips, not when a field is added, so a new empty field
  // survives while nothing is filtered.
  useEffect(() => {
    if (!isFiltered && !isTyping.current) setShown([]);
    isTyping.current = false;
  }, [isFiltered]);

  // An empty text, also that of an option for all, goes out as null. The typing mark is set before
  // onChange because the effect reads it after the resulting render; it needs a typed control
  // whose blank value ends the last active filter.
  const edit = ({ key, control }: FilterSpec, value: string) => {
    const isTyped = control === 'text' || control === 'date';
    isTyping.current = isTyped && !value.trim() && active.every(({ spec }) => spec.key === key);
    onChange(key, value || null);
  };
  const add = (key: string) => setShown((all) => [...all, key]);
  const remove = (key: string) => {
    setShown((all) => all.filter((other) => other !== key));
    onChange(key, null);
  };
  // The fields are dropped here because the effect won't do it when the screen resets to defaults:
  // some filter is then still active, and isFiltered never changes.
  const reset = () => {
    setShown([]);
    onReset?.();
  };

  const toAdd = specs.filter(({ key }) => !shown.includes(key));
  const fields = specs
    .filter(({ key }) => shown.includes(key))
    .map((spec) => (
      <FilterField
        key={spec.key}
        spec={spec}
        value={values[spec.key] ?? ''}
        onChange={(value) => edit(spec, value)}
        onRemove={() => remove(spec.key)}
      />
    ));
  return (
    <FilterFrame
      {...frame}
      onReset={onReset && reset}
      activeFilters={active.map(({ spec, value }) => ({
        key: spec.key,
        label: filterChipLabel(spec, value) ?? '',
        // Clears the value only; the field stays, empty, as long as another filter is active.
        onRemove: () => onChange(spec.key, null),
      }))}
      button={{
        icon: 'filter-plus-outline',
        text: 'Фильтр',
        label: 'Добавить фильтр',
        disabled: toAdd.length === 0,
        onPress: () => setMenuOpen(true),
      }}
      inline={
        <>
          {fields.length > 0 && <View style={styles.fields}>{fields}</View>}
          {menuOpen && <AddFilterMenu specs={toAdd} onAdd={add} onClose={() => setMenuOpen(false)} />}
        </>
      }
      inSheet={
        <>
          {fields}
          {toAdd.length > 0 && (
            <View>
              <FilterCaption text="Добавить фильтр" />
              <AddFilterList specs={toAdd} onAdd={add} />
            </View>
          )}
          {specs.length === 0 && <Text style={styles.none}>Для этого списка фильтров нет</Text>}
        </>
      }
    />
  );
}

const useStyles = createStyles(({ colors, sizes, fonts }) => ({
  fields: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    gap: 8,
    paddingHorizontal: sizes.screenPadding,
    paddingBottom: 8,
  },
  none: { fontSize: fonts.sm, color: colors.textSecondary },
}));
