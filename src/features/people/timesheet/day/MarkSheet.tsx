/*
 * Holds the form for one person's mark on one day and routes its submit by the mark's state.
 * Without a lock, save updates the mark by its id or creates a new one; with a lock, correct sends
 * a correction that needs a reason. Both take their values from readEntry, which checks the draft
 * on each render, and go through change, as approval does. Deletion runs as a separate action
 * behind its own reason sheet. Results are put into the month's list through show, so the list
 * follows without waiting for a reload.
 */
import { useState } from 'react';
import { View } from 'react-native';
import type { Id } from '@/api/common/types';
import {
  approveWorkDay,
  correctWorkDay,
  deleteWorkDay,
  updateWorkDay,
  type WorkDay,
  workDayId,
} from '@/api/people/timesheet';
import type { WorkObject } from '@/api/work/workObjects';
import { asShown } from '@/core/screen/asShown';
import { type Change, useAction } from '@/core/screen/useAction';
import { useForm } from '@/core/screen/useForm';
import type { Choices } from '@/core/screen/useList';
import { useRecord } from '@/core/screen/useRecord';
import { useSessionStore } from '@/core/session/sessionStore';
import { createStyles } from '@/core/theme/theme';
import { readMark, sendMark } from '@/features/people/timesheet/marks/heldMarks';
import { ShiftFields } from '@/features/people/timesheet/marks/ShiftFields';
import { canApprove, canManage, recordLockReason } from '@/features/people/timesheet/marks/timesheetRights';
import { BAD_DATE, markOwner, parseMarkDate } from '@/features/people/timesheet/marks/workRange';
import { TextLink } from '@/ui/controls/TextLink';
import { NumberField, TextField } from '@/ui/fields/fields';
import { FilterChips } from '@/ui/filters/FilterChips';
import { ObjectPicker } from '@/ui/pickers/ObjectPicker';
import { FormSheet } from '@/ui/sheets/FormSheet';
import { ReasonSheet } from '@/ui/sheets/ReasonSheet';
import { useSheetAction } from '@/ui/sheets/useSheetAction';
import type { DaySheetRow } from './daySheet';
import { LockNotice } from './LockNotice';
import { draftOf, readEntry } from './markDraft';
import type { ShowChange } from './useMonthMarks';

const STATUSES = [
  { value: 'WORKED', label: 'Работал' },
  { value: 'REST', label: 'Выходной' },
  { value: 'ABSENCE', label: 'Прогул' },
] as const;

/**
 * The same form field serves both cases: save sends a blank reason as undefined, while correct
 * refuses it.
 */
const EDIT_REASON = { label: 'Причина правки (для истории)', placeholder: 'необязательно' };
const CORRECTION_REASON = {
  label: 'Причина корректировки',
  placeholder: 'например: неверное время прихода',
  required: true,
};

interface MarkSheetProps {
  row: DaySheetRow;
  /** The chosen date, as typed. */
  date: string;
  objects: Choices<WorkObject>;
  /**
   * Writes the outcome of a save, approval or deletion into the parent's loaded month.
   */
  show: ShowChange;
  onClose: () => void;
  onSaved: () => unknown;
}

