/*
 * Shows the import in a sheet with two stages, told apart by whether `candidates` is set: first
 * the files, then a card for each found person. The state and the requests live in
 * useWorkerImport; this component picks what to draw and which buttons to lock. Problems stand in
 * the foot above the main button, so they stay in view in both stages.
 */
import { FlatList, ScrollView, View } from 'react-native';
import { LockableFields } from '@/core/screen/LockableFields';
import { createStyles } from '@/core/theme/theme';
import { TextLine } from '@/ui/cards/TextLine';
import { PrimaryButton } from '@/ui/controls/PrimaryButton';
import { FieldError } from '@/ui/fields/FieldError';
import { useSeconds } from '@/ui/hooks/useSeconds';
import { Sheet } from '@/ui/sheets/Sheet';
import { FilesStep } from './FilesStep';
import { useWorkerImport } from './useWorkerImport';
import { WorkerCandidateCard } from './WorkerCandidateCard';

interface WorkerImportSheetProps {
  visible: boolean;
  onClose: () => void;
  /** The server has answered the creation, with refused rows or without. */
  onImported: () => unknown;
}

/** Creates the workers of some documents and photos. It stays mounted, since a recognition goes on while it is closed. */
export function WorkerImportSheet({ visible, onClose, onImported }: WorkerImportSheetProps) {
  const styles = useStyles();
  // The sheet closes through `run.close`, which empties the state first and then calls this
  // `onClose`. Calling `onClose` directly would leave the old files and cards for the next
  // opening.
  const run = useWorkerImport(onClose, onImported);
  const { picked, progress, failed, candidates, recognizing, creating, change } = run;
  const seconds = useSeconds(recognizing);
  // The return must stay below the hooks: they have to run on each render, and they hold the run
  // while the sheet is hidden.
  if (!visible) return null;

  // With two of five files done this reads 2/5; both the status line and the button use it.
  const count = `${progress.done}/${progress.total}`;
  const status = `Распознаём ${count} · ${seconds} с · каждый файл 30–60 секунд, окно не закрывайте`;
  // Only a creation disables these buttons. During a recognition the sheet can still be closed.
  const secondary = { variant: 'secondary', wayOut: true, disabled: creating, style: styles.button } as const;
  // An empty array of candidates counts as the second stage too, so a run that found nobody shows
  // the create button with 0 and the way back to the files.
  const foot = (
    <>
      {(failed.length > 0 || run.error !== undefined) && (
        <ScrollView style={styles.problems}>
          <FieldError text={run.error} />
          {failed.map((file, index) => (
            // biome-ignore lint/suspicious/noArrayIndexKey: photos may all be without a name
            <FieldError key={index} text={`${file.file_name}: ${file.error}`} />
          ))}
        </ScrollView>
      )}
      {candidates ? (
        <PrimaryButton title={`Создать работников (${run.selectedCount})`} loading={creating} onPress={run.create} />
      ) : (
        <PrimaryButton
          title="Распознать"
          loading={recognizing}
          loadingText={progress.total > 1 ? `Распознаём ${count}…` : 'Распознаём…'}
          disabled={picked.files.length === 0}
          onPress={run.recognize}
        />
      )}
      <View style={styles.buttons}>
        {candidates && <PrimaryButton {...secondary} title="Назад к файлам" onPress={run.backToFiles} />}
        <PrimaryButton {...secondary} title="Закрыть" onPress={run.close} />
      </View>
    </>
  );

  // The sheet's own scrolling is off while the cards show, because the FlatList scrolls by itself
  // and needs a bounded height to draw only the cards near the view.
  return (
    <Sheet
      title="Импорт внештатных лиц из файлов"
      onClose={run.close}
      locked={creating}
      scroll={!candidates}
      foot={foot}
      style={styles.sheet}
    >
      {candidates ? (
        <LockableFields locked={creating} style={styles.cards}>
          <FlatList
            data={candidates}
            keyExtractor={(_, index) => String(index)}
            renderItem={({ item, index }) => <WorkerCandidateCard candidate={item} index={index} onChange={change} />}
            ListHeaderComponent={
              <TextLine text="Проверьте и поправьте данные — затем создайте работников:" kind="muted" />
            }
            initialNumToRender={3}
            // A field that is scrolled out of sight keeps the keyboard.
            removeClippedSubviews={false}
            keyboardShouldPersistTaps="handled"
            style={styles.cards}
            contentContainerStyle={styles.content}
          />
        </LockableFields>
      ) : (
        <FilesStep picked={picked} status={recognizing ? status : undefined} />
      )}
    </Sheet>
  );
}

/**
 * The list may shrink but doesn't grow, so a few cards keep the sheet low and many scroll within
 * its 92%.
 */
const useStyles = createStyles(({ sizes }) => ({
  sheet: { maxHeight: '92%' },
  cards: { flexGrow: 0, flexShrink: 1 },
  content: { gap: sizes.gap },
  // However many files failed, the cards keep their room.
  problems: { maxHeight: 110 },
  buttons: { flexDirection: 'row', gap: 10 },
  button: { flexGrow: 1 },
}));
