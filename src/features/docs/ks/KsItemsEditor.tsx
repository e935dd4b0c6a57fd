import { View } from 'react-native';
import { createStyles, useTheme } from '@/core/theme/theme';
import { Box } from '@/ui/cards/Box';
import { TextLine } from '@/ui/cards/TextLine';
import { IconButton } from '@/ui/controls/IconButton';
import { NumberField, PrimaryButton, TextField } from '@/ui/fields/fields';
import { FormLines } from '@/ui/sheets/FormLines';
import { emptyItem, type KsItemDraft, lacksName, withoutItem } from './ksDraft';

type Update = (change: (items: KsItemDraft[]) => KsItemDraft[]) => void;

/** The lines of an act. */
export function KsItemsEditor({ items, update }: { items: KsItemDraft[]; update: Update }) {
  return (
    <>
      <TextLine kind="heading" text="Позиции работ" />
      <FormLines
        lines={items}
        keyOf={({ key }) => key}
        draw={(item, at) => <ItemCard item={item} place={at + 1} update={update} />}
      />
      <PrimaryButton
        quick
        title="Добавить строку"
        variant="secondary"
        onPress={() => update((all) => [...all, emptyItem()])}
      />
    </>
  );
}

function ItemCard({ item, place, update }: { item: KsItemDraft; place: number; update: Update }) {
  const styles = useStyles();
  const { colors } = useTheme();
  const text = (field: Exclude<keyof KsItemDraft, 'key'>) => ({
    value: item[field],
    onChangeText: (value: string) =>
      update((all) => all.map((other) => (other.key === item.key ? { ...other, [field]: value } : other))),
  });
  return (
    <Box fields>
      <View style={styles.row}>
        <TextField {...text('name')} label={`Наименование ${place}`} placeholder="вид работ" style={styles.wide} />
        <IconButton
          icon="trash-can-outline"
          label={`Удалить позицию ${place}`}
          color={colors.danger}
          onPress={() => update((all) => withoutItem(all, item.key))}
        />
      </View>
      <View style={styles.row}>
        <TextField {...text('unit')} label="Ед." placeholder="м2" style={styles.narrow} />
        <NumberField {...text('quantity')} label="Кол-во" placeholder="0" style={styles.middle} />
        <NumberField {...text('price')} label="Цена, ₽" placeholder="0" style={styles.wide} />
      </View>
      <TextLine kind="danger" text={lacksName(item) && 'Без наименования позиция не сохранится'} />
    </Box>
  );
}

const useStyles = createStyles(() => ({
  row: { flexDirection: 'row', alignItems: 'flex-end', gap: 8 },
  narrow: { flex: 2 },
  middle: { flex: 3 },
  wide: { flex: 4 },
}));
