import type { ReactNode } from 'react';
import { Pressable, type StyleProp, Text, View, type ViewStyle } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { Layer } from '@/core/feedback/Layer';
import { useIsPhone } from '@/core/theme/layout';
import { createStyles } from '@/core/theme/theme';
import { SubmitByEnter } from '@/ui/fields/submitByEnter';
import { KeyboardSheet } from './KeyboardSheet';
import { SheetContent, type SheetContentProps } from './SheetContent';
import { SheetHeader } from './SheetHeader';

export interface SheetProps extends SheetContentProps {
  title?: string;
  /** Names a sheet that has no `title` to those who can't see it. */
  label?: string;
  /** The dimmed area and the back key. */
  onClose: () => void;
  /** What the dimmed area says to those who can't see it. */
  closeLabel?: string;
  /** A cross beside the title, with this label. */
  closeButton?: string;
  /** Stays in sight under the content: buttons, a total. */
  foot?: ReactNode;
  /** Takes the room of a wide window, for a form with lines or columns. */
  wide?: boolean;
  /** A narrow dialog in the middle of a window that is wider than a phone's. */
  centred?: boolean;
  /** Takes no closing, as while something is sent. */
  locked?: boolean;
  /** Stays open but can't be seen, while a picker of its own is all that should be. */
  unseen?: boolean;
  /** Sends the sheet's form by Enter, where there is such a key. */
  onEnter?: () => unknown;
  animation?: 'slide' | 'fade';
  style?: StyleProp<ViewStyle>;
}

/** The bottom sheet. Mount it only while it is open: of several, the one mounted last lies on top. */
export function Sheet(props: SheetProps) {
  const { title, onClose, closeLabel = 'Закрыть', closeButton, locked = false, onEnter, animation = 'slide' } = props;
  const { scroll, load, foot, wide, style, children } = props;
  const isDialog = !useIsPhone() && props.centred;
  const styles = useStyles();
  const { bottom } = useSafeAreaInsets();
  const close = () => {
    if (!locked) onClose();
  };
  return (
    <Layer label={title ?? props.label ?? ''} animation={animation} onClose={close}>
      <KeyboardSheet centred={isDialog}>
        <View
          style={[
            styles.sheet,
            { paddingBottom: Math.max(bottom, 16) },
            isDialog && styles.dialog,
            wide && styles.wide,
            props.unseen && styles.unseen,
            style,
          ]}
        >
          {closeButton ? <SheetHeader title={title ?? ''} closeLabel={closeButton} onClose={close} /> : null}
          {title && !closeButton ? (
            <Text style={styles.title} numberOfLines={3} role="heading">
              {title}
            </Text>
          ) : null}
          {/* A sheet over a form isn't part of that form. */}
          <SubmitByEnter value={onEnter}>
            <SheetContent scroll={scroll} load={load} toTopOn={props.toTopOn}>
              {children}
            </SheetContent>
            {foot ? <View style={styles.foot}>{foot}</View> : null}
          </SubmitByEnter>
        </View>
        {/* After the sheet, so that Tab and Enter reach the sheet first; drawn below it. */}
        <Pressable
          style={[styles.dimmed, props.unseen && styles.unseen]}
          role="button"
          accessibilityLabel={closeLabel}
          disabled={locked}
          onPress={close}
        />
      </KeyboardSheet>
    </Layer>
  );
}

const useStyles = createStyles(({ colors, sizes }) => ({
  dimmed: { position: 'absolute', inset: 0, backgroundColor: 'rgba(0, 0, 0, 0.4)' },
  sheet: {
    zIndex: 1,
    width: '100%',
    maxWidth: sizes.sheetMaxWidth,
    maxHeight: '90%',
    flexShrink: 1,
    alignSelf: 'center',
    padding: 16,
    borderTopLeftRadius: sizes.radiusSheet,
    borderTopRightRadius: sizes.radiusSheet,
    backgroundColor: colors.card,
  },
  unseen: { opacity: 0 },
  dialog: { maxWidth: 560, borderRadius: sizes.radiusSheet },
  wide: { maxWidth: 1100 },
  foot: { gap: 8, marginTop: 12 },
  title: { marginBottom: 10, fontSize: 17, fontWeight: '700', color: colors.text },
}));
