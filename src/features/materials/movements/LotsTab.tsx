/*
 * Lists the material lots of the organization, with a box above them for materials that have run
 * low. The two sets load separately, so a failed stock check leaves the lots readable and gets a
 * retry line of its own. Pulling them together is left to one reload, used by the list and on
 * return to the screen. Adding a lot opens a sheet over the list.
 */
import { useState } from 'react';
import { Text, View } from 'react-native';
import type { Material } from '@/api/materials/materials';
import { getLowStock, getMaterialLots, type LowStockItem } from '@/api/stock/stock';
import type { Choices } from '@/core/screen/useList';
import { useLoad } from '@/core/screen/useLoad';
import { quantityText } from '@/core/text/format';
import { createStyles } from '@/core/theme/theme';
import { PrimaryButton } from '@/ui/controls/PrimaryButton';
import { RetryLine } from '@/ui/controls/RetryLine';
import { useReloadOnReturn } from '@/ui/hooks/useReloadOnReturn';
import { LoadedList } from '@/ui/lists/LoadedList';
import { RecordRow } from '@/ui/lists/RecordRow';
import { LotSheet } from './LotSheet';
import { lotLine } from './lotRules';

/**
 * Keeps the box short, so that a long shortage doesn't push the lots off the screen.
 */
const MOST_NAMED = 5;

export function LotsTab({ materials, dataVersion }: { materials: Choices<Material>; dataVersion: number }) {
  // Both loads take the same version from the parent, so that they are told of its saves alike.
  const afterSaves = { version: dataVersion };
  const lots = useLoad([], (org) => getMaterialLots(org), 'Не удалось загрузить данные', afterSaves);
  const lowStock = useLoad([], getLowStock, 'Не удалось проверить минимальные остатки', afterSaves);
  // The sheet is mounted only while this is true, so closing it discards what was typed and the
  // next opening starts empty.
  const [adding, setAdding] = useState(false);
  // Replaces the lots' own reload in the list below, which would leave the low stock as it was. A
  // newly saved lot reloads the lots alone.
  const reload = async () => {
    await Promise.all([lots.reload(), lowStock.reload()]);
  };
  useReloadOnReturn(reload);

  return (
    <>
      {!lots.error && <RetryLine text={lowStock.error} onRetry={lowStock.reload} />}
      <LoadedList
        load={{ ...lots, reload }}
        data={lots.data ?? []}
        keyExtractor={({ id }) => id}
        renderItem={(lot) => (
          <RecordRow title={`${lot.material_title || 'материал'} · партия ${lot.number}`} texts={[lotLine(lot)]} />
        )}
        chips={<PrimaryButton title="Добавить партию" onPress={() => setAdding(true)} />}
        header={lowStock.data?.length ? <LowStockBox items={lowStock.data} /> : null}
        emptyText="Партий нет — учёт ведётся без разбивки по партиям."
        expandTitle="Партии"
      />
      {adding && <LotSheet materials={materials} onClose={() => setAdding(false)} onSaved={lots.reload} />}
    </>
  );
}

/**
 * The heading counts all the items while the list names the first five: with 12 items it says 12
 * and shows 5, in the order received. The caller leaves the box out when there are none.
 */
function LowStockBox({ items }: { items: LowStockItem[] }) {
  const styles = useStyles();
  return (
    <View style={styles.box}>
      <Text style={styles.title}>Ниже минимального остатка: {items.length}</Text>
      {items.slice(0, MOST_NAMED).map(({ material_id, material_title, balance, min_quantity, unit }) => (
        <Text key={material_id} style={styles.line}>
          {material_title}: {quantityText(balance)} из {quantityText(min_quantity, unit)}
        </Text>
      ))}
    </View>
  );
}

const useStyles = createStyles(({ colors, sizes, fonts }) => ({
  box: {
    gap: 4,
    padding: sizes.gap,
    borderWidth: 1,
    borderRadius: sizes.radiusLg,
    borderColor: colors.warning,
    backgroundColor: colors.card,
  },
  title: { fontSize: fonts.md, fontWeight: '700', color: colors.text },
  line: { fontSize: fonts.sm, color: colors.text },
}));
