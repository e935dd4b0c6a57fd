/*
 * Offers the theme modes as a row of tiles that act as a radio group. The settings store holds the
 * mode: a press writes it there, and the tile whose mode equals the stored one is drawn as chosen.
 */
import { StyleSheet, View } from 'react-native';
import { type ThemeMode, useSettingsStore } from '@/core/theme/settings';
import type { IconName } from '@/ui/controls/Icon';
import { IconTile } from '@/ui/controls/IconTile';
import { AccountCard } from './AccountCard';

const MODES: readonly [mode: ThemeMode, label: string, icon: IconName][] = [
  ['system', 'Как в системе', 'theme-light-dark'],
  ['light', 'Светлая', 'white-balance-sunny'],
  ['dark', 'Тёмная', 'weather-night'],
];

export function ThemeCard() {
  const { themeMode, setThemeMode } = useSettingsStore();
  return (
    <AccountCard title="Оформление">
      <View style={styles.row} role="radiogroup">
        {MODES.map(([mode, label, icon]) => (
          <IconTile
            key={mode}
            icon={icon}
            caption={label}
            accessibilityLabel={`Тема: ${label}`}
            chosen={mode === themeMode}
            onPress={() => setThemeMode(mode)}
          />
        ))}
      </View>
    </AccountCard>
  );
}

/**
 * No theme colours are used here, so a constant style sheet is enough.
 */
const styles = StyleSheet.create({ row: { flexDirection: 'row', gap: 8 } });
