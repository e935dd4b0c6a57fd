/*
 * Keeps the user's choice of theme in a zustand store. Its mode is written to AsyncStorage at each
 * change and read back when the app starts again.
 */
import AsyncStorage from '@react-native-async-storage/async-storage';
import { create } from 'zustand';
import { createJSONStorage, persist } from 'zustand/middleware';

export type ThemeMode = 'system' | 'light' | 'dark';

interface Settings {
  themeMode: ThemeMode;
  setThemeMode: (mode: ThemeMode) => void;
  /** Takes the mode now shown and stores the other one. */
  toggleTheme: (shown: ThemeMode) => void;
}

export const useSettingsStore = create<Settings>()(
  persist(
    (set) => ({
      themeMode: 'system',
      setThemeMode: (themeMode) => set({ themeMode }),
      // Whatever isn't 'dark' becomes 'dark', so the caller has to pass the mode on screen:
      // 'system' would give 'dark' even on a dark device.
      toggleTheme: (shown) => set({ themeMode: shown === 'dark' ? 'light' : 'dark' }),
    }),
    {
      name: 'crm-settings',
      storage: createJSONStorage(() => AsyncStorage),
      // Leaves the two functions out, since JSON can't hold them.
      partialize: ({ themeMode }) => ({ themeMode }),
    },
  ),
);
