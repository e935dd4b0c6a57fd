/*
 * Draws the first stage of the import: two buttons that add files, a row for each picked file with
 * a link that takes it out again, and a spinner with a text while a status is given. It holds no
 * state: the list and the functions that change it come in through `picked`, and the sheet passes
 * a status only while a recognition runs.
 */
import { ActivityIndicator, Text, View } from 'react-native';
import { createStyles, useTheme } from '@/core/theme/theme';
import { TextLine } from '@/ui/cards/TextLine';
import { PrimaryButton } from '@/ui/controls/PrimaryButton';
import { TextLink } from '@/ui/controls/TextLink';
import type { WorkerImport } from './useWorkerImport';

/** Gathers the documents and photos, and tells how far their recognition has come. */
export function FilesStep({ picked, status }: { picked: WorkerImport['picked']; status?: string }) {
  const styles = useStyles();
  const { colors } = useTheme();
  const { files, addDocuments, addPhotos, remove } = picked;
  return (
    <>
      <TextLine
        text={`Выбрано файлов: ${files.length}. 2–5 фото одного человека сольются в одну карточку.`}
        kind="muted"
      />
      <PrimaryButton title="Выбрать документы (doc, excel, pdf)" variant="secondary" onPress={() => addDocuments()} />
      <PrimaryButton title="Выбрать фото" variant="secondary" onPress={addPhotos} />
      <View>
        {files.map((file) => {
          // A file with no name goes by its URI, so that its row still has a text, a key and a
          // label for the link.
          const name = file.fileName || file.uri;
          return (
            <View key={name} style={styles.row}>
              <Text style={styles.text} numberOfLines={1}>
                {name}
              </Text>
              <TextLink title="Убрать" label={`Убрать файл ${name}`} danger onPress={() => remove(file)} />
            </View>
          );
        })}
        {files.length === 0 && <TextLine text="Файлы не выбраны." kind="muted" />}
      </View>
      {status ? (
        <View style={styles.row}>
          <ActivityIndicator color={colors.link} />
          <Text style={styles.text}>{status}</Text>
        </View>
      ) : null}
    </>
  );
}

/**
 * The text takes what the link or spinner leaves of the row, so a long file name is cut short and
 * the link stays in sight.
 */
const useStyles = createStyles(({ colors, fonts }) => ({
  row: { flexDirection: 'row', alignItems: 'center', gap: 10 },
  text: { flex: 1, fontSize: fonts.md, color: colors.text },
}));
