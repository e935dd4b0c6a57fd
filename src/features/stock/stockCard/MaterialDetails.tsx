/*
 * Draws the panel about the material above its movements. It first decides whether there is
 * anything to show, then builds the certificate's caption and lays out the photo beside the texts.
 * Each part is left out on its own when the card lacks it, so a material with only a note gets a
 * panel with just that line.
 */
import { Image } from 'expo-image';
import { View } from 'react-native';
import type { MaterialStockCard } from '@/api/stock/movements';
import { mediaUrl } from '@/core/files/files';
import { joinParts } from '@/core/text/text';
import { createStyles } from '@/core/theme/theme';
import { MovementLine } from '@/features/stock/movement/MovementLine';
import { captioned } from '@/features/stock/movement/movementLines';
import { certificateCaption, certificateState } from '@/features/stock/rules/certificates';
import { TextLink } from '@/ui/controls/TextLink';
import { openLink } from '@/ui/files/openLink';

/** The photo, article, note and certificate of a material; nothing when it has none of them. */
export function MaterialDetails({ card }: { card: MaterialStockCard }) {
  const styles = useStyles();
  const { photo_url, article, comment, certificate_number, certificate_url, certificate_valid_until } = card;
  // A number or a file is enough. An expiry date alone doesn't count as a certificate, so it
  // neither opens the panel nor shows a caption.
  const hasCertificate = Boolean(certificate_number || certificate_url);
  if (!photo_url && !article && !comment && !hasCertificate) return null;
  // Without a number the bare word stands, so that a certificate known only by its file still has
  // a caption. Number 17 with a date in 2020 gives "Сертификат № 17 · Сертификат просрочен".
  const certificate = joinParts([
    captioned('Сертификат №', certificate_number) ?? 'Сертификат',
    certificateCaption(certificate_valid_until),
  ]);
  return (
    <View style={styles.panel}>
      {photo_url ? (
        <Image source={mediaUrl(photo_url)} accessibilityLabel="Фото" style={styles.photo} contentFit="cover" />
      ) : null}
      <View style={styles.texts}>
        <MovementLine text={captioned('Артикул:', article)} />
        <MovementLine text={comment} />
        <MovementLine
          text={hasCertificate && certificate}
          danger={certificateState(certificate_valid_until) === 'expired'}
        />
        {certificate_url ? (
          <TextLink
            title="Открыть файл сертификата"
            label="Открыть сертификат"
            onPress={() => openLink(mediaUrl(certificate_url))}
          />
        ) : null}
      </View>
    </View>
  );
}

const useStyles = createStyles(({ colors, sizes }) => ({
  panel: {
    flexDirection: 'row',
    gap: sizes.gap,
    padding: sizes.gap,
    borderWidth: 1,
    borderColor: colors.border,
    borderRadius: sizes.radius,
  },
  photo: { width: 64, height: 64, borderRadius: sizes.radiusSm, backgroundColor: colors.bgPrimary },
  texts: { flex: 1, gap: 2 },
}));
