import { createContext, type PropsWithChildren, useContext } from 'react';
import { type ImageStyle, StyleSheet, type TextStyle, useColorScheme, type ViewStyle } from 'react-native';
import { useSettingsStore } from './settings';
import { darkTheme, lightTheme, type Theme } from './themes';

export const ThemeContext = createContext(lightTheme);
export const useTheme = () => useContext(ThemeContext);

export function ThemeProvider({ children }: PropsWithChildren) {
  const chosen = useSettingsStore(({ themeMode }) => themeMode);
  const device = useColorScheme();
  const mode = chosen === 'system' ? device : chosen;
  return <ThemeContext value={mode === 'dark' ? darkTheme : lightTheme}>{children}</ThemeContext>;
}

/** Gives a hook whose styles follow the theme; they are made once per theme, not at each drawing. */
export function createStyles<T extends Record<string, ViewStyle | TextStyle | ImageStyle>>(
  make: (theme: Theme) => T & StyleSheet.NamedStyles<T>,
) {
  const made = new Map<Theme, T>();
  // biome-ignore lint/correctness/noComponentHookFactories: called at module level only, so each hook is made once
  return function useStyles(): T {
    const theme = useTheme();
    const styles = made.get(theme) ?? StyleSheet.create(make(theme));
    made.set(theme, styles);
    return styles;
  };
}
