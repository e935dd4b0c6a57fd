/*
 * Lets the user correct the positions of a receipt and choose which of them to take in. The lines
 * belong to the owner: nothing is stored here, and each edit goes up as a whole new list. A card
 * builds the changed line and passes it to the list, which puts it in the place of the one with
 * the same key. The type of a line decides which fields its card shows and how its outcome is
 * worded.
 */
import { Text, View } from 'react-native';
import type { ReceiptItemType } from '@/api/materials/materialImport';
import { money } from '@/core/text/format';
import { createStyles } from '@/core/theme/theme';
import type { ReceiptEditorItem } from '@/features/materials/import/receiptItems';
import { calcReceiptLine, sentQuantity, syncToolInventoryNumbers } from '@/features/materials/import/receiptLines';
import { TextLine } from '@/ui/cards/TextLine';
import { TextLink } from '@/ui/controls/TextLink';
import { TickBox } from '@/ui/controls/TickBox';
import { NumberField, TextField } from '@/ui/fields/fields';
import { FilterChips } from '@/ui/filters/FilterChips';
import { useNewest } from '@/ui/hooks/useNewest';
import { FormLines } from '@/ui/sheets/FormLines';

/**
 * `as const` keeps the values as literals, so that a chosen chip fits `ReceiptItemType`.
 */
const TYPES = [
  { value: 'material', label: 'Материал', accessibilityLabel: 'Тип позиции: материал' },
  { value: 'tool', label: 'Инструмент', accessibilityLabel: 'Тип позиции: инструмент' },
  { value: 'service', label: 'Услуга', accessibilityLabel: 'Тип позиции: услуга' },
] as const;

/**
 * Tells what will become of the line: a tool gives the number of units to be entered, a service
 * never reaches the stock, and a material is either matched already or new.
 */
function statusOf(line: ReceiptEditorItem) {
  if (line.itemType === 'tool') return `будет заведено: ${sentQuantity(line)}`;
  if (line.itemType === 'service') return 'услуга · без склада';
  return line.existingMaterialId ? 'есть в справочнике' : 'будет создан';
}

interface ReceiptItemsEditorProps {
  items: readonly ReceiptEditorItem[];
  /**
   * Gets the full list, unselected lines included; the old array is never changed in place.
   */
  onChange: (items: ReceiptEditorItem[]) => void;
}

/** The goods of a receipt, checked and corrected before they are taken into stock. */
export function ReceiptItemsEditor({ items, onChange }: ReceiptItemsEditorProps) {
  const styles = useStyles();
  // Lines are matched by key, not by place, so the order stays as it was, and a line that has left
  // the list meanwhile isn't brought back.
  const replace = useNewest((next: ReceiptEditorItem) =>
    onChange(items.map((line) => (line.key === next.key ? next : line))),
  );
  // Must stay below the hooks, which have to run in the same order whether or not there are lines.
  if (!items.length) return null;
  // With two of three lines selected this is false, so the button selects the third as well; only
  // a full selection is cleared by it.
  const allSelected = items.every(({ selected }) => selected);
  return (
    <View style={styles.list}>
      <View style={styles.row}>
        <Text style={[styles.strong, styles.wide]}>Позиции чека ({items.length})</Text>
        <TextLink
          title={allSelected ? 'Снять все' : 'Выбрать все'}
          label="Выбрать все позиции"
          onPress={() => onChange(items.map((line) => ({ ...line, selected: !allSelected })))}
        />
      </View>
      <FormLines lines={items} keyOf={({ key }) => key} draw={(line) => <LineCard line={line} onChange={replace} />} />
    </View>
  );
}

function LineCard({ line, onChange }: { line: ReceiptEditorItem; onChange: (line: ReceiptEditorItem) => void }) {
  const styles = useStyles();
  const isTool = line.itemType === 'tool';
  // Every edit of a card goes through here. The change is merged first and the inventory numbers
  // are brought in line after it, so they are worked out from the new type and quantity, and both
  // reach the owner in one change.
  const put = (some: Partial<ReceiptEditorItem>) => onChange(syncToolInventoryNumbers({ ...line, ...some }));
  // A tool shows its article in place of the unit, so the unit can't be typed and is set to pieces
  // here. The former unit isn't kept: switching from "кг" to a tool and on to another type passes
  // on "шт".
  const setType = (itemType: ReceiptItemType) => put({ itemType, unit: itemType === 'tool' ? 'шт' : line.unit });
  // Numbers are told apart by place: with ['A', '', ''], typing "B" for piece 1 gives ['A', 'B',
  // ''].
  const setNumber = (piece: number, text: string) =>
    put({ inventoryNumbers: line.inventoryNumbers.map((number, at) => (at === piece ? text : number)) });

  // An unselected line is only dimmed and can still be edited. The sum is worked out anew from
  // quantity and price at each drawing. The unit is locked once the line is matched to a known
  // material.
  return (
    <View style={[styles.card, !line.selected && styles.skipped]}>
      <View style={styles.row}>
        <TickBox
          bare
          label={`Оприходовать: ${line.title}`}
          checked={line.selected}
          onChange={(selected) => put({ selected })}
        />
        <TextField
          placeholder="Наименование"
          value={line.title}
          onChangeText={(title) => put({ title })}
          style={styles.wide}
        />
        <Text style={styles.strong}>{money(calcReceiptLine(line.quantity, line.price, null).gross)}</Text>
      </View>
      <FilterChips options={TYPES} value={line.itemType} onChange={setType} padded={false} style={styles.types} />
      <View style={[styles.row, styles.wrapping]}>
        <NumberField
          placeholder="кол-во"
          value={line.quantity}
          onChangeText={(quantity) => put({ quantity })}
          style={styles.number}
        />
        <TextLine text="×" kind="muted" />
        <NumberField
          placeholder="цена"
          value={line.price}
          onChangeText={(price) => put({ price })}
          style={styles.number}
        />
        {isTool ? (
          <TextField
            placeholder="артикул"
            value={line.article}
            onChangeText={(article) => put({ article })}
            style={styles.number}
          />
        ) : (
          <TextField
            placeholder="ед."
            editable={!line.existingMaterialId}
            value={line.unit}
            onChangeText={(unit) => put({ unit })}
            style={styles.number}
          />
        )}
        <TextLine text={statusOf(line)} kind="muted" />
      </View>
      {isTool && (
        <>
          {line.inventoryNumbers.map((number, piece) => (
            <TextField
              // biome-ignore lint/suspicious/noArrayIndexKey: a piece is known by its place alone
              key={piece}
              placeholder={piece ? 'Инв. № (пусто — авто)' : 'Инв. №'}
              value={number}
              onChangeText={(text) => setNumber(piece, text)}
            />
          ))}
          <TextLine
            text="Каждый инструмент — отдельная инвентарная единица; пустые номера будут присвоены автоматически (б/н-…)."
            kind="muted"
          />
        </>
      )}
    </View>
  );
}

/**
 * The narrow fields start at 84 and grow, and their row wraps, so a small screen moves them to a
 * second line instead of squeezing them.
 */
const useStyles = createStyles(({ colors, fonts }) => ({
  list: { gap: 8 },
  card: { gap: 8, paddingTop: 10, borderTopWidth: 1, borderColor: colors.inputBorder },
  skipped: { opacity: 0.55 },
  row: { flexDirection: 'row', alignItems: 'center', gap: 6 },
  wrapping: { flexWrap: 'wrap' },
  wide: { flex: 1 },
  number: { flexGrow: 1, flexBasis: 84 },
  types: { gap: 6 },
  strong: { fontSize: fonts.sm, fontWeight: '700', color: colors.text },
}));
