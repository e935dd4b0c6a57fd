/*
 * Shows one sheet with two stages: picking and recognising a document, then reviewing its lines
 * and sending them. A single draft holds everything, and the stage follows from whether it has
 * lines. Recognition fills the draft through `review`; `create` reads it into a request, and
 * `settle` either closes the sheet or leaves the refused lines for another try. Both requests run
 * through the same `action`, whose busy state disables the buttons that pick a file or start over.
 */
import { useState } from 'react';
import { ActivityIndicator } from 'react-native';
import { confirmMaterialImport, type MaterialImportResult, type RecognizeResult } from '@/api/materials/materialImport';
import { useConfirm } from '@/core/feedback/confirm';
import type { LocalFile } from '@/core/files/files';
import { useAction } from '@/core/screen/useAction';
import { detailFromError, withTechnicalDetail } from '@/core/server/errors';
import { useTheme } from '@/core/theme/theme';
import { type PlaceLists, usePlaceLists } from '@/features/materials/hub/usePlaceLists';
import type { DocumentRef } from '@/features/stock/documentRef';
import { Box } from '@/ui/cards/Box';
import { TextLine } from '@/ui/cards/TextLine';
import { PrimaryButton } from '@/ui/controls/PrimaryButton';
import { pickDocumentFile, pickGalleryPhoto } from '@/ui/files/fileSources';
import { useRunSignal } from '@/ui/hooks/useRunSignal';
import { useSeconds } from '@/ui/hooks/useSeconds';
import { FormSheet } from '@/ui/sheets/FormSheet';
import { ImportReview } from './ImportReview';
import {
  afterRefusals,
  createdCount,
  EMPTY_IMPORT,
  type ImportDraft,
  type ImportSheetLine,
  importedText,
  readImport,
  recognizedFields,
} from './importDraft';
import { recognizeDocument } from './recognizeDocument';

interface MaterialImportSheetProps {
  /** The places, where the screen holds them anyway; without them the sheet reads its own. */
  lists?: PlaceLists;
  /** The cancelled receipt that the new one replaces. */
  correctionOf?: DocumentRef;
  onClose: () => void;
  /** A draft was made. The sheet closes by itself unless lines were refused. */
  onImported: () => unknown;
}

const pickAnyFile = () => pickDocumentFile(['*/*']);

