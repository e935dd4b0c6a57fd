/*
 * Holds the three tabs of the plan card: the chart, the list of works and the list of links. The
 * chart just reports taps, while the two lists can also delete through the shared action of the
 * card. A deletion first removes the record from the plan at hand and then reloads it, so the row
 * is gone before the server's version arrives. Adding and opening are left to the card through
 * callbacks.
 */
import { deleteDependency, deleteWork, type PlanDependency, type PlanWork } from '@/api/docs/plans';
import { EmptyState } from '@/core/feedback/StateViews';
import { createStyles, useTheme } from '@/core/theme/theme';
import { TextLine } from '@/ui/cards/TextLine';
import { PrimaryButton } from '@/ui/controls/PrimaryButton';
import { ListedRecord } from '@/ui/lists/ListedRecord';
import { RecordRow } from '@/ui/lists/RecordRow';
import { Gantt } from './Gantt';
import { type PlanEditing, withoutLink, withoutWork } from './planEditing';
import { toGanttItem, workFigures, workState, workTitle } from './planTexts';

interface Opens {
  onOpenWork: (id: string) => void;
}

/**
 * The tab merely asks for adding; the card opens the matching sheet and keeps its form.
 */
interface ListTabProps extends PlanEditing {
  onAdd: () => void;
}

/** Takes the works alone, so that nothing else of the card draws the chart again. */
export function GanttTab({ works, onOpenWork }: Opens & { works?: PlanWork[] }) {
  return (
    <>
      <TextLine
        text="Красная рамка — критический путь (резерв 0). Тап по полосе открывает карточку работы."
        kind="muted"
      />
      <Gantt items={(works ?? []).map(toGanttItem)} onPressWork={onOpenWork} />
    </>
  );
}

export function WorksTab({ plan, frozen, action, load, update, onAdd, onOpenWork }: ListTabProps & Opens) {
  const styles = useStyles();
  const { colors } = useTheme();
  const works = plan.works ?? [];
  // True while any run of the card's action is under way, including one started from the summary
  // or a sheet, so a second change can't be started from this list meanwhile.
  const disabled = action.busy !== undefined;

  // Asks for confirmation, since the links of the work go with it. The record id ties the run to
  // the row of that work.
  const removeWork = ({ id, title }: PlanWork) =>
    action.run({
      record: id,
      ask: {
        title: 'Удалить работу?',
        message: `${title} — связи с ней тоже будут удалены.`,
        confirmText: 'Удалить',
        destructive: true,
      },
      send: () => deleteWork(plan.id, id),
      done: 'Работа удалена',
      fail: 'Не удалось удалить работу',
      // The reload is needed as well as the local removal, because the deletion also touches links
      // and may change the figures of the plan. It is returned, so the run can wait for it.
      then: () => {
        update(withoutWork(id));
        return load.reload();
      },
    });

  return (
    <>
      {!frozen && <PrimaryButton title="Добавить работу" disabled={disabled} style={styles.add} onPress={onAdd} />}
      {works.map((work) => (
        <ListedRecord key={work.id} id={work.id}>
          <RecordRow
            title={workTitle(work)}
            texts={[workFigures(work), workState(work)]}
            buttons={[
              {
                icon: 'clipboard-text-outline',
                label: `Открыть работу: ${work.title}`,
                wayOut: true,
                // Opening isn't tied to the busy flag or to a frozen plan, so a work can be read
                // at any time.
                onPress: () => onOpenWork(work.id),
              },
              !frozen && {
                icon: 'trash-can-outline',
                label: `Удалить работу: ${work.title}`,
                color: colors.danger,
                disabled,
                onPress: () => removeWork(work),
              },
            ]}
          />
        </ListedRecord>
      ))}
      {works.length === 0 && <EmptyState text="Работ пока нет — добавьте первую." />}
    </>
  );
}

export function LinksTab({ plan, frozen, action, load, update, onAdd }: ListTabProps) {
  const styles = useStyles();
  const links = plan.dependencies ?? [];
  const disabled = action.busy !== undefined;
  // A link holds just the ids of its works. If one isn't in the plan, a general word stands in for
  // its title, so the row still reads as a pair.
  const titleOf = (id: string) => plan.works?.find((work) => work.id === id)?.title ?? 'работа';

  // Runs without a question first, unlike the deletion of a work, as a link takes nothing else
  // with it and can be added again from its two works and the lag.
  const removeLink = ({ id }: PlanDependency) =>
    action.run({
      record: id,
      send: () => deleteDependency(plan.id, id),
      done: 'Связь удалена',
      fail: 'Не удалось удалить связь',
      // The same order as for works: the link leaves the list at once, then the reload brings the
      // plan as the server has it.
      then: () => {
        update(withoutLink(id));
        return load.reload();
      },
    });

  return (
    <>
      {!frozen && <PrimaryButton title="Добавить связь" disabled={disabled} style={styles.add} onPress={onAdd} />}
      {links.map((link) => (
        <ListedRecord key={link.id} id={link.id}>
          <RecordRow
            title={`${titleOf(link.work_from_id)} → ${titleOf(link.work_to_id)}`}
            texts={[`лаг: ${link.lag_days} дн.`]}
            buttons={[
              !frozen && {
                icon: 'link-variant-off',
                label: 'Удалить связь',
                disabled,
                onPress: () => removeLink(link),
              },
            ]}
          />
        </ListedRecord>
      ))}
      {links.length === 0 && <EmptyState text="Связей нет — работы идут независимо." />}
    </>
  );
}

const useStyles = createStyles(() => ({
  add: { alignSelf: 'flex-start' },
}));
