/*
 * Edits one text value in two ways at once: a chip replaces it with a preset and the number field
 * takes any other figure. The value belongs to the caller, so both controls stay in step.
 */
import { type StyleProp, View, type ViewStyle } from 'react-native';
import { NumberField } from '@/ui/fields/NumberField';
import { FilterChips } from '@/ui/filters/FilterChips';

/**
 * Values are strings because they go straight into the form's text: typing 45 gives the same value
 * as its chip.
 */
const LUNCHES = [
  { value: '0', label: 'Без обеда' },
  { value: '30', label: '30 мин' },
  { value: '45', label: '45 мин' },
  { value: '60', label: '60 мин' },
  { value: '90', label: '90 мин' },
];

interface LunchFieldProps {
  value: string;
  onChangeText: (text: string) => void;
  style?: StyleProp<ViewStyle>;
}

/** The minutes of lunch, picked or typed; the form checks them when it saves. */
export const LunchField = ({ value, onChangeText, style }: LunchFieldProps) => (
  <View style={[{ gap: 8 }, style]}>
    <FilterChips options={LUNCHES} value={value.trim()} onChange={onChangeText} padded={false} />
    <NumberField label="Обед, мин (0 — без обеда)" placeholder="0" value={value} onChangeText={onChangeText} />
  </View>
);
