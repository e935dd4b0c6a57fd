/*
 * Shows a grid of tiles, one for each kind of record that can be created, inside the page frame. A
 * press opens the tile's address, and the form itself belongs to the section found there. This
 * screen keeps no state, so a new kind needs just another entry in the table, provided its address
 * opens a form.
 */
import { ScrollView, Text, View } from 'react-native';
import { openAddress } from '@/core/screen/addresses';
import { createStyles } from '@/core/theme/theme';
import { EntryCard } from '@/features/shell/EntryCard';
import { PageShell } from '@/features/shell/PageShell';
import type { IconName } from '@/ui/controls/Icon';

/**
 * One entry of the grid. The title is also used in the accessible label, as in "Создать:
 * Материал", by which a test finds the button.
 */
interface Tile {
  title: string;
  hint: string;
  icon: IconName;
  /** A section's list opens its form for the kind named by "new". */
  to: string;
}

/**
 * Tiles appear in this order. The address doubles as the React key and must stay unique: two tiles
 * lead to "/people" and differ only in the value of "new". The task tile is the exception to that
 * parameter, as it goes to a page of its own.
 */
const TILES: readonly Tile[] = [
  { title: 'Материал', hint: 'Номенклатура склада', icon: 'package-variant-closed', to: '/materials?new=material' },
  { title: 'Место', hint: 'Склад или объект', icon: 'warehouse', to: '/places?new=place' },
  { title: 'Человек', hint: 'Табельный работник', icon: 'account-hard-hat', to: '/people?new=worker' },
  { title: 'Контрагент', hint: 'Юрлицо, ИП или физлицо-партнёр', icon: 'domain', to: '/people?new=counterparty' },
  { title: 'Техника', hint: 'Машина или механизм', icon: 'excavator', to: '/equipment?new=equipment' },
  { title: 'Инструмент', hint: 'Инвентарь и выдачи', icon: 'wrench-outline', to: '/tools?new=tool' },
  { title: 'Наряд', hint: 'Наряд-сделка', icon: 'file-document-edit-outline', to: '/work-orders?new=order' },
  { title: 'Задача', hint: 'Поручение сотруднику', icon: 'checkbox-marked-outline', to: '/tasks/create' },
];

export function CreateScreen() {
  const styles = useStyles();
  return (
    <PageShell maxWidth={1100}>
      <ScrollView contentContainerStyle={styles.content}>
        <Text style={styles.lead}>Выберите, что создать — откроется форма нужного раздела.</Text>
        <View style={styles.tiles}>
          {TILES.map(({ title, hint, icon, to }) => (
            <EntryCard
              key={to}
              icon={icon}
              title={title}
              text={hint}
              label={`Создать: ${title}`}
              endIcon="chevron-right"
              onPress={() => openAddress(to)}
              style={styles.tile}
            />
          ))}
        </View>
      </ScrollView>
    </PageShell>
  );
}

/**
 * Tiles start at 280 wide, grow to fill the row and stop at 520. Within the frame's 1100 at most
 * three fit side by side, since four would need 1120 even without gaps; on a narrow screen they
 * wrap to one per row.
 */
const useStyles = createStyles(({ colors, sizes, fonts }) => ({
  content: { padding: sizes.screenPadding, paddingTop: 8, gap: sizes.gap },
  lead: { fontSize: fonts.md, color: colors.textSecondary },
  tiles: { flexDirection: 'row', flexWrap: 'wrap', gap: sizes.gap },
  tile: { flexGrow: 1, flexBasis: 280, minWidth: 280, maxWidth: 520 },
}));
