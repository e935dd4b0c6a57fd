import { useDeferredValue, useState } from 'react';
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
import { listLine, matchesEstimate, statusBadge } from './estimateTexts';
import { UploadEstimateSheet } from './UploadEstimateSheet';

const STATUSES = [
  { value: 'all', label: 'Все' },
  { value: 'parsing', label: 'Разбираются' },
  { value: 'parsed', label: 'Разобраны' },
  { value: 'plan_ready', label: 'План готов' },
];

/** By then the server has mostly parsed a new file. */
const SECOND_LOOK_MS = 3000;

type OpenSheet = { kind: 'upload' } | { kind: 'items'; id: string };

export function EstimatesScreen() {
  const [search, setSearch] = useState('');
  const [status, setStatus] = useState('all');
  const [sheet, setSheet] = useState<OpenSheet>();
  const [looksAgain, setLooksAgain] = useState(false);
  useSheetLists(getWorkObjects);
  const estimates = useLoad([], getEstimates, 'Не удалось загрузить сметы');
  const query = useDeferredValue(search);
  useReloadOnReturn(estimates.reload);

  const lookAgain = () => {
    setLooksAgain(false);
    return estimates.reload();
  };
  usePoll(lookAgain, SECOND_LOOK_MS, looksAgain);

  const opened = sheet?.kind === 'items' && estimates.data?.find(({ id }) => id === sheet.id);
  const close = () => setSheet(undefined);
  const showUploaded = async (estimate?: EstimateDocument | null) => {
    setLooksAgain(false);
    await estimates.reload();
    setLooksAgain(Boolean(estimate?.id));
  };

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
      {sheet?.kind === 'upload' && <UploadEstimateSheet onClose={close} onUploaded={showUploaded} />}
      {opened && <EstimateItemsSheet estimate={opened} onClose={close} reloadList={estimates.reload} />}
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
