import { Pressable, Text, View } from 'react-native';
import { type ThemeMode, useSettingsStore } from '@/core/settings';
import { createStyles, useTheme } from '@/core/theme';
import { Icon, type IconName } from '@/ui/Icon';
import { AccountCard } from './AccountCard';

const MODES: readonly [mode: ThemeMode, label: string, icon: IconName][] = [
  ['system', 'Как в системе', 'theme-light-dark'],
  ['light', 'Светлая', 'white-balance-sunny'],
  ['dark', 'Тёмная', 'weather-night'],
];

export function ThemeCard() {
  const styles = useStyles();
  const { colors } = useTheme();
  const { themeMode, setThemeMode } = useSettingsStore();
  return (
    <AccountCard title="Оформление">
      <View style={styles.row} role="radiogroup">
        {MODES.map(([mode, label, icon]) => {
          const chosen = mode === themeMode;
          return (
            <Pressable
              key={mode}
              role="radio"
              accessibilityLabel={`Тема: ${label}`}
              aria-checked={chosen}
              style={[styles.mode, chosen && styles.chosen]}
              onPress={() => setThemeMode(mode)}
            >
              <Icon name={icon} size={22} color={chosen ? colors.buttonText : colors.text} />
              <Text style={[styles.text, chosen && styles.chosenText]}>{label}</Text>
            </Pressable>
          );
        })}
      </View>
    </AccountCard>
  );
}

const useStyles = createStyles(({ colors, sizes, fonts }) => ({
  row: { flexDirection: 'row', gap: 8 },
  mode: {
    flex: 1,
    minHeight: 64,
    alignItems: 'center',
    justifyContent: 'center',
    gap: 4,
    padding: 6,
    borderWidth: 1,
    borderRadius: sizes.radiusSm,
    borderColor: colors.inputBorder,
  },
  chosen: { borderColor: colors.button, backgroundColor: colors.button },
  text: { fontSize: fonts.sm, fontWeight: '600', textAlign: 'center', color: colors.text },
  chosenText: { color: colors.buttonText },
}));
