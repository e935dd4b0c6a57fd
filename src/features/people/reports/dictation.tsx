/*
 * Holds a text that can be typed and dictated, and the button that starts and stops the dictation.
 * The first press records; the second stops, sends the recording to be recognised and appends the
 * result to the text. The state lives in the hook and the button only receives it, so the owner of
 * the hook decides how long a dictation lasts.
 */
import { useRef, useState } from 'react';
import { View } from 'react-native';
import { recognizeSpeech } from '@/api/people/workerReports';
import { detailFromError } from '@/core/server/errors';
import { joinParts } from '@/core/text/text';
import { useVoiceRecorder } from '@/features/comms/voice/useVoiceRecorder';
import { useFormHold } from '@/ui/controls/formHold';
import { PrimaryButton } from '@/ui/controls/PrimaryButton';
import { FieldError } from '@/ui/fields/FieldError';

type DictatedText = ReturnType<typeof useDictatedText>;

/** A text that is typed or dictated: what is said goes behind what stands there by then. */
export function useDictatedText(showError: (text: string | undefined) => void) {
  const recorder = useVoiceRecorder();
  const [text, setText] = useState('');
  const [recognising, setRecognising] = useState(false);
  // Counts the clearings. It is a ref because recognise must read the current value after its
  // waits, where a state variable would still hold the old one.
  const clearings = useRef(0);

  async function recognise() {
    const before = clearings.current;
    const recording = await recorder.stop();
    if (!recording) return;
    const said = await recognizeSpeech(recording);
    // If clear ran meanwhile, say 0 became 1, the result is dropped. The updater form appends to
    // what has been typed by now, not to the text from before the request.
    if (before === clearings.current) setText((typed) => joinParts([typed, said], ' '));
  }

  async function dictate() {
    if (!recorder.recording) {
      showError(undefined);
      await recorder.start();
      return;
    }
    setRecognising(true);
    // The failure is caught here, so the line below runs either way and the button doesn't stay
    // loading.
    await recognise().catch((failure) => showError(detailFromError(failure, 'Не удалось распознать речь')));
    setRecognising(false);
  }

  /** Empties the text; what is still being recorded or recognised belonged to it. */
  function clear() {
    clearings.current += 1;
    setText('');
    void recorder.cancel();
  }

  /** Something is still to come into the text. */
  const pending = recorder.recording || recognising;
  return { text, setText, recorder, recognising, pending, dictate, clear };
}

export function DictationButton({ title, dictated }: { title: string; dictated: DictatedText }) {
  const { recorder, recognising, pending, dictate } = dictated;
  useFormHold(pending);
  return (
    <View>
      <PrimaryButton
        title={recorder.recording ? `Остановить и распознать (${recorder.seconds} с)` : title}
        variant="secondary"
        loading={recognising}
        loadingText="Распознаём…"
        onPress={dictate}
      />
      <FieldError text={recorder.error} />
    </View>
  );
}
