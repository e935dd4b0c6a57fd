/*
 * The form that collects an act for a contract over a period. The parent holds the period and the
 * chosen contract, so both outlast the sheet. A rental act goes through buildRental and is opened
 * once it is made; a hire act has no card to open, so its answer is dropped and the sheet only
 * reports success.
 */
import type { Id } from '@/api/common/types';
import { buildHireAct } from '@/api/equipment/hires';
import { openAddress } from '@/core/screen/addresses';
import { readAll } from '@/core/text/read';
import { joinParts } from '@/core/text/text';
import type { PeriodForm } from '@/features/equipment/hub/ReportPage';
import { SideBySide } from '@/ui/cards/SideBySide';
import { TextLine } from '@/ui/cards/TextLine';
import { DateField } from '@/ui/fields/fields';
import { LoadedSelect } from '@/ui/pickers/LoadedSelect';
import { FormSheet } from '@/ui/sheets/FormSheet';
import { useSheetAction } from '@/ui/sheets/useSheetAction';
import { periodDays } from './rentalForms';
import { ACT_CARD, machineOf } from './rentalRows';
import { SIDES } from './sides';
import type { BuildRentalAct } from './useActDrafts';
import type { RentalLists } from './useRentalLists';

interface ActSheetProps {
  lists: RentalLists;
  period: PeriodForm;
  /** Chosen last, maybe on the other side. */
  contractId?: Id;
  onContract: (id: Id) => void;
  buildRental: BuildRentalAct;
  onClose: () => void;
}

export function ActSheet({ lists, period, contractId, onContract, buildRental, onClose }: ActSheetProps) {
  const { side, load, contracts } = lists;
  const { run, setError, sheet } = useSheetAction({ onClose });
  // The id is looked up among the contracts of this side only. One chosen on the other side finds
  // nothing, so the picker looks empty and saving asks for a contract.
  const contract = contracts.find(({ id }) => id === contractId);

  const buildAct = () => {
    if (!contract) return setError('Выберите договор');
    // Both dates are read together; without days, the error says which rule was broken and nothing
    // is sent.
    const { value: days, error } = readAll(periodDays(period.values));
    if (!days) return setError(error);
    const body = { contract_id: contract.id, period_from: days.from, period_to: days.to };
    return run({
      // The null marks a hire act. Both done and then tell the sides apart by it, so a rental
      // build must give its act here.
      send: async (org) => (side === 'rental' ? buildRental(org, body) : buildHireAct(org, body).then(() => null)),
      done: (act) => (act ? `Акт ${act.number} собран: строк ${act.created}` : 'Акт найма собран'),
      fail: 'Не удалось собрать акт',
      // The reload isn't awaited, so opening the card doesn't wait for the lists.
      then: (act, lead) => {
        void load.reload();
        if (act) lead.on(() => openAddress(ACT_CARD, { id: act.id }));
      },
    });
  };

  // The picker gets this side's contracts in place of the whole load, but only once data is there:
  // until then it sees the missing data and not an empty list.
  return (
    <FormSheet {...sheet} title={SIDES[side].actTitle} submit="Собрать акт" onSubmit={buildAct}>
      <TextLine text={SIDES[side].actHint} kind="muted" />
      <LoadedSelect
        label="Договор"
        required
        list={{ ...load, data: load.data && contracts, isOld: false }}
        toOption={(one) => ({ value: one.id, label: joinParts([one.number, machineOf(one, side)]) })}
        value={contract?.id}
        onChange={onContract}
      />
      <SideBySide>
        <DateField {...period.text('from')} label="Период с" />
        <DateField {...period.text('to')} label="Период по" />
      </SideBySide>
    </FormSheet>
  );
}
