/*
 * Shows one tab of the money section at a time, with at most one sheet over it. The lists,
 * summary, analytics and ledger filters are held here, above the tabs, so they outlive a change of
 * tab and are handed down as props. Tabs and sheets report back through callbacks: a change of
 * money ends in `reload`, and a row of the analytics leads to the filtered operations.
 */
import { useState } from 'react';
import { type FiscalReceipt, getReceiptById } from '@/api/materials/fiscalReceipts';
import type { FinanceOperation } from '@/api/money/financeRecords';
import { useToast } from '@/core/feedback/toasts';
import { useSessionStore } from '@/core/session/sessionStore';
import { MaterialImportSheet } from '@/features/materials/import/MaterialImportSheet';
import { CounterpartyServicesTab } from '@/features/money/boughtServices/CounterpartyServicesTab';
import { ExpenseSheet } from '@/features/money/expense/ExpenseSheet';
import { AllocationSheet } from '@/features/money/funds/AllocationSheet';
import { IncomeSheet } from '@/features/money/funds/IncomeSheet';
import { OperationsTab } from '@/features/money/ledger/OperationsTab';
import { useLedgerView } from '@/features/money/ledger/useLedgerView';
import { useOperations } from '@/features/money/ledger/useOperations';
import { RejectSheet } from '@/features/money/operation/RejectSheet';
import { AnalyticsTab } from '@/features/money/tabs/AnalyticsTab';
import { ArticlesTab } from '@/features/money/tabs/ArticlesTab';
import type { RowFilter } from '@/features/money/tabs/analyticsRows';
import { IncomesTab } from '@/features/money/tabs/IncomesTab';
import { OverviewTab } from '@/features/money/tabs/OverviewTab';
import { useAnalytics } from '@/features/money/tabs/useAnalytics';
import { useFinanceSummary } from '@/features/money/tabs/useFinanceSummary';
import { PageShell } from '@/features/shell/PageShell';
import { PrimaryButton } from '@/ui/controls/PrimaryButton';
import { SectionTabs } from '@/ui/controls/SectionTabs';
import { useParamOnce } from '@/ui/hooks/useParams';
import { useMoneyLists } from './useMoneyLists';

const TABS = [
  { value: 'operations', label: 'Операции' },
  { value: 'overview', label: 'Обзор' },
  { value: 'incomes', label: 'Поступления' },
  { value: 'services', label: 'Услуги КА (входящие)' },
  { value: 'analytics', label: 'Аналитика' },
  { value: 'categories', label: 'Статьи' },
] as const;

/**
 * Derived from `TABS`, so a new tab needs its entry there and a branch in the markup below.
 */
type Tab = (typeof TABS)[number]['value'];

/**
 * Tabs whose header offers a new expense. Incomes have a button of their own, and the services tab
 * gets none.
 */
const EXPENSE_TABS: Tab[] = ['operations', 'overview', 'analytics', 'categories'];

/**
 * One value for all sheets, so two can't be open together, and each kind carries only what it
 * needs. A receipt or an object id is given when the sheet opens for a particular one.
 */
type OpenSheet =
  | { kind: 'expense'; receipt?: FiscalReceipt }
  | { kind: 'import' }
  | { kind: 'income' }
  | { kind: 'allocation'; objectId?: string }
  | { kind: 'reject'; expense: FinanceOperation };

