/*
 * Shows the documents of one counterparty in a sheet, where files can be attached and documents
 * deleted. `useDocuments` is given the three server calls and the counterparty's id, and hands
 * back the saved list, a busy flag and the `add` and `remove` actions. While it is busy, the sheet
 * is locked and a spinner replaces its content.
 */
import { useState } from 'react';
import { Text, View } from 'react-native';
import {
  type Counterparty,
  type CounterpartyDocument,
  deleteCounterpartyDocument,
  getCounterpartyDocuments,
  uploadCounterpartyDocument,
} from '@/api/people/counterparties';
import { Loading } from '@/core/feedback/StateViews';
import { dateRu } from '@/core/text/format';
import { joinParts } from '@/core/text/text';
import { createStyles, useTheme } from '@/core/theme/theme';
import { TextLine } from '@/ui/cards/TextLine';
import { Icon } from '@/ui/controls/Icon';
import { IconButton } from '@/ui/controls/IconButton';
import { PrimaryButton, TextField } from '@/ui/fields/fields';
import { pickDocumentFile } from '@/ui/files/fileSources';
import { useDocuments } from '@/ui/files/useDocuments';
import { Sheet } from '@/ui/sheets/Sheet';

/**
 * The wildcard type lets the picker offer files of every kind.
 */
const pickAnyFile = () => pickDocumentFile(['*/*']);
/**
 * An empty title falls through to the file name as well, because `||` is used and not `??`. With
 * neither, the result is an empty string, and `DocumentRow` puts a general word in its place.
 */
const nameOf = ({ title, file_name }: CounterpartyDocument) => title || file_name || '';

export function CounterpartyDocumentsSheet({
  counterparty,
  onClose,
}: {
  counterparty: Counterparty;
  onClose: () => void;
}) {
  const styles = useStyles();
  // Kept in the sheet and not in the field, since the field is unmounted while the spinner is
  // shown. The typed title is therefore still there after a failed upload.
  const [title, setTitle] = useState('');
  const documents = useDocuments<CounterpartyDocument, string>(
    {
      read: (_, id) => getCounterpartyDocuments(id),
      // The title is cleared only once the upload has succeeded, which leaves the field ready for
      // the next document.
      upload: (_, id, file, typed) => uploadCounterpartyDocument(id, file, typed).then(() => setTitle('')),
      // Deletes by the document's own id; the counterparty's id, passed second, isn't needed.
      remove: (_, __, { id }) => deleteCounterpartyDocument(id),
    },
    counterparty.id,
  );
  const { saved, busy } = documents;

  // The title is trimmed first, so one made of spaces alone counts as empty. An empty title
  // doesn't stop the upload.
  const attach = () =>
    documents.add(pickAnyFile, title.trim(), { done: 'Документ загружен', fail: 'Не удалось загрузить документ' });

  // The question names the document, so that the user can tell which of several rows is about to
  // go.
  const drop = (document: CounterpartyDocument) =>
    documents.remove(document, {
      ask: { title: 'Удалить документ?', message: nameOf(document), confirmText: 'Удалить', destructive: true },
      done: 'Документ удалён',
      fail: 'Не удалось удалить документ',
    });

  // Replacing the rows and buttons during work keeps a second upload or deletion from being
  // started here. The text for no documents waits for a list of length 0: before the list is read,
  // `saved.data` is missing and neither rows nor that text appear.
  return (
    <Sheet
      title={`Документы: ${counterparty.title}`}
      closeButton="Закрыть документы"
      onClose={onClose}
      locked={busy}
      load={saved}
      scroll
    >
      {busy ? (
        <Loading />
      ) : (
        <>
          {saved.data?.map((document) => (
            <DocumentRow key={document.id} document={document} onDrop={() => drop(document)} />
          ))}
          {saved.data?.length === 0 && <TextLine text="Документов пока нет." kind="muted" />}
          <Text style={styles.heading} role="heading">
            Загрузить
          </Text>
          <TextField
            label="Название"
            value={title}
            onChangeText={setTitle}
            placeholder="например: Карточка организации"
          />
          <PrimaryButton title="Прикрепить файл" onPress={attach} />
        </>
      )}
    </Sheet>
  );
}

/**
 * Knows nothing of the server: a press on the bin only calls `onDrop`, and the sheet asks and
 * deletes. A missing type or date is left out of the muted line.
 */
function DocumentRow({ document, onDrop }: { document: CounterpartyDocument; onDrop: () => unknown }) {
  const styles = useStyles();
  const { colors } = useTheme();
  const { file_type, created_at } = document;
  return (
    <View style={styles.row}>
      <Icon name="file-document-outline" size={22} color={colors.textSecondary} />
      <View style={styles.texts}>
        <Text style={styles.name} numberOfLines={1}>
          {nameOf(document) || 'Документ'}
        </Text>
        <TextLine text={joinParts([file_type, created_at && dateRu(created_at)])} kind="muted" />
      </View>
      <IconButton
        icon="trash-can-outline"
        label={`Удалить документ: ${nameOf(document)}`}
        color={colors.danger}
        onPress={onDrop}
      />
    </View>
  );
}

const useStyles = createStyles(({ colors, fonts }) => ({
  row: { flexDirection: 'row', alignItems: 'center', gap: 10 },
  texts: { flex: 1 },
  name: { fontSize: fonts.md, color: colors.text },
  heading: { fontSize: fonts.md, fontWeight: '700', color: colors.text },
}));
