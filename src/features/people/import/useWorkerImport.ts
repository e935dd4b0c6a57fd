/*
 * Holds the state of an import and moves it from files to candidates to workers. Recognition reads
 * the files, groups the found people and sets `candidates`, which switches the sheet to the cards;
 * `create` checks and sends the ticked ones. Both requests go through one `action`, whose `busy`
 * key tells which of them is running. Errors from picking, checking and sending share one text.
 */
import { useState } from 'react';
import { confirmWorkerImport, groupWorkerRecognitions, type WorkerImportResult } from '@/api/people/workerImport';
import type { FailedFile } from '@/api/recognition/recognizeEach';
import { useAction } from '@/core/screen/useAction';
import { withTechnicalDetail } from '@/core/server/errors';
import { usePickedFiles } from '@/ui/files/usePickedFiles';
import { useRunSignal } from '@/ui/hooks/useRunSignal';
import { type Candidate, candidateToWorker, findUnread, toCandidate, untickCreated } from './candidates';
import { findPeople } from './findPeople';

export type WorkerImport = ReturnType<typeof useWorkerImport>;

/** The way from picked files to created workers. A recognition outlasts a closing, but not the view that holds this. */
export function useWorkerImport(onClose: () => void, onImported: () => unknown) {
  const action = useAction();
  const startRun = useRunSignal();
  const [error, setError] = useState<string>();
  const picked = usePickedFiles(setError);
  const [progress, setProgress] = useState({ done: 0, total: 0 });
  const [failed, setFailed] = useState<FailedFile[]>([]);
  /** Undefined while files are gathered. */
  const [candidates, setCandidates] = useState<Candidate[]>();
  const selected = candidates?.filter((candidate) => candidate.selected) ?? [];

  const findCandidates = async () => {
    const signal = startRun();
    const show = (done: number) => setProgress({ done, total: picked.files.length });
    show(0);
    setFailed([]);
    const found = await findPeople(picked.files, show, signal);
    // Nothing is grouped or shown for a run that has been aborted.
    if (signal.aborted) return;
    // Set before the grouping, so that the unread files are still listed if that request throws.
    // The files refused by the grouping are added after it.
    setFailed(found.failed);
    const grouped = await groupWorkerRecognitions(found.recognitions);
    setCandidates(grouped.candidates.map(toCandidate));
    setFailed([...found.failed, ...grouped.failed_files]);
    if (grouped.candidates.length === 0) setError('Ничего не распознано — проверьте качество файлов');
  };

  const recognize = () => {
    if (picked.files.length === 0) return setError('Выберите файлы или фото');
    return action.run({
      key: 'recognize',
      send: findCandidates,
      fail: (failure) => withTechnicalDetail(failure, 'Не удалось сгруппировать данные'),
      showError: setError,
    });
  };

  // The picked files and the list of failed ones stay, so the user can recognize again at once.
  const backToFiles = () => {
    setCandidates(undefined);
    setError(undefined);
  };

  const close = () => {
    backToFiles();
    picked.clear();
    setFailed([]);
    onClose();
  };

  const showRefused = (errors: WorkerImportResult['errors']) => {
    // The index counts the sent candidates from 0: index 1 reads as row 2, which may be a later
    // card if some are unticked.
    setError(errors.map(({ index, detail }) => `Строка ${index + 1}: ${detail}`).join('; '));
    // Needs the same list and ticks that were sent, because refused rows are found by their place
    // among the ticked ones.
    setCandidates(untickCreated(candidates ?? [], errors));
  };

  const create = () => {
    // Only ticked candidates are checked, so a bad date on a skipped card doesn't block the rest.
    const problem = selected.length === 0 ? 'Отметьте хотя бы одного работника' : findUnread(selected);
    if (problem) return setError(problem);
    return action.run({
      key: 'create',
      send: () => confirmWorkerImport(selected.map(({ fields }) => candidateToWorker(fields))),
      done: ({ created, errors }) => errors.length === 0 && `Создано работников: ${created.length}`,
      fail: 'Не удалось создать работников',
      showError: setError,
      // With refused rows the sheet stays open for corrections; otherwise it closes and resets.
      // `onImported` runs in both cases, as some workers may have been created.
      then: (reply) => {
        if (reply?.errors.length) showRefused(reply.errors);
        else close();
        void onImported();
      },
    });
  };

  // Works on the latest list, so edits that follow quickly don't undo each other. Cards that
  // weren't changed keep their object, and a list already dropped stays undefined.
  const change = (index: number, changed: Candidate) =>
    setCandidates((before) => before?.map((candidate, other) => (other === index ? changed : candidate)));

  return {
    picked,
    progress,
    failed,
    candidates,
    selectedCount: selected.length,
    error,
    recognizing: action.busy === 'recognize',
    creating: action.busy === 'create',
    recognize,
    change,
    create,
    backToFiles,
    close,
  };
}
