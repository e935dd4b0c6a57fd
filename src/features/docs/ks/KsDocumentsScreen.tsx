/*
 * Lists acts or certificates and opens them for reading, creating or editing. The kind decides
 * what is read from the server, while search and status only narrow what has been read. One state
 * value says which sheet is open, and the sheets hand over through it: the detail sheet leads to
 * the form, and a saved form leads back to the detail. Saving and removal both end in reading the
 * list again.
 */
import { useDeferredValue, useState } from 'react';
import { getKsDocuments, KS_KIND_LABELS, type KsDocument } from '@/api/docs/ksDocuments';
import { getWorkObjects } from '@/api/work/workObjects';
import { useList } from '@/core/screen/useList';
import { useLoad } from '@/core/screen/useLoad';
import { SIGNING_STATUSES, signingFilters } from '@/features/docs/signingFilter';
import { PageShell } from '@/features/shell/PageShell';
import { PrimaryButton } from '@/ui/controls/PrimaryButton';
import { FilterBar } from '@/ui/filters/FilterBar';
import { FilterChips } from '@/ui/filters/FilterChips';
import { useFilters } from '@/ui/filters/useFilters';
import { useParam } from '@/ui/hooks/useParams';
import { KsCardSheet } from './KsCardSheet';
import { KsFormSheet } from './KsFormSheet';
import { KsList } from './KsList';
import { kindOfParam, passesFilters } from './ksTexts';

const KINDS = [
  { value: 'ks2', label: 'КС-2 (акты)' },
  { value: 'ks3', label: 'КС-3 (справки)' },
] as const;

/**
 * One value for both sheets, so they can't be open together. A form without `edited` creates a new
 * document.
 */
type OpenSheet = { kind: 'form'; edited?: KsDocument } | { kind: 'detail'; document: KsDocument };

const NO_FILTERS = { kind: kindOfParam(), search: '', status: 'all' };

export function KsDocumentsScreen() {
  // The second set differs from the first only in the kind, which the address may give.
  const { filters, put, reset } = useFilters(NO_FILTERS, { ...NO_FILTERS, kind: kindOfParam(useParam('kind')) });
  const { kind, search, status } = filters;
  const [sheet, setSheet] = useState<OpenSheet>();
  const documents = useLoad([kind], (org) => getKsDocuments(org, kind), 'Не удалось загрузить документы');
  // Read with the list, so that the form has them when the connection is gone by then.
  const objects = useList([], getWorkObjects, 'Не удалось загрузить объекты');
  // Filtering may lag behind the typing, so the search field stays quick on a long list.
  const query = useDeferredValue(search);
  const setStatus = (next: string) => put({ status: next });

  // Unread data counts as no documents here; `KsList` gets the load as well, which tells the two
  // apart.
  const found = (documents.data ?? []).filter((document) => passesFilters(document, status, query));

  const close = () => setSheet(undefined);
  const openCreate = () => setSheet({ kind: 'form' });
  const openEdit = (edited: KsDocument) => setSheet({ kind: 'form', edited });
  const openDetail = (document: KsDocument) => setSheet({ kind: 'detail', document });
  // A saved record replaces the form with its detail sheet. Without one there is nothing to show,
  // and the list is just read again. The reload is returned so that the caller can wait for it.
  const showSaved = (saved?: KsDocument | null) => {
    if (saved) openDetail(saved);
    return documents.reload();
  };

  // The result count stays unset until the list is read, so no false zero appears. `hasFilter`
  // looks at the deferred query, the same one `found` was made with, and a search of spaces alone
  // is no filter.
  return (
    <PageShell
      maxWidth={1100}
      headerRight={<PrimaryButton title={`Создать ${KS_KIND_LABELS[kind]}`} onPress={openCreate} />}
    >
      <FilterBar
        searchValue={search}
        onSearchChange={(text) => put({ search: text })}
        searchPlaceholder="Поиск: номер, объект, работы…"
        resultCount={documents.data && found.length}
        activeFilters={signingFilters(status, setStatus)}
        onReset={reset}
      >
        <FilterChips options={KINDS} value={kind} onChange={(next) => put({ kind: next })} scrollable padded={false} />
        <FilterChips options={SIGNING_STATUSES} value={status} onChange={setStatus} scrollable padded={false} />
      </FilterBar>
      <KsList
        kind={kind}
        load={documents}
        found={found}
        hasFilter={query.trim() !== '' || status !== 'all'}
        onDetail={openDetail}
      />
      {sheet?.kind === 'form' && (
        <KsFormSheet kind={kind} edited={sheet.edited} objects={objects} onSaved={showSaved} onClose={close} />
      )}
      {sheet?.kind === 'detail' && (
        <KsCardSheet known={sheet.document} onEdit={openEdit} onDeleted={documents.reload} onClose={close} />
      )}
    </PageShell>
  );
}
