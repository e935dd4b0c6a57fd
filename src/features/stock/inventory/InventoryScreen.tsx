/*
 * Lists the inventory counts and starts new ones. A tap on a row opens that count's card, and a
 * count just created from the sheet is opened through the same function. The form and the list of
 * places belong to this screen rather than to the sheet, which is mounted only while `starting` is
 * true.
 */
import { useState } from 'react';
import { Pressable, Text, View } from 'react-native';
import { getInventories, INVENTORY_STATUS_LABELS, type InventoryCount } from '@/api/stock/inventory';
import { placeName } from '@/api/stock/places';
import { tapsOnce } from '@/core/feedback/TapGuard';
import { openAddress } from '@/core/screen/addresses';
import { useLoad } from '@/core/screen/useLoad';
import { dateRu } from '@/core/text/format';
import { joinParts, labelOf } from '@/core/text/text';
import { createStyles } from '@/core/theme/theme';
import { PageShell } from '@/features/shell/PageShell';
import { TextLine } from '@/ui/cards/TextLine';
import { PrimaryButton } from '@/ui/controls/PrimaryButton';
import { LoadedList } from '@/ui/lists/LoadedList';
import { NewInventorySheet, useCountedPlaces, useInventoryForm } from './NewInventorySheet';

const open = (id: string) => openAddress('/inventory/[id]', { id });

export function InventoryScreen() {
  // The styles hook is called here and again in each row, as both draw from the same sheet.
  const styles = useStyles();
  const [starting, setStarting] = useState(false);
  // Closing the sheet unmounts it; holding the form here keeps the chosen place and comment for
  // the next opening.
  const form = useInventoryForm();
  const close = () => {
    // Passes an empty set of messages, so that a complaint about a missing place isn't carried
    // into the next opening. The entered values are not touched here.
    form.check({});
    setStarting(false);
  };
  const counts = useLoad([], (org) => getInventories(org), 'Не удалось загрузить инвентаризации');
  // Called with the screen, not with the sheet, so reopening the sheet works with the lists
  // already held here.
  const places = useCountedPlaces();
  return (
    <PageShell title="Инвентаризация">
      <View style={styles.top}>
        <PrimaryButton title="Начать инвентаризацию" onPress={() => setStarting(true)} />
      </View>
      <LoadedList
        load={counts}
        data={counts.data ?? []}
        keyExtractor={({ id }) => id}
        renderItem={(count) => <CountRow count={count} />}
        emptyText="Инвентаризаций ещё не было."
        expandable={false}
        pullable={false}
      />
      {starting && <NewInventorySheet form={form} places={places} onClose={close} onStarted={open} />}
    </PageShell>
  );
}

function CountRow({ count }: { count: InventoryCount }) {
  const styles = useStyles();
  // The number and the place make the title; the date and the status label make the muted line
  // below it.
  const { id, number, location_name, location_type, count_date, status } = count;
  return (
    <Pressable {...tapsOnce} role="button" style={styles.row} onPress={() => open(id)}>
      <Text style={styles.title}>{joinParts([number, placeName(location_type, location_name)])}</Text>
      <TextLine text={joinParts([dateRu(count_date), labelOf(INVENTORY_STATUS_LABELS, status)])} kind="muted" />
    </Pressable>
  );
}

const useStyles = createStyles(({ colors, sizes, fonts }) => ({
  top: { paddingHorizontal: sizes.screenPadding, paddingBottom: 8 },
  row: {
    minHeight: 64,
    justifyContent: 'center',
    gap: 2,
    padding: 12,
    borderWidth: 1,
    borderColor: colors.border,
    borderRadius: sizes.radius,
    backgroundColor: colors.card,
  },
  title: { fontSize: fonts.lg, fontWeight: '700', color: colors.text },
}));
