/*
 * Lays out one conversation: cards and messages scroll, while the input rows and the plan and
 * close buttons stay at the foot. Every change, including those of the input rows, goes through
 * the single `action` created here, so one in progress disables the others. The data belongs to
 * `talk`: after a change this view asks it to read again, either the record alone or everything,
 * and never edits the conversation itself.
 */
import { useRef } from 'react';
import { ScrollView, View } from 'react-native';
import {
  closeConversation,
  deleteConversationDocument,
  generatePlanFromConversation,
  type PlanningConversation,
  retryMessage,
} from '@/api/docs/conversations';
import { openAddress } from '@/core/screen/addresses';
import { asShown } from '@/core/screen/asShown';
import { useAction } from '@/core/screen/useAction';
import { createStyles } from '@/core/theme/theme';
import { PrimaryButton } from '@/ui/controls/PrimaryButton';
import { RetryLine } from '@/ui/controls/RetryLine';
import { AnswerRow, AttachRow } from './AnswerRows';
import { ConversationCards } from './ConversationCards';
import { hasEnough, mayGenerate, planBasis } from './conversationRules';
import { Messages } from './Messages';
import type { Talk } from './useConversation';

export function ConversationView({ conversation, talk }: { conversation: PlanningConversation; talk: Talk }) {
  const styles = useStyles();
  const action = useAction();
  const scroller = useRef<ScrollView>(null);
  // A ref and not state, since remembering the position must not cause a render. The empty start
  // equals no real key, so the first layout always scrolls to the end.
  const followed = useRef('');
  const { id } = conversation;
  const { messages, waiting, reloadRecord, reloadAll } = talk;
  const isBusy = action.busy !== undefined;

  // A new message comes into sight; a change in the cards above leaves the reader where they are.
  const followMessages = () => {
    // Count and last status together: «3 failed» turning into a fourth message, or into another
    // status of the third, scrolls down. Removing a document changes the height but not this key,
    // so the view stays put.
    const newest = `${messages.length} ${messages.at(-1)?.status}`;
    if (newest !== followed.current) scroller.current?.scrollToEnd({ animated: false });
    followed.current = newest;
  };

  // Repeating a step affects the messages too, so everything is read again; the actions on
  // documents, plan and closing need only the record.
  const retry = (message: string) =>
    action.run({ send: () => retryMessage(id, message), fail: 'Не удалось повторить шаг', then: reloadAll });

  const removeDocument = (document: string) =>
    action.run({
      // Here `document` is the id of an attached document, and `id` is still that of the
      // conversation.
      send: () => deleteConversationDocument(id, document),
      fail: 'Не удалось удалить документ',
      then: reloadRecord,
    });

  const generate = () =>
    action.run({
      key: 'plan',
      ask: {
        title: 'Сформировать план?',
        message: 'Ассистент соберёт работы и сроки в производственный план.',
        confirmText: 'Сформировать',
      },
      // The request is handed over as a callback, not started here, so that `asShown` can first
      // compare the `planBasis` of the conversation. The plan is thus tied to the data the user
      // had in view when confirming.
      send: () =>
        asShown(
          talk.load,
          ({ conversation }) => planBasis(conversation),
          () => generatePlanFromConversation(id),
        ),
      done: 'План сформирован',
      fail: 'Не удалось сформировать план',
      // A reply without `plan_id` opens nothing. The record is read again in either case, because
      // its status and plan may have changed.
      then: (reply, lead) => {
        const plan = reply?.plan_id;
        if (plan) lead.on(() => openAddress('/docs/plans/[id]', { id: plan }));
        return reloadRecord();
      },
    });

  const close = () =>
    action.run({
      key: 'close',
      ask: { title: 'Закрыть диалог?', confirmText: 'Закрыть', destructive: true },
      // Once the record comes back as `closed`, the button for this is no longer rendered.
      send: () => closeConversation(id),
      done: 'Диалог закрыт',
      fail: 'Не удалось закрыть диалог',
      then: reloadRecord,
    });

  return (
    <View style={styles.fill}>
      <ScrollView
        ref={scroller}
        contentContainerStyle={styles.page}
        keyboardShouldPersistTaps="handled"
        onContentSizeChange={followMessages}
      >
        <ConversationCards conversation={conversation} isBusy={isBusy} onRemoveDocument={removeDocument} />
        <Messages messages={messages} waiting={waiting} isBusy={isBusy} onRetry={retry} />
      </ScrollView>
      <View style={styles.foot}>
        <RetryLine text={talk.error} onRetry={reloadRecord} padded={false} />
        <AttachRow id={id} action={action} onSent={reloadRecord} />
        <AnswerRow id={id} action={action} onSent={reloadAll} />
        <View style={styles.buttons}>
          <PrimaryButton
            title={hasEnough(conversation) ? 'Сформировать план' : 'План: не хватает данных'}
            loading={action.busy === 'plan'}
            disabled={isBusy || !mayGenerate(conversation)}
            style={[styles.button, styles.fill]}
            onPress={generate}
          />
          {conversation.status !== 'closed' && (
            <PrimaryButton
              title="Закрыть диалог"
              variant="secondary"
              disabled={isBusy}
              style={styles.button}
              onPress={close}
            />
          )}
        </View>
      </View>
    </View>
  );
}

/**
 * `fill` serves twice: it stretches the whole view and lets the plan button take the width left by
 * the closing one.
 */
const useStyles = createStyles(({ colors, sizes }) => ({
  fill: { flex: 1 },
  page: { gap: 10, padding: sizes.screenPadding, paddingTop: 4 },
  foot: {
    gap: 8,
    paddingVertical: 8,
    paddingHorizontal: sizes.screenPadding,
    borderTopWidth: 1,
    borderColor: colors.inputBorder,
  },
  buttons: { flexDirection: 'row', gap: 8 },
  button: { paddingHorizontal: 12 },
}));
