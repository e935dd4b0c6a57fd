/*
 * Shows a picture on a dark layer, with a close button and perhaps a title above it. `PhotoViewer`
 * draws the frame and the ways out, while `Picture` loads the image and remembers how that went.
 * Whether the viewer is open belongs to the caller: `onClose` only asks, and the layer stays until
 * `visible` turns false or `uri` is gone.
 */
import { Image } from 'expo-image';
import { useState } from 'react';
import { ActivityIndicator, Pressable, StyleSheet, Text, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { Layer } from '@/core/feedback/Layer';
import { tapsOnce } from '@/core/feedback/TapGuard';
import { createStyles } from '@/core/theme/theme';
import { Icon } from '@/ui/controls/Icon';

interface PhotoViewerProps {
  visible: boolean;
  /** The full address of the picture. */
  uri?: string | null;
  title?: string;
  onClose: () => void;
}

/** One picture over the whole screen; a tap anywhere closes it. */
export function PhotoViewer({ visible, uri, title, onClose }: PhotoViewerProps) {
  const styles = useStyles();
  // Added to the offsets below, so that the title and the button keep clear of notches and system
  // bars: with a `top` of 44 the button stands 60 from the edge.
  const { top, bottom, left, right } = useSafeAreaInsets();
  // Comes after the hooks, which must run on every render. Without an address nothing is drawn
  // even when `visible` is true, and `onClose` isn't called.
  if (!visible || !uri) return null;
  return (
    <Layer label={title || 'Фото'} animation="fade" onClose={onClose}>
      <View style={styles.screen}>
        <Pressable
          {...tapsOnce}
          role="button"
          accessibilityLabel="Закрыть просмотр фото"
          style={StyleSheet.absoluteFill}
          onPress={onClose}
        >
          <Picture key={uri} uri={uri} />
        </Pressable>
        {title ? (
          <Text style={[styles.title, { bottom: bottom + 24, marginLeft: left }]} numberOfLines={2}>
            {title}
          </Text>
        ) : null}
        <Pressable
          {...tapsOnce}
          role="button"
          accessibilityLabel="Закрыть фото"
          style={[styles.close, { top: top + 16, marginRight: right }]}
          onPress={onClose}
        >
          <Icon name="close" size={24} color="#ffffff" />
        </Pressable>
      </View>
    </Layer>
  );
}

/** On a slow or broken line the dark screen says what goes on. */
function Picture({ uri }: { uri: string }) {
  const styles = useStyles();
  // Begins anew for each address, because `PhotoViewer` passes `uri` as the key too and React
  // mounts a new `Picture` when it changes. Otherwise the failure of one photo would still be on
  // display while the next one loads.
  const [state, setState] = useState<'loading' | 'shown' | 'failed'>('loading');
  return (
    <View style={styles.picture}>
      {state === 'loading' && <ActivityIndicator color="#ffffff" accessibilityLabel="Загрузка" />}
      {state === 'failed' && <Text style={styles.failed}>Не удалось загрузить фото</Text>}
      <Image
        source={uri}
        accessibilityLabel="Фото"
        contentFit="contain"
        style={StyleSheet.absoluteFill}
        onLoad={() => setState('shown')}
        onError={() => setState('failed')}
        testID="photo-viewer-image"
      />
    </View>
  );
}

/**
 * The title lies over the pressable area, so `pointerEvents: 'none'` is what lets a tap on it
 * through to close the viewer. The white is fixed and not taken from the theme, as the background
 * is nearly black in any theme.
 */
const useStyles = createStyles(({ sizes, fonts }) => ({
  screen: { flex: 1, backgroundColor: 'rgba(0, 0, 0, 0.96)' },
  picture: { flex: 1, alignItems: 'center', justifyContent: 'center', pointerEvents: 'none' },
  failed: { fontSize: fonts.md, color: '#ffffff' },
  title: {
    position: 'absolute',
    left: 16,
    right: 72,
    fontSize: 14,
    color: '#ffffff',
    opacity: 0.85,
    pointerEvents: 'none',
  },
  close: {
    position: 'absolute',
    right: sizes.screenPadding,
    width: sizes.touchTarget,
    height: sizes.touchTarget,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: 10,
    backgroundColor: 'rgba(255, 255, 255, 0.14)',
  },
}));
