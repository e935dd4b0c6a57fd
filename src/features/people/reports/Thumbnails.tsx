/*
 * Draws photos as a wrapping row of small tiles and draws nothing for an empty list. Each tile
 * sits in a ListedRecord that gets the photo's id and the load it came from, and the delete cross
 * inside asks useIsOutdated and useIsLocked whether it may be pressed. Whether crosses exist at
 * all is decided by the caller through onRemove; the question and the request are left to that
 * callback.
 */
import { Image } from 'expo-image';
import { Pressable, StyleSheet, View } from 'react-native';
import { type ReportPhoto, reportPhotoUrl } from '@/api/people/workerReports';
import { useIsLocked } from '@/core/screen/locks';
import { useIsOutdated } from '@/core/screen/outdated';
import type { Loaded } from '@/core/screen/useLoad';
import { createStyles, useTheme } from '@/core/theme/theme';
import { Icon } from '@/ui/controls/Icon';
import { ListedRecord } from '@/ui/lists/ListedRecord';

interface ThumbnailsProps {
  photos: ReportPhoto[];
  /** What they were read with. */
  load: Pick<Loaded<unknown>, 'outdated'>;
  /** Without it the frames can't be deleted. */
  onRemove?: (photo: ReportPhoto) => unknown;
}

export function Thumbnails({ photos, load, onRemove }: ThumbnailsProps) {
  const styles = useStyles();
  // The hook above runs before this return, so the order of hooks stays the same when the list
  // goes from empty to filled.
  if (photos.length === 0) return null;
  return (
    <View style={styles.row}>
      {photos.map((photo) => (
        <ListedRecord key={photo.id} id={photo.id} load={load}>
          <View style={onRemove && styles.removable}>
            <Tile photo={photo} />
            {onRemove && <Cross onPress={() => void onRemove(photo)} />}
          </View>
        </ListedRecord>
      ))}
    </View>
  );
}

/**
 * A component of its own so that its hooks run inside the ListedRecord around it; called in
 * Thumbnails they would run outside that record.
 */
function Cross({ onPress }: { onPress: () => void }) {
  const styles = useStyles();
  const isOutdated = useIsOutdated();
  // useIsOutdated is called on its own line above because || skips its right side: written inline,
  // a locked state would leave out that hook and change the order of hooks between renders.
  const off = useIsLocked() || isOutdated;
  return (
    <Pressable
      role="button"
      accessibilityLabel="Удалить кадр"
      disabled={off}
      style={[styles.remove, off && styles.off]}
      onPress={onPress}
    >
      <View style={styles.cross}>
        <Icon name="close" size={16} color="#ffffff" />
      </View>
    </Pressable>
  );
}

/**
 * A video gets an icon and no Image, whatever its address. A picture without an address leaves the
 * empty coloured tile, so the row keeps its spacing.
 */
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
