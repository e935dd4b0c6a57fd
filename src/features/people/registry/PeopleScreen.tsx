/*
 * Puts together the registry page with its two tabs, their filters and the sheets that open over
 * them. `usePeople` supplies both lists and the filters, and the tabs ask for a sheet through
 * callbacks that set the `sheet` state. Saving or importing reloads the list of the current tab.
 * The address can choose the tab or ask for a new record.
 */
import { useState } from 'react';
import type { Counterparty } from '@/api/people/counterparties';
import type { TimesheetWorker } from '@/api/people/workers';
import { useSessionStore } from '@/core/session/sessionStore';
import { WorkerImportSheet } from '@/features/people/import/WorkerImportSheet';
import { PageShell } from '@/features/shell/PageShell';
import { PrimaryButton } from '@/ui/controls/PrimaryButton';
import { FilterChips } from '@/ui/filters/FilterChips';
import { useOpenNewParam } from '@/ui/hooks/useOpenNewParam';
import { useOncePerValue, useParam } from '@/ui/hooks/useParams';
import { RegistryImportSheet } from '@/ui/recognition/ImportSheet';
import { CounterpartiesTab } from './CounterpartiesTab';
import { CounterpartyDocumentsSheet } from './CounterpartyDocumentsSheet';
import { CounterpartySheet } from './CounterpartySheet';
import { PeopleFilters } from './PeopleFilters';
import { type PeopleTab, usePeople } from './usePeople';
import { WorkerJournalSheet } from './WorkerJournalSheet';
import { WorkerSheet } from './WorkerSheet';
import { WorkersTab } from './WorkersTab';

const TABS = [
  { value: 'workers', label: 'Внештатные лица' },
  { value: 'counterparties', label: 'Контрагенты' },
] as const;

/**
 * Gives each tab the sheet and the button title for a new record; its keys must match the values
 * of `TABS`.
 */
const CREATE = {
  workers: { kind: 'worker', title: 'Завести человека' },
  counterparties: { kind: 'counterparty', title: 'Завести контрагента' },
} as const;

/**
 * One value holds the open sheet together with its record, so two can't be open at once and a
 * journal or documents sheet can't lack its subject. A missing `worker` or `counterparty` in the
 * two form kinds means a new one.
 */
type OpenSheet =
  | { kind: 'worker'; worker?: TimesheetWorker }
  | { kind: 'journal'; worker: TimesheetWorker }
  | { kind: 'counterparty'; counterparty?: Counterparty }
  | { kind: 'documents'; counterparty: Counterparty }
  | { kind: 'worker-import' | 'counterparty-import' };

/**
 * An unknown or missing value gives undefined, and each caller picks its own fallback: the workers
 * tab at the start, the present tab later on.
 */
const tabOf = (param?: string) => TABS.find(({ value }) => value === param)?.value;

/** The registry of off-staff workers and of counterparties. */
export function PeopleScreen() {
  const organizationId = useSessionStore((session) => session.organizationId) ?? '';
  const askedTab = useParam('tab');
  const [tab, setTab] = useState<PeopleTab>(tabOf(askedTab) ?? 'workers');
  const [sheet, setSheet] = useState<OpenSheet>();
  const people = usePeople(tab);

  // Switches the tab too, because `reload` below follows the current tab: a counterparty created
  // over the workers tab would otherwise refresh the wrong list.
  const create = (on: PeopleTab) => {
    setTab(on);
    setSheet({ kind: CREATE[on].kind });
  };
  // The initial state reads the parameter only at mounting, so this takes up a value that changes
  // while the screen stays open. For example, 'counterparties' moves the tab, and an unknown word
  // leaves it.
  useOncePerValue(askedTab, (value) => setTab((before) => tabOf(value) ?? before));
  useOpenNewParam('worker', () => create('workers'));
  useOpenNewParam('counterparty', () => create('counterparties'));

  // Clearing the state unmounts an open form, journal or documents sheet, so what was typed there
  // is gone at the next opening.
  const close = () => setSheet(undefined);
  const { reload } = people[tab].load;

  // The `key` on the two form sheets mounts them afresh for another record, so the form can't keep
  // the former one's values. The import sheets, by contrast, stay mounted and are switched by
  // `visible`.
  return (
    <PageShell maxWidth={1100} headerRight={<PrimaryButton title={CREATE[tab].title} onPress={() => create(tab)} />}>
      <FilterChips options={TABS} value={tab} onChange={setTab} />
      <PeopleFilters tab={tab} people={people} />
      {tab === 'workers' ? (
        <WorkersTab
          {...people.workers}
          onEdit={(worker) => setSheet({ kind: 'worker', worker })}
          onJournal={(worker) => setSheet({ kind: 'journal', worker })}
          onImport={() => setSheet({ kind: 'worker-import' })}
        />
      ) : (
        <CounterpartiesTab
          {...people.counterparties}
          onEdit={(counterparty) => setSheet({ kind: 'counterparty', counterparty })}
          onDocuments={(counterparty) => setSheet({ kind: 'documents', counterparty })}
          onImport={() => setSheet({ kind: 'counterparty-import' })}
        />
      )}
      {sheet?.kind === 'worker' && (
        <WorkerSheet key={sheet.worker?.id} worker={sheet.worker} onClose={close} onSaved={reload} />
      )}
      {sheet?.kind === 'journal' && <WorkerJournalSheet worker={sheet.worker} onClose={close} />}
      {sheet?.kind === 'counterparty' && (
        <CounterpartySheet
          key={sheet.counterparty?.id}
          counterparty={sheet.counterparty}
          onClose={close}
          onSaved={reload}
        />
      )}
      {sheet?.kind === 'documents' && <CounterpartyDocumentsSheet counterparty={sheet.counterparty} onClose={close} />}
      <WorkerImportSheet visible={sheet?.kind === 'worker-import'} onClose={close} onImported={reload} />
      <RegistryImportSheet
        visible={sheet?.kind === 'counterparty-import'}
        organizationId={organizationId}
        kind="counterparty"
        onClose={close}
        onImported={reload}
      />
    </PageShell>
  );
}
