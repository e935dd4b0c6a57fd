/*
 * Draws the files of a source document as a sideways strip of square tiles under a label with the
 * document number. Pressing a picture stores its id in shownId, from which each render finds the
 * file again for the viewer below the strip; any other file goes straight to openLink. Without
 * files nothing is drawn, not even the label.
 */
import { Image } from 'expo-image';
import { useState } from 'react';
import { Pressable, ScrollView, View } from 'react-native';
import type { ToolSourceDocument } from '@/api/tools/tools';
import { tapsOnce } from '@/core/feedback/TapGuard';
import { mediaUrl } from '@/core/files/files';
import { createStyles, useTheme } from '@/core/theme/theme';
import { Icon } from '@/ui/controls/Icon';
import { Label } from '@/ui/fields/Label';
import { isPictureFile } from '@/ui/files/fileSources';
import { openLink } from '@/ui/files/openLink';
import { PhotoViewer } from '@/ui/files/PhotoViewer';

/** The scans of the receipt that brought a tool in. */
export function SourceFiles({ document: { number, files } }: { document: ToolSourceDocument }) {
  const styles = useStyles();
  const { colors } = useTheme();
  const [shownId, setShownId] = useState<string>();
  // The hooks above must run before this return, since React needs the same hooks in the same
  // order on each render, whether or not files are there.
  if (!files?.length) return null;
  // PhotoViewer stays mounted with visible set, so closing works through this lookup: a cleared
  // shownId matches no file, and the viewer gets neither a title nor a file's address.
  const shown = files.find(({ id }) => id === shownId);
  return (
    <View>
      <Label label={`Документ-основание ${number}`} />
      <ScrollView horizontal contentContainerStyle={styles.row}>
        {files.map(({ id, file_name, url }) => {
          // Either the address or the name may show that a file is a picture: "фото" with the
          // address /media/2.JPG counts as one though its name has no extension.
          const isPicture = isPictureFile(url) || isPictureFile(file_name);
          return (
            <Pressable
              {...tapsOnce}
              key={id}
              role="button"
              accessibilityLabel={`Открыть ${file_name}`}
              onPress={() => (isPicture ? setShownId(id) : openLink(mediaUrl(url)))}
            >
              {isPicture ? (
                <Image source={mediaUrl(url)} accessibilityLabel="Фото" style={styles.scan} contentFit="cover" />
              ) : (
                <View style={[styles.scan, styles.file]}>
                  <Icon name="file-document-outline" size={36} color={colors.textSecondary} />
                </View>
              )}
            </Pressable>
          );
        })}
      </ScrollView>
      <PhotoViewer visible uri={mediaUrl(shown?.url)} title={shown?.file_name} onClose={() => setShownId(undefined)} />
    </View>
  );
}

const useStyles = createStyles(({ colors, sizes }) => ({
  row: { gap: 8 },
  file: { alignItems: 'center', justifyContent: 'center' },
  scan: { width: 88, height: 88, borderRadius: sizes.radiusSm, backgroundColor: colors.bgPrimary },
}));
