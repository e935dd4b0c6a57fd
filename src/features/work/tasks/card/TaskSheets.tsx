import { useState } from 'react';
import type { Id } from '@/api/common/types';
import {
  addTaskSpectator,
  cancelTaskWithReason,
  type DeclineProgress,
  delegateTask,
  type Task,
} from '@/api/work/tasks';
import { availableActions, isOpen } from '@/features/work/tasks/taskRules';
import { staffOptions } from '@/features/work/tasks/taskTexts';
import { useViewer } from '@/features/work/tasks/useViewer';
import { SearchableSelectField } from '@/ui/fields/SearchableSelectField';
import { FormSheet } from '@/ui/sheets/FormSheet';
import { ReasonSheet } from '@/ui/sheets/ReasonSheet';
import type { TaskCard } from './useTaskCard';

interface TaskSheetProps {
  card: TaskCard;
  onClose: () => void;
}

interface DeclineSheetProps extends TaskSheetProps {
  task: Task;
  progress: DeclineProgress;
}

export function DeclineSheet({ task, card, progress, onClose }: DeclineSheetProps) {
  const viewer = useViewer();
  const confirmCancel = (reason: string) =>
    card.change({
      send: (org) => cancelTaskWithReason(card.id, org, reason, progress),
      done: 'Задача отклонена',
      fail: 'Не удалось отменить задачу',
      then: onClose,
    });
  return (
    <ReasonSheet
      title="Отклонить задачу"
      message="Причина сохранится комментарием в задаче и будет видна автору."
      placeholder="Например: не хватает материалов"
      shortest={1}
      waitsForReason
      missing="Укажите причину отмены"
      submit="Отклонить задачу"
      cancel="Не отменять"
      busy={card.busy}
      disabled={!availableActions(task, viewer).some(({ action }) => action === 'cancel')}
      onSubmit={confirmCancel}
      onClose={onClose}
    />
  );
}

export function DelegateSheet({ task, card, onClose }: TaskSheetProps & { task: Task }) {
  const confirmDelegate = (userId: Id) =>
    card.change({
      send: () => delegateTask(card.id, userId),
      done: 'Задача делегирована',
      fail: 'Не удалось делегировать',
      then: onClose,
    });
  return (
    <StaffSheet
      title="Делегировать задачу"
      label="Новый исполнитель"
      submit="Делегировать"
      taken={[task.executor_id]}
      disabled={!isOpen(task)}
      card={card}
      onPicked={confirmDelegate}
      onClose={onClose}
    />
  );
}

export function SpectatorSheet({ task, card, onClose }: TaskSheetProps & { task: Task }) {
  const confirmSpectator = (user_id: Id) =>
    card.change({
      send: (org) => addTaskSpectator({ user_id, task_id: card.id, organization_id: org }),
      done: 'Наблюдатель добавлен',
      fail: 'Не удалось добавить наблюдателя',
      then: onClose,
    });
  return (
    <StaffSheet
      title="Добавить наблюдателя"
      label="Сотрудник"
      submit="Добавить"
      taken={[task.creator_id, task.executor_id, ...(card.spectators.data ?? []).map(({ user_id }) => user_id)]}
      card={card}
      onPicked={confirmSpectator}
      onClose={onClose}
    />
  );
}

interface StaffSheetProps extends TaskSheetProps {
  title: string;
  label: string;
  submit: string;
  /** Who isn't offered. */
  taken: (Id | null | undefined)[];
  disabled?: boolean;
  onPicked: (userId: Id) => unknown;
}

function StaffSheet({ card, label, taken, disabled, onPicked, ...sheet }: StaffSheetProps) {
  const [picked, setPicked] = useState('');
  return (
    <FormSheet
      {...sheet}
      load={card.users}
      busy={card.busy}
      disabled={disabled || !picked}
      onSubmit={() => onPicked(picked)}
    >
      <SearchableSelectField
        label={label}
        required
        placeholder="выберите сотрудника"
        searchPlaceholder="Поиск сотрудника…"
        options={staffOptions(card.users.data, taken)}
        value={picked}
        onChange={setPicked}
      />
    </FormSheet>
  );
}
