/*
 * Draws the themed single-line search field, controlled by its parent: the text comes in as value
 * and each edit goes out through onChangeText.
 */
import { TextInput, View } from 'react-native';
import { createStyles, useTheme } from '@/core/theme/theme';

interface SearchInputProps {
  value: string;
  onChangeText: (text: string) => void;
  /** Says what is searched. */
  placeholder?: string;
  /** The side spacing of a screen. */
  padded?: boolean;
  autoFocus?: boolean;
  /** Enter, or the keyboard's own search key. */
  onSubmitEditing?: () => void;
}

/**
 * The placeholder doubles as the accessibility label, so the field keeps a name once text hides
 * the hint. The remaining props are spread first, which means that the fixed ones after them, such
 * as returnKeyType, win over a prop of the same name.
 */
export function SearchInput({ placeholder = 'Поиск…', padded = true, ...input }: SearchInputProps) {
  const styles = useStyles();
  const { colors } = useTheme();
  return (
    <View style={[styles.around, padded && styles.padded]}>
      <TextInput
        {...input}
        placeholder={placeholder}
        placeholderTextColor={colors.placeholder}
        accessibilityLabel={placeholder}
        autoCorrect={false}
        returnKeyType="search"
        style={styles.input}
      />
    </View>
  );
}

const useStyles = createStyles(({ colors, sizes, fonts }) => ({
  around: { marginBottom: 8 },
  padded: { paddingHorizontal: 16 },
  input: {
    minHeight: sizes.inputHeight,
    borderWidth: 1,
    borderRadius: 10,
    paddingHorizontal: 12,
    fontSize: fonts.md,
    backgroundColor: colors.inputBg,
    borderColor: colors.inputBorder,
    color: colors.text,
  },
}));
