/*
 * Asks for a title and a work object and creates a conversation from them. The values live in the
 * caller's form, so closing the sheet keeps them, and only a successful creation clears them.
 */
import { createConversation } from '@/api/docs/conversations';
import { type Lead, useAction } from '@/core/screen/useAction';
import type { useForm } from '@/core/screen/useForm';
import { useSessionStore } from '@/core/session/sessionStore';
import { TextField } from '@/ui/fields/fields';
import { ObjectPicker } from '@/ui/pickers/ObjectPicker';
import { FormSheet } from '@/ui/sheets/FormSheet';

/**
 * The caller builds its form from this, and the form's type is derived from it, so a new field
 * starts here.
 */
export const EMPTY_CONVERSATION = { title: '', object: '' };

interface NewConversationSheetProps {
  /** The list's, since what is typed outlives the closing of the sheet. */
  form: ReturnType<typeof useForm<typeof EMPTY_CONVERSATION>>;
  onClose: () => void;
  onCreated: (id: string | undefined, lead: Lead) => unknown;
}

export function NewConversationSheet({ form, onClose, onCreated }: NewConversationSheetProps) {
  const hasOrganization = useSessionStore((session) => Boolean(session.organizationId));
  const action = useAction();

  // Without an organization nothing is sent, as the request is made on its behalf.
  const start = () =>
    hasOrganization &&
    action.run({
      send: (org) => createConversation(org, { title: form.values.title.trim(), workObjectId: form.values.object }),
      fail: 'Не удалось создать диалог',
      // Closes and clears before handing over, since `onCreated` may leave for the new
      // conversation. The id can be undefined, and the caller has to cope with that.
      then: (conversation, lead) => {
        onClose();
        form.clear();
        return onCreated(conversation?.id, lead);
      },
    });

  return (
    <FormSheet
      kept
      title="Новый диалог с ассистентом"
      submit="Начать диалог"
      onSubmit={start}
      onClose={onClose}
      busy={action.busy !== undefined}
    >
      <TextField {...form.text('title')} label="Название" placeholder="например: Ремонт насосной станции" />
      <ObjectPicker {...form.pick('object')} placeholder="не выбран" creatable={false} />
    </FormSheet>
  );
}
