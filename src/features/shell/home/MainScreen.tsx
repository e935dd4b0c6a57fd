/*
 * Draws the home screen: a greeting, one button for all chapters, and the catalogue's groups as
 * foldable chapters of cards. The chapters are worked out once, when the module loads. The folding
 * is a record from group key to boolean under one persisted key; the chapter heads and the common
 * button both replace it through `store`. A key that is absent or false means unfolded, so an
 * empty record shows everything.
 */
import { Pressable, ScrollView, Text, useWindowDimensions, View } from 'react-native';
import { tapsOnce } from '@/core/feedback/TapGuard';
import { useSessionStore } from '@/core/session/sessionStore';
import { createStyles, useTheme } from '@/core/theme/theme';
import { GROUPS, routesByGroup } from '@/features/shell/catalogue';
import { GroupHead } from '@/features/shell/GroupHead';
import { PageShell } from '@/features/shell/PageShell';
import { Icon } from '@/ui/controls/Icon';
import { usePersistedState } from '@/ui/hooks/usePersistedState';
import { SectionCard } from './SectionCard';

/**
 * The length is checked after 'home' is taken out, so a group that held nothing else gets no
 * chapter with a count of 0.
 */
const CHAPTERS = GROUPS.map((group) => ({
  ...group,
  routes: routesByGroup(group.key).filter(({ key }) => key !== 'home'),
})).filter(({ routes }) => routes.length > 0);

const ALL_FOLDED = Object.fromEntries(CHAPTERS.map(({ key }) => [key, true]));

/** A card's share of the row, in percent, by the window's width. */
function cardWidth(window: number): number {
  // Three cards take 97.2% of the row and leave 2.8% for the two gaps between them. From 700 to
  // 1099 two cards take 98%, and below 700 a card has the row to itself.
  if (window >= 1100) return 32.4;
  return window >= 700 ? 49 : 100;
}

/** The full name is surname, given name, patronymic; a user name stands there alone. */
const greeting = (fullName?: string) => (fullName ? `Здравствуйте, ${fullName.split(' ')[1] || fullName}` : 'Главная');

export function MainScreen() {
  const styles = useStyles();
  const { width } = useWindowDimensions();
  const fullName = useSessionStore((session) => session.fullName);
  const [stored, store] = usePersistedState<Record<string, boolean> | null>('crm_home_groups_v1', {});
  // The stored text may be a JSON null, on which the lookups below would throw.
  const folded = stored ?? {};
  // One folded chapter is enough to make the button unfold. With only `accounting` folded, the
  // first press stores {} and the next one stores ALL_FOLDED. Stored keys that match no chapter
  // don't count.
  const anyFolded = CHAPTERS.some(({ key }) => folded[key]);
  return (
    <PageShell hideCrumb>
      <ScrollView contentContainerStyle={styles.content}>
        <Text style={styles.greeting} role="heading">
          {greeting(fullName)}
        </Text>
        <Text style={styles.slogan}>Стройка под контролем</Text>
        <FoldAll anyFolded={anyFolded} onPress={() => store(anyFolded ? {} : ALL_FOLDED)} />
        {CHAPTERS.map(({ key, title, icon, routes }) => (
          <View key={key}>
            <View style={styles.chapterHead}>
              <GroupHead
                title={title}
                icon={icon}
                count={routes.length}
                expanded={!folded[key]}
                onPress={() => store({ ...folded, [key]: !folded[key] })}
              />
            </View>
            {!folded[key] && (
              <View style={styles.cards}>
                {routes.map((route) => (
                  <SectionCard key={route.key} route={route} width={cardWidth(width)} />
                ))}
              </View>
            )}
          </View>
        ))}
      </ScrollView>
    </PageShell>
  );
}

/**
 * Keeps no state: the label, the icon and the visible text all follow `anyFolded`, so they change
 * together once the parent has stored the new record.
 */
function FoldAll({ anyFolded, onPress }: { anyFolded: boolean; onPress: () => void }) {
  const styles = useStyles();
  const { colors } = useTheme();
  const verb = anyFolded ? 'Развернуть' : 'Свернуть';
  return (
    <Pressable
      {...tapsOnce}
      role="button"
      accessibilityLabel={`${verb} все главы`}
      style={styles.foldAll}
      onPress={onPress}
    >
      <Icon name={anyFolded ? 'unfold-more-horizontal' : 'unfold-less-horizontal'} color={colors.link} />
      <Text style={styles.foldAllText}>{verb} главы</Text>
    </Pressable>
  );
}

const useStyles = createStyles(({ colors, sizes, fonts }) => ({
  content: { padding: sizes.screenPadding, paddingTop: 0, gap: 8 },
  greeting: { fontSize: fonts.xxl, fontWeight: '700', color: colors.text },
  slogan: { fontSize: fonts.md, color: colors.textSecondary },
  foldAll: {
    minHeight: sizes.touchTarget,
    flexDirection: 'row',
    alignItems: 'center',
    alignSelf: 'flex-start',
    gap: 6,
  },
  foldAllText: { fontSize: fonts.md, fontWeight: '600', color: colors.link },
  // In line with the cards; the inner spacing of the head suits the menu.
  chapterHead: { marginHorizontal: -10 },
  cards: { flexDirection: 'row', flexWrap: 'wrap', gap: sizes.gap, paddingTop: 4, paddingBottom: 12 },
}));
