/*
 * The two editable parts of an unfolded order: its team and its sub-works. Both draw what they are
 * passed and share one OpenOrder, which holds the typed values, the busy flag and the loaded
 * detail. Each change goes through `run`, which gets the request, the texts for its outcome and a
 * follow-up that reloads the detail, so the lists end up showing the server's state.
 */
import { View } from 'react-native';
import { type TimesheetWorker, workerOption } from '@/api/people/workers';
import {
  addSubWork,
  addTeamMember,
  removeTeamMember,
  setTeamMemberForeman,
  type TeamMember,
  type WorkOrder,
} from '@/api/work/workOrders';
import { LockableFields } from '@/core/screen/LockableFields';
import type { Choices } from '@/core/screen/useList';
import { typedSince } from '@/core/text/text';
import { createStyles, useTheme } from '@/core/theme/theme';
import { TextLine } from '@/ui/cards/TextLine';
import { IconButton } from '@/ui/controls/IconButton';
import { TickBox } from '@/ui/controls/TickBox';
import { TextField } from '@/ui/fields/fields';
import { ListedRecord } from '@/ui/lists/ListedRecord';
import { CreatableSelect } from '@/ui/pickers/CreatableSelect';
import { memberLine } from './orderRules';
import type { OpenOrder } from './useOpenOrder';

const FOREMAN_COLOR = '#F0A500';

interface TeamProps {
  team: WorkOrder['team'];
  /**
   * Must belong to the same order as the team, because the requests take the order's id from here.
   */
  open: OpenOrder;
  workers: Choices<TimesheetWorker>;
}

export function Team({ team, open, workers }: TeamProps) {
  const styles = useStyles();
  const { colors } = useTheme();
  const { id, detail, form, asForeman, setAsForeman, run, busy } = open;

  const toggleForeman = (member: TeamMember) =>
    run({
      record: member.id,
      // Sends the opposite of the flag as last read, not a bare "toggle", so the reload afterwards
      // matters: without it a second press would send the same value again.
      send: () => setTeamMemberForeman(id, member.id, !member.is_foreman),
      fail: 'Не удалось изменить бригаду',
      then: detail.reload,
    });

  const removeMember = (member: TeamMember) =>
    run({
      record: member.id,
      ask: {
        title: 'Убрать из бригады?',
        message: 'Участник будет снят с наряда.',
        confirmText: 'Убрать',
        destructive: true,
      },
      send: () => removeTeamMember(id, member.id),
      done: 'Участник убран',
      fail: 'Не удалось убрать участника',
      then: () => {
        // The row is taken out at once, so the person is gone even if the reload is slow or fails.
        // A detail that is not loaded stays as it is, and a missing team stays missing.
        detail.update((order) => order && { ...order, team: order.team?.filter((one) => one.id !== member.id) });
        return detail.reload();
      },
    });

  const addMember = () =>
    run({
      // The add button is off until someone is picked, so the worker's id is not empty here.
      send: () => addTeamMember(id, { person_type: 'worker', worker_id: form.values.worker, is_foreman: asForeman }),
      done: 'Участник добавлен',
      fail: 'Не удалось добавить',
      // The tick is cleared together with the choice; otherwise the next person added would become
      // a foreman unnoticed.
      then: () => {
        form.put({ worker: '' });
        setAsForeman(false);
        return detail.reload();
      },
    });

  return (
    <>
      <TextLine kind="strong" text={`Бригада: ${team?.length ?? 0}`} />
      <View>
        {team?.map((member) => (
          <ListedRecord key={member.id} id={member.id} load={detail}>
            <View style={styles.line}>
              <View style={styles.fill}>
                <TextLine text={memberLine(member)} />
              </View>
              <IconButton
                icon={member.is_foreman ? 'star' : 'star-outline'}
                label={member.is_foreman ? 'Снять старшего' : 'Назначить старшим'}
                color={member.is_foreman ? FOREMAN_COLOR : colors.textSecondary}
                onPress={() => toggleForeman(member)}
              />
              <IconButton
                icon="account-remove-outline"
                label="Убрать из бригады"
                color={colors.danger}
                onPress={() => removeMember(member)}
              />
            </View>
          </ListedRecord>
        ))}
        <LockableFields locked={busy} takesFocus={false}>
          <TickBox label="старший (прораб)" checked={asForeman} onChange={setAsForeman} />
          <View style={styles.line}>
            <CreatableSelect
              {...form.pick('worker')}
              placeholder="Добавить участника"
              list={workers}
              toOption={workerOption}
              kind="worker"
              createLabel="Создать человека"
              style={styles.fill}
            />
            <AddButton label="Добавить в бригаду" disabled={busy || !form.values.worker} onPress={addMember} />
          </View>
        </LockableFields>
      </View>
    </>
  );
}

export function SubWorks({ subWorks, open }: { subWorks: WorkOrder['sub_works']; open: OpenOrder }) {
  const styles = useStyles();
  const { detail, form, run, busy } = open;
  // The text as of this render. The callbacks below keep it while the request runs, so it still
  // tells what was sent when the field has moved on.
  const typed = form.values.subWork;

  const addWork = () =>
    run({
      send: () => addSubWork(open.id, { title: typed.trim() }),
      done: 'Подработа добавлена',
      fail: 'Не удалось добавить',
      then: () => {
        // This field is not locked during the request, so more may have been typed by now. Setting
        // it to '' would lose that; typedSince gets both the sent text and the current one to work
        // out what remains.
        form.put({ subWork: (now) => typedSince(typed, now) });
        return detail.reload();
      },
    });

  return (
    <>
      <TextLine kind="strong" text={`Подработы: ${subWorks?.length ?? 0}`} />
      {subWorks?.map(({ id, title, is_done }) => (
        <TextLine key={id} text={`• ${title}${is_done ? ' ✓' : ''}`} />
      ))}
      <View style={styles.line}>
        <TextField {...form.text('subWork')} placeholder="Новая подработа" style={styles.fill} />
        <AddButton label="Добавить подработу" disabled={busy || !typed.trim()} onPress={addWork} />
      </View>
    </>
  );
}

/**
 * Shared by both parts so their add buttons look alike. The label, the disabled state and the
 * action come from the caller; icon, size and colour are set after the spread and can't be
 * overridden.
 */
function AddButton(props: { label: string; disabled: boolean; onPress: () => unknown }) {
  const { colors } = useTheme();
  return <IconButton {...props} icon="plus-circle" size={34} color={colors.link} />;
}

const useStyles = createStyles(() => ({
  line: { flexDirection: 'row', alignItems: 'center', gap: 4 },
  fill: { flex: 1 },
}));
