/*
 * Draws the section switcher and below it the content of the chosen tab. The tabs get their shared
 * lists from the hub and report back by opening a sheet, so none of them mounts a card or a form
 * through this component. Since a tab is unmounted when another is chosen, anything it should
 * remember has to be held here or in the hub.
 */
import { useState } from 'react';
import { CatalogueTab } from '@/features/materials/catalogue/CatalogueTab';
import { LotsTab } from '@/features/materials/movements/LotsTab';
import { ReservationsTab } from '@/features/materials/movements/ReservationsTab';
import { ReceiptsTab } from '@/features/materials/receipts/ReceiptsTab';
import { ReturnsTab } from '@/features/materials/returns/ReturnsTab';
import { SalesTab } from '@/features/materials/sales/SalesTab';
import { BalancesTab } from '@/features/stock/balances/BalancesTab';
import { MovementsTab } from '@/features/stock/journal/MovementsTab';
import { SectionTabs } from '@/ui/controls/SectionTabs';
import type { Hub } from './useHub';

/**
 * The values are compared with the hub's tab below; an entry without a matching branch would show
 * the switcher over an empty screen.
 */
const TABS = [
  { value: 'materials', label: 'Материалы' },
  { value: 'sales', label: 'Продажи' },
  { value: 'movements', label: 'Движения' },
  { value: 'balances', label: 'Остатки' },
  { value: 'receipts', label: 'Документы' },
  { value: 'returns', label: 'Возвраты' },
  { value: 'reservations', label: 'Резервы' },
  { value: 'lots', label: 'Партии' },
];

/** The switcher and the tab that is chosen. A tab exists only while it is shown. */
export function HubTabs({ hub }: { hub: Hub }) {
  // All the tabs except the catalogue and the reservations also get dataVersion. Those two work
  // from the hub's lists that are passed to them.
  const { tab, lists, dataVersion, open, changed } = hub;
  // Lives as long as the switcher itself, and only the catalogue uses it.
  const [search, setSearch] = useState('');
  // Passes on just the id and the title, so that it serves both the catalogue and the balances.
  // With the title at hand, the card has its heading without a look into the materials list.
  const openMaterial = ({ id, title }: { id: string; title: string }) => open({ kind: 'material', id, title });
  // The catalogue is given the shown materials, while the journal gets their data. Where a whole
  // load is passed instead of its data, as with the balances, the tab can also tell loading from
  // failure and read again. The forms for a material and a return open empty from the create
  // buttons; editing passes the material along in the same kind of sheet.
  return (
    <>
      <SectionTabs label="Раздел материалов" options={TABS} value={tab} onChange={hub.showTab} />
      {tab === 'materials' && (
        <CatalogueTab
          materials={lists.materials.shown}
          balances={lists.balances}
          search={search}
          onSearch={setSearch}
          onCreate={() => open({ kind: 'materialForm' })}
          onEdit={(material) => open({ kind: 'materialForm', material })}
          onImport={() => open({ kind: 'import' })}
          onOpenCard={openMaterial}
          onOpenPhoto={(uri) => open({ kind: 'photo', uri })}
          onChanged={changed}
        />
      )}
      {tab === 'movements' && (
        <MovementsTab
          materials={lists.materials.data}
          warehouses={lists.warehouses.data}
          objects={lists.objects.data}
          counterparties={lists.counterparties.data}
          dataVersion={dataVersion}
          document={hub.journalDocument}
          onClearDocument={hub.clearJournalDocument}
          onOpenReceipt={(receipt) => open({ kind: 'receipt', ...receipt })}
          onOpenSale={(id) => open({ kind: 'sale', id })}
        />
      )}
      {tab === 'sales' && <SalesTab dataVersion={dataVersion} onOpenSale={(id) => open({ kind: 'sale', id })} />}
      {tab === 'balances' && (
        <BalancesTab
          all={lists.balances}
          warehouses={lists.warehouses}
          objects={lists.objects}
          dataVersion={dataVersion}
          initialObjectId={hub.balancePlace?.objectId}
          initialWarehouseId={hub.balancePlace?.warehouseId}
          onOpenMaterialCard={openMaterial}
        />
      )}
      {tab === 'returns' && (
        <ReturnsTab
          counterparties={lists.counterparties.data}
          dataVersion={dataVersion}
          onOpenReturn={(id) => open({ kind: 'return', id })}
          onCreate={() => open({ kind: 'returnForm' })}
        />
      )}
      {tab === 'receipts' && (
        <ReceiptsTab
          counterparties={lists.counterparties.data}
          dataVersion={dataVersion}
          onOpenReceipt={(receipt) => open({ kind: 'receipt', ...receipt })}
        />
      )}
      {tab === 'reservations' && <ReservationsTab lists={lists} />}
      {tab === 'lots' && <LotsTab materials={lists.materials} dataVersion={dataVersion} />}
    </>
  );
}
