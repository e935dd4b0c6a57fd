import { Image } from 'expo-image';
import type { PropsWithChildren, ReactNode } from 'react';
import { Pressable, type StyleProp, View, type ViewStyle } from 'react-native';
import { tapsOnce } from '@/core/feedback/TapGuard';
import { mediaUrl } from '@/core/files/files';
import { useIsOutdated } from '@/core/screen/outdated';
import { createStyles } from '@/core/theme/theme';

interface RecordCardProps extends PropsWithChildren {
  /** As the server names it. */
  photoUrl?: string | null;
  photoAccessibilityLabel?: string;
  /** Gets the photo's full address. */
  onPhotoPress?: (uri: string) => void;
  /** Opens the record. */
  onPress?: () => unknown;
  accessibilityLabel?: string;
  /** The record's buttons. */
  actions?: ReactNode;
  style?: StyleProp<ViewStyle>;
}

/** The frame of one record in a list: its photo, its lines and its buttons. */
export function RecordCard(props: RecordCardProps) {
  const { photoUrl, photoAccessibilityLabel = 'Открыть фото', onPhotoPress, onPress, actions, children } = props;
  const styles = useStyles();
  const isOutdated = useIsOutdated('row');
  const uri = mediaUrl(photoUrl);
  const photo = uri && (
    // Rows are reused: the key keeps a photo from showing under another record.
    <Image
      source={uri}
      accessibilityLabel="Фото"
      recyclingKey={uri}
      style={styles.photo}
      contentFit="cover"
      testID="record-card-photo"
    />
  );
  return (
    <View style={[styles.card, props.style]}>
      {uri && onPhotoPress ? (
        <Pressable
          role="button"
          {...tapsOnce}
          accessibilityLabel={photoAccessibilityLabel}
          style={styles.photoButton}
          onPress={() => onPhotoPress(uri)}
        >
          {photo}
        </Pressable>
      ) : (
        photo
      )}
      {onPress ? (
        <Pressable
          role="button"
          {...tapsOnce}
          accessibilityLabel={props.accessibilityLabel}
          style={({ pressed }) => [styles.content, styles.open, pressed && styles.pressed]}
          disabled={isOutdated}
          onPress={() => void onPress()}
        >
          {children}
        </Pressable>
      ) : (
        <View style={styles.content}>{children}</View>
      )}
      {actions ? <View style={styles.actions}>{actions}</View> : null}
    </View>
  );
}

const useStyles = createStyles(({ colors, sizes, frames }) => ({
  card: { ...frames.card, minHeight: 64, gap: sizes.gap, padding: sizes.gap },
  photoButton: { alignSelf: 'flex-start' },
  photo: {
    width: sizes.photoThumb,
    height: sizes.photoThumb,
    borderRadius: sizes.radiusSm,
    backgroundColor: colors.bgPrimary,
  },
  content: { width: '100%', gap: 4 },
  // One short line alone would be too low for a finger.
  open: { minHeight: sizes.touchTarget, justifyContent: 'center' },
  pressed: { opacity: 0.7 },
  actions: { flexDirection: 'row', flexWrap: 'wrap', justifyContent: 'flex-end', gap: sizes.gap },
}));
