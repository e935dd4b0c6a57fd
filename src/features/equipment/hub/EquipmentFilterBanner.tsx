/*
 * Draws a strip that names the machine a tab is narrowed to, with a link that lifts the filter.
 * The filter itself belongs to the parent, which gets the press through `onClearEquipmentFilter`.
 */
import { Text, View } from 'react-native';
import { createStyles, useTheme } from '@/core/theme/theme';
import { Icon } from '@/ui/controls/Icon';
import { TextLink } from '@/ui/controls/TextLink';
import type { MachineFilterProps } from './tabProps';

/** Says that a tab shows the records of one machine only; nothing while it shows all. */
export function EquipmentFilterBanner({ equipment, equipmentFilterId, onClearEquipmentFilter }: MachineFilterProps) {
  // Both hooks stay above the early return, since React needs the same hooks in the same order on
  // each render, with a filter or without.
  const styles = useStyles();
  const { colors } = useTheme();
  if (!equipmentFilterId) return null;
  // The filter may be set before the machines have loaded, or name one that the list lacks; a
  // general phrase stands in for the title until it's found.
  const title = equipment.data?.find(({ id }) => id === equipmentFilterId)?.title ?? 'выбранная машина';
  return (
    <View style={styles.strip}>
      <Icon name="truck-outline" size={18} color={colors.link} />
      <Text style={styles.text} numberOfLines={1}>
        Только машина: <Text style={styles.title}>{title}</Text>
      </Text>
      <TextLink title="Все" label="Показать все машины" onPress={onClearEquipmentFilter} style={styles.clear} />
    </View>
  );
}

const useStyles = createStyles(({ colors, sizes, fonts }) => ({
  strip: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 8,
    marginHorizontal: sizes.screenPadding,
    marginBottom: 8,
    paddingLeft: 12,
    paddingRight: 4,
    borderWidth: 1,
    borderRadius: sizes.radiusSm,
    borderColor: colors.border,
    backgroundColor: colors.bgSecondary,
  },
  text: { flex: 1, fontSize: fonts.sm, color: colors.textSecondary },
  title: { fontWeight: '700', color: colors.text },
  clear: { justifyContent: 'center' },
}));
