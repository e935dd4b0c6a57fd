/*
 * Joins the filter bar and the list of operations and works out the rows that both rely on. The
 * loaded rows are narrowed and sorted first, then searched on the device if the reply was for
 * another text. The resulting rows feed the list, the found count and, where the server gave no
 * totals, the summary in the list's header.
 */
import { type ReactNode, useDeferredValue } from 'react';
import type { FinanceSummary } from '@/api/money/financeRecords';
import type { MoneyLists } from '@/features/money/hub/useMoneyLists';
import { summarizeOperations, summarizeTargetLimit } from '@/features/money/rules/operationTotals';
import { foundCount } from '@/ui/lists/foundCount';
import { OperationFilterBar } from './OperationFilterBar';
import { type FeedHandlers, OperationList } from './OperationList';
import { OperationsSummary } from './OperationsSummary';
import { isFiltered } from './operationFilters';
import { searchOperations, sortedOperations } from './operationRows';
import type { LedgerView } from './useLedgerView';
import type { LoadedOperations } from './useOperations';

interface OperationsTabProps extends FeedHandlers {
  view: LedgerView;
  operations: LoadedOperations;
  lists: MoneyLists;
  summary?: FinanceSummary | null;
  /** Those of the section «Сводка и действия». */
  buttons: ReactNode;
}

export function OperationsTab({ view, operations, lists, summary, buttons, onReject, onChanged }: OperationsTabProps) {
  const { filters, sort } = view;
  const { data } = operations;
  // The deferred text lets the field follow the typing while the rows may lag a moment behind. It
  // is trimmed because the searched text in the reply is trimmed too, and the two are compared
  // below.
  const search = useDeferredValue(view.search.trim());

  // Until the first reply the rows are an empty list, so the bar and the header can be drawn at
  // once.
  const sorted = sortedOperations(data?.rows ?? [], filters, sort);
  // The device searches only until the server has answered for the same text.
  const rows = searchOperations(sorted, search === data?.searched ? '' : search, lists.catalogs.sources);

  // Without data the totals stay undefined. ofDevice is true then as well, but its note isn't
  // seen, since it belongs to the bar that needs totals.
  const header = (
    <OperationsSummary
      buttons={buttons}
      totals={data && (data.totals ?? summarizeOperations(rows))}
      ofDevice={!data?.totals}
      limit={summarizeTargetLimit(summary, 'object', filters.object)}
    />
  );
  // hasFilter looks at the same deferred text as the rows, so the two never speak of different
  // searches.
  return (
    <>
      <OperationFilterBar view={view} lists={lists} found={foundCount(operations, rows)} />
      <OperationList
        operations={operations}
        rows={rows}
        catalogs={lists.catalogs}
        hasFilter={search !== '' || isFiltered(filters)}
        header={header}
        onReject={onReject}
        onChanged={onChanged}
      />
    </>
  );
}
