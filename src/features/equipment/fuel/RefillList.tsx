/*
 * Lists the refills that match the search and offers up to three links on a row: open the
 * receipt's photo, send the refill for approval, or pay the driver back. Which of them appear is
 * decided by the rules in refillRules together with the user's role and the local record of
 * payments. Both sending actions go through useAction and rowAsShown, then reload the lists so
 * that the rows show the new state.
 */
import { useDeferredValue } from 'react';
import { View } from 'react-native';
import { create } from 'zustand';
import type { Id } from '@/api/common/types';
import { type FuelRefill, postFuelRefillToFinance, withdrawFundsToUser } from '@/api/equipment/equipmentFuel';
import { useToast } from '@/core/feedback/toasts';
import { mediaUrl } from '@/core/files/files';
import { rowAsShown } from '@/core/screen/asShown';
import { useAction } from '@/core/screen/useAction';
import { useSessionStore } from '@/core/session/sessionStore';
import { createStyles } from '@/core/theme/theme';
import { TextLink } from '@/ui/controls/TextLink';
import { openLink } from '@/ui/files/openLink';
import { SearchInput } from '@/ui/lists/DataList';
import { LoadedList } from '@/ui/lists/LoadedList';
import { RecordRow } from '@/ui/lists/RecordRow';
import {
  canPost,
  isOwedToDriver,
  postingOf,
  postingRefusal,
  refillMatches,
  refillRow,
  reimbursementOf,
} from './refillRules';
import type { FuelLists } from './useFuelLists';

/**
 * The refills that were paid back since the app started. The server may report a payment only once the driver has
 * confirmed it, and the tab is built anew at every visit.
 */
const usePaidBack = create<Record<Id, true>>(() => ({}));
/**
 * The store merges what it is given into what it holds, so marking one refill keeps the marks of
 * the others: after 'a' and then 'b', both are set.
 */
const markPaidBack = (id: Id) => usePaidBack.setState({ [id]: true });

interface RefillListProps {
  lists: FuelLists;
  search: string;
  onSearch: (text: string) => void;
}

export function RefillList({ lists, search: typed, onSearch }: RefillListProps) {
  const styles = useStyles();
  const toast = useToast();
  const isConvener = useSessionStore((session) => session.isConvener);
  const action = useAction();
  // Subscribes to the whole record, so a new mark renders the list again and takes the payment
  // link off its row.
  const paidBack = usePaidBack();
  // The field shows the typed text at once, while the filtering below may lag behind it; a long
  // list doesn't slow down the typing.
  const search = useDeferredValue(typed);
  const { refills } = lists;
  const places = { warehouses: lists.warehouses.data, objects: lists.objects.data };

  // Built by the same call as the rendered row, with the same places. Keep the two alike, or what
  // rowAsShown is given is no longer what the user has read.
  const seen = (refill: FuelRefill) => refillRow(refill, places);

  const postExisting = (refill: FuelRefill) => {
    // A refusal ends here with its own text and kind of toast, before anything is sent.
    const refusal = postingRefusal(refill);
    if (refusal) return toast(refusal.text, refusal.kind);
    return action.run({
      record: refill.id,
      send: (org) =>
        rowAsShown(org, { row: refill, seen, list: refills }, (_, id) =>
          postFuelRefillToFinance(org, id, postingOf(refill.payment_source)),
        ),
      done: 'Заправка отправлена на согласование',
      fail: 'Не удалось отправить заправку на согласование',
      then: lists.reload,
    });
  };

  const reimburseDriver = (refill: FuelRefill) => {
    const body = reimbursementOf(refill);
    if (!body) {
      // A colleague may have filled them in since.
      void refills.reload();
      return toast('Не удалось определить водителя или сумму возмещения', 'error');
    }
    return action.run({
      record: refill.id,
      // The body was made from the refill on screen before the action began, so this callback
      // needs none of the arguments it is offered.
      send: (org) => rowAsShown(org, { row: refill, seen, list: refills }, () => withdrawFundsToUser(org, body)),
      done: 'Заявка на возмещение отправлена — водитель подтверждает получение',
      fail: 'Не удалось отправить возмещение',
      // The mark is set before the reload: the fresh list may still call the refill owed, and the
      // link would otherwise come back and invite a second payment.
      then: () => {
        markPaidBack(refill.id);
        return lists.reload();
      },
    });
  };

  const row = (refill: FuelRefill) => {
    const photo = mediaUrl(refill.receipt_photo_url);
    const posts = canPost(refill);
    // Three conditions must hold: the user is a convener, the rules say the driver is owed, and no
    // payment was sent from here since the app started.
    const pays = isConvener && isOwedToDriver(refill) && !paidBack[refill.id];
    return (
      <RecordRow {...refillRow(refill, places)}>
        {(photo || posts || pays) && (
          <View style={styles.links}>
            {photo && <TextLink title="Фото чека" label="Открыть фото чека" wayOut onPress={() => openLink(photo)} />}
            {posts && (
              <TextLink
                title="На согласование"
                label="Отправить заправку на согласование"
                icon="send-outline"
                style={styles.step}
                onPress={() => postExisting(refill)}
              />
            )}
            {pays && (
              <TextLink
                title="Возместить водителю"
                icon="cash-refund"
                style={styles.step}
                onPress={() => reimburseDriver(refill)}
              />
            )}
          </View>
        )}
      </RecordRow>
    );
  };

  return (
    <LoadedList
      load={refills}
      chips={
        <View style={styles.search}>
          <SearchInput
            value={typed}
            onChangeText={onSearch}
            placeholder="Поиск: техника, топливо, АЗС, № чека…"
            padded={false}
          />
        </View>
      }
      data={(refills.data ?? []).filter((refill) => refillMatches(refill, places, search))}
      keyExtractor={({ id }) => id}
      renderItem={row}
      hasFilter={Boolean(search.trim())}
      emptyText="Заправок пока нет"
    />
  );
}

const useStyles = createStyles(({ sizes }) => ({
  // The field's own spacing would lift it above the button beside it.
  search: { flex: 1, marginBottom: -8 },
  links: { flexDirection: 'row', flexWrap: 'wrap', columnGap: sizes.gap },
  step: { marginLeft: 'auto' },
}));
