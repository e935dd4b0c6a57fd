/*
 * Leads from picked files to created records in two stages shown in one sheet. `recognizeFiles`
 * sends the files off, and `toCandidates` turns the answers into records; once `candidates` is
 * set, the review replaces the file list. There the user corrects or unticks records, and
 * `importSelected` sends the rest for `finish` to judge the reply. Both requests go through one
 * `action`, whose `busy` key tells which is running, and all messages that keep the sheet open
 * share `error`.
 */
import { useState } from 'react';
import { FlatList, ScrollView, Text, View } from 'react-native';
import { type FailedFile, recognizeEach } from '@/api/recognition/recognizeEach';
import {
  confirmRegistryImport,
  type RegistryImportKind,
  type RegistryImportResult,
  recognizeRegistryFile,
} from '@/api/recognition/registryImport';
import { useConfirm } from '@/core/feedback/confirm';
import { useToast } from '@/core/feedback/toasts';
import { useAction } from '@/core/screen/useAction';
import { withTechnicalDetail } from '@/core/server/errors';
import { useIsPhone } from '@/core/theme/layout';
import { createStyles } from '@/core/theme/theme';
import { PrimaryButton } from '@/ui/controls/PrimaryButton';
import { FieldError } from '@/ui/fields/FieldError';
import { PICKER_TYPES } from '@/ui/files/fileSources';
import { PickedFileList } from '@/ui/files/PickedFileList';
import { usePickedFiles } from '@/ui/files/usePickedFiles';
import { useRunSignal } from '@/ui/hooks/useRunSignal';
import { useSeconds } from '@/ui/hooks/useSeconds';
import { Sheet } from '@/ui/sheets/Sheet';
import { CandidateCard } from './CandidateCard';
import { type RegistryCandidate, toCandidates } from './importCandidates';
import { IMPORT_KINDS } from './importKinds';

/**
 * Asked while files are still being read; `DROP` is asked once selected records would be lost.
 */
const STOP = {
  title: 'Распознавание ещё идёт',
  message: 'Закрыть окно и прервать импорт?',
  confirmText: 'Закрыть',
  cancelText: 'Подождать',
};
const DROP = {
  title: 'Есть несохранённые записи',
  message: 'Закрыть без импорта?',
  confirmText: 'Закрыть',
  cancelText: 'Остаться',
};

interface ImportSheetProps {
  organizationId: string;
  kind: RegistryImportKind;
  /**
   * Has to make `visible` false: the sheet is then unmounted, and the next opening starts with
   * empty state.
   */
  onClose: () => void;
  /** Called when records were created, before the closing. */
  onImported: () => void;
}

/** Creates the machines, tools or firms that some files list. Closing drops all, and ends what is still under way. */
export const RegistryImportSheet = ({ visible, ...sheet }: ImportSheetProps & { visible: boolean }) =>
  visible ? <ImportSheet {...sheet} /> : null;

