import type { ComponentProps } from 'react';
import { Text, View } from 'react-native';
import { createStyles, useTheme } from '@/core/theme/theme';
import { IconButton } from '@/ui/controls/IconButton';

export interface RecordRowProps {
  title: string;
  badge?: { text: string; color: 'taskNew' | 'taskCompleted' | 'taskDecline' };
  /** The lines under the title; empty ones are left out. */
  texts?: (string | null | undefined | false)[];
  /** How many lines each may take; as many as it needs unless given. */
  titleLines?: number;
  textLines?: number;
  buttons: ComponentProps<typeof IconButton>[];
}

/** One record of a list: what it says, and its buttons at the right or, where they don't fit, below. */
export function RecordRow({ title, badge, texts = [], titleLines, textLines, buttons }: RecordRowProps) {
  const styles = useStyles();
  const { colors } = useTheme();
  return (
    <View style={styles.card}>
      <View style={styles.texts}>
        <View style={styles.head}>
          <Text style={styles.title} numberOfLines={titleLines}>
            {title}
          </Text>
          {badge && <Text style={[styles.badge, { backgroundColor: colors[badge.color] }]}>{badge.text}</Text>}
        </View>
        {texts.map((text, line) =>
          text ? (
            // biome-ignore lint/suspicious/noArrayIndexKey: a line is known by its place
            <Text key={line} style={styles.text} numberOfLines={textLines}>
              {text}
            </Text>
          ) : null,
        )}
      </View>
      <View style={styles.buttons}>
        {buttons.map((button) => (
          <IconButton key={button.icon} {...button} />
        ))}
      </View>
    </View>
  );
}

const useStyles = createStyles(({ colors, sizes, fonts }) => ({
  card: {
    minHeight: 64,
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignItems: 'center',
    gap: 4,
    paddingVertical: 8,
    paddingLeft: sizes.gap,
    paddingRight: 4,
    borderWidth: 1,
    borderRadius: sizes.radiusLg,
    borderColor: colors.border,
    backgroundColor: colors.card,
  },
  texts: { flexGrow: 1, flexShrink: 1, flexBasis: 200, gap: 4 },
  head: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: 8 },
  title: { flexShrink: 1, fontSize: fonts.md, fontWeight: '600', color: colors.text },
  badge: {
    paddingHorizontal: 8,
    paddingVertical: 2,
    borderRadius: 8,
    overflow: 'hidden',
    fontSize: fonts.xs,
    color: colors.text,
  },
  text: { fontSize: fonts.sm, color: colors.textSecondary },
  buttons: { flexDirection: 'row', marginLeft: 'auto' },
}));
