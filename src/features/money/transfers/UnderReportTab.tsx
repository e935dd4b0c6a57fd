/*
 * Lists the money issued from the organization's account with its totals, and lets the convener
 * cancel a waiting transfer or take back an accepted one. Both commands ask first, then send
 * through checked, which ties the request to what the list has shown, and reload the shared data
 * afterwards. Whether a transfer was returned is worked out from the reversal records, not from
 * its own status, so issued transfers and reversals are loaded as a pair and have to be read
 * together.
 */
import { cancelOrgTransfer, reverseOrgTransfer } from '@/api/money/finance';
import type { FinanceOperation } from '@/api/money/financeRecords';
import { statusLabel } from '@/api/money/operationKinds';
import { openAddress } from '@/core/screen/addresses';
import { asShown } from '@/core/screen/asShown';
import { useAction } from '@/core/screen/useAction';
import { dayRu, kopecks, signedKopecks } from '@/core/text/format';
import { joinParts } from '@/core/text/text';
import { useTheme } from '@/core/theme/theme';
import { reversedIds, summarizeTransfers, type TransferTotals } from '@/features/money/rules/operationTotals';
import type { BadgeTone } from '@/ui/controls/Badge';
import { LoadedList } from '@/ui/lists/LoadedList';
import { RecordRow } from '@/ui/lists/RecordRow';
import { SummaryBar, type SummaryItem } from '@/ui/lists/SummaryBar';
import { RECIPIENT_LABELS } from '@/ui/pickers/recipientRefs';
import { aboutTransfer, seenOf } from './transferRules';
import type { Transfers } from './useTransfers';

/**
 * A status that isn't listed gets no tone, and its badge is still drawn with its label.
 */
const TONES: Record<string, BadgeTone> = { waiting: 'warning', accepted: 'success', rejected: 'danger' };

/**
 * Only a balance below zero is coloured; zero and above keep the default tone.
 */
const figuresOf = ({ issued, waiting, returned, balance }: TransferTotals): SummaryItem[] => [
  { key: 'issued', label: 'Выдано', value: signedKopecks(issued, false), tone: 'expense' },
  { key: 'waiting', label: 'Ожидает', value: kopecks(waiting), tone: 'warning' },
  { key: 'returned', label: 'Возвращено', value: signedKopecks(returned, true), tone: 'income' },
  { key: 'balance', label: 'На руках', value: kopecks(balance), tone: balance < 0 ? 'expense' : undefined },
];

/** The organization's money in people's hands. Only its owner takes any of it back. */
export function UnderReportTab({ transfers }: { transfers: Transfers }) {
  const { underReport, isConvener, nameOf, reload } = transfers;
  const { colors } = useTheme();
  const action = useAction();
  // The empty defaults let the code below run before the first read. The summary bar is tied to
  // underReport.data itself, so these defaults don't appear as zero totals.
  const [issued = [], reversals = []] = underReport.data ?? [];
  const returnedIds = reversedIds(reversals);
  // Picks out of the lists what matters for one transfer: its amount, comment and status as shown,
  // and whether a reversal exists. The second part is needed because a return made elsewhere may
  // leave the row itself unchanged: only false turning into true tells of it. The callback's
  // transfers and reversals are the lists asShown hands in, and they hide the outer names.
  const checked = ({ _id }: FinanceOperation, step: () => Promise<unknown>) =>
    asShown(underReport, ([transfers, reversals]) => [seenOf(transfers, _id), reversedIds(reversals).has(_id)], step);

  const cancelOrg = (transfer: FinanceOperation) =>
    action.run({
      record: transfer._id,
      ask: {
        title: 'Отменить перевод?',
        message: aboutTransfer(transfer),
        confirmText: 'Отменить перевод',
        destructive: true,
      },
      // For a transfer that is still waiting. The reason is a fixed text and the user isn't asked
      // for one.
      send: (org) => checked(transfer, () => cancelOrgTransfer(org, transfer._id, 'Отменено организацией.')),
      done: 'Перевод отменён',
      fail: 'Не удалось отменить перевод',
      then: reload,
    });

  const reverseOrg = (transfer: FinanceOperation) =>
    action.run({
      record: transfer._id,
      ask: { title: 'Вернуть средства на счёт организации?', message: aboutTransfer(transfer), confirmText: 'Вернуть' },
      // For a transfer that has been accepted. The fixed comment goes with the reversal and can
      // later be read in the list.
      send: (org) => checked(transfer, () => reverseOrgTransfer(org, transfer._id, 'Возврат подотчётных средств.')),
      done: 'Средства возвращены на счёт организации',
      fail: 'Не удалось вернуть средства',
      then: reload,
    });

  const row = (transfer: FinanceOperation) => {
    const { _id, recipient_id, recipient_kind, transaction_status: status } = transfer;
    // The name stored with the transfer comes first, then the counterparty's. The staff are
    // searched by id only when both are blank, and a general word stands in when there is no id
    // either.
    const name =
      transfer.recipient_name || transfer.counterparty_name || (recipient_id ? nameOf(recipient_id) : 'Получатель');
    const kind = recipient_kind && RECIPIENT_LABELS[recipient_kind];
    // Also decides the badge: a returned transfer is labelled as such in place of its status.
    const isReturned = returnedIds.has(_id);
    // An accepted status isn't enough. A reversal may stand in this list too and can't be returned
    // itself, and a transfer with a known reversal is excluded so that the same money isn't
    // offered for return twice.
    const canReturn = status === 'accepted' && transfer.transaction_type !== 'reversal' && !isReturned;
    return (
      <RecordRow
        title={kopecks(transfer.amount)}
        badges={[isReturned ? { label: 'Возвращено' } : status && { label: statusLabel(status), tone: TONES[status] }]}
        texts={[joinParts([name, kind, dayRu(transfer.transaction_date)]), transfer.comment]}
        textLines={2}
        label={`Перевод под отчёт ${name} — открыть карточку`}
        onPress={() => openAddress('/money/[id]', { id: _id })}
        buttons={[
          isConvener &&
            status === 'waiting' && {
              icon: 'close-circle-outline',
              label: 'Отменить перевод',
              color: colors.danger,
              onPress: () => cancelOrg(transfer),
            },
          isConvener &&
            canReturn && {
              icon: 'backup-restore',
              label: 'Вернуть средства на счёт организации',
              onPress: () => reverseOrg(transfer),
            },
        ]}
      />
    );
  };

  return (
    <>
      {underReport.data && <SummaryBar items={figuresOf(summarizeTransfers(issued, reversals))} />}
      <LoadedList
        load={underReport}
        pullable={false}
        data={issued}
        keyExtractor={({ _id }) => _id}
        renderItem={row}
        expandTitle="Под отчёт"
        emptyText="Переводов под отчёт пока нет"
        emptyHint="Выдайте средства кнопкой «Перевести под отчёт»"
      />
    </>
  );
}
