/*
 * Shows the acts of the current side, rental or hire, with the steps each act may take: a PDF,
 * confirming, posting to finance. What differs between the sides comes from SIDES, so the handlers
 * are written once. A confirmed or posted act is updated in the loaded lists through reach, which
 * makes its next button appear without waiting for a new reading.
 */
import type { Id } from '@/api/common/types';
import { useWebDownload } from '@/core/files/useWebDownload';
import { openAddress } from '@/core/screen/addresses';
import { rowAsShown } from '@/core/screen/asShown';
import { useAction } from '@/core/screen/useAction';
import { nowIsoLocal } from '@/core/text/format';
import { joinParts } from '@/core/text/text';
import { useTheme } from '@/core/theme/theme';
import { LoadedList } from '@/ui/lists/LoadedList';
import { RecordRow } from '@/ui/lists/RecordRow';
import { ACT_CARD, actMatches, actRow, nextStep } from './rentalRows';
import { type Act, SIDES } from './sides';
import type { RentalLists } from './useRentalLists';

const FAILED = 'Действие не выполнено';

interface ActListProps {
  lists: RentalLists;
  search: string;
}

export function ActList({ lists: { side, load, acts, reach }, search }: ActListProps) {
  const { colors } = useTheme();
  const action = useAction();
  const pdf = useWebDownload();
  const { readAct, confirmAct, postAct, downloadAct, posted } = SIDES[side];

  // The reread brings both sides, of which only the acts of this one are handed on; a reread
  // without a result gives undefined.
  const list = { reread: async () => (await load.reread())?.[side].acts };
  const seen = (act: Act) => actRow(act, side);
  // Confirming and posting both go through here. The row is passed with the function that draws
  // it, so "as shown" is judged by the texts the user saw and not by every field of the act.
  const checked = (org: Id, row: Act, step: (org: Id, id: Id) => Promise<unknown>) =>
    rowAsShown(org, { row, seen, list, read: readAct }, step);
  const confirm = (act: Act) =>
    action.run({
      record: act.id,
      send: (org) => checked(org, act, confirmAct),
      done: 'Акт подтверждён',
      fail: FAILED,
      // The new status is what nextStep reads, so the same row can offer posting at once.
      then: () => reach('acts', act.id, { status: 'confirmed' }),
    });
  const post = (act: Act) =>
    action.run({
      record: act.id,
      send: (org) => checked(org, act, postAct),
      done: posted,
      fail: FAILED,
      // The time is the device's own, set here because the answer to the request isn't used.
      then: () => reach('acts', act.id, { status: 'posted', finance_posted_at: nowIsoLocal() }),
    });
  // The prefix keeps the download's record apart from the act's id, under which the two steps run.
  const savePdf = ({ id, number }: Act) =>
    pdf.run({
      record: `pdf ${id}`,
      read: (org) => downloadAct(org, id),
      name: `${joinParts(['Акт', number], ' ')}.pdf`,
      notice: 'Скачивание доступно в веб-версии',
      fail: FAILED,
    });

  const row = (act: Act) => {
    const number = act.number ?? '';
    // A single step or none, so the confirm and post buttons never stand together. The PDF is
    // offered in any state.
    const step = nextStep(act);
    return (
      <RecordRow
        {...actRow(act, side)}
        label={`Открыть акт ${number}`}
        onPress={side === 'rental' ? () => openAddress(ACT_CARD, { id: act.id }) : undefined}
        buttons={[
          {
            icon: 'file-pdf-box',
            label: `PDF акта ${number}`,
            wayOut: true,
            onPress: () => savePdf(act),
          },
          step === 'confirm' && {
            icon: 'check-circle-outline',
            label: `Подтвердить акт ${number}`,
            color: colors.income,
            onPress: () => confirm(act),
          },
          step === 'post' && {
            icon: 'cash-plus',
            label: `Провести акт ${number} в финансы`,
            color: colors.link,
            onPress: () => post(act),
          },
        ]}
      />
    );
  };

  // The search narrows the acts already loaded and sends no request. A search of spaces doesn't
  // count as a filter.
  return (
    <LoadedList
      load={load}
      data={acts.filter((act) => actMatches(act, search))}
      keyExtractor={({ id }) => id}
      renderItem={row}
      hasFilter={Boolean(search.trim())}
      emptyText="Актов пока нет"
    />
  );
}
