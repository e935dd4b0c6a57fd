/*
 * Draws the top of a read receipt: photo, seller, time and total, with a viewer for the photo.
 * Opening the viewer sets local state, and an effect tells the caller that the sheet is covered.
 * Recognition may leave out parts of the data, so the title and the time line fall back to general
 * words.
 */
import { Image } from 'expo-image';
import { useEffect, useEffectEvent, useState } from 'react';
import { Pressable, Text, View } from 'react-native';
import type { ExpenseReceiptRecognition } from '@/api/recognition/expenseReceipts';
import { tapsOnce } from '@/core/feedback/TapGuard';
import { mediaUrl } from '@/core/files/files';
import { dayRu, kopecks } from '@/core/text/format';
import { joinParts } from '@/core/text/text';
import { createStyles } from '@/core/theme/theme';
import { normalizeInn } from '@/features/materials/import/matching';
import { TextLine } from '@/ui/cards/TextLine';
import { PhotoViewer } from '@/ui/files/PhotoViewer';

interface ReceiptHeadProps {
  receipt: ExpenseReceiptRecognition;
  onOpenChange: (open: boolean) => void;
}

/** Who sold, when, and for how much. */
export function ReceiptHead({ receipt, onOpenChange }: ReceiptHeadProps) {
  const styles = useStyles();
  const [isViewing, setViewing] = useState(false);
  const uri = mediaUrl(receipt.photo_url);
  const inn = normalizeInn(receipt.seller_inn);
  // Without an INN its label is left out too, so no bare prefix shows before the phone and
  // address.
  const contacts = joinParts([inn && `ИНН ${inn}`, receipt.seller_phone, receipt.seller_address]);
  // Viewing without an address for the photo covers nothing, so the sheet isn't hidden behind an
  // empty viewer.
  const covers = isViewing && uri !== undefined;
  // Calls the newest onOpenChange without making it a dependency; otherwise a new callback on a
  // render would report closing and opening again.
  const tell = useEffectEvent(onOpenChange);
  useEffect(() => {
    if (!covers) return;
    tell(true);
    // Runs when the viewer closes and also on unmount, so a head removed while its photo is open
    // doesn't leave the sheet covered.
    return () => tell(false);
  }, [covers]);
  // total is in kopecks; a missing one shows as zero.
  return (
    <View style={styles.row}>
      {uri ? (
        <Pressable {...tapsOnce} role="button" accessibilityLabel="Открыть фото чека" onPress={() => setViewing(true)}>
          <Image source={{ uri }} accessibilityLabel="Фото" style={styles.photo} />
        </Pressable>
      ) : null}
      <View style={styles.texts}>
        <Text style={styles.title}>{receipt.seller_title || 'Чек'}</Text>
        <TextLine kind="muted" text={joinParts([dayRu(receipt.receipt_date), receipt.receipt_time]) || 'данные чека'} />
        <TextLine kind="muted" text={contacts} />
      </View>
      <View style={styles.total}>
        <TextLine kind="muted" text="Итог чека" />
        <Text style={styles.title}>{kopecks(receipt.total ?? 0)}</Text>
      </View>
      <PhotoViewer visible={isViewing} uri={uri} title="Фото чека" onClose={() => setViewing(false)} />
    </View>
  );
}

const useStyles = createStyles(({ colors, sizes, fonts }) => ({
  row: { flexDirection: 'row', alignItems: 'flex-start', gap: 10 },
  photo: { width: 48, height: sizes.photoThumb, borderRadius: 8, backgroundColor: colors.bgSecondary },
  texts: { flex: 1, gap: 2 },
  total: { alignItems: 'flex-end' },
  title: { fontSize: fonts.md, fontWeight: '700', color: colors.text },
}));
