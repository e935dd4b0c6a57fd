/*
 * Turns one filter spec into a labelled row: the control that the spec names, a remove button and
 * an optional hint. The value comes down from the parent as a string and edits go straight back
 * up, so no state is held here. Control picks the input, while FilterField takes care of the
 * layout and the removal.
 */
import { Text, View } from 'react-native';
import { useIsPhone } from '@/core/theme/layout';
import { createStyles, useTheme } from '@/core/theme/theme';
import { IconButton } from '@/ui/controls/IconButton';
import { DateField, SearchableSelectField, SelectField, TextField } from '@/ui/fields/fields';
import { FilterChips } from './FilterChips';
import type { FilterSpec } from './filterSpecs';

interface FilterFieldProps {
  spec: FilterSpec;
  value: string;
  onChange: (value: string) => void;
  onRemove: () => void;
}

/** One filter on display: its control and the button that takes it away. */
export function FilterField({ spec, value, onChange, onRemove }: FilterFieldProps) {
  const styles = useStyles();
  const { colors } = useTheme();
  // On a wide window fields share a line, each starting from 280 and growing to 360 at most.
  // Otherwise the style is false, which React Native ignores, and the field takes the full line.
  const wide = !useIsPhone();
  return (
    <View style={wide && styles.beside}>
      <View style={styles.row}>
        <View style={styles.control}>
          <Control spec={spec} value={value} onChange={onChange} />
        </View>
        <IconButton
          icon="close-circle-outline"
          size={20}
          color={colors.textSecondary}
          label={`Убрать фильтр ${spec.label}`}
          onPress={onRemove}
        />
      </View>
      {spec.hint ? <Text style={styles.hint}>{spec.hint}</Text> : null}
    </View>
  );
}

function Control({ spec, value, onChange }: Omit<FilterFieldProps, 'onRemove'>) {
  // A spec may leave out its options; the empty list lets the pickers and chips receive an array
  // all the same.
  const { label, placeholder, options = [] } = spec;
  const picker = { label, placeholder, options, value, onChange };
  // The cases cover the five kinds of control in FilterSpec. A new kind needs a case here, or the
  // function ends without returning an element.
  switch (spec.control) {
    case 'text':
      return <TextField label={label} placeholder={placeholder} value={value} onChangeText={onChange} />;
    case 'date':
      return <DateField label={label} value={value} onChangeText={onChange} />;
    case 'select':
      return <SelectField {...picker} />;
    case 'searchable-select':
      return <SearchableSelectField {...picker} />;
    case 'chips':
      return <FilterChips options={options} value={value} onChange={onChange} padded={false} />;
  }
}

const useStyles = createStyles(({ colors, fonts }) => ({
  // Shares its line with others; in a sheet it has a line of its own.
  beside: { flexGrow: 1, flexBasis: 280, maxWidth: 360 },
  row: { flexDirection: 'row', alignItems: 'flex-end' },
  control: { flex: 1 },
  hint: { marginTop: 4, fontSize: fonts.xs, color: colors.textSecondary },
}));
