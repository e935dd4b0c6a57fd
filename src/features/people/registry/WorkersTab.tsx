/*
 * Lists the workers of the chosen scope with the actions for each row, and offers the import and
 * the pass list above them. Rows come already filtered and sorted through the props; edit, journal
 * and import are handed to the parent, while SMS, blocking and archiving are sent from here. These
 * three share one action runner and name the worker as its record. Blocking and archiving reload
 * the list afterwards, since they change what a row shows or whether it belongs there.
 */
import { View } from 'react-native';
import {
  archiveWorker,
  blockWorker,
  downloadPassList,
  sendWorkerSmsLink,
  type TimesheetWorker,
} from '@/api/people/workers';
import { useToast } from '@/core/feedback/toasts';
import { useWebDownload } from '@/core/files/useWebDownload';
import { openAddress } from '@/core/screen/addresses';
import { useAction } from '@/core/screen/useAction';
import { createStyles } from '@/core/theme/theme';
import { PrimaryButton } from '@/ui/controls/PrimaryButton';
import { LoadedList } from '@/ui/lists/LoadedList';
import { RecordRow } from '@/ui/lists/RecordRow';
import { passListIds, workerLine, workerName } from './peopleRows';
import type { People } from './usePeople';

/**
 * Asked before archiving, with the destructive look; the way back below is asked about without it.
 */
const TO_ARCHIVE = {
  title: 'Перенести работника в архив?',
  message: 'Работник станет неактивным и скроется из списка — вернуть можно на вкладке «Архив».',
  confirmText: 'В архив',
  destructive: true,
};
const FROM_ARCHIVE = {
  title: 'Вернуть работника из архива?',
  message: 'Работник снова появится в активном списке.',
  confirmText: 'Вернуть',
};

/**
 * Takes the workers part of what usePeople returns, so a field added or renamed there changes
 * these props too.
 */
type WorkersTabProps = People['workers'] & {
  onEdit: (worker: TimesheetWorker) => void;
  onJournal: (worker: TimesheetWorker) => void;
  onImport: () => void;
};

/**
 * Two lists arrive: rows is what is shown, and loaded is the same scope before the payment filter
 * and the local search are applied.
 */
export function WorkersTab({ load, loaded, rows, hasFilter, onEdit, onJournal, onImport }: WorkersTabProps) {
  const styles = useStyles();
  const toast = useToast();
  const action = useAction();
  const passList = useWebDownload();

  // Passing the worker's id as the record ties the running request to this worker; a second press
  // while the first SMS is under way sends no second one.
  const smsLink = ({ id }: TimesheetWorker) =>
    action.run({
      record: id,
      send: () => sendWorkerSmsLink(id),
      done: 'SMS со ссылкой отправлена',
      fail: 'Не удалось отправить SMS',
    });

  // Sends the opposite of the flag the row was drawn with, and without a question. A missing flag
  // counts as not blocked: undefined becomes true, so the worker gets blocked. The reload then
  // brings the row its new icon and label.
  const toggleBlock = ({ id, is_blocked }: TimesheetWorker) =>
    action.run({ record: id, send: () => blockWorker(id, !is_blocked), fail: 'Ошибка', then: load.reload });

  // One handler serves both directions: the question, the value sent and the message all follow
  // from the same flag, so they must be changed together.
  const toggleArchive = ({ id, is_archived }: TimesheetWorker) =>
    action.run({
      record: id,
      ask: is_archived ? FROM_ARCHIVE : TO_ARCHIVE,
      // For an active worker is_archived is false or missing, so true is sent; for an archived one
      // false is sent.
      send: () => archiveWorker(id, !is_archived),
      done: is_archived ? 'Работник возвращён из архива' : 'Работник перенесён в архив',
      fail: 'Ошибка',
      then: load.reload,
    });

  const makePassList = () => {
    // Built from loaded rather than rows, so choosing a payment type does not shorten the pass
    // list.
    const ids = passListIds(loaded);
    // Blocked and archived workers are dropped by passListIds, so there may be nobody left even
    // when rows are on the screen; no document is requested then.
    if (ids.length === 0) return toast('Нет активных работников для списка', 'info');
    // The ids are fixed at the press: a reload while the document is being made does not change
    // whom it names.
    return passList.run({
      read: (org) => downloadPassList(org, ids),
      name: 'Список на пропуск.docx',
      notice: 'Скачивание Word доступно в веб-версии',
      noticeAs: 'info',
      fail: 'Не удалось сформировать список',
    });
  };

  // Passed to the list as renderItem; everything a button needs is taken from the worker of that
  // row.
  const row = (worker: TimesheetWorker) => {
    const { id, is_blocked, is_archived } = worker;
    // Shared by the press on the row and by its first button, so both lead to the same card.
    const openCard = () => openAddress('/people/[id]', { id });
    return (
      <RecordRow
        title={workerName(worker)}
        texts={[workerLine(worker)]}
        onPress={openCard}
        buttons={[
          { icon: 'chevron-right', label: `Открыть карточку: ${workerName(worker)}`, wayOut: true, onPress: openCard },
          {
            icon: 'calendar-today',
            label: 'Рабочие дни',
            wayOut: true,
            onPress: () => openAddress('/timesheet/[id]', { id }),
          },
          { icon: 'pencil-outline', label: 'Изменить', onPress: () => onEdit(worker) },
          { icon: 'history', label: 'Журнал изменений', wayOut: true, onPress: () => onJournal(worker) },
          { icon: 'message-arrow-right-outline', label: 'SMS со ссылкой', onPress: () => smsLink(worker) },
          {
            icon: is_blocked ? 'lock-open-variant-outline' : 'lock-outline',
            label: is_blocked ? 'Разблокировать' : 'Заблокировать',
            onPress: () => toggleBlock(worker),
          },
          {
            icon: is_archived ? 'archive-arrow-up-outline' : 'archive-arrow-down-outline',
            label: is_archived ? 'Вернуть из архива' : 'В архив',
            // The whole worker is handed over because the toggle needs the current flag as well as
            // the id.
            onPress: () => toggleArchive(worker),
          },
        ]}
      />
    );
  };

  return (
    <LoadedList
      load={load}
      data={rows}
      keyExtractor={({ id }) => id}
      renderItem={row}
      hasFilter={hasFilter}
      emptyText="Работников пока нет"
      expandTitle="Внештатные лица"
      chips={
        <View style={styles.buttons}>
          <PrimaryButton title="Импорт из файлов" variant="secondary" onPress={onImport} style={styles.button} />
          <PrimaryButton
            title="Список на пропуск"
            variant="secondary"
            loading={passList.busy !== undefined}
            disabled={!load.data}
            onPress={makePassList}
            style={styles.button}
          />
        </View>
      }
    />
  );
}

/**
 * Each button may shrink, and the container takes the free width, so two long titles share one
 * row.
 */
const useStyles = createStyles(() => ({
  buttons: { flex: 1, flexDirection: 'row', gap: 8 },
  // On a phone both fit into the row of the full-screen button.
  button: { flexShrink: 1, paddingHorizontal: 12 },
}));
