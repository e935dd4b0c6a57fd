/*
 * Draws a small card by which a user recognises a tool: photo, title with article, inventory
 * number and description. Everything comes from the tool that is passed in, and the card keeps no
 * state.
 */
import { Image } from 'expo-image';
import { View } from 'react-native';
import type { Tool } from '@/api/tools/tools';
import { mediaUrl } from '@/core/files/files';
import { NONE } from '@/core/text/format';
import { joinParts } from '@/core/text/text';
import { createStyles } from '@/core/theme/theme';
import { TextLine } from '@/ui/cards/TextLine';

/** Which of several like tools a sheet is about. */
export function ToolHint({ tool }: { tool: Tool }) {
  // A missing article is passed on without its «арт.» prefix, so the prefix never stands alone. A
  // missing inventory number still gets its line, with `NONE` in place of the number.
  const { title, article, inventory_number, description, photo_url } = tool;
  const styles = useStyles();
  const photo = mediaUrl(photo_url);
  return (
    <View style={styles.row}>
      {photo ? <Image source={photo} accessibilityLabel="Фото" style={styles.photo} contentFit="cover" /> : null}
      <View style={styles.texts}>
        <TextLine text={joinParts([title, article && `арт. ${article}`])} kind="strong" lines={2} />
        <TextLine text={`Инв. № ${inventory_number || NONE}`} kind="muted" />
        <TextLine text={description} kind="muted" lines={2} />
      </View>
    </View>
  );
}

const useStyles = createStyles(({ colors, sizes }) => ({
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 10,
    padding: 10,
    borderRadius: sizes.radiusSm,
    backgroundColor: colors.bgPrimary,
  },
  photo: { width: 44, height: 44, borderRadius: 8 },
  texts: { flex: 1, gap: 2 },
}));
