/*
 * Shows the history of one worker as a list of rows. The sheet gets the load itself, so waiting,
 * failure and retry are handled there, while the rows and the empty text are drawn from its data.
 * Each entry turns into a field label, an old and a new value, and a line with the author and
 * date.
 */
import { getWorkerHistory, PAYMENT_TYPE_LABELS, type TimesheetWorker, WORKER_FIELD_LABELS } from '@/api/people/workers';
import { EmptyState } from '@/core/feedback/StateViews';
import { useLoad } from '@/core/screen/useLoad';
import { dateRu } from '@/core/text/format';
import { joinParts, labelOf } from '@/core/text/text';
import { RecordRow } from '@/ui/lists/RecordRow';
import { Sheet } from '@/ui/sheets/Sheet';

/**
 * Used on the values of every field, not just the payment type: a payment code gets its label,
 * while a rate such as 3900 has none and is shown as it stands.
 */
const valueText = (value: string) => labelOf(PAYMENT_TYPE_LABELS, value);

/** What was changed in a worker's record, by whom and when. */
export function WorkerJournalSheet({ worker, onClose }: { worker: TimesheetWorker; onClose: () => void }) {
  // Keyed by the worker's id, so a sheet given another worker reads another history.
  const journal = useLoad([worker.id], () => getWorkerHistory(worker.id), 'Не удалось загрузить журнал');
  return (
    <Sheet
      title={`Журнал: ${joinParts([worker.surname, worker.name], ' ')}`}
      closeButton="Закрыть журнал"
      onClose={onClose}
      load={journal}
      scroll
    >
      {journal.data?.map(({ id, field_name, action, old_value, new_value, actor_name, created_at }) => (
        <RecordRow
          key={id}
          title={labelOf(WORKER_FIELD_LABELS, field_name, action || 'изменение')}
          texts={[
            joinParts(
              [old_value && `было: ${valueText(old_value)}`, new_value && `стало: ${valueText(new_value)}`],
              ' → ',
            ),
            joinParts([actor_name, created_at && dateRu(created_at)]),
          ]}
        />
      ))}
      {journal.data?.length === 0 && <EmptyState text="Изменений пока не зафиксировано." />}
    </Sheet>
  );
}
