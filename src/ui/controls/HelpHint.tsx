/*
 * Shows a small icon button and, once it is pressed, a sheet with a title, a text and a button
 * that closes it. The open state is local, and the sheet is mounted only while open, so each
 * opening starts afresh. The window decides the form: a bottom panel that slides in on a phone, a
 * card that fades in elsewhere.
 */
import { useState } from 'react';
import { Pressable, ScrollView, Text, useWindowDimensions } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { tapsOnce } from '@/core/feedback/TapGuard';
import { useIsPhone } from '@/core/theme/layout';
import { createStyles, useTheme } from '@/core/theme/theme';
import { Sheet } from '@/ui/sheets/Sheet';
import { Icon } from './Icon';
import { PrimaryButton } from './PrimaryButton';

interface HelpHintProps {
  title: string;
  text: string;
}

/** A question mark beside a setting that opens its explanation. */
export function HelpHint({ title, text }: HelpHintProps) {
  const styles = useStyles();
  const { colors } = useTheme();
  const { height } = useWindowDimensions();
  const { bottom } = useSafeAreaInsets();
  const [open, setOpen] = useState(false);
  // Shared by the sheet's own `onClose` and the button, so both ways out end in the same state.
  const close = () => setOpen(false);
  const wide = !useIsPhone();
  // The card stands 22% down the window, at 176 for a height of 800. On a phone the bottom padding
  // is the larger of the safe area and 24: an inset of 34 gives 34, an inset of 0 gives 24.
  return (
    <>
      <Pressable
        role="button"
        {...tapsOnce}
        accessibilityLabel={`Справка: ${title}`}
        style={styles.button}
        onPress={() => setOpen(true)}
      >
        <Icon name="help-circle-outline" size={18} color={colors.link} />
      </Pressable>
      {open && (
        <Sheet
          label={title}
          onClose={close}
          animation={wide ? 'fade' : 'slide'}
          style={[styles.panel, wide ? [styles.card, { top: height * 0.22 }] : { paddingBottom: Math.max(bottom, 24) }]}
        >
          <Text style={styles.title} role="heading">
            {title}
          </Text>
          <ScrollView style={styles.scroller}>
            <Text style={styles.text}>{text}</Text>
          </ScrollView>
          <PrimaryButton title="Понятно" variant="secondary" wayOut onPress={close} />
        </Sheet>
      )}
    </>
  );
}

/**
 * The scroller doesn't grow but may shrink: a short text takes just its own height, while a long
 * one scrolls inside the card's `maxHeight` and leaves the title and the button in view.
 */
const useStyles = createStyles(({ colors, sizes }) => ({
  // Takes the place of the icon's line, while the finger gets its full size.
  button: {
    width: sizes.touchTarget,
    height: sizes.touchTarget,
    margin: -6,
    alignItems: 'center',
    justifyContent: 'center',
  },
  panel: { gap: 10, borderWidth: 1, borderColor: colors.border },
  card: { position: 'absolute', width: '92%', maxWidth: 460, maxHeight: '70%', paddingBottom: 16, borderRadius: 16 },
  title: { fontSize: 16, fontWeight: '700', color: colors.text },
  scroller: { flexGrow: 0, flexShrink: 1 },
  text: { fontSize: 13.5, lineHeight: 20, color: colors.text },
}));
