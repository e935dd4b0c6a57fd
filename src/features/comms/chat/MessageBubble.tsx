/*
 * Draws one message with whatever it carries: author, photo, voice, attachment and text, in that
 * order. Each media address goes through mediaUrl, and a part without a usable address is left
 * out. The side and the colours depend on isOwn, which the list decides.
 */
import { Image } from 'expo-image';
import { Pressable, Text, View } from 'react-native';
import type { ChatMessage } from '@/api/comms/chats';
import { tapsOnce } from '@/core/feedback/TapGuard';
import { mediaUrl } from '@/core/files/files';
import { joinParts } from '@/core/text/text';
import { createStyles, useTheme } from '@/core/theme/theme';
import { VoiceMessage } from '@/features/comms/voice/VoiceMessage';
import { Icon } from '@/ui/controls/Icon';
import { openLink } from '@/ui/files/openLink';

export function MessageBubble({ message, isOwn }: { message: ChatMessage; isOwn: boolean }) {
  const styles = useStyles();
  const { colors } = useTheme();
  const { user_name, user_surname, text, attachment_name } = message;
  const photo = mediaUrl(message.image_url);
  const voice = mediaUrl(message.record_url);
  const attachment = mediaUrl(message.attachment_url);
  // Shared by the text, the file name and the paperclip, as own bubbles have the button's
  // background and need its text colour.
  const color = isOwn ? colors.buttonText : colors.text;
  // The last line appears when there is text, or when there is neither photo nor voice. So a photo
  // alone has no caption, while a message with only an attachment gets "(вложение)" under its
  // link. The photo's recyclingKey clears the old picture when the list reuses the row for another
  // message.
  return (
    <View style={[styles.bubble, isOwn ? styles.own : styles.other]}>
      {!isOwn && <Text style={styles.author}>{joinParts([user_name, user_surname], ' ') || 'Пользователь'}</Text>}
      {photo && (
        <Image source={photo} recyclingKey={photo} contentFit="cover" accessibilityLabel="Фото" style={styles.photo} />
      )}
      {/* A reused row must not show the state of the recording that it held before. */}
      {voice && <VoiceMessage key={voice} uri={voice} align={isOwn ? 'right' : 'left'} />}
      {attachment && (
        <Pressable
          {...tapsOnce}
          role="link"
          accessibilityLabel={`Открыть вложение ${attachment_name ?? ''}`}
          style={styles.attachment}
          onPress={() => openLink(attachment)}
        >
          <Icon name="paperclip" color={color} />
          <Text style={[styles.text, styles.fileName, { color }]} numberOfLines={1}>
            {attachment_name || 'вложение'}
          </Text>
        </Pressable>
      )}
      {text || !(photo || voice) ? <Text style={[styles.text, { color }]}>{text || '(вложение)'}</Text> : null}
    </View>
  );
}

/**
 * The file name may shrink, so a long one is cut to one line inside the bubble's 80 percent and
 * the paperclip stays visible.
 */
const useStyles = createStyles(({ colors, sizes, fonts }) => ({
  bubble: { maxWidth: '80%', gap: 4, marginBottom: 8, padding: 10, borderRadius: sizes.radiusLg },
  own: { alignSelf: 'flex-end', backgroundColor: colors.button },
  other: { alignSelf: 'flex-start', backgroundColor: colors.card },
  author: { fontSize: fonts.xs, fontWeight: '600', color: colors.link },
  photo: { width: 200, height: 150, borderRadius: sizes.radiusSm, backgroundColor: colors.bgSecondary },
  attachment: { minHeight: sizes.touchTarget, flexDirection: 'row', alignItems: 'center', gap: 6 },
  fileName: { flexShrink: 1, textDecorationLine: 'underline' },
  text: { fontSize: fonts.md },
}));