/** Turns the photo or the file of a supplier's document into a draft receipt. */
export function MaterialImportSheet({ lists, correctionOf, onClose, onImported }: MaterialImportSheetProps) {
  const confirm = useConfirm();
  const action = useAction();
  const newSignal = useRunSignal();
  // Hooks can't be called conditionally, so this one always runs and is merely switched off when
  // the screen passes its lists.
  const ownLists = usePlaceLists({ enabled: !lists });
  const [draft, setDraft] = useState(EMPTY_IMPORT);
  // Kept as state because the link must go after the first draft is made, while the prop stays the
  // same.
  const [corrected, setCorrected] = useState(correctionOf);
  const [error, setError] = useState<string>();
  const { lines, file } = draft;
  const busy = action.busy !== undefined;
  // Removing the last line therefore leads back to the picking stage, with the file still chosen.
  const isReview = lines.length > 0;

  // Merges into the latest draft, not the one of this render, so an answer that arrives late
  // doesn't undo edits of other fields.
  const put = (some: Partial<ImportDraft>) => setDraft((before) => ({ ...before, ...some }));
  // Lines are matched by `key`, since their index shifts when one is removed. The untouched ones
  // keep their identity.
  const changeLine = (line: ImportSheetLine) =>
    setDraft((before) => ({ ...before, lines: before.lines.map((held) => (held.key === line.key ? line : held)) }));
  const removeLine = (line: ImportSheetLine) =>
    setDraft((before) => ({ ...before, lines: before.lines.filter(({ key }) => key !== line.key) }));
  // The link to the cancelled receipt stays: another document can still replace it.
  const startOver = () => {
    setDraft(EMPTY_IMPORT);
    setError(undefined);
  };

  // A null from the picker leaves the draft as it was. A new file drops the lines and the source
  // path of the one before, which would otherwise be sent with it.
  const pick = (source: () => Promise<LocalFile | null>) => {
    setError(undefined);
    return source().then(
      (picked) => picked && put({ file: picked, fileLabel: picked.fileName || 'фото', lines: [], sourcePath: null }),
      (failure: unknown) => setError(detailFromError(failure, 'Не удалось выбрать файл')),
    );
  };

  const review = (result: RecognizeResult) => {
    // Returns before the draft is touched, so the picked file stays ready for another try.
    if (result.error) return setError(result.error);
    // The lines stand under the file that they were read from, even if a slow picker gave another meanwhile.
    put({ file, fileLabel: draft.fileLabel, ...recognizedFields(result) });
    if (result.items.length === 0) setError('Позиции не распознаны — проверьте качество файла');
  };
  const recognize = () => {
    if (!file) return setError('Выберите файл или фото накладной');
    return action.run({
      send: (org) => recognizeDocument(org, file, newSignal()),
      // Without lines there is no success message; `review` then shows the reason as the sheet's
      // error.
      done: ({ items, error }) => !error && items.length > 0 && `Распознано позиций: ${items.length}`,
      fail: (failure) => withTechnicalDetail(failure, 'Не удалось распознать документ'),
      showError: setError,
      then: (result) => result && review(result),
    });
  };

  // Ends in one of three ways: all taken closes the sheet, nothing taken and nothing refused shows
  // an error, and any refusal keeps the sheet open with what `afterRefusals` leaves.
  const settle = (result: MaterialImportResult) => {
    const isMade = createdCount(result) > 0;
    if (isMade) {
      // One cancelled receipt gets one replacement. Without this, sending the refused lines later
      // would name it as corrected a second time.
      setCorrected(undefined);
      void onImported();
    }
    if (result.errors.length === 0) return isMade ? onClose() : setError('Позиции не проведены');
    // The indexes of the refusals count the lines of the sent draft, and `draft` here is that very
    // one, held by the closure since the button was pressed.
    const left = afterRefusals(draft, result);
    setDraft(left.draft);
    setError(left.error);
  };
  const create = () => {
    // An error from here means that nothing was sent, so the draft can be mended and the button
    // pressed again.
    const payload = readImport(draft, corrected?.id);
    if (payload.error !== undefined) return setError(payload.error);
    return action.run({
      send: (org) => confirmMaterialImport(org, payload.value),
      done: (result) => createdCount(result) > 0 && importedText(result, draft.stockOnly),
      fail: 'Не удалось провести документ',
      showError: setError,
      then: (result) => result && settle(result),
    });
  };

  const close = async () => {
    const question = {
      title: 'Закрыть без проведения?',
      message: `Распознано позиций: ${lines.length}, но они не проведены — материалы не попадут на склад.`,
      confirmText: 'Закрыть',
      cancelText: 'Остаться',
      destructive: true,
    };
    // Only recognised lines are worth a question; a file that was merely picked is dropped without
    // one.
    if (!isReview || (await confirm(question))) onClose();
  };

  return (
    <FormSheet
      title="Импорт материалов"
      submit={isReview ? 'Создать документ поступления' : 'Распознать'}
      busyText={isReview ? undefined : 'Распознаём документ…'}
      cancel="Закрыть"
      onSubmit={isReview ? create : recognize}
      onClose={() => void close()}
      disabled={!isReview && !file}
      busy={busy}
      error={error}
      toTopOn={lines.length}
    >
      {corrected && (
        <Box>
          <TextLine kind="strong" text={`Исправляет ${corrected.number}`} />
          <TextLine kind="muted" text="Новая накладная заменит отменённый документ; старый останется в истории." />
        </Box>
      )}
      {isReview ? (
        <>
          <ImportReview
            draft={draft}
            lists={lists ?? ownLists}
            put={put}
            onChangeLine={changeLine}
            onRemoveLine={removeLine}
          />
          <PrimaryButton title="Распознать другой документ" variant="secondary" disabled={busy} onPress={startOver} />
        </>
      ) : (
        <>
          <TextLine
            kind="muted"
            text="Нагрузьте фото накладной или счёт (jpeg, png, pdf, docx, xlsx) — позиции распознаются автоматически."
          />
          <PrimaryButton
            title="Фото накладной"
            variant="secondary"
            disabled={busy}
            onPress={() => pick(pickGalleryPhoto)}
          />
          <PrimaryButton
            title="Файл (pdf, excel, doc)"
            variant="secondary"
            disabled={busy}
            onPress={() => pick(pickAnyFile)}
          />
          {file && <TextLine lines={1} text={`Файл: ${draft.fileLabel}`} />}
          {busy && <Recognizing />}
        </>
      )}
    </FormSheet>
  );
}

/**
 * A component of its own, mounted only while a recognition runs: each run gets a fresh count of
 * seconds, and the ticking doesn't redraw the whole sheet.
 */
function Recognizing() {
  const { colors } = useTheme();
  const elapsed = useSeconds(true);
  return (
    <>
      <ActivityIndicator color={colors.link} />
      <TextLine
        kind="muted"
        text={`Идёт распознавание: ${elapsed} с · обычно 30–60 секунд (OCR + нейросеть), окно не закрывайте`}
      />
    </>
  );
}
