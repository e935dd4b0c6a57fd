/*
 * Lists the counterparties and offers editing, documents, archiving, import and the way to each
 * card. Loading and filtering happen outside in `usePeople`, whose `load` and `rows` come in as
 * props. Editing, documents and import are handed to the parent through callbacks, while archiving
 * is sent from here and followed by a reload.
 */
import { archiveCounterparty, type Counterparty } from '@/api/people/counterparties';
import { openAddress } from '@/core/screen/addresses';
import { useAction } from '@/core/screen/useAction';
import { PrimaryButton } from '@/ui/controls/PrimaryButton';
import { LoadedList } from '@/ui/lists/LoadedList';
import { RecordRow } from '@/ui/lists/RecordRow';
import { counterpartyLine } from './peopleRows';
import type { People } from './usePeople';

type CounterpartiesTabProps = People['counterparties'] & {
  /** Without one, a new one is made. */
  onEdit: (counterparty?: Counterparty) => void;
  onDocuments: (counterparty: Counterparty) => void;
  onImport: () => void;
};

export function CounterpartiesTab({ load, rows, hasFilter, onEdit, onDocuments, onImport }: CounterpartiesTabProps) {
  const action = useAction();

  // Sends the opposite of the row's present flag, so one button both archives and restores. The
  // tab keeps no copy of the flag: the row changes only once `load.reload` brings the list again.
  // `record: id` ties the action to this counterparty.
  const toggleArchive = ({ id, is_archived }: Counterparty) =>
    action.run({ record: id, send: () => archiveCounterparty(id, !is_archived), fail: 'Ошибка', then: load.reload });

  const row = (counterparty: Counterparty) => {
    const { id, title, is_archived } = counterparty;
    // Shared by a press on the row and by its chevron button, so both lead to the same card.
    const openCard = () => openAddress('/counterparty/[id]', { id });
    return (
      <RecordRow
        title={title}
        texts={[counterpartyLine(counterparty)]}
        onPress={openCard}
        buttons={[
          { icon: 'pencil-outline', label: 'Изменить', onPress: () => onEdit(counterparty) },
          { icon: 'paperclip', label: 'Документы контрагента', onPress: () => onDocuments(counterparty) },
          {
            icon: is_archived ? 'archive-arrow-up-outline' : 'archive-arrow-down-outline',
            label: 'Архив',
            onPress: () => toggleArchive(counterparty),
          },
          { icon: 'chevron-right', label: `Открыть карточку контрагента ${title}`, wayOut: true, onPress: openCard },
        ]}
      />
    );
  };

  // `rows` is what gets drawn, while `load` tells the state of the reading. The empty list's
  // button wraps `onEdit` in a function so that the press event isn't taken for a counterparty to
  // edit.
  return (
    <LoadedList
      load={load}
      data={rows}
      keyExtractor={({ id }) => id}
      renderItem={row}
      hasFilter={hasFilter}
      emptyText="Контрагентов пока нет"
      emptyHint="Организация, ИП или партнёр с договорами. Физлицу-получателю обычно подходит «Внештатное лицо»."
      emptyAction={<PrimaryButton title="Завести контрагента" onPress={() => onEdit()} />}
      expandTitle="Контрагенты"
      chips={<PrimaryButton title="Импорт контрагентов" variant="secondary" onPress={onImport} />}
    />
  );
}
