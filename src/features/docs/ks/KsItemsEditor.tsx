/*
 * Draws the editable lines of an act and keeps none of their texts itself: the lines come in as
 * `items`, and typing, adding and removing go out through `put`. A change is a function from the
 * lines held to the new ones, which the owner of the state applies. The new texts then come back
 * down as `items`, matched to their cards by line id.
 */
import { View } from 'react-native';
import { createStyles, useTheme } from '@/core/theme/theme';
import { Box } from '@/ui/cards/Box';
import { TextLine } from '@/ui/cards/TextLine';
import { IconButton } from '@/ui/controls/IconButton';
import { NumberField, PrimaryButton, TextField } from '@/ui/fields/fields';
import { FormLines } from '@/ui/sheets/FormLines';
import { emptyItem, type KsItemDraft, lacksName, withoutItem } from './ksDraft';

/**
 * Taking a function instead of a finished array means that a card drawn with older lines can still
 * change its own without writing the older ones back.
 */
type Put = (change: { items: (held: KsItemDraft[]) => KsItemDraft[] }) => void;

/** The lines of an act. */
export function KsItemsEditor({ items, put }: { items: KsItemDraft[]; put: Put }) {
  return (
    <>
      <TextLine kind="heading" text="Позиции работ" />
      <FormLines
        lines={items}
        keyOf={({ id }) => id}
        draw={(item, at) => <ItemCard item={item} place={at + 1} put={put} />}
      />
      <PrimaryButton
        quick
        title="Добавить строку"
        variant="secondary"
        onPress={() => put({ items: (all) => [...all, emptyItem()] })}
      />
    </>
  );
}

/**
 * `place` counts from 1 and serves the labels alone. Changes look the line up by `item.id`,
 * because places shift when a line above is removed.
 */
function ItemCard({ item, place, put }: { item: KsItemDraft; place: number; put: Put }) {
  const styles = useStyles();
  const { colors } = useTheme();
  const text = (field: Exclude<keyof KsItemDraft, 'id'>) => ({
    value: item[field],
    // The other lines are passed on as the same objects, so one keystroke in a list of 300 makes
    // one new line object.
    onChangeText: (value: string) =>
      put({ items: (all) => all.map((other) => (other.id === item.id ? { ...other, [field]: value } : other)) }),
  });
  return (
    <Box fields>
      <View style={styles.row}>
        <TextField {...text('name')} label={`Наименование ${place}`} placeholder="вид работ" style={styles.wide} />
        <IconButton
          icon="trash-can-outline"
          label={`Удалить позицию ${place}`}
          color={colors.danger}
          onPress={() => put({ items: (all) => withoutItem(all, item.id) })}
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