function ImportSheet({ organizationId, kind, onClose, onImported }: ImportSheetProps) {
  const styles = useStyles();
  const wide = !useIsPhone();
  const toast = useToast();
  const confirm = useConfirm();
  const action = useAction();
  const startRun = useRunSignal();
  const [error, setError] = useState<string>();
  const { files, addDocuments, addPhotos, remove } = usePickedFiles(setError);
  const [progress, setProgress] = useState({ done: 0, total: 0 });
  /** What was found; undefined while files are gathered. */
  const [candidates, setCandidates] = useState<RegistryCandidate[]>();
  // Files that gave no result, listed above the records so that the rest can still be imported.
  const [failed, setFailed] = useState<FailedFile[]>([]);

  const { title, hint } = IMPORT_KINDS[kind];
  const recognizing = action.busy === 'recognize';
  const importing = action.busy === 'import';
  const seconds = useSeconds(recognizing);
  // Empty while there are no candidates yet, which is why closing with files merely picked asks
  // nothing.
  const selected = candidates?.filter((candidate) => candidate.selected) ?? [];

  const recognizeFiles = async () => {
    const show = (done: number) => setProgress({ done, total: files.length });
    // Sets the total before the first file is done, so the text starts with "0 из 2" for two files
    // and not with the initial "0 из 0".
    show(0);
    const outcome = await recognizeEach(
      files,
      (file, signal) => recognizeRegistryFile(organizationId, kind, file, signal),
      { onProgress: show, signal: startRun() },
    );
    const found = toCandidates(outcome.found);
    // Even an empty list switches to the review, since only undefined keeps the file list. Nothing
    // sets it back to undefined, so other files need a newly opened sheet.
    setCandidates(found);
    setFailed(outcome.failed);
    // Counts the records left by `toCandidates`, which drops those without a title: files that
    // were read well can end here too.
    if (found.length === 0) setError('Ничего не распознано — проверьте качество файлов');
  };

  const recognize = () => {
    if (files.length === 0) return setError('Выберите файлы или фото');
    const fail = 'Сервис распознавания недоступен';
    return action.run({ key: 'recognize', send: recognizeFiles, fail, showError: setError });
  };

  // Decides by the counts whether the sheet may close. With 0 created and 3 errors it stays open
  // with the message; with 1 created and 2 errors the same wording becomes an info toast and the
  // sheet closes. If it stayed open then, the created record would still be selected and go out
  // again with the next press.
  const finish = (reply?: RegistryImportResult) => {
    if (!reply) return;
    const [created, errors] = [reply.created.length, reply.errors.length];
    const refused = `Создано: ${created}, ошибок: ${errors}`;
    if (errors && !created) return setError(refused);
    toast(errors ? refused : `Создано записей: ${created}`, errors ? 'info' : 'success');
    onImported();
    onClose();
  };

  const importSelected = () => {
    // Selected records with a blank title are left out without a word, so fewer may be sent than
    // the button says. `trim` serves the check alone; the title goes out as typed.
    const items = selected.map(({ fields }) => fields).filter((fields) => fields.title?.trim());
    // Reached when nothing is ticked, and also when all that is ticked lacks a title.
    if (items.length === 0) return setError('Отметьте хотя бы одну запись');
    return action.run({
      key: 'import',
      send: () => confirmRegistryImport(organizationId, kind, items),
      // A function here, unlike the fixed text in `recognize`, so that the message can carry the
      // detail of this very failure, such as "(ECONNABORTED)" after a timeout.
      fail: (failure) => withTechnicalDetail(failure, 'Не удалось создать записи'),
      showError: setError,
      then: finish,
    });
  };

  // Serves the sheet's own closing and the button alike. Recognition goes on behind the question,
  // so choosing to wait loses nothing.
  const close = async () => {
    // False, and thus no question, when nothing is running and nothing is selected.
    const question = recognizing ? STOP : selected.length > 0 && DROP;
    if (!question || (await confirm(question))) onClose();
  };

  // Records are told apart by their place alone, also as list keys. That holds because the list is
  // never sorted or shortened: an unticked record stays in it. Starting from `before` keeps
  // changes made to other cards in the meantime.
  const change = (index: number, changed: RegistryCandidate) =>
    setCandidates((before) => before?.map((candidate, other) => (other === index ? changed : candidate)));

  return (
    <Sheet title={title} onClose={close} locked={importing} style={wide ? styles.dialog : styles.bottom}>
      <Text style={styles.hint}>{hint}</Text>
      <FieldError text={error} />
      {candidates ? (
        <FlatList
          data={candidates}
          keyExtractor={(_, index) => String(index)}
          renderItem={({ item, index }) => (
            <CandidateCard kind={kind} candidate={item} index={index} onChange={change} />
          )}
          ListHeaderComponent={
            <>
              <Text style={styles.text}>{`Распознано: ${candidates.length} · выбрано: ${selected.length}`}</Text>
              {failed.map((file, index) => (
                // biome-ignore lint/suspicious/noArrayIndexKey: photos may all be without a name
                <FieldError key={index} text={`${file.file_name}: ${file.error}`} />
              ))}
            </>
          }
          // A field that is scrolled out of sight keeps the keyboard.
          removeClippedSubviews={false}
          keyboardShouldPersistTaps="handled"
          style={styles.scroller}
          contentContainerStyle={styles.content}
        />
      ) : (
        <ScrollView style={styles.scroller} contentContainerStyle={styles.content}>
          <View style={styles.buttons}>
            <PrimaryButton
              title="Выбрать файлы"
              variant="secondary"
              onPress={() => addDocuments(PICKER_TYPES.registries)}
              style={styles.button}
            />
            <PrimaryButton title="Фото/скан" variant="secondary" onPress={addPhotos} style={styles.button} />
          </View>
          <PickedFileList files={files} onRemove={remove} />
          {recognizing && (
            <Text style={styles.text} aria-live="polite">
              {`Распознаём… ${progress.done} из ${progress.total} · ${seconds} с`}
            </Text>
          )}
        </ScrollView>
      )}
      <View style={styles.buttons}>
        <PrimaryButton
          title="Закрыть"
          variant="secondary"
          wayOut
          disabled={importing}
          onPress={close}
          style={styles.close}
        />
        {candidates ? (
          <PrimaryButton
            title={`Импортировать (${selected.length})`}
            loading={importing}
            onPress={importSelected}
            style={styles.main}
          />
        ) : (
          <PrimaryButton
            title="Распознать"
            loading={recognizing}
            loadingText={`Распознаём… ${seconds} с`}
            onPress={recognize}
            style={styles.main}
          />
        )}
      </View>
    </Sheet>
  );
}

/**
 * `scroller` may shrink but not grow: under the sheet's `maxHeight` the list gives way while the
 * hint and the buttons stay in view, and a short list leaves no empty space. In the bottom row
 * `close` and `main` need 100 + 190 and the gap of 10, so below 300 they wrap onto two lines.
 */
const useStyles = createStyles(({ colors, sizes, fonts }) => ({
  bottom: { maxHeight: '92%' },
  dialog: { maxWidth: 720, maxHeight: '85%', marginVertical: 'auto', borderRadius: sizes.radiusSheet },
  hint: { fontSize: fonts.sm, color: colors.textSecondary },
  text: { fontSize: fonts.md, color: colors.text },
  scroller: { flexGrow: 0, flexShrink: 1, marginVertical: 12 },
  content: { gap: sizes.gap },
  buttons: { flexDirection: 'row', flexWrap: 'wrap', gap: 10 },
  button: { flexGrow: 1, flexBasis: 130 },
  close: { flexGrow: 1, flexBasis: 100 },
  main: { flexGrow: 1, flexBasis: 190 },
}));
