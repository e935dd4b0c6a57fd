/*
 * Shows the sheet that issues a tool to a person or a counterparty. The recipient, the object, the
 * comment and the SMS tick live in the sheet, while the date belongs to the screen. Submitting
 * checks the recipient and then the date, and stops at the first fault; only then is the body
 * built and handed to `issueTool` through `run`.
 */
import { useState } from 'react';
import type { RecipientType } from '@/api/common/types';
import type { Tool } from '@/api/tools/tools';
import { useForm } from '@/core/screen/useForm';
import { useSessionStore } from '@/core/session/sessionStore';
import { readDate } from '@/core/text/read';
import { TickBox } from '@/ui/controls/TickBox';
import { DateField, TextField } from '@/ui/fields/fields';
import { ObjectPicker } from '@/ui/pickers/ObjectPicker';
import { RecipientPicker } from '@/ui/pickers/RecipientPicker';
import { canSendSms, parseRecipient, type RecipientRef } from '@/ui/pickers/recipientRefs';
import { FormSheet } from '@/ui/sheets/FormSheet';
import { type ChangeSheetProps, useSheetAction } from '@/ui/sheets/useSheetAction';
import { issueFailureText, issueTool } from './issueTool';
import { ToolHint } from './ToolHint';

interface IssueSheetProps extends ChangeSheetProps {
  tool: Tool;
  /** The screen holds the date, so that it stays from one issue to the next. */
  date: string;
  /**
   * Gets the raw text as typed; it is read as a date only on submit.
   */
  onDateChange: (date: string) => void;
}

export function IssueSheet({ tool, date, onDateChange, ...props }: IssueSheetProps) {
  const organizationId = useSessionStore((session) => session.organizationId) ?? '';
  const { run, setError, sheet, onOpenChange } = useSheetAction(props);
  const form = useForm({ object: '', comment: '' });
  const [recipient, setRecipient] = useState<RecipientRef | null>(null);
  // Kept apart from the recipient because the type can change before anyone is chosen, and the SMS
  // box depends on it.
  const [type, setType] = useState<RecipientType>('worker');
  const [sms, setSms] = useState(false);

  // Returns early with an error on the sheet, so no request leaves with a missing recipient or an
  // unreadable date.
  const save = () => {
    const chosen = parseRecipient(recipient);
    if (!chosen) return setError('Выберите, кому выдаётся');
    const day = readDate(date, 'Дата выдачи');
    if (day.error !== undefined) return setError(day.error);
    // Empty optional fields go as null. The tick survives a change of recipient type, so it is
    // checked against the chosen type again: ticked for a worker, it still goes as false for a
    // counterparty.
    const body = {
      recipient_type: chosen.type,
      recipient_id: chosen.id,
      work_object_id: form.values.object || null,
      issue_date: day.value,
      comment: form.values.comment.trim() || null,
      send_sms: canSendSms(chosen.type) && sms,
    };
    // The text of success comes from `issueTool` itself, since an issue can also be confirmed
    // late, after a failed answer.
    return run({ send: (org) => issueTool(org, tool.id, body), done: (text) => text, fail: issueFailureText });
  };

  return (
    <FormSheet {...sheet} title={`Выдать: ${tool.title}`} submit="Выдать" onSubmit={save}>
      <ToolHint tool={tool} />
      <RecipientPicker
        onOpenChange={onOpenChange}
        organizationId={organizationId}
        value={recipient}
        onChange={setRecipient}
        onTypeChange={setType}
      />
      <ObjectPicker {...form.pick('object')} onOpenChange={onOpenChange} />
      <DateField label="Дата выдачи" value={date} onChangeText={onDateChange} />
      <TextField {...form.text('comment')} label="Комментарий" multiline />
      {canSendSms(type) && <TickBox label="Отправить SMS со ссылкой подтверждения" checked={sms} onChange={setSms} />}
    </FormSheet>
  );
}
