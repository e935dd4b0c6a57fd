/*
 * Draws a row for each picked file, with its title and a button that takes it out. The caller owns
 * the list, and a row goes away only when `files` comes without it.
 */
import { Text, View } from 'react-native';
import { fileTitle } from '@/api/recognition/recognition';
import type { LocalFile } from '@/core/files/files';
import { createStyles, useTheme } from '@/core/theme/theme';
import { Icon } from '@/ui/controls/Icon';
import { IconButton } from '@/ui/controls/IconButton';

interface PickedFileListProps {
  files: readonly LocalFile[];
  /**
   * Gets the very object from `files`, not a copy: `usePickedFiles` finds the file to remove by
   * comparing identity.
   */
  onRemove: (file: LocalFile) => void;
}

export function PickedFileList({ files, onRemove }: PickedFileListProps) {
  const styles = useStyles();
  const { colors } = useTheme();
  // An array without a view around it, so an empty list takes no space. `uri` is the key and must
  // not repeat.
  return files.map((file) => (
    <View key={file.uri} style={styles.row}>
      <Icon name="file-document-outline" color={colors.textSecondary} />
      <Text style={styles.name} numberOfLines={1}>
        {fileTitle(file)}
      </Text>
      <IconButton
        icon="close"
        label={`Убрать ${fileTitle(file)}`}
        color={colors.textSecondary}
        onPress={() => onRemove(file)}
      />
    </View>
  ));
}

const useStyles = createStyles(({ colors, sizes, fonts }) => ({
  row: { minHeight: sizes.touchTarget, flexDirection: 'row', alignItems: 'center', gap: 8 },
  name: { flex: 1, fontSize: fonts.md, color: colors.text },
}));
