import { Image } from 'expo-image';
import { Pressable, StyleSheet, View } from 'react-native';
import { type ReportPhoto, reportPhotoUrl } from '@/api/people/workerReports';
import { useIsOutdated } from '@/core/screen/outdated';
import { createStyles, useTheme } from '@/core/theme/theme';
import { Icon } from '@/ui/controls/Icon';

interface ThumbnailsProps {
  photos: ReportPhoto[];
  /** Without it the frames can't be deleted. */
  onRemove?: (photo: ReportPhoto) => unknown;
}

export function Thumbnails({ photos, onRemove }: ThumbnailsProps) {
  const styles = useStyles();
  const isOutdated = useIsOutdated();
  if (photos.length === 0) return null;
  return (
    <View style={styles.row}>
      {photos.map((photo) => (
        <View key={photo.id} style={onRemove && styles.removable}>
          <Tile photo={photo} />
          {onRemove && (
            <Pressable
              role="button"
              accessibilityLabel="Удалить кадр"
              disabled={isOutdated}
              style={[styles.remove, isOutdated && styles.off]}
              onPress={() => void onRemove(photo)}
            >
              <View style={styles.cross}>
                <Icon name="close" size={16} color="#ffffff" />
              </View>
            </Pressable>
          )}
        </View>
      ))}
    </View>
  );
}

function Tile({ photo }: { photo: ReportPhoto }) {
  const styles = useStyles();
  const { colors } = useTheme();
  const uri = reportPhotoUrl(photo);
  if (photo.is_video) {
    return (
      <View style={styles.tile} role="img" accessibilityLabel="Видео">
        <Icon name="play-circle-outline" size={32} color={colors.textSecondary} />
      </View>
    );
  }
  return (
    <View style={styles.tile}>
      {uri ? <Image source={uri} contentFit="cover" style={StyleSheet.absoluteFill} accessibilityLabel="Кадр" /> : null}
    </View>
  );
}

const useStyles = createStyles(({ colors, sizes }) => ({
  row: { flexDirection: 'row', flexWrap: 'wrap', gap: 8 },
  // Most of the cross's touch area lies beside the picture.
  removable: { paddingTop: 14, paddingRight: 14 },
  tile: {
    width: 72,
    height: 72,
    alignItems: 'center',
    justifyContent: 'center',
    overflow: 'hidden',
    borderRadius: sizes.radiusSm,
    backgroundColor: colors.taskAccepted,
  },
  remove: {
    position: 'absolute',
    top: 0,
    right: 0,
    width: sizes.touchTarget,
    height: sizes.touchTarget,
    alignItems: 'center',
    justifyContent: 'center',
  },
  off: { opacity: 0.4 },
  cross: { padding: 4, borderRadius: 12, backgroundColor: 'rgba(0, 0, 0, 0.7)' },
}));
