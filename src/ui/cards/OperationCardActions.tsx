/*
 * Draws a card's action buttons, and one such button on its own for the card's retry. The bar sets
 * the layout and turns its buttons off when the screen counts as outdated; the button itself
 * settles colour, spinner and whether a press gets through. A button drawn outside the bar, like
 * retry, is not touched by the outdated check.
 */
import { ActivityIndicator, Pressable, StyleSheet, Text, View } from 'react-native';
import { useIsOutdated } from '@/core/screen/outdated';
import { useIsWide } from '@/core/theme/layout';
import { createStyles, useTheme } from '@/core/theme/theme';
import { Icon } from '@/ui/controls/Icon';
import type { CardAction } from './operationCardModel';

/** The buttons at the foot of a card: side by side where there is room, else one under another. */
export function CardActionBar({ actions }: { actions: CardAction[] }) {
  const styles = useStyles();
  const wide = useIsWide();
  // When this is true, the actions are copied with `disabled: true`, so the objects the screen
  // passed in stay unchanged.
  const isOutdated = useIsOutdated('cards');
  return (
    <View style={[styles.bar, wide && styles.sideBySide]}>
      {actions.map((action) => (
        <View key={action.key} style={wide && styles.share}>
          <CardActionButton action={isOutdated ? { ...action, disabled: true } : action} />
        </View>
      ))}
    </View>
  );
}

interface CardActionButtonProps {
  action: CardAction;
  /** Read out in place of the action's own label. */
  accessibilityLabel?: string;
}

export function CardActionButton({ action, accessibilityLabel }: CardActionButtonProps) {
  // Both `loading` and `disabled` block the press, but only `disabled` dims the button. A running
  // action keeps its full colour and shows a spinner in place of icon and label.
  const { label, icon, tone, disabled = false, loading = false, onPress } = action;
  const styles = useStyles();
  const { colors } = useTheme();
  const colorOf = { primary: colors.buttonText, danger: colors.danger, neutral: colors.text };
  // An action without a tone takes the link colour. The same colour serves icon, label and
  // spinner, so on the filled primary button the spinner has the button's text colour and stays
  // visible.
  const color = tone ? colorOf[tone] : colors.link;
  return (
    <Pressable
      role="button"
      accessibilityLabel={accessibilityLabel ?? label}
      disabled={disabled || loading}
      aria-busy={loading}
      style={({ pressed }) => [
        styles.button,
        tone === 'primary' && styles.filled,
        pressed && styles.pressed,
        disabled && styles.off,
      ]}
      onPress={() => void onPress()}
    >
      {loading ? (
        <ActivityIndicator color={color} />
      ) : (
        <>
          {icon && <Icon name={icon} size={18} color={color} />}
          <Text style={[styles.label, { color }]}>{label}</Text>
        </>
      )}
    </Pressable>
  );
}

/**
 * `share` gives the buttons equal widths and is applied only in the wide layout, together with the
 * row direction.
 */
const useStyles = createStyles(({ colors, sizes, fonts }) => ({
  bar: {
    gap: 8,
    paddingTop: sizes.gap,
    borderTopWidth: StyleSheet.hairlineWidth,
    borderTopColor: colors.border,
  },
  sideBySide: { flexDirection: 'row' },
  share: { flex: 1 },
  button: {
    minHeight: sizes.buttonMinHeight,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: 8,
    paddingHorizontal: 12,
    borderWidth: 1,
    borderColor: colors.inputBorder,
    borderRadius: sizes.radius,
  },
  filled: { borderColor: colors.button, backgroundColor: colors.button },
  pressed: { opacity: 0.7 },
  off: { opacity: 0.5 },
  label: { flexShrink: 1, fontSize: fonts.md, fontWeight: '600', textAlign: 'center' },
}));
