/*
 * Shows the work journal of one object and lets the user switch objects, add entries and delete
 * them. The loaded objects decide which id is current, that id decides which entries are loaded,
 * and the form for new entries is kept here so that it outlives the sheet. After adding or
 * deleting, the list is first changed in place and then read again. A failed deletion is reported
 * under the add button.
 */
import { useState } from 'react';
import { View } from 'react-native';
import { deleteJournalEntry, getJournalEntries, type WorkJournalEntry } from '@/api/work/workJournal';
import { getWorkObjects } from '@/api/work/workObjects';
import { EmptyState } from '@/core/feedback/StateViews';
import { useAction } from '@/core/screen/useAction';
import { useList } from '@/core/screen/useList';
import { useLoad } from '@/core/screen/useLoad';
import { createStyles } from '@/core/theme/theme';
import { PageShell } from '@/features/shell/PageShell';
import { PrimaryButton } from '@/ui/controls/PrimaryButton';
import { FieldError } from '@/ui/fields/FieldError';
import { LoadedList } from '@/ui/lists/LoadedList';
import { ObjectPicker } from '@/ui/pickers/ObjectPicker';
import { EntryRow } from './EntryRow';
import { EntrySheet, useEntryForm } from './EntrySheet';

const NO_OBJECTS = 'Сначала заведите объект.';

export function WorkJournalScreen() {
  const styles = useStyles();
  const objects = useList([], getWorkObjects, 'Не удалось загрузить объекты');
  // Set during render by the check below. It compares the ids first, so the extra render ends as
  // soon as both agree.
  const [chosen, setChosen] = useState('');
  // The chosen object wins while it is in the list, then the first one, then an empty id. With A
  // and B loaded and B chosen this gives B; if B disappears, it gives A.
  const objectId = (objects.data?.find(({ id }) => id === chosen) ?? objects.data?.[0])?.id ?? '';
  // The first object counts as chosen, so that a list read again with another at its top doesn't switch the journal.
  if (objectId && objectId !== chosen) setChosen(objectId);
  // Loaded per object, so the entries of one don't stand under another. Nothing is requested until
  // there is an object.
  const entries = useLoad([objectId], (org) => getJournalEntries(org, objectId), 'Не удалось загрузить журнал', {
    enabled: objectId !== '',
  });
  const form = useEntryForm();
  const action = useAction();
  const [adding, setAdding] = useState(false);
  const [error, setError] = useState<string>();
  // True only for a list that was read and is empty. While it loads or after a failure `data` is
  // undefined, and the user isn't told to create an object.
  const hasNoObjects = objects.data?.length === 0;

  // The error is about an entry of the journal being left, so it goes with it.
  const choose = (id: string) => {
    setChosen(id);
    setError(undefined);
  };
  const reload = () => {
    setError(undefined);
    return entries.reload();
  };
  // Puts the new entry on top at once, unless its id is already there, which would give two rows
  // the same key. An entry that waits for a connection comes without a record, so only the reload
  // is left to do.
  const showAdded = (added?: WorkJournalEntry | null) => {
    if (added?.id) entries.update((all) => (all.some(({ id }) => id === added.id) ? all : [added, ...all]));
    return reload();
  };
  const remove = ({ id }: WorkJournalEntry) =>
    action.run({
      record: id,
      send: (org) => deleteJournalEntry(org, id),
      fail: 'Не удалось удалить запись',
      showError: setError,
      // The row goes first and the reload follows, so a deleted entry doesn't linger until the
      // reload ends. A refused deletion doesn't get here, and its row stays.
      then: () => {
        entries.update((all) => all.filter((entry) => entry.id !== id));
        return reload();
      },
    });

  return (
    <PageShell title="Журнал работ" maxWidth={1100}>
      <View style={styles.head}>
        <ObjectPicker value={objectId} onChange={choose} list={objects} creatable={false} />
        <PrimaryButton title="Добавить запись" onPress={() => setAdding(true)} />
        <FieldError text={error} />
      </View>
      {hasNoObjects && <EmptyState text={NO_OBJECTS} />}
      {objectId ? (
        <LoadedList
          load={entries}
          data={entries.data ?? []}
          keyExtractor={({ id }) => id}
          renderItem={(entry) => <EntryRow entry={entry} onDelete={() => remove(entry)} />}
          expandable={false}
          emptyText="Записей пока нет — журнал пуст."
        />
      ) : null}
      {adding && (
        <EntrySheet
          form={form}
          objectId={objectId}
          obstacle={hasNoObjects ? NO_OBJECTS : objects.error}
          onAdded={showAdded}
          onClose={() => setAdding(false)}
        />
      )}
    </PageShell>
  );
}

const useStyles = createStyles(({ sizes }) => ({
  head: { gap: sizes.gap, paddingHorizontal: sizes.screenPadding, paddingBottom: 8 },
}));
