/*
 * Holds the two input rows under a conversation: one uploads a document of a chosen kind, the
 * other posts a typed answer. Both run their requests through the `action` handed in by the
 * screen, so while either is under way the buttons of both are disabled. After a success each
 * calls `onSent`, and the caller decides what to read again. The kind and the typed text live in
 * the rows themselves and are lost when they unmount.
 */
import { useState } from 'react';
import { ActivityIndicator, Pressable, Text, TextInput, View } from 'react-native';
import { DOCUMENT_KINDS, postMessage, uploadConversationDocument } from '@/api/docs/conversations';
import { tapsOnce } from '@/core/feedback/TapGuard';
import type { useAction } from '@/core/screen/useAction';
import { detailFromError } from '@/core/server/errors';
import { joinParts } from '@/core/text/text';
import { createStyles, useTheme } from '@/core/theme/theme';
import { Icon } from '@/ui/controls/Icon';
import { useFieldStyles } from '@/ui/fields/fieldStyles';
import { SelectField } from '@/ui/fields/fields';
import { pickDocumentFile } from '@/ui/files/fileSources';

const PLACEHOLDER = 'Ответьте ассистенту…';
/**
 * Also the side of the square send button, so it lines up with a one-line answer.
 */
const LOWEST = 48;
const HIGHEST = 140;
const BORDERS = 2;

interface RowProps {
  /** Of the conversation. */
  id: string;
  /** The screen's, so that one change runs at a time. */
  action: ReturnType<typeof useAction>;
  /**
   * Called after a finished upload or message, but not when the file picker was dismissed.
   */
  onSent: () => unknown;
}

/** Answers whether a file was picked. */
async function pickAndUpload(id: string, kind: string) {
  // Every file type is let through. A dismissed picker gives null: nothing is uploaded and the
  // answer is false, which is no failure.
  const file = await pickDocumentFile(['*/*']);
  if (file) await uploadConversationDocument(id, file, kind);
  return file !== null;
}

export function AttachRow({ id, action, onSent }: RowProps) {
  const styles = useStyles();
  const field = useFieldStyles();
  const { colors } = useTheme();
  const [kind, setKind] = useState('estimate');
  // The action is shared, so its key has to be checked: the spinner belongs to an upload, while a
  // message being sent merely disables the button.
  const isUploading = action.busy === 'upload';

  const attach = () =>
    action.run({
      key: 'upload',
      send: () => pickAndUpload(id, kind),
      // False for a dismissed picker, so no success message claims an upload that never happened.
      done: (isSent) => isSent && 'Документ загружен — идёт разбор',
      fail: 'Не удалось загрузить документ',
      then: (isSent) => isSent && onSent(),
    });

  return (
    <View style={styles.row}>
      <SelectField label="Тип документа" options={DOCUMENT_KINDS} value={kind} onChange={setKind} style={styles.kind} />
      <Pressable
        {...tapsOnce}
        role="button"
        accessibilityLabel="Прикрепить документ"
        aria-busy={isUploading}
        disabled={action.busy !== undefined}
        style={[field.input, styles.attach]}
        onPress={attach}
      >
        {isUploading ? (
          <ActivityIndicator color={colors.link} />
        ) : (
          <>
            <Icon name="paperclip" size={20} color={colors.link} />
            <Text style={styles.attachText}>Файл</Text>
          </>
        )}
      </Pressable>
    </View>
  );
}

export function AnswerRow({ id, action, onSent }: RowProps) {
  const styles = useStyles();
  const field = useFieldStyles();
  const { colors } = useTheme();
  const [typed, setTyped] = useState('');
  // Height of the text as the native field last reported it, without the borders.
  const [textHeight, setTextHeight] = useState(0);
  const text = typed.trim();
  // Text of spaces alone trims to nothing and can't be sent.
  const isOff = !text || action.busy !== undefined;
  // Grows with the text between the two limits: 20 gives 48, 60 gives 62, 200 gives 140. An empty
  // field goes straight back to 48 without waiting for a new measurement.
  const height = typed ? Math.min(HIGHEST, Math.max(LOWEST, textHeight + BORDERS)) : LOWEST;

  const send = () =>
    action.run({
      key: 'send',
      // The field is emptied before the request so that the next answer can be typed meanwhile.
      // `text` was fixed at render, so clearing doesn't touch what is posted.
      send: () => {
        setTyped('');
        return postMessage(id, text);
      },
      // Puts the unsent text back: if «A» failed while «B» was being typed, the field holds «A», a
      // line break and «B». The updater form is needed because `typed` in this closure is from
      // before the sending.
      fail: (failure) => {
        // Before whatever was typed while it was under way.
        setTyped((since) => joinParts([text, since], '\n'));
        return detailFromError(failure, 'Не удалось отправить сообщение');
      },
      then: onSent,
    });

  return (
    <View style={styles.row}>
      <TextInput
        multiline
        value={typed}
        onChangeText={setTyped}
        onContentSizeChange={({ nativeEvent }) => setTextHeight(nativeEvent.contentSize.height)}
        placeholder={PLACEHOLDER}
        placeholderTextColor={colors.placeholder}
        accessibilityLabel={PLACEHOLDER}
        style={[field.input, styles.answer, { height }]}
      />
      <Pressable
        role="button"
        accessibilityLabel="Отправить сообщение"
        disabled={isOff}
        style={[styles.send, isOff && styles.off]}
        onPress={send}
      >
        <Icon name="send" size={22} color={colors.buttonText} />
      </Pressable>
    </View>
  );
}

const useStyles = createStyles(({ colors, sizes, fonts }) => ({
  row: { flexDirection: 'row', alignItems: 'flex-end', gap: 8 },
  kind: { flex: 1, minWidth: 200 },
  attach: { minWidth: 88, flexDirection: 'row', alignItems: 'center', justifyContent: 'center', gap: 4 },
  attachText: { fontSize: fonts.md, fontWeight: '600', color: colors.link },
  answer: { flex: 1, paddingVertical: 12, textAlignVertical: 'top' },
  send: {
    width: LOWEST,
    height: LOWEST,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: sizes.radius,
    backgroundColor: colors.button,
  },
  off: { opacity: 0.5 },
}));
