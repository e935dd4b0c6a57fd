import { Image } from 'expo-image';
import { useState } from 'react';
import { Pressable, ScrollView, View } from 'react-native';
import type { ToolSourceDocument } from '@/api/tools/tools';
import { mediaUrl } from '@/core/files/files';
import { createStyles } from '@/core/theme/theme';
import { Label } from '@/ui/fields/Label';
import { PhotoViewer } from '@/ui/files/PhotoViewer';

/** The scans of the receipt that brought a tool in. */
export function SourceFiles({ document: { number, files } }: { document: ToolSourceDocument }) {
  const styles = useStyles();
  const [shownId, setShownId] = useState<string>();
  if (!files?.length) return null;
  const shown = files.find(({ id }) => id === shownId);
  return (
    <View>
      <Label label={`Документ-основание ${number}`} />
      <ScrollView horizontal contentContainerStyle={styles.row}>
        {files.map(({ id, file_name, url }) => (
          <Pressable key={id} role="button" accessibilityLabel={`Открыть ${file_name}`} onPress={() => setShownId(id)}>
            <Image source={mediaUrl(url)} style={styles.scan} contentFit="cover" />
          </Pressable>
        ))}
      </ScrollView>
      <PhotoViewer visible uri={mediaUrl(shown?.url)} title={shown?.file_name} onClose={() => setShownId(undefined)} />
    </View>
  );
}

const useStyles = createStyles(({ colors, sizes }) => ({
  row: { gap: 8 },
  scan: { width: 88, height: 88, borderRadius: sizes.radiusSm, backgroundColor: colors.bgPrimary },
}));
