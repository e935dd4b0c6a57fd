/*
 * Heads the refill form with what was read from a receipt, a reminder to check the figures and, if
 * there is a photo, a thumbnail that opens it.
 */
import { Image } from 'expo-image';
import { Pressable, Text, View } from 'react-native';
import { tapsOnce } from '@/core/feedback/TapGuard';
import { mediaUrl } from '@/core/files/files';
import { createStyles } from '@/core/theme/theme';
import { TextLine } from '@/ui/cards/TextLine';
import { openLink } from '@/ui/files/openLink';

/** The receipt that a refill's form was filled from. */
export function ReceiptBanner({ caption, photo }: { caption: string; photo: string }) {
  const styles = useStyles();
  // receiptPrefill leaves the photo as an empty text when the receipt came without one. If no
  // address results, only the thumbnail and its link are left out; the caption and the reminder
  // stay. The same address serves the thumbnail and the opened link.
  const uri = mediaUrl(photo);
  return (
    <View style={styles.banner}>
      <TextLine text={caption} kind="strong" />
      <TextLine text="Проверьте литры, цену и сумму — их можно поправить." kind="muted" />
      {uri && (
        <Pressable
          {...tapsOnce}
          role="button"
          accessibilityLabel="Открыть фото чека"
          style={styles.photo}
          onPress={() => openLink(uri)}
        >
          <Image source={{ uri }} accessibilityLabel="Фото" style={styles.thumbnail} />
          <Text style={styles.link}>Фото чека</Text>
        </Pressable>
      )}
    </View>
  );
}

const useStyles = createStyles(({ colors, sizes, fonts }) => ({
  banner: { gap: 4, padding: sizes.gap, borderRadius: sizes.radiusSm, backgroundColor: colors.taskWorking },
  photo: { flexDirection: 'row', alignItems: 'center', alignSelf: 'flex-start', gap: sizes.gap, marginTop: 4 },
  thumbnail: { width: 56, height: 56, borderRadius: 8 },
  link: { fontSize: fonts.sm, fontWeight: '600', color: colors.link },
}));
