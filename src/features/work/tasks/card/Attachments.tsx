/*
 * Lists the files attached to a task as links that open through mediaUrl and openLink.
 */
import { Pressable, Text, View } from 'react-native';
import type { TaskAttachment } from '@/api/work/tasks';
import { tapsOnce } from '@/core/feedback/TapGuard';
import { mediaUrl } from '@/core/files/files';
import { useTheme } from '@/core/theme/theme';
import { Icon } from '@/ui/controls/Icon';
import { openLink } from '@/ui/files/openLink';
import { useCardStyles } from './cardStyles';

/**
 * The visible text falls back to «Файл» when an attachment has none, while the accessibility label
 * falls back to its record_url. Two unnamed files therefore look alike on screen but are still
 * told apart by a screen reader.
 */
export function Attachments({ records }: { records: TaskAttachment[] }) {
  const styles = useCardStyles();
  const { colors } = useTheme();
  // Without attachments the whole section goes, heading included, so no empty block is left on the
  // page.
  if (records.length === 0) return null;
  return (
    <View style={styles.section}>
      <Text style={styles.heading} role="heading">
        Вложения
      </Text>
      {records.map(({ id, text, record_url }) => (
        <Pressable
          {...tapsOnce}
          key={id}
          role="link"
          accessibilityLabel={`Открыть вложение ${text || record_url}`}
          style={[styles.box, styles.row]}
          onPress={() => openLink(mediaUrl(record_url))}
        >
          <Icon name="paperclip" color={colors.link} />
          <Text style={styles.text} numberOfLines={1}>
            {text || 'Файл'}
          </Text>
        </Pressable>
      ))}
    </View>
  );
}
