/*
 * Holds the recipients' form with the chat list, and draws the block of an open act that downloads
 * it as DOCX or sends it by e-mail or to a chat. The hook is meant to live above the sheets: its
 * result comes back in as a prop, so the addresses and the chosen chat survive a change of act.
 * Chats are read only after `prepare` has been called. Both ways of sending share the `sending`
 * action and the `busy` flag of the act, while the download keeps a state of its own.
 */
import { useState } from 'react';
import { getChats } from '@/api/comms/chats';
import { sendIdDocumentEmail, sendIdDocumentToChat } from '@/api/docs/idDocuments';
import { useWebDownload } from '@/core/files/useWebDownload';
import { useForm } from '@/core/screen/useForm';
import { useLoad } from '@/core/screen/useLoad';
import { useSessionStore } from '@/core/session/sessionStore';
import { TextLine } from '@/ui/cards/TextLine';
import { PrimaryButton } from '@/ui/controls/PrimaryButton';
import { RetryLine } from '@/ui/controls/RetryLine';
import { SearchableSelectField } from '@/ui/fields/SearchableSelectField';
import { TextField } from '@/ui/fields/TextField';
import { actName, docxOf, splitEmails } from './actRules';
import type { OpenAct } from './useOpenAct';

/** Where acts go. It belongs to the list, since one act after another is sent to the same people. */
export function useRecipients() {
  // A session without a user gives '', and the check below then keeps the chats from being loaded.
  const userId = useSessionStore((session) => String(session.userId ?? ''));
  const [wanted, setWanted] = useState(false);
  const form = useForm({ emails: '', chat: '' });
  const chats = useLoad([{ userId }], (org) => getChats(org, userId), 'Не удалось загрузить чаты', {
    enabled: wanted && userId !== '',
  });
  /** Reads the chats for a sheet that opens, unless some are known. */
  const prepare = () => {
    // The first call only raises the flag, which enables the load. Later calls read again if the
    // list is missing or empty, so opening the next act retries after a failure; with three chats
    // known nothing is requested.
    if (!wanted) setWanted(true);
    else if (!chats.data?.length) void chats.reload();
  };
  return { form, chats, prepare };
}

export type Recipients = ReturnType<typeof useRecipients>;

export function ActDelivery({ act, recipients: { form, chats } }: { act: OpenAct; recipients: Recipients }) {
  const docx = useWebDownload();
  const { document, sending, busy, showError } = act;
  const rooms = (chats.data ?? []).map(({ id, title }) => ({ value: id, label: title || 'Чат без названия' }));

  const downloadDocx = () =>
    docx.run({ ...docxOf(document), notice: 'Скачивание DOCX доступно в веб-версии', showError });

  const sendEmail = () => {
    const emails = splitEmails(form.values.emails);
    if (emails.length === 0) return showError('Укажите e-mail получателя');
    return sending.run({
      send: () => sendIdDocumentEmail(document.id, { emails, subject: actName(document) }),
      // A reply may arrive normally and still carry an error, which `fail` would not report. In
      // that case this gives false in place of the success text, and `then` shows the error of the
      // reply.
      done: (reply) => !reply?.error && 'Акт отправлен на e-mail',
      fail: 'Не удалось отправить акт',
      showError,
      then: (reply) => reply?.error && showError(reply.error),
    });
  };

  const sendToChat = () => {
    // The form can outlive a chat list, so the stored id is looked up among the current chats. An
    // id that is no longer there is treated like no choice at all.
    const room = rooms.find(({ value }) => value === form.values.chat);
    if (!room) return showError('Выберите чат');
    return sending.run({
      send: () => sendIdDocumentToChat(document.id, room.value),
      done: 'Акт отправлен в чат',
      fail: 'Не удалось отправить акт в чат',
      showError,
    });
  };

  return (
    <>
      <TextLine kind="heading" text="Документ" />
      <PrimaryButton
        title="Скачать DOCX"
        variant="secondary"
        wayOut
        loading={docx.busy !== undefined}
        onPress={downloadDocx}
      />
      <TextField
        label="E-mail получателя"
        placeholder="адрес или несколько через запятую"
        autoCapitalize="none"
        keyboardType="email-address"
        {...form.text('emails')}
      />
      <PrimaryButton title="Отправить на e-mail" variant="secondary" loading={busy} onPress={sendEmail} />
      <RetryLine text={chats.error} onRetry={chats.reload} padded={false} />
      {rooms.length > 0 && <SearchableSelectField label="Чат" options={rooms} {...form.pick('chat')} />}
      <PrimaryButton title="Отправить в чат" variant="secondary" loading={busy} onPress={sendToChat} />
    </>
  );
}
