/*
 * Lists the user's personal transfers in both directions and lets the recipient answer those that
 * wait. The loaded lists are merged into one, narrowed by direction and query, and drawn row by
 * row. An answer goes through `respond`, which asks first, sends the request through `asShown` and
 * reloads afterwards. The screen above owns the query and the direction, so the chips only report
 * a choice.
 */
import {
  type Answer,
  type PersonalTransaction,
  respondTransaction,
  TRANSACTION_STATUS_LABELS,
} from '@/api/money/transfers';
import { openAddress } from '@/core/screen/addresses';
import { asShown } from '@/core/screen/asShown';
import { useAction } from '@/core/screen/useAction';
import { dayRu, kopecks } from '@/core/text/format';
import { isSameId } from '@/core/text/ids';
import { joinParts, labelOf } from '@/core/text/text';
import type { BadgeTone } from '@/ui/controls/Badge';
import { FilterChips } from '@/ui/lists/DataList';
import { LoadedList } from '@/ui/lists/LoadedList';
import { RecordRow } from '@/ui/lists/RecordRow';
import {
  aboutTransfer,
  askAnswer,
  filterTransactions,
  mergeTransactions,
  seenOf,
  type TransferDirection,
} from './transferRules';
import { useAnswerButtons } from './useAnswerButtons';
import type { Transfers } from './useTransfers';

const DIRECTIONS = [
  { value: 'all', label: 'Все' },
  { value: 'in', label: 'Входящие' },
  { value: 'out', label: 'Исходящие' },
] as const;

/**
 * Covers the settled statuses; one that is not here, such as 'waiting', falls back to 'warning' in
 * the row.
 */
const TONES: Record<string, BadgeTone> = { accepted: 'success', rejected: 'danger', cancelled: 'danger' };

interface PersonalTabProps {
  transfers: Transfers;
  query: string;
  /**
   * Held by the parent and changed through `onDirection`.
   */
  direction: TransferDirection;
  onDirection: (direction: TransferDirection) => void;
}

/** What the user has sent and received. */
export function PersonalTab({ transfers, query, direction, onDirection }: PersonalTabProps) {
  const { personal, userId, nameOf, reload } = transfers;
  const action = useAction();
  const answerButtons = useAnswerButtons({ accept: 'Принять перевод', reject: 'Отклонить перевод' });
  // `data` holds the separate lists that `mergeTransactions` takes as arguments, hence the spread.
  // Before the first load there is nothing to spread, so the list is empty.
  const all = personal.data ? mergeTransactions(...personal.data) : [];

  const respond = (transfer: PersonalTransaction, answer: Answer) =>
    action.run({
      record: transfer._id,
      ask: askAnswer(answer, 'перевод', aboutTransfer(transfer)),
      // The request is passed as a function, so that `asShown` decides when to start it. The
      // selector finds this transfer in the merged lists by id, the same merge that the tab draws
      // from; a change to one merge needs the same change to the other.
      send: () =>
        asShown(
          personal,
          (lists) => seenOf(mergeTransactions(...lists), transfer._id),
          () => respondTransaction({ transaction_id: transfer._id, transaction_respond: answer, comment: '' }),
        ),
      done: answer === 'accept' ? 'Перевод принят' : 'Перевод отклонён',
      fail: 'Не удалось ответить на перевод',
      then: reload,
    });

  const row = (transfer: PersonalTransaction) => {
    const { _id, sender_id, recipient_id, transaction_status: status } = transfer;
    // Decides the sign, the colour, the person named and the right to answer. It looks at the
    // recipient alone, so anything not addressed to the user counts as outgoing.
    const isIncoming = isSameId(recipient_id, userId);
    const amount = kopecks(transfer.amount);
    // Names the other side: the sender of an incoming transfer, the recipient of an outgoing one.
    const person = isIncoming ? `от ${nameOf(sender_id)}` : `для ${nameOf(recipient_id)}`;
    return (
      <RecordRow
        title={`${isIncoming ? '+' : '−'}${amount}`}
        titleColor={isIncoming ? 'income' : undefined}
        badges={[status && { label: labelOf(TRANSACTION_STATUS_LABELS, status), tone: TONES[status] ?? 'warning' }]}
        texts={[joinParts([person, dayRu(transfer.transaction_date)]), transfer.comment]}
        textLines={2}
        label={`Перевод на ${amount} — открыть карточку`}
        onPress={() => openAddress('/money/[id]', { id: _id })}
        buttons={isIncoming && status === 'waiting' ? answerButtons((answer) => respond(transfer, answer)) : []}
      />
    );
  };

  // `hasFilter` trims the query, so a search of blanks alone does not count as a filter. The chips
  // can leave the list empty as well, so a direction other than 'all' counts too.
  return (
    <LoadedList
      load={personal}
      pullable={false}
      chips={<FilterChips options={DIRECTIONS} value={direction} onChange={onDirection} padded={false} />}
      data={filterTransactions(all, userId, direction, query)}
      keyExtractor={({ _id }) => _id}
      renderItem={row}
      expandTitle="Переводы"
      emptyText="Переводов пока нет"
      emptyHint="Отправьте перевод кнопкой сверху"
      hasFilter={query.trim() !== '' || direction !== 'all'}
    />
  );
}
