/*
 * Lists the acts with a search and a status filter, and opens either the sheet for a new act or
 * the sheet of an existing one. Acts, types and objects are loaded here once and handed down, and
 * both sheets call the reload of the acts after a change. The date for new acts and the recipients
 * also live here, since the sheets that use them are unmounted on closing.
 */
import { useDeferredValue, useState } from 'react';
import { getIdDocuments, getIdDocumentTypes, type IdDocument } from '@/api/docs/idDocuments';
import { getWorkObjects } from '@/api/work/workObjects';
import { useList } from '@/core/screen/useList';
import { useLoad } from '@/core/screen/useLoad';
import { todayRu } from '@/core/text/format';
import { SIGNING_STATUSES, signingFilters } from '@/features/docs/signingFilter';
import { PageShell } from '@/features/shell/PageShell';
import { PrimaryButton } from '@/ui/controls/PrimaryButton';
import { FilterBar } from '@/ui/filters/FilterBar';
import { FilterChips } from '@/ui/filters/FilterChips';
import { useFilters } from '@/ui/filters/useFilters';
import { useRecipients } from './ActDelivery';
import { ActList } from './ActList';
import { isKsKind, passes } from './actRules';
import { IdDocumentSheet } from './IdDocumentSheet';
import { NewActSheet } from './NewActSheet';

/**
 * These are the neutral values. `hasFilter` below compares with the same '' and 'all', so a change
 * here has to be made there too.
 */
const NO_FILTERS = { search: '', status: 'all' };

export function IdDocumentsScreen() {
  const { filters, put, reset } = useFilters(NO_FILTERS);
  const { search, status } = filters;
  // One value for both sheets, so they cannot be open together: undefined is closed, 'new' is the
  // creation form, an act is its own sheet. The act is kept as it was when pressed; a reload of
  // the list does not replace it.
  const [sheet, setSheet] = useState<IdDocument | 'new'>();
  // Acts are often written up in a row for one day.
  const [date, setDate] = useState(todayRu);
  const acts = useLoad([], getIdDocuments, 'Не удалось загрузить документы');
  const allTypes = useList([], getIdDocumentTypes, 'Не удалось загрузить типы актов');
  // Kinds that `isKsKind` recognises are left out of the types here and out of the acts below.
  // Data not yet loaded stays undefined and does not become an empty list.
  const types = { ...allTypes, data: allTypes.data?.filter(({ code }) => !isKsKind(code)) };
  const objects = useList([], getWorkObjects, 'Не удалось загрузить объекты');
  const recipients = useRecipients();
  // Filtering follows the deferred text, so typing stays quick on a long list. `hasFilter` uses
  // this value too and not `search`, so that it matches the rows actually shown.
  const query = useDeferredValue(search);
  const setStatus = (next: string) => put({ status: next });
  const shown = (acts.data ?? []).filter((act) => !isKsKind(act.type_code) && passes(act, status, query));

  const close = () => setSheet(undefined);
  // `prepare` starts the chat list, or retries an empty one, as an act is opened; the form for a
  // new act does not need it.
  const openAct = (act: IdDocument) => {
    recipients.prepare();
    setSheet(act);
  };

  return (
    <PageShell maxWidth={1100} headerRight={<PrimaryButton title="Создать акт" onPress={() => setSheet('new')} />}>
      <FilterBar
        searchValue={search}
        onSearchChange={(text) => put({ search: text })}
        searchPlaceholder="Поиск: номер, тип, объект, работы…"
        resultCount={acts.data && shown.length}
        activeFilters={signingFilters(status, setStatus)}
        onReset={reset}
      >
        <FilterChips options={SIGNING_STATUSES} value={status} onChange={setStatus} padded={false} />
      </FilterBar>
      <ActList load={acts} acts={shown} hasFilter={query !== '' || status !== 'all'} onOpen={openAct} />
      {sheet === 'new' && (
        <NewActSheet
          types={types}
          objects={objects}
          date={date}
          onDate={setDate}
          onClose={close}
          onCreated={acts.reload}
        />
      )}
      {sheet && sheet !== 'new' && (
        <IdDocumentSheet
          key={sheet.id}
          document={sheet}
          types={types}
          recipients={recipients}
          onClose={close}
          onChanged={acts.reload}
        />
      )}
    </PageShell>
  );
}
