/*
 * Shows an object's crew in a sheet and lets the user add a worker for a period or take a member
 * off. Members are loaded by object id, while the workers to choose from come from the caller.
 * Both changes run through one shared action, whose state locks the sheet and the fields, and both
 * end by reading the crew again.
 */
import { Text, View } from 'react-native';
import { type TimesheetWorker, workerOption } from '@/api/people/workers';
import {
  addObjectMember,
  getObjectMembers,
  type ObjectMember,
  removeObjectMember,
  type WorkObject,
} from '@/api/work/workObjects';
import { LockableFields } from '@/core/screen/LockableFields';
import { useAction } from '@/core/screen/useAction';
import { useForm } from '@/core/screen/useForm';
import type { Choices } from '@/core/screen/useList';
import { useLoad } from '@/core/screen/useLoad';
import { readDate } from '@/core/text/read';
import { createStyles, useTheme } from '@/core/theme/theme';
import { TextLine } from '@/ui/cards/TextLine';
import { Icon } from '@/ui/controls/Icon';
import { IconButton } from '@/ui/controls/IconButton';
import { DateField, PrimaryButton } from '@/ui/fields/fields';
import { ListedRecord } from '@/ui/lists/ListedRecord';
import { LoadedSelect } from '@/ui/pickers/LoadedSelect';
import { Sheet } from '@/ui/sheets/Sheet';
import { memberName, memberPeriod } from './crewTexts';

interface CrewSheetProps {
  object: WorkObject;
  workers: Choices<TimesheetWorker>;
  onClose: () => void;
}

export function CrewSheet({ object: { id, title }, workers, onClose }: CrewSheetProps) {
  const styles = useStyles();
  const { colors } = useTheme();
  const members = useLoad([id], () => getObjectMembers(id), 'Не удалось загрузить бригаду');
  const form = useForm({ worker: '', from: '', to: '' });
  const action = useAction();
  // True for an action of either kind. The fields and the add button are held back by it, while
  // the button's spinner waits for the add key alone.
  const busy = action.busy !== undefined;
  // Archived and blocked workers can't be picked. Until the workers are loaded this stays
  // undefined and not an empty list, so the picker can tell "not yet" from "nobody".
  const available = workers.data?.filter(({ is_archived, is_blocked }) => !is_archived && !is_blocked);
  const nameOf = (member: ObjectMember) => memberName(member, available ?? []);

  const addMember = () => {
    const { worker, from, to } = form.values;
    // Both dates are read together under the names of their fields, so the result carries from and
    // to.
    const period = form.read({ from: readDate(from, 'С даты'), to: readDate(to, 'По дату') });
    // No period means that a date couldn't be read; nothing is sent and what was typed stays in
    // the form.
    if (!period) return;
    return action.run({
      key: 'add',
      // The worker id goes out unchecked: the add button, disabled while no worker is chosen, is
      // what keeps an empty id from getting here.
      send: () =>
        addObjectMember(id, { person_type: 'worker', worker_id: worker, date_from: period.from, date_to: period.to }),
      done: 'Участник назначен',
      fail: 'Не удалось назначить участника',
      // The form is cleared here and not before the request, so a failed attempt leaves the choice
      // and dates in place for another try.
      then: () => {
        form.clear();
        return members.reload();
      },
    });
  };

  // The action is tied to the member's record, not to a key, so it doesn't set off the add
  // button's spinner. The question names the person, as several rows may look alike.
  const dropMember = (member: ObjectMember) =>
    action.run({
      record: member.id,
      ask: { title: 'Снять с объекта?', message: nameOf(member), confirmText: 'Снять', destructive: true },
      send: () => removeObjectMember(id, member.id),
      done: 'Участник снят',
      fail: 'Не удалось снять участника',
      then: () => {
        // The row is taken out of the held list first, so it is gone without waiting for the
        // reload, which then brings the server's own list.
        members.update((all) => all.filter((one) => one.id !== member.id));
        return members.reload();
      },
    });

  // The text for an empty crew needs a loaded list of length 0; while data is undefined nothing is
  // said about it. Each row is wrapped by member id together with the load, the same id that the
  // removal gives as its record.
  return (
    <Sheet
      title={`Бригада: ${title}`}
      closeButton="Закрыть бригаду"
      onClose={onClose}
      locked={action.sending}
      load={members}
      scroll
    >
      {members.data?.map((member) => (
        <ListedRecord key={member.id} id={member.id} load={members}>
          <View style={styles.member}>
            <Icon name="account-hard-hat" size={22} color={colors.textSecondary} />
            <View style={styles.fill}>
              <TextLine text={nameOf(member)} kind="strong" />
              <TextLine text={memberPeriod(member)} kind="muted" />
            </View>
            <IconButton
              icon="account-remove-outline"
              label={`Снять с объекта: ${nameOf(member)}`}
              color={colors.danger}
              onPress={() => dropMember(member)}
            />
          </View>
        </ListedRecord>
      ))}
      {members.data?.length === 0 && <TextLine text="В бригаде пока никого нет." kind="muted" />}
      <Text role="heading" style={styles.heading}>
        Назначить
      </Text>
      <LockableFields locked={busy} style={styles.fields}>
        <LoadedSelect
          {...form.pick('worker')}
          label="Человек"
          placeholder="выберите работника"
          list={{ ...workers, data: available }}
          toOption={workerOption}
        />
        <View style={styles.dates}>
          <DateField {...form.text('from')} label="С даты" style={styles.fill} />
          <DateField {...form.text('to')} label="По дату" style={styles.fill} />
        </View>
      </LockableFields>
      <PrimaryButton
        title="Назначить"
        disabled={!form.values.worker || busy}
        loading={action.busy === 'add'}
        onPress={addMember}
      />
    </Sheet>
  );
}

const useStyles = createStyles(({ colors, sizes, fonts }) => ({
  member: { flexDirection: 'row', alignItems: 'center', gap: sizes.gap },
  fill: { flex: 1 },
  heading: { fontSize: fonts.md, fontWeight: '700', color: colors.text },
  fields: { gap: sizes.gap },
  dates: { flexDirection: 'row', gap: sizes.gap },
}));
