/*
 * Draws the rental tab: a choice of side and view, the matching list or report, and the sheets for
 * a new contract or act. The side, the view and the open sheet are state of this component, while
 * the lists, the activation state, the act drafts and the reports come from hooks. The activation,
 * the drafts, the lists on screen and the act sheet all get the same lists object, so they work
 * from one source. Choosing a report's chip is what builds the report; drawing its view doesn't.
 */
import { useDeferredValue, useState } from 'react';
import type { Id } from '@/api/common/types';
import { useForm } from '@/core/screen/useForm';
import { todayRu } from '@/core/text/format';
import { EquipmentFilterBanner } from '@/features/equipment/hub/EquipmentFilterBanner';
import { TabActions } from '@/features/equipment/hub/TabActions';
import type { EquipmentTabProps } from '@/features/equipment/hub/tabProps';
import { labelOptions } from '@/ui/fields/options';
import { FilterChips, SearchInput } from '@/ui/lists/DataList';
import { ActList } from './ActList';
import { ActSheet } from './ActSheet';
import { ContractList } from './ContractList';
import { ContractSheet } from './ContractSheet';
import { HireReportView, ProfitView, useRentalReports } from './RentalReports';
import { emptyContract } from './rentalForms';
import { SIDE_OPTIONS, SIDES, type Side } from './sides';
import { useActDrafts } from './useActDrafts';
import { useActivation } from './useActivation';
import { useRentalLists } from './useRentalLists';

const VIEWS = labelOptions({ contracts: 'Договоры', acts: 'Акты', report: 'Отчёт', profit: 'Прибыльность' });

export function RentalTab(props: Omit<EquipmentTabProps, 'organizationId' | 'autoOpenCreate'>) {
  const { equipment, objects, equipmentFilterId } = props;
  const [side, setSide] = useState<Side>('rental');
  const [view, setView] = useState('contracts');
  const [sheet, setSheet] = useState<'contract' | 'act'>();
  // Kept here and not in the act sheet, which unmounts on closing, so the chosen contract is still
  // known when the sheet opens again.
  const [actContractId, setActContractId] = useState<Id>();
  const [typed, setTyped] = useState('');
  // The field follows the keys at once, while the lists filter by a value that may lag behind, so
  // a long list doesn't slow down typing.
  const search = useDeferredValue(typed);
  // Lives above the contract sheet for two reasons: closing the sheet doesn't throw the form away,
  // and chooseSide can correct it.
  const contractForm = useForm(emptyContract());
  // One period for a new act and for both reports.
  const period = useForm({ from: todayRu(), to: todayRu() });
  const lists = useRentalLists(side, equipmentFilterId);
  const activation = useActivation(props, lists);
  const buildRental = useActDrafts(lists);
  const reports = useRentalReports(period, equipmentFilterId);

  // Both sides start at their contracts. The view is set directly and not through chooseView, so
  // no report is built on the way.
  const chooseSide = (next: Side) => {
    setSide(next);
    setView('contracts');
    // The form outlives a change of side, so it may hold a machine that can't be rented out. With
    // machines 1 and 2 available, a chosen 7 is emptied on the way to 'rental' and a chosen 2
    // stays. Going to 'hire' leaves the field alone.
    const isAvailable = activation.available.some(({ id }) => id === contractForm.values.equipment_id);
    if (next === 'rental' && !isAvailable) contractForm.put({ equipment_id: '' });
  };
  const chooseView = (next: string) => {
    setView(next);
    if (next === 'report') reports.buildHire();
    if (next === 'profit') reports.buildProfit();
  };
  const openContract = () => {
    setSheet('contract');
    // A colleague may have marked another machine for renting out.
    void equipment.reload();
  };
  const close = () => setSheet(undefined);

  return (
    <>
      <TabActions
        buttons={[
          { title: SIDES[side].contract, variant: 'secondary', onPress: openContract },
          { title: 'Собрать акт', variant: 'secondary', onPress: () => setSheet('act') },
        ]}
      />
      <EquipmentFilterBanner {...props} />
      <FilterChips options={SIDE_OPTIONS} value={side} onChange={chooseSide} scrollable />
      <FilterChips options={VIEWS} value={view} onChange={chooseView} scrollable />
      {(view === 'contracts' || view === 'acts') && (
        <SearchInput value={typed} onChangeText={setTyped} placeholder="Поиск: номер, техника, контрагент…" />
      )}
      {view === 'contracts' && <ContractList key={side} lists={lists} activation={activation} search={search} />}
      {view === 'acts' && <ActList lists={lists} search={search} />}
      {view === 'report' && <HireReportView {...reports} />}
      {view === 'profit' && <ProfitView {...reports} />}

      {sheet === 'contract' && (
        <ContractSheet
          side={side}
          form={contractForm}
          equipment={equipment}
          available={activation.available}
          objects={objects}
          onClose={close}
          onSaved={lists.load.reload}
        />
      )}
      {sheet === 'act' && (
        <ActSheet
          lists={lists}
          period={period}
          contractId={actContractId}
          onContract={setActContractId}
          buildRental={buildRental}
          onClose={close}
        />
      )}
    </>
  );
}
