/*
 * Draws the line above a screen's content: a back part, the section's title, the search button and
 * any actions. The current path is matched to a section, which supplies the title and, on a deeper
 * screen, the address that the title leads to. The back part either goes to a fixed address or
 * steps through history with that address to fall back on. Props override what the path would
 * give.
 */
import { usePathname } from 'expo-router';
import type { ReactNode } from 'react';
import { Pressable, Text, View } from 'react-native';
import { tapsOnce } from '@/core/feedback/TapGuard';
import { openAddress } from '@/core/screen/addresses';
import { createStyles, useTheme } from '@/core/theme/theme';
import { Icon } from '@/ui/controls/Icon';
import { plainPath, routeForPath } from './catalogue';
import { goBack } from './goBack';

export interface BreadcrumbProps {
  /** The current section's title unless given. */
  title?: string;
  /** Where the back part leads. */
  backTo?: string;
  /**
   * Names the place that backTo leads to; the home screen's name is used unless given.
   */
  backLabel?: string;
  /** "history" steps back through the visited screens first. */
  backMode?: 'section' | 'history';
}

/**
 * Also compared with backLabel below, to leave out the hint when the label is the default one.
 */
const HOME = 'Главная';

/** The search button, then the actions, go below the title where they don't fit beside it; the button alone never does. */
export function Breadcrumb(props: BreadcrumbProps & { search: ReactNode; actions?: ReactNode }) {
  const { backTo, backLabel = HOME, backMode = 'section', search, actions } = props;
  const styles = useStyles();
  const { colors } = useTheme();
  const path = plainPath(usePathname());
  const section = routeForPath(path);
  // An empty title that was given stays empty, since only a missing one falls back to the
  // section's.
  const title = props.title ?? section?.title ?? '';
  // Set only below a section's own address. If the section at /tasks is found for /tasks/5, this
  // is /tasks and the title becomes a link; on /tasks itself, or in the home section, it is
  // undefined and the title is a plain heading.
  const root = section && section.path !== '/' && section.path !== path ? section.path : undefined;
  const byHistory = backMode === 'history';
  // A given backTo wins. Otherwise history mode falls back to the section's root, so /tasks/5
  // gives /tasks, and section mode goes home. The inner test can yield false as well as undefined,
  // hence || and not ??.
  const target = backTo ?? ((byHistory && root) || '/');

  const back = () => (byHistory ? goBack(target) : openAddress(target));
  // Spoken in section mode alone; in history mode the destination isn't known beforehand, so the
  // button just says "Назад" and the hint names the fallback.
  const backName = target === '/' ? 'На главную' : `Назад: ${backLabel}`;
  return (
    <View style={[styles.bar, actions ? styles.wrapping : null]}>
      <View style={[styles.crumbs, actions ? styles.whole : null]}>
        <Pressable
          {...tapsOnce}
          role="button"
          accessibilityLabel={byHistory ? 'Назад' : backName}
          accessibilityHint={
            byHistory && backLabel !== HOME ? `Вернуться в раздел «${backLabel}», если истории нет` : undefined
          }
          disabled={!byHistory && target === path}
          style={styles.part}
          onPress={back}
        >
          <Icon name="arrow-left" color={colors.textSecondary} />
          <Text style={styles.back}>{byHistory ? 'Назад' : backLabel}</Text>
        </Pressable>
        <Text style={[styles.back, styles.slash]}> / </Text>
        <Pressable
          {...tapsOnce}
          role={root ? 'link' : 'heading'}
          accessibilityLabel={title || undefined}
          disabled={!root}
          style={[styles.part, styles.titlePart]}
          onPress={() => root && openAddress(root)}
        >
          <Text numberOfLines={1} style={styles.title}>
            {title}
          </Text>
        </Pressable>
      </View>
      <View style={styles.actions}>{search}</View>
      {actions ? <View style={styles.actions}>{actions}</View> : null}
    </View>
  );
}

/**
 * With actions present the bar wraps and the crumbs stop shrinking, which is what pushes the
 * buttons to the next line. Without actions the crumbs shrink and a long title is cut to one line.
 */
const useStyles = createStyles(({ colors, sizes, fonts }) => ({
  bar: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'flex-end',
    columnGap: 8,
    paddingHorizontal: sizes.screenPadding,
    paddingBottom: 4,
  },
  wrapping: { flexWrap: 'wrap' },
  crumbs: { maxWidth: '100%', flexGrow: 1, flexShrink: 1, flexDirection: 'row', alignItems: 'center' },
  // On Android a row doesn't wrap around a child that both grows and shrinks.
  whole: { flexShrink: 0 },
  part: { minHeight: sizes.touchTarget, flexDirection: 'row', alignItems: 'center', gap: 6 },
  titlePart: { flexShrink: 1 },
  back: { fontSize: fonts.md, color: colors.textSecondary },
  slash: { flexShrink: 0 },
  title: { flexShrink: 1, fontSize: fonts.md, fontWeight: '600', color: colors.text },
  actions: {
    // As high with a button as without, so that what is below stays in its place.
    minHeight: sizes.buttonMinHeight,
    maxWidth: '100%',
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignItems: 'center',
    alignContent: 'center',
    justifyContent: 'flex-end',
    gap: 8,
  },
}));
