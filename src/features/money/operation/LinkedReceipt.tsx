/*
 * Shows the receipt of an operation as a row with its seller, date and total, and opens its photo
 * when there is one. The receipt is loaded by its id, and a single flag tells whether the viewer
 * is open. With no photo the same texts stand in a plain row that can't be pressed.
 */
import { Image } from 'expo-image';
import { useState } from 'react';
import { Pressable, Text, View } from 'react-native';
import { getReceiptById } from '@/api/materials/fiscalReceipts';
import { tapsOnce } from '@/core/feedback/TapGuard';
import { mediaUrl } from '@/core/files/files';
import { useLoad } from '@/core/screen/useLoad';
import { dayRu, kopecks } from '@/core/text/format';
import { joinParts } from '@/core/text/text';
import { createStyles, useTheme } from '@/core/theme/theme';
import { TextLine } from '@/ui/cards/TextLine';
import { Icon } from '@/ui/controls/Icon';
import { PhotoViewer } from '@/ui/files/PhotoViewer';

/** The till receipt behind an operation; nothing while it can't be read. */
export function LinkedReceipt({ id }: { id: string }) {
  const styles = useStyles();
  const { colors } = useTheme();
  // The error text is left empty because no error is drawn: loading, failure and a missing receipt
  // all look the same here.
  const { data: receipt } = useLoad([id], () => getReceiptById(id), '');
  const [viewing, setViewing] = useState(false);
  // The hooks stand above this return, since React needs the same ones in the same order on each
  // render.
  if (!receipt) return null;

  const photo = mediaUrl(receipt.photo_url);
  // Built once for both forms of the row, so the wording can't differ between them.
  const texts = (
    <View style={styles.texts}>
      <Text style={styles.seller}>Чек: {receipt.seller_title || 'продавец не указан'}</Text>
      <TextLine text={joinParts([dayRu(receipt.receipt_date), kopecks(receipt.total)])} kind="muted" />
    </View>
  );
  if (!photo) return <View style={styles.row}>{texts}</View>;
  // The viewer stands beside the pressable row, not inside it, and stays mounted with the photo;
  // only the flag shows or hides it.
  return (
    <>
      <Pressable
        {...tapsOnce}
        role="button"
        accessibilityLabel="Открыть фото чека"
        style={styles.row}
        onPress={() => setViewing(true)}
      >
        <Image source={photo} accessibilityLabel="Фото" style={styles.photo} contentFit="cover" />
        {texts}
        <Icon name="chevron-right" color={colors.textSecondary} />
      </Pressable>
      <PhotoViewer visible={viewing} uri={photo} title="Фото чека" onClose={() => setViewing(false)} />
    </>
  );
}

/**
 * The texts take up the width that the thumbnail and the arrow leave, which keeps the arrow at the
 * right edge. The row fills its parent up to the greatest width of a sheet and is centred beyond
 * that.
 */
const useStyles = createStyles(({ colors, sizes, fonts, frames }) => ({
  row: {
    ...frames.card,
    width: '100%',
    maxWidth: sizes.sheetMaxWidth,
    alignSelf: 'center',
    flexDirection: 'row',
    alignItems: 'center',
    gap: sizes.gap,
    padding: sizes.gap,
  },
  photo: { width: sizes.photoThumb, height: sizes.photoThumb, borderRadius: sizes.radiusSm },
  texts: { flex: 1, gap: 2 },
  seller: { fontSize: fonts.md, fontWeight: '600', color: colors.text },
}));
