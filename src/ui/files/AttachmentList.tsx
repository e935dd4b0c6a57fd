/*
 * Draws files as rows, each with a preview or an icon, a name and perhaps a subtitle.
 * `AttachmentList` chooses between the rows, the text for an empty list and nothing, and
 * `Attachment` draws a single row. Neither keeps state: the handlers that an item brings decide
 * whether its row can be opened or removed.
 */
import { Image } from 'expo-image';
import { Pressable, Text, View } from 'react-native';
import { tapsOnce } from '@/core/feedback/TapGuard';
import { createStyles, useTheme } from '@/core/theme/theme';
import { Icon, type IconName } from '@/ui/controls/Icon';
import { IconButton } from '@/ui/controls/IconButton';

export interface AttachmentItem {
  key: string;
  name: string;
  subtitle?: string;
  /** What opening it does, where its name doesn't say. */
  label?: string;
  /** Shown when there is no preview. */
  icon?: IconName;
  /**
   * An empty string counts as no preview, and the framed icon is drawn instead.
   */
  previewUri?: string;
  /**
   * Without it the row still shows, but pressing it does nothing because it is disabled.
   */
  onOpen?: () => unknown;
  /**
   * Without it there is no removal button, not even a disabled one.
   */
  onRemove?: () => unknown;
}

/** The files of a record. */
export function AttachmentList({ items, emptyText }: { items: readonly AttachmentItem[]; emptyText?: string }) {
  // Stands before the branch on the length: React needs the same hooks on every render, and a list
  // may go from empty to filled.
  const styles = useStyles();
  if (items.length > 0) {
    // `key` is taken out of the item because React keeps it for itself and doesn't pass it on as a
    // prop.
    return (
      <View>
        {items.map(({ key, ...item }) => (
          <Attachment key={key} {...item} />
        ))}
      </View>
    );
  }
  return emptyText ? <Text style={styles.muted}>{emptyText}</Text> : null;
}

/**
 * The removal button stands beside the pressable part and not inside it, so removing a file
 * doesn't open it as well.
 */
function Attachment(props: Omit<AttachmentItem, 'key'>) {
  const { name, subtitle, icon = 'file-document-outline', previewUri, onOpen, onRemove } = props;
  const styles = useStyles();
  const { colors } = useTheme();
  return (
    <View style={styles.row}>
      <Pressable
        role="button"
        {...tapsOnce}
        accessibilityLabel={props.label ?? `Открыть ${name}`}
        disabled={!onOpen}
        style={styles.open}
        onPress={() => void onOpen?.()}
      >
        {previewUri ? (
          <Image source={previewUri} accessibilityLabel="Фото" style={styles.preview} contentFit="cover" />
        ) : (
          <View style={[styles.preview, styles.framed]}>
            <Icon name={icon} size={22} color={colors.textSecondary} />
          </View>
        )}
        <View style={styles.texts}>
          <Text style={styles.name} numberOfLines={1}>
            {name}
          </Text>
          {subtitle ? (
            <Text style={styles.muted} numberOfLines={1}>
              {subtitle}
            </Text>
          ) : null}
        </View>
      </Pressable>
      {onRemove && <IconButton icon="close" color={colors.danger} label={`Удалить ${name}`} onPress={onRemove} />}
    </View>
  );
}

const useStyles = createStyles(({ colors, fonts }) => ({
  row: { flexDirection: 'row', alignItems: 'center', gap: 8 },
  open: { flex: 1, minHeight: 52, flexDirection: 'row', alignItems: 'center', gap: 10 },
  preview: { width: 40, height: 40, borderRadius: 8 },
  framed: { alignItems: 'center', justifyContent: 'center', borderWidth: 1, borderColor: colors.inputBorder },
  texts: { flex: 1 },
  name: { fontSize: fonts.md, color: colors.text },
  muted: { fontSize: fonts.sm, color: colors.textSecondary },
}));
