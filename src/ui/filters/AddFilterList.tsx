/*
 * Lists the filters that can still be added, under a caption for each axis, and hands the key of
 * the pressed one to `onAdd`. It doesn't remember what was added: the caller has to pass `specs`
 * without it. Captions follow the order of `AXIS_LABELS`, and the filters under each keep their
 * order from `specs`.
 */
import { Pressable, Text, View } from 'react-native';
import { tapsOnce } from '@/core/feedback/TapGuard';
import { createStyles, useTheme } from '@/core/theme/theme';
import { Icon } from '@/ui/controls/Icon';
import { AXIS_LABELS, type FilterSpec } from './filterSpecs';

interface AddFilterListProps {
  /** The filters that aren't on display yet. */
  specs: readonly FilterSpec[];
  onAdd: (key: string) => void;
}

/** The filters to choose from, grouped by what they are about. */
export function AddFilterList({ specs, onAdd }: AddFilterListProps) {
  const styles = useStyles();
  const { colors } = useTheme();
  if (specs.length === 0) return <Text style={styles.none}>Все доступные фильтры уже добавлены</Text>;
  // An axis with nothing to offer is dropped, so no caption stands alone. If the labels go A, B
  // and the specs belong to B, A, B, the groups are A with one filter and B with two. A spec shows
  // up only if its axis has a caption.
  const groups = Object.entries(AXIS_LABELS)
    .map(([axis, caption]) => ({ caption, offered: specs.filter((spec) => spec.axis === axis) }))
    .filter(({ offered }) => offered.length > 0);
  // The caption is also the key of its group, so no two axes may share one.
  return (
    <View>
      {groups.map(({ caption, offered }) => (
        <View key={caption}>
          <FilterCaption text={caption} />
          {offered.map(({ key, label }) => (
            <Pressable
              key={key}
              {...tapsOnce}
              role="button"
              accessibilityLabel={`Добавить фильтр ${label}`}
              style={styles.entry}
              onPress={() => onAdd(key)}
            >
              <Icon name="plus" size={18} color={colors.link} />
              <Text style={styles.label}>{label}</Text>
            </Pressable>
          ))}
        </View>
      ))}
    </View>
  );
}

/**
 * Takes the text in its usual case; the style turns it into capitals.
 */
export function FilterCaption({ text }: { text: string }) {
  const styles = useStyles();
  return <Text style={styles.caption}>{text}</Text>;
}

const useStyles = createStyles(({ colors, sizes, fonts }) => ({
  none: { fontSize: fonts.sm, color: colors.textSecondary },
  caption: {
    marginTop: 8,
    fontSize: fonts.xs,
    fontWeight: '700',
    textTransform: 'uppercase',
    color: colors.textSecondary,
  },
  entry: { minHeight: sizes.touchTarget, flexDirection: 'row', alignItems: 'center', gap: 8 },
  label: { flexShrink: 1, fontSize: fonts.md, color: colors.text },
}));
