/*
 * Draws the entry page of the documents section as a wrapping row of tiles, each leading to one
 * part of the app. The tiles come from a constant table, so another one takes just another row,
 * with key, address, icon, title and hint in that order. Addresses are written in full because
 * some lie outside `/docs`. A press hands the address to `openAddress`; the screen itself loads
 * nothing and holds no state.
 */
import { Pressable, ScrollView, View } from 'react-native';
import { tapsOnce } from '@/core/feedback/TapGuard';
import { openAddress } from '@/core/screen/addresses';
import { createStyles, useTheme } from '@/core/theme/theme';
import { PageShell } from '@/features/shell/PageShell';
import { TextLine } from '@/ui/cards/TextLine';
import { Icon, type IconName } from '@/ui/controls/Icon';

// biome-ignore format: a table reads best with a line for each tile
const TILES: [key: string, address: string, icon: IconName, title: string, hint: string][] = [
  ['plans', '/docs/plans', 'chart-gantt', 'Планирование', 'Планы работ, зависимости, диаграмма Ганта'],
  ['estimates', '/docs/estimates', 'file-table-outline', 'Сметы', 'Загрузка смет, позиции, план из сметы'],
  ['assistant', '/docs/assistant', 'robot-outline', 'ИИ-ассистент планирования', 'Диалог: вопросы, документы, готовый план'],
  ['id', '/id-documents', 'file-sign', 'Исполнительная документация', 'Акты АОСР: создание, статусы, DOCX'],
  ['ks', '/docs/ks', 'file-document-edit-outline', 'КС-2 и КС-3', 'Акты приёмки работ и справки о стоимости, DOCX'],
  ['reports', '/worker-reports', 'camera-document', 'Отчёты работников', 'Фотоотчёты с чек-листом кадров'],
];

/**
 * The first column serves as the React key and has to stay unique. `tapsOnce` is spread first, so
 * a tile's own props win over anything it sets under the same name.
 */
export function DocsHubScreen() {
  const styles = useStyles();
  const { colors } = useTheme();
  return (
    <PageShell maxWidth={1000}>
      <ScrollView contentContainerStyle={styles.page}>
        <TextLine text="Документы и планирование работ по объектам." kind="muted" />
        <View style={styles.tiles}>
          {TILES.map(([key, address, icon, title, hint]) => (
            <Pressable
              {...tapsOnce}
              key={key}
              role="button"
              accessibilityLabel={`Раздел: ${title}`}
              style={({ pressed }) => [styles.tile, pressed && styles.pressed]}
              onPress={() => openAddress(address)}
            >
              <View style={styles.icon}>
                <Icon name={icon} size={26} color={colors.link} />
              </View>
              <View style={styles.texts}>
                <TextLine text={title} kind="strong" />
                <TextLine text={hint} kind="muted" />
              </View>
              <Icon name="chevron-right" size={22} color={colors.textSecondary} />
            </Pressable>
          ))}
        </View>
      </ScrollView>
    </PageShell>
  );
}

/**
 * A tile starts at 280, grows to share its row and stops at 480. Three take 840 of the page's
 * 1000, so they fit side by side while gaps and padding need no more than 160. `frames.card` is
 * spread first, so the values below it win.
 */
const useStyles = createStyles(({ colors, sizes, frames }) => ({
  page: { gap: sizes.gap, padding: sizes.screenPadding, paddingTop: 4 },
  tiles: { flexDirection: 'row', flexWrap: 'wrap', gap: sizes.gap },
  tile: {
    ...frames.card,
    flexGrow: 1,
    flexBasis: 280,
    maxWidth: 480,
    flexDirection: 'row',
    alignItems: 'center',
    gap: sizes.gap,
    padding: 14,
  },
  pressed: { opacity: 0.7 },
  icon: { padding: 11, borderRadius: sizes.radius, backgroundColor: colors.taskWorking },
  texts: { flex: 1, gap: 2 },
}));
