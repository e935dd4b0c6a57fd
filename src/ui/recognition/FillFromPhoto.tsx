/*
 * Folds out a choice of picture sources under a button and has the chosen picture read for the
 * form around it. A pressed tile starts a run: `fillFrom` takes a new signal, waits for the picker
 * and hands the file to `recognize`, which sends it off and gives the answer to the caller's
 * `onResult`. Failures and the outcome are told as toasts. `waited` marks a recognition under way:
 * while it is set, the tiles are hidden and the button shows the loading text.
 */
import { useLayoutEffect, useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { type CardRecognitionResult, recognizeCard } from '@/api/recognition/cardRecognition';
import { useToast } from '@/core/feedback/toasts';
import type { LocalFile } from '@/core/files/files';
import { cameraAvailable } from '@/core/files/pickMedia';
import { detailFromError } from '@/core/server/errors';
import type { IconName } from '@/ui/controls/Icon';
import { IconTile } from '@/ui/controls/IconTile';
import { PrimaryButton } from '@/ui/controls/PrimaryButton';
import { pickCameraPhoto, pickDocumentFile, pickGalleryPhoto } from '@/ui/files/fileSources';
import { useRunSignal } from '@/ui/hooks/useRunSignal';

interface FillFromPhotoButtonProps {
  organizationId: string;
  /** What is on the photo: "equipment", "material" or "tool". */
  kind: string;
  /** Puts the result into the form as it stands by then; see `useRecognizedFields`. */
  onResult: (result: CardRecognitionResult) => unknown;
  /** Offers a file of the device as well. */
  allowDocument?: boolean;
  label?: string;
}

interface Source {
  caption: string;
  icon: IconName;
  pick: () => Promise<LocalFile | null>;
}

const CAMERA: Source = { caption: 'Снять фото', icon: 'camera-outline', pick: pickCameraPhoto };
const GALLERY: Source = { caption: 'Из галереи', icon: 'image-multiple-outline', pick: pickGalleryPhoto };
const DOCUMENT: Source = { caption: 'Выбрать файл', icon: 'file-document-outline', pick: () => pickDocumentFile() };

/** Reads a photo or a scan into the form that it stands in. */
export function FillFromPhotoButton(props: FillFromPhotoButtonProps) {
  const { organizationId, kind, onResult, allowDocument = false, label = 'Заполнить с фото' } = props;
  const toast = useToast();
  const startRun = useRunSignal();
  const [open, setOpen] = useState(false);
  /** The seconds waited; undefined when nothing is recognised. */
  const [waited, setWaited] = useState<number>();

  // The user may type on during the recognition, so its result goes to the newest drawing of the form.
  const takeResult = useRef(onResult);
  useLayoutEffect(() => {
    takeResult.current = onResult;
  });

  const announce = (warning?: string) =>
    toast(warning ?? 'Данные распознаны — проверьте поля', warning ? 'info' : 'success');

  const recognize = async (file: LocalFile, signal: AbortSignal) => {
    // 0 already counts as busy, since `busy` compares with undefined; only the label leaves the
    // seconds out until they reach 1.
    setWaited(0);
    try {
      const result = await recognizeCard(organizationId, kind, file, setWaited, signal);
      // An aborted recognition ends without touching the form or showing a toast; the catch below
      // checks the same signal for failures.
      if (signal.aborted) return;
      if (result.error) {
        toast(result.error, 'error');
      } else {
        // Not awaited: a question that `onResult` puts to the user does not hold back the toast
        // below.
        void takeResult.current(result);
        // Only the first warning is told, in place of the usual text. An empty list gives
        // undefined here, and so the success toast.
        announce(result.warnings[0]);
      }
    } catch (failure) {
      if (!signal.aborted) toast(detailFromError(failure, 'Не удалось распознать'), 'error');
    }
    setWaited(undefined);
  };

  const fillFrom = async ({ pick }: Source) => {
    setOpen(false);
    const signal = startRun();
    try {
      const file = await pick();
      // The signal was taken before the picker opened, so a run that was aborted meanwhile stops
      // here even if a file was chosen.
      if (signal.aborted) return;
      if (file) await recognize(file, signal);
    } catch (failure) {
      toast(detailFromError(failure, 'Не удалось выбрать файл'), 'error');
    }
  };

  // The gallery is offered in any case: with a camera and `allowDocument` there are three tiles,
  // with neither just this one.
  const sources = [...(cameraAvailable ? [CAMERA] : []), GALLERY, ...(allowDocument ? [DOCUMENT] : [])];
  const busy = waited !== undefined;
  return (
    <View style={styles.block}>
      <PrimaryButton
        title={label}
        variant="secondary"
        loading={busy}
        loadingText={waited ? `Распознаём… ${waited} с` : 'Распознаём…'}
        onPress={() => setOpen(!open)}
      />
      {open && !busy && (
        <View style={styles.sources}>
          {sources.map((source) => (
            <IconTile
              key={source.caption}
              icon={source.icon}
              caption={source.caption}
              accessibilityLabel={`${source.caption}: ${label}`}
              onPress={() => void fillFrom(source)}
            />
          ))}
        </View>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  block: { gap: 8 },
  sources: { flexDirection: 'row', gap: 8 },
});
