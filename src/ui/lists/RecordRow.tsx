import type { ComponentProps, PropsWithChildren, ReactElement } from 'react';
import { Pressable, Text, View } from 'react-native';
import { tapsOnce } from '@/core/feedback/TapGuard';
import { useIsOutdated } from '@/core/screen/outdated';
import { unbroken } from '@/core/text/format';
import { createStyles, useTheme } from '@/core/theme/theme';
import { Badge, type BadgeProps } from '@/ui/controls/Badge';
import { Icon, type IconName } from '@/ui/controls/Icon';
import { IconButton } from '@/ui/controls/IconButton';

type Absent = null | undefined | false | '';

export interface RecordRowProps extends PropsWithChildren {
  title: string;
  /** For a title that is itself an amount. */
  titleColor?: RecordRowProps['amountColor'];
  /** Beside the title or, where they don't fit, under it; absent ones are left out. */
  badges?: (BadgeProps | Absent)[];
  /** The badges stay together on a last line, in place of following the title. */
  badgesBelow?: boolean;
  /** Small icons after the badges; the label is only read out. */
  marks?: ({ icon: IconName; label: string } | Absent)[];
  /** At the right of the title, ready to be shown. */
  amount?: string | Absent;
  amountColor?: 'income' | 'expense' | 'danger' | 'warning' | 'textSecondary' | 'link';
  /** A small line under the amount. */
  amountNote?: string;
  amountNoteColor?: 'danger';
  /** The lines under the title; empty ones are left out. */
  texts?: (string | ReactElement | Absent)[];
  /** How many lines each may take; as many as it needs unless given. */
  titleLines?: number;
  /** One number for all texts, or one for each. */
  textLines?: number | (number | undefined)[];
  /** Opens the record. The buttons and `children` take their own presses. */
  onPress?: () => unknown;
  /** What that press does; the row's own texts unless given. */
  label?: string;
  /** An arrow at the right end says that the row opens. */
  chevron?: boolean;
  buttons?: (ComponentProps<typeof IconButton> | Absent)[];
}

/** One record of a list: what it says, its buttons at the right or, where they don't fit, below; then `children`. */
export function RecordRow(props: RecordRowProps) {
  const { onPress, label, chevron, buttons = [], children } = props;
  const styles = useStyles();
  const { colors } = useTheme();
  const isOutdated = useIsOutdated('row');
  return (
    <View style={styles.card}>
      <View style={styles.main}>
        {onPress ? (
          <Pressable
            role="button"
            {...tapsOnce}
            accessibilityLabel={label}
            disabled={isOutdated}
            style={({ pressed }) => [styles.texts, chevron && styles.beforeChevron, pressed && styles.pressed]}
            onPress={() => void onPress()}
          >
            <RowTexts {...props} />
            {chevron && (
              <View style={styles.chevron}>
                <Icon name="chevron-right" size={22} color={colors.textSecondary} />
              </View>
            )}
          </Pressable>
        ) : (
          <View style={styles.texts}>
            <RowTexts {...props} />
          </View>
        )}
        {buttons.some(Boolean) && (
          <View style={styles.buttons}>
            {buttons.map((button) => (button ? <IconButton key={button.label} {...button} /> : null))}
          </View>
        )}
      </View>
      {children ? <View style={styles.more}>{children}</View> : null}
    </View>
  );
}

function RowTexts(props: RecordRowProps) {
  const { title, badges = [], amount, amountColor, texts = [], titleLines, textLines } = props;
  const { titleColor, amountNote, amountNoteColor = 'textSecondary' } = props;
  const styles = useStyles();
  const { colors } = useTheme();
  const drawnBadges = badges.map((badge) => (badge ? <Badge key={badge.label} {...badge} /> : null));
  return (
    <>
      <View style={styles.top}>
        <View style={styles.head}>
          <Text style={[styles.title, titleColor && { color: colors[titleColor] }]} numberOfLines={titleLines}>
            {unbroken(title)}
          </Text>
          {!props.badgesBelow && drawnBadges}
          {props.marks?.map((mark) =>
            mark ? (
              <View key={mark.icon} role="img" accessibilityLabel={mark.label}>
                <Icon name={mark.icon} size={18} color={colors.textSecondary} />
              </View>
            ) : null,
          )}
        </View>
        {amount ? (
          <View style={styles.amounts}>
            <Text style={[styles.amount, { color: colors[amountColor ?? 'text'] }]}>{amount}</Text>
            {amountNote ? (
              <Text style={[styles.amountNote, { color: colors[amountNoteColor] }]}>{amountNote}</Text>
            ) : null}
          </View>
        ) : null}
      </View>
      {texts.map((text, line) =>
        text ? (
          // biome-ignore lint/suspicious/noArrayIndexKey: a line is known by its place
          <Text key={line} style={styles.text} numberOfLines={Array.isArray(textLines) ? textLines[line] : textLines}>
            {typeof text === 'string' ? unbroken(text) : text}
          </Text>
        ) : null,
      )}
      {props.badgesBelow && <View style={styles.badges}>{drawnBadges}</View>}
    </>
  );
}

const useStyles = createStyles(({ colors, sizes, fonts, frames }) => ({
  card: frames.card,
  main: { flexDirection: 'row', flexWrap: 'wrap' },
  // The spacing lies inside, so that a press at the card's edge counts.
  texts: {
    minHeight: 62,
    flexGrow: 1,
    // Android gives a row's only child that both grows and shrinks a basis of 0: the buttons would never go below.
    flexShrink: 0,
    flexBasis: 200,
    justifyContent: 'center',
    gap: 4,
    paddingVertical: 8,
    paddingHorizontal: sizes.gap,
  },
  badges: { flexDirection: 'row', flexWrap: 'wrap', gap: 8 },
  beforeChevron: { paddingRight: 36 },
  chevron: { position: 'absolute', top: 0, bottom: 0, right: 8, justifyContent: 'center' },
  pressed: { opacity: 0.7 },
  top: { flexDirection: 'row', alignItems: 'baseline', gap: 8 },
  head: { flex: 1, flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', columnGap: 8, rowGap: 4 },
  title: { flexShrink: 1, fontSize: fonts.md, fontWeight: '600', color: colors.text },
  amounts: { maxWidth: '60%' },
  amountNote: { fontSize: fonts.xs, textAlign: 'right' },
  amount: { fontSize: fonts.md, fontWeight: '700', textAlign: 'right' },
  text: { fontSize: fonts.sm, color: colors.textSecondary },
  buttons: {
    maxWidth: '100%',
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignSelf: 'center',
    marginLeft: 'auto',
    paddingRight: 4,
  },
  more: { gap: 4, paddingHorizontal: sizes.gap, paddingBottom: 8 },
}));
