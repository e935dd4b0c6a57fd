/*
 * Draws one icon button, a sun while the mode in use is dark and a moon otherwise, and a press
 * hands that same mode to the settings store's toggleTheme.
 */
import { useSettingsStore } from '@/core/theme/settings';
import { useTheme } from '@/core/theme/theme';
import { IconButton } from '@/ui/controls/IconButton';

export function ThemeSwitch() {
  const { mode } = useTheme();
  const toggleTheme = useSettingsStore((settings) => settings.toggleTheme);
  return (
    <IconButton
      quick
      icon={mode === 'dark' ? 'weather-sunny' : 'weather-night'}
      label="Переключить тему"
      onPress={() => toggleTheme(mode)}
    />
  );
}
