/*
 * Draws one section of a card: a header and, when open, its rows. Whether it is open is decided by
 * the parent, which gets the header's press through `onToggle`; nothing here keeps state. Rows
 * arrive already filtered, and each is drawn either as plain text or, if it is a link, as a button
 * that runs its own action or opens an address.
 */
import { Pressable, Text, View } from 'react-native';
import { tapsOnce } from '@/core/feedback/TapGuard';
import { openAddress } from '@/core/screen/addresses';
import { unbroken } from '@/core/text/format';
import { createStyles, useTheme } from '@/core/theme/theme';
import { Icon } from '@/ui/controls/Icon';
import { type CardRow, type CardSection, isLink, rowText } from './operationCardModel';

interface SectionProps {
  section: CardSection;
  /** Those of its rows that are shown. */
  rows: CardRow[];
  /**
   * Counts only for a collapsible section: one that can't fold shows its rows even when this is
   * false.
   */
  open: boolean;
  onToggle: () => void;
}

export function OperationCardSection({ section, rows, open, onToggle }: SectionProps) {
  const { title, icon, collapsible = true } = section;
  const styles = useStyles();
  const { colors } = useTheme();
  // Shared by both kinds of header, so a foldable title and a fixed one look alike. Only the
  // wrapper differs: a button that reports whether it is expanded, or a plain heading.
  const heading = (
    <>
      {icon && <Icon name={icon} size={16} color={colors.textSecondary} />}
      <Text style={styles.title}>{title}</Text>
    </>
  );
  return (
    <View>
      {collapsible ? (
        <Pressable
          role="button"
          accessibilityLabel={title}
          aria-expanded={open}
          {...tapsOnce}
          style={[styles.header, styles.touch]}
          onPress={onToggle}
        >
          {heading}
          <Icon name={open ? 'chevron-up' : 'chevron-down'} size={20} color={colors.textSecondary} />
        </Pressable>
      ) : (
        <View accessible role="heading" accessibilityLabel={title} style={styles.header}>
          {heading}
        </View>
      )}
      {/* biome-ignore lint/suspicious/noArrayIndexKey: labels may repeat, and a row keeps no state */}
      {(open || !collapsible) && rows.map((row, index) => <Row key={index} row={row} />)}
    </View>
  );
}

/**
 * Keyed by index in the section, so it must stay free of state: when a row is added or dropped
 * above, the same instance shows another row's data.
 */
function Row({ row }: { row: CardRow }) {
  const { label, value, href, onPress, tone, icon } = row;
  const styles = useStyles();
  const { colors } = useTheme();
  const plain = { danger: colors.danger, primary: colors.link, muted: colors.textSecondary, success: colors.income };
  // In a link row this colours only the leading icon; the value and the chevron take the link
  // colour whatever the tone.
  const color = tone ? plain[tone] : colors.text;
  const link = isLink(row);
  const content = (
    <>
      <Text style={styles.label}>{label}</Text>
      <View style={styles.side}>
        {icon && <Icon name={icon} size={14} color={color} />}
        <Text style={[styles.value, link ? styles.link : { color }]} numberOfLines={2}>
          {unbroken(rowText(row))}
        </Text>
        {link && <Icon name="chevron-right" size={16} color={colors.link} />}
      </View>
    </>
  );
  // Not a link, so there is no button and nothing to press.
  if (!link) return <View style={styles.row}>{content}</View>;
  // The row's own action wins over its address. A row with `href: '/receipts/5'` and an `onPress`
  // runs the action and does not open the address. The action's result is not awaited.
  const open = () => {
    if (onPress) void onPress();
    else if (href) openAddress(href);
  };
  // The spoken name uses the raw `value`, while the visible text goes through `rowText`. A link
  // with a null value is therefore read as its label, a colon and nothing more.
  return (
    <Pressable
      role="button"
      {...tapsOnce}
      accessibilityLabel={`${label}: ${value ?? ''}`}
      style={({ pressed }) => [styles.row, styles.touch, pressed && styles.pressed]}
      onPress={open}
    >
      {content}
    </Pressable>
  );
}

/**
 * `touch` comes after `header` or `row` in the style arrays, so its minimum height replaces the
 * header's 32 wherever something can be pressed.
 */
const useStyles = createStyles(({ colors, sizes, fonts }) => ({
  header: { minHeight: 32, flexDirection: 'row', alignItems: 'center', gap: 6 },
  touch: { minHeight: sizes.touchTarget },
  title: {
    flex: 1,
    fontSize: fonts.xs,
    fontWeight: '700',
    letterSpacing: 0.4,
    textTransform: 'uppercase',
    color: colors.textSecondary,
  },
  // A value that doesn't fit beside its label gets a line of its own: the label may be a material's long name.
  row: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignItems: 'center',
    alignContent: 'center',
    columnGap: 12,
    paddingVertical: 5,
  },
  pressed: { opacity: 0.6 },
  label: { flexShrink: 0, maxWidth: '100%', fontSize: fonts.sm, color: colors.textSecondary },
  side: {
    flexGrow: 1,
    // Android gives a row's only child that both grows and shrinks a basis of 0: the value would be cut, not moved down.
    flexShrink: 0,
    maxWidth: '100%',
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'flex-end',
    gap: 4,
  },
  value: { flexShrink: 1, textAlign: 'right', fontSize: fonts.md },
  link: { fontWeight: '600', textDecorationLine: 'underline', color: colors.link },
}));
