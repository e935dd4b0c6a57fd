/*
 * Puts four tabs about sold services on one page and opens the sheets that change them. The screen
 * holds all loads and the shared state, so tabs can be unmounted without losing data, search or
 * filter. A change made in a tab or a sheet ends in reload, which reads the price list, debts,
 * accruals and analytics together, because one payment touches several of them.
 */
import { useState } from 'react';
import {
  getServiceAnalytics,
  getServiceCatalog,
  getServiceDebts,
  getServiceIncomes,
  type ServiceGrouping,
  type ServiceIncome,
} from '@/api/money/soldServices';
import { getCounterparties } from '@/api/people/counterparties';
import { getWorkObjects } from '@/api/work/workObjects';
import { useSheetLists } from '@/core/screen/useList';
import { useLoad } from '@/core/screen/useLoad';
import { PageShell } from '@/features/shell/PageShell';
import { PrimaryButton } from '@/ui/controls/PrimaryButton';
import { FilterChips } from '@/ui/lists/DataList';
import { AccrualSheet } from './AccrualSheet';
import { AccrualsTab } from './AccrualsTab';
import { CatalogItemSheet } from './CatalogItemSheet';
import { CatalogTab } from './CatalogTab';
import { DebtsTab } from './DebtsTab';
import { PaymentSheet } from './PaymentSheet';
import { ServiceAnalyticsTab } from './ServiceAnalyticsTab';
import { EMPTY_ITEM, type ItemForm } from './soldServiceRules';

const TABS = [
  { value: 'incomes', label: 'Начисления' },
  { value: 'catalog', label: 'Прайс' },
  { value: 'debts', label: 'Долги' },
  { value: 'analytics', label: 'Аналитика' },
] as const;

type Tab = (typeof TABS)[number]['value'];
/**
 * At most one sheet is open. The payment kind carries its accrual, so a payment sheet can't be
 * opened without one.
 */
type OpenSheet = { kind: 'accrual' } | { kind: 'item' } | { kind: 'payment'; income: ServiceIncome };

const UNREAD = 'Не удалось загрузить услуги';

/** The services that the organization sells: price list, accruals, payments, debts. */
export function ServicesScreen() {
  const [tab, setTab] = useState<Tab>('incomes');
  const [sheet, setSheet] = useState<OpenSheet>();
  // One text serves both the accruals and the price list, and it stays when the tab changes.
  const [search, setSearch] = useState('');
  const [status, setStatus] = useState('all');
  // Outlives the item sheet, which is unmounted on closing, and gives the next opening its
  // starting values.
  const [itemForm, setItemForm] = useState(EMPTY_ITEM);
  /** None until the user asks for analytics. */
  const [built, setBuilt] = useState<ServiceGrouping>();
  // Before anything is built, the chips show 'service' as chosen while the load stays disabled.
  const grouping = built ?? 'service';
  const typed = search.trim();

  useSheetLists(getCounterparties, getWorkObjects);
  const catalog = useLoad([], getServiceCatalog, UNREAD);
  const debts = useLoad([], getServiceDebts, UNREAD);
  // A blank search sends no q at all. The status chips work on the rows of this answer, so they
  // can't find an accrual beyond the 500 asked for.
  const incomes = useLoad(
    [],
    (org) => getServiceIncomes(org, { q: typed || undefined, limit: 500 }),
    'Не удалось загрузить начисления',
    { typed },
  );
  // Choosing a grouping sets built, which enables this load and changes its dependency in one
  // step.
  const analytics = useLoad(
    [grouping],
    (org) => getServiceAnalytics(org, { group_by: grouping }),
    'Не удалось построить аналитику',
    { enabled: built !== undefined },
  );

  // The tabs get this function in place of their own load's reload, so reloading from one tab
  // refreshes the others too.
  const reload = async () => {
    await Promise.all([catalog.reload(), debts.reload(), incomes.reload(), analytics.reload()]);
  };
  // Setting the same state again would change nothing in React, so a repeated grouping is reloaded
  // explicitly. With built undefined, even 'service' takes the other branch and starts the first
  // load.
  const build = (next: ServiceGrouping) => (next === built ? void analytics.reload() : setBuilt(next));
  const close = () => setSheet(undefined);
  const closeItem = (kept: ItemForm) => {
    setItemForm(kept);
    close();
  };
  // Has to run after closeItem, which stores the whole form: in the other order the saved title
  // and prices would come back at the next opening. The updater form makes it work on the values
  // that closeItem has just queued.
  const itemSaved = () => {
    // The next service mostly has the same unit, VAT and article.
    setItemForm((kept) => ({ ...kept, title: '', salePrice: '', price: '' }));
    return reload();
  };

  return (
    <PageShell
      title="Услуги"
      maxWidth={1100}
      headerRight={<PrimaryButton title="Начислить услугу" onPress={() => setSheet({ kind: 'accrual' })} />}
    >
      <FilterChips options={TABS} value={tab} onChange={setTab} scrollable />
      {tab === 'incomes' && (
        <AccrualsTab
          incomes={{ ...incomes, reload }}
          status={status}
          onStatus={setStatus}
          search={search}
          onSearch={setSearch}
          onPay={(income) => setSheet({ kind: 'payment', income })}
          onChanged={reload}
        />
      )}
      {tab === 'catalog' && (
        <CatalogTab
          catalog={{ ...catalog, reload }}
          search={search}
          onSearch={setSearch}
          onAdd={() => setSheet({ kind: 'item' })}
        />
      )}
      {tab === 'debts' && <DebtsTab debts={{ ...debts, reload }} />}
      {tab === 'analytics' && (
        <ServiceAnalyticsTab analytics={{ ...analytics, reload }} grouping={grouping} onBuild={build} />
      )}

      {sheet?.kind === 'accrual' && <AccrualSheet onClose={close} onSaved={reload} />}
      {sheet?.kind === 'item' && <CatalogItemSheet start={itemForm} onClose={closeItem} onSaved={itemSaved} />}
      {sheet?.kind === 'payment' && <PaymentSheet income={sheet.income} onClose={close} onSaved={reload} />}
    </PageShell>
  );
}
