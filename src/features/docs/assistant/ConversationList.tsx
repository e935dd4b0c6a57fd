/*
 * Shows the planning conversations and starts new ones. A row leads to its conversation by
 * address, and a newly created conversation is opened the same way. If the address named one that
 * can't be shown, its error takes the place of the list until the user asks to go on. The form for
 * a new conversation is kept here, while its sheet is mounted only when wanted.
 */
import { useState } from 'react';
import { Text } from 'react-native';
import { getConversations } from '@/api/docs/conversations';
import { getWorkObjects } from '@/api/work/workObjects';
import { ErrorState } from '@/core/feedback/StateViews';
import { openAddress } from '@/core/screen/addresses';
import type { Lead } from '@/core/screen/useAction';
import { useForm } from '@/core/screen/useForm';
import { useSheetLists } from '@/core/screen/useList';
import { useLoad } from '@/core/screen/useLoad';
import { createStyles } from '@/core/theme/theme';
import { PageShell } from '@/features/shell/PageShell';
import { PrimaryButton } from '@/ui/controls/PrimaryButton';
import { LoadedList } from '@/ui/lists/LoadedList';
import { RecordRow } from '@/ui/lists/RecordRow';
import { listLine, statusBadge, titleOf } from './conversationRules';
import { EMPTY_CONVERSATION, NewConversationSheet } from './NewConversationSheet';

/**
 * The id travels in the address, so what is shown next follows from the address and not from state
 * kept here.
 */
const openConversation = (id: string) => openAddress('/docs/assistant', { id });

/** `openError` says why the conversation that the address names isn't shown. */
export function ConversationList({ openError }: { openError?: string }) {
  const styles = useStyles();
  useSheetLists(getWorkObjects);
  const conversations = useLoad([], getConversations, 'Не удалось загрузить диалоги');
  // Must stay outside the sheet: closing unmounts the sheet, and the typed title and chosen object
  // would go with it.
  const form = useForm(EMPTY_CONVERSATION);
  const [creating, setCreating] = useState(false);
  // Never set back while the list is mounted: once the user has moved on, `openError` doesn't
  // cover the list again.
  const [isErrorSeen, setIsErrorSeen] = useState(false);

  // Serves both the retry button of the error and a creation that answered without an id. In the
  // second case there is nothing to open, so the reloaded list is where the new conversation can
  // be found.
  const showList = () => {
    setIsErrorSeen(true);
    return conversations.reload();
  };
  // The conversation doesn't wait for the list, which is read on the way back anyway.
  const showCreated = (id: string | undefined, lead: Lead) => (id ? lead.on(() => openConversation(id)) : showList());

  // The list was already being loaded behind the error, so dismissing it reveals whatever
  // `conversations` holds while the reload runs.
  return (
    <PageShell maxWidth={1000} headerRight={<PrimaryButton title="Новый диалог" onPress={() => setCreating(true)} />}>
      <Text style={styles.intro}>
        Ассистент задаёт вопросы о работах и сроках, учитывает загруженные документы и собирает план.
      </Text>
      {openError && !isErrorSeen ? (
        <ErrorState text={openError} onRetry={showList} />
      ) : (
        <LoadedList
          load={conversations}
          data={conversations.data ?? []}
          keyExtractor={({ id }) => id}
          renderItem={(conversation) => (
            <RecordRow
              title={titleOf(conversation)}
              badges={[statusBadge(conversation)]}
              texts={[listLine(conversation)]}
              label={`Диалог: ${titleOf(conversation)}`}
              chevron
              onPress={() => openConversation(conversation.id)}
            />
          )}
          emptyText="Диалогов пока нет"
          emptyHint="Создайте диалог — ассистент задаст первый вопрос"
        />
      )}
      {creating && <NewConversationSheet form={form} onClose={() => setCreating(false)} onCreated={showCreated} />}
    </PageShell>
  );
}

const useStyles = createStyles(({ colors, sizes, fonts }) => ({
  intro: {
    paddingHorizontal: sizes.screenPadding,
    paddingVertical: 4,
    fontSize: fonts.sm,
    color: colors.textSecondary,
  },
}));
