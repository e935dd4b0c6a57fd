/*
 * Draws a small card of a chosen material: its photo, title with article, unit, comment and
 * certificate date. Parts without a value are left out, except the unit, which shows a
 * placeholder. It only displays what it is given and loads no record itself.
 */
import { Image } from 'expo-image';
import { Text, View } from 'react-native';
import type { Material } from '@/api/materials/materials';
import { mediaUrl } from '@/core/files/files';
import { NONE } from '@/core/text/format';
import { joinParts } from '@/core/text/text';
import { createStyles } from '@/core/theme/theme';
import { CertificateCaption } from '@/features/stock/CertificateCaption';

/** Shows the chosen material, so that one of a like name isn't moved in its place. */
export function MaterialHint({ material }: { material: Material }) {
  // The photo, article and comment may be missing, so each is tested before use; otherwise the
  // title could read «арт. null».
  const { title, article, unit, comment, photo_url, certificate_valid_until } = material;
  const styles = useStyles();
  return (
    <View style={styles.card}>
      {photo_url ? (
        <Image source={mediaUrl(photo_url)} accessibilityLabel="Фото" style={styles.photo} contentFit="cover" />
      ) : null}
      <View style={styles.texts}>
        <Text style={styles.title} numberOfLines={2}>
          {joinParts([title, article && `арт. ${article}`])}
        </Text>
        <Text style={styles.line}>Единица: {unit || NONE}</Text>
        {comment ? (
          <Text style={styles.line} numberOfLines={2}>
            {comment}
          </Text>
        ) : null}
        <CertificateCaption validUntil={certificate_valid_until} />
      </View>
    </View>
  );
}

/**
 * The texts take the width that the fixed-size photo leaves, so a long title wraps inside the
 * card. Titles and comments are cut after two lines to keep the card low in a form.
 */
const useStyles = createStyles(({ colors, sizes, fonts }) => ({
  card: {
    flexDirection: 'row',
    gap: 10,
    padding: 10,
    borderRadius: sizes.radiusSm,
    backgroundColor: colors.bgPrimary,
  },
  photo: { width: sizes.photoThumb, height: sizes.photoThumb, borderRadius: sizes.radiusSm },
  texts: { flex: 1, gap: 2 },
  title: { fontSize: fonts.sm, fontWeight: '600', color: colors.text },
  line: { fontSize: fonts.sm, color: colors.textSecondary },
}));