/** Creates or edits one person's mark, corrects one that is approved or locked, approves it, deletes it. */
export function MarkSheet({ row, date, objects, show, onClose, onSaved }: MarkSheetProps) {
  const styles = useStyles();
  const rights = useSessionStore();
  // A mark whose deletion waits is no more: its day takes a new one, sent after that.
  const record = row.record?.waiting === 'deletion' ? undefined : row.record;
  // useState keeps only the first value, so this stays the mark the sheet was opened with even
  // after the row's record changes or goes away. It serves as the fallback for useRecord below.
  const [opened] = useState(record);
  // A mark that turns up under an untouched new one is somebody else's, and must not be written over unseen.
  const [isOfRecord, setOfRecord] = useState(opened !== undefined);
  // One that a colleague deletes stays the mark that is changed: saved as a new one, it would be back unasked.
  const stored = useRecord(isOfRecord ? (record ?? opened) : undefined, readMark);
  // The mark as useRecord now holds it, undefined while a new one is being made. The draft, the
  // lock and the id all derive from it, so they change together when it does.
  const mark = stored.data;
  const form = useForm(draftOf(mark));
  const { run, setError, sheet } = useSheetAction({ onClose, onSaved });
  const deletion = useAction();
  const [pickingTime, setPickingTime] = useState(false);
  const [deleting, setDeleting] = useState(false);

  const id = mark && workDayId(mark);
  const lock = recordLockReason(mark);
  // Two independent actions can run here, the sheet's own and the deletion; either one blocks the
  // submit button and the links.
  const busy = sheet.busy || deletion.busy !== undefined;
  const heading = `${row.title} · ${date}`;
  const { status } = form.values;
  // Read on each render but acted on only at submit, so an error in a half-typed field stays
  // silent until then.
  const entry = readEntry(row, mark, form.values);
  // Trimmed once here, so the length check in correct counts no outer spaces: " ab " has two
  // characters and is refused.
  const reason = form.values.reason.trim();

  // Common path of save, correct and approve; it adds only the step in send below to what the
  // caller gives.
  const change = ({ send, ...step }: Pick<Change<unknown>, 'send' | 'done' | 'fail'>) =>
    run({
      ...step,
      send: (org) => {
        // Must come before the request: once sent, a mark that turns up in the row is taken as
        // this sheet's own. Without it, a newly created mark would still count as somebody else's,
        // and the next save would try to create it again.
        setOfRecord(true);
        return send(org);
      },
    });
  // Updates the list only from a reply that carries a day, since marks are placed in the month by
  // their date. Any other reply changes nothing here.
  const showReply = (reply?: WorkDay | null) => reply?.day && show.mark(reply);

  // Validates before anything is sent: first the date, then the entry. Either error is shown in
  // the sheet and ends the save.
  const save = () => {
    const day = parseMarkDate(date);
    if (!day) return setError(BAD_DATE);
    if (!entry.value) return setError(entry.error);
    // A blank reason becomes undefined rather than an empty string.
    const said = { ...day, ...entry.value, reason: reason || undefined };
    return change({
      // An id means the mark exists and is updated. Otherwise sendMark creates it, with
      // markOwner(row) telling whose it is and show.mark passed along to put it in the list. An
      // update needs no owner, as the id settles that.
      send: (organization_id) =>
        id
          ? updateWorkDay(id, { organization_id, ...said })
          : sendMark({ organization_id, ...said, ...markOwner(row) }, show.mark),
      done: 'Отметка сохранена',
      fail: 'Не удалось сохранить (возможно, день уже отмечен)',
    });
  };

  // Submit handler of a locked or approved mark. It sends no date and no organization, only the
  // id, the reason and the entry, so a correction cannot move a mark to another day.
  const correct = () => {
    if (!id) return;
    // Checked before the entry, so a missing reason is reported first even when the times are
    // wrong too.
    if (reason.length < 3) return setError('Укажите причину корректировки — минимум 3 символа');
    if (!entry.value) return setError(entry.error);
    const correction = { reason, ...entry.value };
    return change({
      send: () => correctWorkDay(id, correction).then(showReply),
      done: 'Корректировка сохранена',
      fail: 'Не удалось сохранить корректировку',
    });
  };

  const approve = (markId: Id) =>
    change({
      // Approval sends the id alone, so edits typed but not saved are not part of it. For that
      // reason it goes through asShown, which gets the loaded mark, draftOf to compare by and
      // form.clear.
      send: () => asShown(stored, draftOf, () => approveWorkDay(markId).then(showReply), form.clear),
      done: 'Отметка утверждена',
      fail: 'Не удалось утвердить',
    });

  // Runs on its own useAction rather than through change, so closing and reloading have to be
  // spelled out in then.
  const remove = (markId: Id, why: string) =>
    deletion.run({
      // The mark is taken out of the list only after the server has accepted the deletion; a
      // failed request leaves it shown.
      send: () => deleteWorkDay(markId, why).then(() => mark && show.deletion(mark)),
      done: 'Отметка удалена (запись осталась в истории)',
      fail: 'Не удалось удалить отметку',
      then: () => {
        onClose();
        return onSaved();
      },
    });

  // Any lock rules out approval, but only a closed period rules out deletion: an approved mark in
  // an open month can still be deleted by someone with canManage rights.
  const mayApprove = !lock && canApprove(rights);
  const mayDelete = lock !== 'locked' && canManage(rights);
  // Needs the row's current record as well as the id. After a colleague's deletion the id survives
  // through the opened mark, but record is undefined and the links disappear.
  const steps = id && record && (mayApprove || mayDelete) && (
    <View style={styles.steps}>
      {mayApprove && (
        <TextLink
          title={busy ? 'Секунду…' : 'Утвердить отметку'}
          icon="check-circle-outline"
          disabled={busy}
          onPress={() => approve(id)}
        />
      )}
      {mayDelete && (
        <TextLink
          title="Удалить с причиной"
          icon="trash-can-outline"
          danger
          disabled={busy}
          onPress={() => setDeleting(true)}
        />
      )}
    </View>
  );

  // The lock switches the submit label, its handler and the reason field together, so they must
  // keep testing the same value. Shift fields show only for a worked day. The deletion sheet sits
  // beside the form and has the same record condition as the links, so it goes away if the record
  // does.
  return (
    <>
      <FormSheet
        {...sheet}
        title={heading}
        submit={lock ? 'Сохранить корректировку' : 'Сохранить отметку'}
        onSubmit={lock ? correct : save}
        cancel="Закрыть"
        busy={busy}
        foot={steps}
        unseen={pickingTime}
        load={stored}
      >
        <FilterChips {...form.pick('status')} options={STATUSES} padded={false} />
        {mark && lock && <LockNotice mark={mark} />}
        {status === 'WORKED' && (
          <ShiftFields
            field={form.text}
            placeholders={{ start: '09:00', end: '18:00' }}
            onOpenChange={setPickingTime}
          />
        )}
        <View style={styles.pair}>
          <ObjectPicker
            {...form.pick('objectId')}
            list={objects}
            placeholder="не указан"
            creatable={false}
            style={styles.object}
          />
          <NumberField {...form.text('rate')} label="Ставка, ₽" style={styles.rate} />
        </View>
        <TextField {...form.text('reason')} {...(lock ? CORRECTION_REASON : EDIT_REASON)} />
      </FormSheet>
      {deleting && id && record ? (
        <ReasonSheet
          title="Удалить отметку"
          message={`${heading}. Запись не стирается физически — остаётся в истории с причиной.`}
          label="Причина удаления"
          placeholder="например: ошибочно отмечен другой человек"
          missing="Укажите причину удаления — минимум 3 символа"
          submit="Удалить"
          onSubmit={(why) => remove(id, why)}
          onClose={() => setDeleting(false)}
          busy={busy}
        />
      ) : null}
    </>
  );
}

const useStyles = createStyles(({ sizes }) => ({
  steps: { flexDirection: 'row', flexWrap: 'wrap', justifyContent: 'space-between', columnGap: sizes.gap },
  pair: { flexDirection: 'row', gap: sizes.gap },
  object: { flex: 2 },
  rate: { flex: 1 },
}));
