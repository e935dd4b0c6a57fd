import type { PropsWithChildren } from 'react';
import { Pressable, type StyleProp, Text, View, type ViewStyle } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { Layer } from '@/core/feedback/Layer';
import { createStyles } from '@/core/theme/theme';
import { SubmitByEnter } from '@/ui/fields/submitByEnter';
import { KeyboardSheet } from './KeyboardSheet';

interface SheetProps extends PropsWithChildren {
  title?: string;
  /** The dimmed area and the back key. */
  onClose: () => void;
  /** What the dimmed area says to those who can't see it. */
  closeLabel?: string;
  /** Takes no closing, as while something is sent. */
  locked?: boolean;
  /** Sends the sheet's form by Enter, where there is such a key. */
  onEnter?: () => unknown;
  animation?: 'slide' | 'fade';
  style?: StyleProp<ViewStyle>;
}

/** The bottom sheet. Mount it only while it is open: of several, the one mounted last lies on top. */
export function Sheet(props: SheetProps) {
  const {
    title,
    onClose,
    closeLabel = 'Закрыть',
    locked = false,
    onEnter,
    animation = 'slide',
    style,
    children,
  } = props;
  const styles = useStyles();
  const { bottom } = useSafeAreaInsets();
  const close = () => {
    if (!locked) onClose();
  };
  return (
    <Layer animation={animation} onClose={close}>
      <KeyboardSheet>
        <View style={[styles.sheet, { paddingBottom: Math.max(bottom, 16) }, style]}>
          {title ? (
            <Text style={styles.title} role="heading">
              {title}
            </Text>
          ) : null}
          {/* A sheet over a form isn't part of that form. */}
          <SubmitByEnter value={onEnter}>{children}</SubmitByEnter>
        </View>
        {/* After the sheet, so that Tab and Enter reach the sheet first; drawn below it. */}
        <Pressable
          style={styles.dimmed}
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
  title: { marginBottom: 10, fontSize: 17, fontWeight: '700', color: colors.text },
}));
