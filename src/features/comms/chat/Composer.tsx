/*
 * Collects what the user wants to say and turns it into frames for the room's socket. Text goes
 * out as it is, trimmed; a photo or a recording is first read as base64 and passes a size check in
 * postFile. The draft, the connection state and the error line belong to the parent, while the
 * recorder and the photo picking are held here.
 */
import { TextInput, View } from 'react-native';
import type { ChatFrame } from '@/api/comms/chatSocket';
import { assetToBase64 } from '@/core/files/base64';
import { pickMedia } from '@/core/files/pickMedia';
import { useAction } from '@/core/screen/useAction';
import { createStyles, useTheme } from '@/core/theme/theme';
import { base64SizeWarning } from '@/features/comms/voice/payloadSize';
import { useVoiceRecorder } from '@/features/comms/voice/useVoiceRecorder';
import { IconButton } from '@/ui/controls/IconButton';
import { PrimaryButton } from '@/ui/controls/PrimaryButton';
import { CONNECTION_LOST } from './useChatRoom';

interface ComposerProps {
  typed: string;
  setTyped: (text: string) => void;
  isConnected: boolean;
  /** Answers whether the frame went out. */
  send: (frame: ChatFrame) => boolean;
  showError: (text: string) => void;
}

/** The input row of a room: voice, photo and text. */
export function Composer({ typed, setTyped, isConnected, send, showError }: ComposerProps) {
  const styles = useStyles();
  const { colors } = useTheme();
  const recorder = useVoiceRecorder();
  const picking = useAction();
  // Only the sent copy is trimmed: " Еду " goes out as "Еду", but the field keeps its spaces until
  // then.
  const text = typed.trim();

  // The size is checked on the encoded content, which is what the frame carries. With a warning
  // nothing is sent, and the user sees the reason.
  const postFile = (content: string, frame: ChatFrame) => {
    const warning = base64SizeWarning(content);
    if (warning) showError(warning);
    else send(frame);
  };

  const sendText = () => {
    // The field is emptied only after send has answered true, so a text that didn't go out stays
    // there. The check for blank text is needed besides the disabled button, because the
    // keyboard's send key comes here too.
    if (text && send({ text })) setTyped('');
  };

  const sendPhoto = () =>
    picking.run({
      send: async () => {
        const [photo] = await pickMedia({ source: 'library', mediaTypes: 'images', quality: 0.5 });
        // Closing the picker without a choice is no failure: nothing is sent and nothing is shown.
        if (!photo) return;
        const image = await assetToBase64(photo.uri);
        postFile(image, { image });
      },
      fail: 'Не удалось отправить фото',
      // An empty failure isn't passed on, so it can't wipe an error that is already on the screen.
      showError: (failure) => failure && showError(failure),
    });

  const sendVoice = async () => {
    // Stopped now, the recording would be lost: it goes on until it can be sent.
    if (!isConnected) return showError(CONNECTION_LOST);
    const record = await recorder.stop();
    // A recorder that gives back nothing ends the recording without a frame.
    if (record) postFile(record, { record });
  };

  return (
    <View style={styles.row}>
      {recorder.recording ? (
        <View style={styles.recording}>
          <IconButton
            icon="stop"
            label={`Остановить запись (${recorder.seconds} с)`}
            color={colors.buttonText}
            onPress={sendVoice}
          />
        </View>
      ) : (
        <IconButton icon="microphone" label="Записать голосовое" onPress={recorder.start} />
      )}
      <IconButton icon="image-outline" label="Прикрепить фото" onPress={sendPhoto} />
      <TextInput
        value={typed}
        onChangeText={setTyped}
        onSubmitEditing={sendText}
        // A browser knows only the older name of `submitBehavior`.
        blurOnSubmit={false}
        returnKeyType="send"
        placeholder="Введите сообщение"
        placeholderTextColor={colors.placeholder}
        accessibilityLabel="Введите сообщение"
        style={styles.input}
      />
      <PrimaryButton quick title="Отправить" disabled={!text} onPress={sendText} style={styles.send} />
    </View>
  );
}

/**
 * The zero minimum width lets the field shrink in a browser, where an input would otherwise push
 * the send button out of a narrow row.
 */
const useStyles = createStyles(({ colors, sizes, fonts }) => ({
  row: { flexDirection: 'row', alignItems: 'center', paddingVertical: 8, paddingLeft: 4, paddingRight: 8 },
  recording: { borderRadius: sizes.radius, backgroundColor: colors.danger },
  input: {
    flex: 1,
    minWidth: 0,
    minHeight: sizes.inputHeight,
    paddingHorizontal: 10,
    borderWidth: 1,
    borderRadius: sizes.radius,
    borderColor: colors.inputBorder,
    backgroundColor: colors.inputBg,
    fontSize: fonts.md,
    color: colors.text,
  },
  send: { marginLeft: 6, paddingHorizontal: 10 },
}));
