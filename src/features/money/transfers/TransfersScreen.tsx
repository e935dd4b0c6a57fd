/*
 * Loads the transfer data once through useTransfers and shares it with the balance card, the tabs
 * and the sheets, so a reload started in one place refreshes the others. The active tab decides
 * which balance is shown and what the header button opens. Search text, direction and attached
 * receipts are held here because tabs and sheets are mounted only while shown and would lose them.
 */
import { useDeferredValue, useState } from 'react';
import type { FiscalReceipt } from '@/api/materials/fiscalReceipts';
import { PageShell } from '@/features/shell/PageShell';
import { PrimaryButton } from '@/ui/controls/PrimaryButton';
import { useParam } from '@/ui/hooks/useParams';
import { FilterChips, SearchInput } from '@/ui/lists/DataList';
import { BalanceCard } from './AccountBalance';
import { PersonalTab } from './PersonalTab';
import { ReportSheet } from './ReportSheet';
import { ReportsTab } from './ReportsTab';
import { TransferSheet } from './TransferSheet';
import type { TransferDirection, TransferSheetMode } from './transferRules';
import { UnderReportTab } from './UnderReportTab';
import { useTransfers } from './useTransfers';

const TABS = [
  { value: 'transactions', label: 'Переводы' },
  { value: 'reports', label: 'Отчёты о тратах' },
  { value: 'org', label: 'Под отчёт' },
] as const;

type Tab = (typeof TABS)[number]['value'];
type OpenSheet = TransferSheetMode | 'report';

/**
 * Keyed by Tab, so a new entry in TABS doesn't compile until it has a button here.
 */
const HEADER_BUTTONS: Record<Tab, { title: string; opens: OpenSheet }> = {
  transactions: { title: 'Перевод', opens: 'personal' },
  reports: { title: 'Создать отчёт', opens: 'report' },
  org: { title: 'Перевести под отчёт', opens: 'organization' },
};

/** The money that moves between people: personal transfers, expense reports, money under report. */
export function TransfersScreen() {
  const linkedTab = useParam('tab');
  // Any linked value other than 'reports', 'org' included, opens the personal transfers. The
  // parameter sets just the initial tab; a later change of it switches nothing.
  const [tab, setTab] = useState<Tab>(linkedTab === 'reports' ? 'reports' : 'transactions');
  // One value for every sheet, so two can't be open together. Setting undefined unmounts the sheet
  // together with its local state.
  const [sheet, setSheet] = useState<OpenSheet>();
  const [direction, setDirection] = useState<TransferDirection>('all');
  const [search, setSearch] = useState('');
  // Lets the input follow the typing at once while the filtered list may lag behind it.
  const query = useDeferredValue(search);
  const [attached, setAttached] = useState<FiscalReceipt[]>([]);
  const transfers = useTransfers();

  const close = () => setSheet(undefined);
  const { title, opens } = HEADER_BUTTONS[tab];
  // Matches readTransfer, which refuses an organization transfer from anyone but the convener.
  const hasButton = tab !== 'org' || transfers.isConvener;

  return (
    <PageShell
      maxWidth={1100}
      headerRight={hasButton ? <PrimaryButton title={title} onPress={() => setSheet(opens)} /> : undefined}
    >
      <BalanceCard account={tab === 'org' ? 'organization' : 'personal'} transfers={transfers} />
      <FilterChips options={TABS} value={tab} onChange={setTab} scrollable />
      {tab === 'transactions' && (
        <>
          <SearchInput value={search} onChangeText={setSearch} placeholder="Поиск по комментарию…" />
          <PersonalTab transfers={transfers} query={query} direction={direction} onDirection={setDirection} />
        </>
      )}
      {tab === 'reports' && <ReportsTab transfers={transfers} />}
      {tab === 'org' && <UnderReportTab transfers={transfers} />}

      {sheet === 'report' && (
        <ReportSheet attached={attached} onAttached={setAttached} onClose={close} onSent={transfers.reload} />
      )}
      {sheet && sheet !== 'report' && <TransferSheet startMode={sheet} transfers={transfers} onClose={close} />}
    </PageShell>
  );
}
