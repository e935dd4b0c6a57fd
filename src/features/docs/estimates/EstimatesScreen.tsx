/*
 * Lists the estimates with a search and a status filter, and opens the sheets for uploading a file
 * and for looking at items. The screen holds one loaded list, and the rows, the open sheet and the
 * polling all draw on it. An upload or a reparse passes its id to `followParse`, which reloads the
 * list and keeps it polled until that parse ends. Filtering happens on the loaded data, without a
 * new request.
 */
import { useDeferredValue, useState } from 'react';
import type { Id } from '@/api/common/types';
import { type EstimateDocument, getEstimates } from '@/api/docs/estimates';
import { getWorkObjects } from '@/api/work/workObjects';
import { openAddress } from '@/core/screen/addresses';
import { useSheetLists } from '@/core/screen/useList';
import { type Loaded, useLoad } from '@/core/screen/useLoad';
import { PageShell } from '@/features/shell/PageShell';
import { PrimaryButton } from '@/ui/controls/PrimaryButton';
import { usePoll } from '@/ui/hooks/usePoll';
import { useReloadOnReturn } from '@/ui/hooks/useReloadOnReturn';
import { FilterChips, SearchInput } from '@/ui/lists/DataList';
import { LoadedList } from '@/ui/lists/LoadedList';
import { RecordRow } from '@/ui/lists/RecordRow';
import { EstimateItemsSheet } from './EstimateItemsSheet';
import { LOOK_AGAIN_MS } from './estimateChanges';
import { listLine, matchesEstimate, statusBadge } from './estimateTexts';
import { UploadEstimateSheet } from './UploadEstimateSheet';

/**
 * Apart from `all`, a value is compared with the estimate's status as it stands. A draft has no
 * chip of its own, so it is seen under `all`.
 */
const STATUSES = [
  { value: 'all', label: 'Все' },
  { value: 'parsing', label: 'Разбираются' },
  { value: 'parsed', label: 'Разобраны' },
  { value: 'plan_ready', label: 'План готов' },
];

/**
 * Holds the id and not the estimate, so that after a reload the open sheet gets the fresh row.
 */
type OpenSheet = { kind: 'upload' } | { kind: 'items'; id: string };

export function EstimatesScreen() {
  const [search, setSearch] = useState('');
  const [status, setStatus] = useState('all');
  const [sheet, setSheet] = useState<OpenSheet>();
  /** The estimate whose parse was started here last. */
  const [started, setStarted] = useState<Id>();
  useSheetLists(getWorkObjects);
  const estimates = useLoad([], getEstimates, 'Не удалось загрузить сметы');
  // The input follows the typing at once, while the list may be filtered a moment later, so a long
  // list doesn't hold up the keys.
  const query = useDeferredValue(search);
  useReloadOnReturn(estimates.reload);

  const awaited = estimates.data?.find(({ id }) => id === started)?.status;
  // An estimate that is gone from the reloaded list gives undefined, and its sheet disappears
  // without `close` being called.
  const opened = sheet?.kind === 'items' && estimates.data?.find(({ id }) => id === sheet.id);
  // Covers a parse that was started elsewhere: while its sheet is open, the list is polled for it
  // as well.
  const isWatched = opened && opened.status === 'parsing';
  // A draft counts just for the estimate started here, which may not have reached `parsing` yet.
  // Other rows in `parsing` don't keep the poll going by themselves.
  usePoll(estimates.reload, LOOK_AGAIN_MS, awaited === 'draft' || awaited === 'parsing' || isWatched);
  // A later start replaces the earlier one, so a single id is followed. If an upload brings back
  // no estimate, the id is undefined: the list is read once and nothing is awaited.
  const followParse = (id?: Id) => {
    setStarted(id);
    return estimates.reload();
  };

  const close = () => setSheet(undefined);

  return (
    <PageShell
      maxWidth={1100}
      headerRight={<PrimaryButton title="Загрузить смету" onPress={() => setSheet({ kind: 'upload' })} />}
    >
      <SearchInput value={search} onChangeText={setSearch} placeholder="Поиск: название, файл…" />
      <FilterChips options={STATUSES} value={status} onChange={setStatus} scrollable />
      <EstimateList
        estimates={estimates}
        query={query}
        status={status}
        onShowItems={({ id }) => setSheet({ kind: 'items', id })}
      />
      {sheet?.kind === 'upload' && (
        <UploadEstimateSheet onClose={close} onUploaded={(estimate) => followParse(estimate?.id)} />
      )}
      {opened && (
        <EstimateItemsSheet
          estimate={opened}
          onClose={close}
          onReparsed={() => followParse(opened.id)}
          estimates={estimates}
        />
      )}
    </PageShell>
  );
}

interface EstimateListProps {
  estimates: Loaded<EstimateDocument[]>;
  query: string;
  status: string;
  onShowItems: (estimate: EstimateDocument) => void;
}

function EstimateList({ estimates, query, status, onShowItems }: EstimateListProps) {
  // Both conditions must hold: with the chip `parsed` and a search text, a matching estimate that
  // is still being parsed is left out. The same two values decide `hasFilter` below.
  const passes = (estimate: EstimateDocument) =>
    (status === 'all' || estimate.status === status) && matchesEstimate(estimate, query);
  return (
    <LoadedList
      load={estimates}
      data={(estimates.data ?? []).filter(passes)}
      keyExtractor={({ id }) => id}
      renderItem={(estimate) => (
        <RecordRow
          title={estimate.title}
          badges={[statusBadge(estimate)]}
          texts={[listLine(estimate)]}
          label={`Смета: ${estimate.title}`}
          chevron
          onPress={() => openAddress('/docs/estimates/[id]', { id: estimate.id })}
          buttons={[
            {
              icon: 'format-list-bulleted',
              label: `Позиции сметы: ${estimate.title}`,
              // The row itself leads to the estimate's card at its own address; this button opens
              // the sheet over the list and leaves the address alone.
              onPress: () => onShowItems(estimate),
            },
          ]}
        />
      )}
      hasFilter={query !== '' || status !== 'all'}
      emptyText="Смет пока нет"
      emptyHint="Загрузите xlsx или docx — позиции распознаются автоматически"
    />
  );
}