export function MoneyScreen() {
  const isConvener = useSessionStore((session) => session.isConvener);
  const toast = useToast();
  const [tab, setTab] = useState<Tab>('operations');
  const [sheet, setSheet] = useState<OpenSheet>();
  const lists = useMoneyLists();
  const summary = useFinanceSummary();
  const analytics = useAnalytics();
  const view = useLedgerView(summary.read);
  // The last argument tells the hook whether the feed is the tab on screen.
  const operations = useOperations(view.filters, view.search, tab === 'operations');
  const { objects, articles } = lists;

  const allocate = (objectId?: string) => setSheet({ kind: 'allocation', objectId });
  // The last argument ties the parameter to the convener, the same condition that shows the
  // allocation button below.
  useParamOnce('alloc_object', allocate, isConvener);
  useParamOnce('receipt', async (id, isWanted) => {
    const receipt = await getReceiptById(id);
    // No receipt means a notice and no sheet. Otherwise `isWanted` is asked only now, after the
    // wait, because the answer may come when the sheet is no longer called for.
    if (!receipt) toast('Чек не загрузился — внесите расход вручную', 'error');
    else if (isWanted()) setSheet({ kind: 'expense', receipt });
  });

  const chooseTab = (next: Tab) => {
    setTab(next);
    // These tabs show figures of the summary, so entering them reads it afresh. Incomes use what
    // was read last, and show no total before the first reading.
    if (next === 'overview' || next === 'services') summary.read();
    if (next === 'categories') void articles.reload();
  };
  const showOperations = (filter: RowFilter) => {
    // Sets the filter before the tab changes, so the feed appears already narrowed to the row that
    // was pressed.
    view.narrow(filter);
    setTab('operations');
  };

  /** Follows every change of money. */
  const reload = () => {
    summary.read();
    // Only the result of the operations is handed back; a caller that waits for it doesn't wait
    // for the summary.
    return operations.reload();
  };
  const close = () => setSheet(undefined);

  // Becomes `false` on the services tab, which React draws as nothing.
  const headerButton =
    tab === 'incomes' ? (
      <PrimaryButton title="Внести поступление" onPress={() => setSheet({ kind: 'income' })} />
    ) : (
      EXPENSE_TABS.includes(tab) && <PrimaryButton title="Расход" onPress={() => setSheet({ kind: 'expense' })} />
    );
  const summaryButtons = (
    <>
      {isConvener && <PrimaryButton title="Выделить средства" variant="secondary" onPress={() => allocate()} />}
      <PrimaryButton title="Оприходовать материалы" variant="secondary" onPress={() => setSheet({ kind: 'import' })} />
    </>
  );
  // The sheet keeps the row as it was when pressed; a later reload of the feed doesn't replace it.
  const reject = (expense: FinanceOperation) => setSheet({ kind: 'reject', expense });

  // A tab is mounted only while chosen, so anything it must remember has to live in the hooks
  // above. The keys on the expense and allocation sheets start a fresh sheet when the receipt or
  // object differs, so that nothing typed for one carries over to another.
  return (
    <PageShell maxWidth={1100} headerRight={headerButton}>
      <SectionTabs options={TABS} value={tab} onChange={chooseTab} mobileBreakpoint={1024} />
      {tab === 'operations' && (
        <OperationsTab
          view={view}
          operations={operations}
          lists={lists}
          summary={summary.data}
          buttons={summaryButtons}
          onReject={reject}
          onChanged={reload}
        />
      )}
      {tab === 'overview' && <OverviewTab summary={summary} objectId={view.filters.object} />}
      {tab === 'incomes' && <IncomesTab total={summary.data?.income_total} />}
      {tab === 'services' && <CounterpartyServicesTab objects={objects} summary={summary.data} onChanged={reload} />}
      {tab === 'analytics' && <AnalyticsTab analytics={analytics} objects={objects.data} onOpen={showOperations} />}
      {tab === 'categories' && <ArticlesTab articles={articles.shown} />}

      {sheet?.kind === 'expense' && (
        <ExpenseSheet
          key={sheet.receipt?.id}
          receipt={sheet.receipt}
          objects={objects}
          articles={articles}
          onClose={close}
          onSaved={reload}
        />
      )}
      {sheet?.kind === 'import' && <MaterialImportSheet onClose={close} onImported={reload} />}
      {sheet?.kind === 'income' && <IncomeSheet objects={objects} onClose={close} onSaved={reload} />}
      {sheet?.kind === 'allocation' && (
        <AllocationSheet
          key={sheet.objectId}
          objectId={sheet.objectId}
          objects={objects}
          onClose={close}
          onSaved={reload}
        />
      )}
      {sheet?.kind === 'reject' && <RejectSheet expense={sheet.expense} onClose={close} onSaved={reload} />}
    </PageShell>
  );
}
