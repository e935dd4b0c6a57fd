/*
 * Lists the reservations, closes them one at a time and opens the sheet that adds a new one. Both
 * changes end in the same reload, which fetches the reservations and the shared balances together,
 * because a reservation alters what is free as well as the list. The sheet is mounted only while
 * adding is true, so each opening starts with an empty form.
 */
import { useState } from 'react';
import { StyleSheet } from 'react-native';
import { placeName } from '@/api/stock/places';
import { closeReservation, getReservations, type MaterialReservation } from '@/api/stock/stock';
import { useAction } from '@/core/screen/useAction';
import { useLoad } from '@/core/screen/useLoad';
import { quantityText } from '@/core/text/format';
import { joinParts } from '@/core/text/text';
import type { HubLists } from '@/features/materials/hub/useHubLists';
import { PrimaryButton } from '@/ui/controls/PrimaryButton';
import { useReloadOnReturn } from '@/ui/hooks/useReloadOnReturn';
import { LoadedList } from '@/ui/lists/LoadedList';
import { RecordRow } from '@/ui/lists/RecordRow';
import { ReservationSheet } from './ReservationSheet';

export function ReservationsTab({ lists }: { lists: HubLists }) {
  const reservations = useLoad([], (org) => getReservations(org), 'Не удалось загрузить данные');
  const action = useAction();
  const [adding, setAdding] = useState(false);
  // This refreshes the reservations alone; the balances are reloaded only after a change made
  // here.
  useReloadOnReturn(reservations.reload);

  // The balances tell the sale form what is free.
  const reload = () => Promise.all([reservations.reload(), lists.balances.reload()]);

  // The reservation's id is passed as the record that the action is about. The row isn't taken out
  // of the list by hand: it goes when the reload brings a list without it.
  const close = (id: string) =>
    action.run({
      record: id,
      send: (org) => closeReservation(org, id),
      done: 'Резерв закрыт — количество освобождено',
      fail: 'Не удалось закрыть резерв',
      then: reload,
    });

  // The title falls back to a general word when the material has no title. Of the object only its
  // presence is told, as the row shows no name for it. Parts that are empty are left out by
  // joinParts, so a reservation without object and comment shows just its place and who made it.
  const row = (reservation: MaterialReservation) => {
    const { id, material_title, quantity, location_name, location_type, work_object_id } = reservation;
    const { created_by_name, comment } = reservation;
    return (
      <RecordRow
        title={`${material_title || 'материал'} · ${quantityText(quantity)}`}
        texts={[
          joinParts([
            placeName(location_type, location_name),
            work_object_id && 'под объект',
            created_by_name,
            comment,
          ]),
        ]}
      >
        <PrimaryButton title="Закрыть резерв" variant="secondary" style={styles.close} onPress={() => close(id)} />
      </RecordRow>
    );
  };

  return (
    <>
      <LoadedList
        load={reservations}
        data={reservations.data ?? []}
        keyExtractor={({ id }) => id}
        renderItem={row}
        chips={<PrimaryButton title="Зарезервировать материал" onPress={() => setAdding(true)} />}
        emptyText="Активных резервов нет."
        expandTitle="Резервы"
      />
      {adding && <ReservationSheet lists={lists} onClose={() => setAdding(false)} onSaved={reload} />}
    </>
  );
}

const styles = StyleSheet.create({ close: { alignSelf: 'flex-start' } });
