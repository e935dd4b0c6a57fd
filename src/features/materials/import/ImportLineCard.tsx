/*
 * Draws one line of an import as an editable card. It keeps no state of its own: an edit builds a
 * new line from the one given and hands it whole to `onChange`, with withItemType and
 * syncToolInventoryNumbers adjusting the line when its type or quantity changes. The type decides
 * the title's label and whether the card asks for an article and inventory numbers or for a unit.
 */
import { View } from 'react-native';
import { UNITS } from '@/api/materials/materials';
import { createStyles } from '@/core/theme/theme';
import { Box } from '@/ui/cards/Box';
import { SideBySide } from '@/ui/cards/SideBySide';
import { TextLine } from '@/ui/cards/TextLine';
import { TextLink } from '@/ui/controls/TextLink';
import { TickBox } from '@/ui/controls/TickBox';
import { NumberField } from '@/ui/fields/NumberField';
import { TextField } from '@/ui/fields/TextField';
import { FilterChips } from '@/ui/filters/FilterChips';
import { ITEM_TYPES } from './documentFields';
import { type ImportSheetLine, withItemType } from './importDraft';
import { type ImportVat, lineSumText } from './importSums';
import { syncToolInventoryNumbers } from './receiptLines';

interface ImportLineCardProps extends ImportVat {
  line: ImportSheetLine;
  /** Its place on the screen, by which errors name it. */
  number: number;
  /**
   * Gets the complete new line, not a patch; the line passed in is never changed in place.
   */
  onChange: (line: ImportSheetLine) => void;
  onRemove: (line: ImportSheetLine) => void;
}

/**
 * `matched` matters for a material alone: a matched tool still reads 'Наименование инструмента'.
 */
const titleLabel = ({ itemType, matched }: ImportSheetLine) =>
  ({
    tool: 'Наименование инструмента',
    service: 'Наименование услуги',
    material: matched ? 'Наименование (есть в справочнике)' : 'Наименование',
  })[itemType];

export function ImportLineCard({ line, number, vatMode, vatRate, onChange, onRemove }: ImportLineCardProps) {
  const styles = useStyles();
  const isTool = line.itemType === 'tool';
  // Props for a field that is stored as typed: text('price') shows `line.price` and replaces
  // nothing but `price`. Quantity doesn't go through here, because its change must also pass
  // through syncToolInventoryNumbers.
  const text = (name: 'title' | 'unit' | 'price' | 'article') => ({
    value: line[name],
    onChangeText: (value: string) => onChange({ ...line, [name]: value }),
  });
  // Replaces one number by its position and keeps the others: with ['a', 'b'], setNumber(1, 'c')
  // gives ['a', 'c']. Duplicates are not looked for here.
  const setNumber = (piece: number, value: string) =>
    onChange({ ...line, inventoryNumbers: line.inventoryNumbers.map((held, at) => (at === piece ? value : held)) });

  // A line that is not selected is dimmed but still editable, and can be ticked again; removal is
  // a separate path through `onRemove`. Inventory fields count from zero, so the first has no
  // number in its label and the second reads '(2)'.
  return (
    <View role="group" aria-label={`Строка ${number}`} style={!line.selected && styles.skipped}>
      <Box fields>
        <View style={styles.head}>
          <View style={styles.tick}>
            <TickBox
              label={line.selected ? 'провести' : 'пропустить'}
              checked={line.selected}
              onChange={(selected) => onChange({ ...line, selected })}
            />
          </View>
          <TextLine kind="muted" text={`Строка ${number}`} />
        </View>
        <FilterChips
          options={ITEM_TYPES}
          value={line.itemType}
          onChange={(type) => onChange(withItemType(line, type))}
          padded={false}
        />
        <TextField label={titleLabel(line)} required {...text('title')} />
        <SideBySide>
          <NumberField
            label="Количество"
            required
            value={line.quantity}
            onChangeText={(quantity) => onChange(syncToolInventoryNumbers({ ...line, quantity }))}
          />
          {isTool ? (
            <TextField label="Артикул / модель" {...text('article')} />
          ) : (
            <TextField label="Ед. изм." required placeholder={UNITS.slice(0, 4).join(', ')} {...text('unit')} />
          )}
        </SideBySide>
        {isTool &&
          line.inventoryNumbers.map((value, piece) => (
            <TextField
              // biome-ignore lint/suspicious/noArrayIndexKey: a piece is known by its place
              key={piece}
              label={piece ? `Инвентарный номер (${piece + 1})` : 'Инвентарный номер'}
              placeholder="пусто — присвоится автоматически"
              value={value}
              onChangeText={(typed) => setNumber(piece, typed)}
            />
          ))}
        <NumberField label={vatMode === 'inclusive' ? 'Цена с НДС, ₽' : 'Цена без НДС, ₽'} {...text('price')} />
        <TextLine kind="muted" text={lineSumText(line, { vatMode, vatRate })} />
        <TextLink title="Убрать позицию" danger onPress={() => onRemove(line)} />
      </Box>
    </View>
  );
}

const useStyles = createStyles(() => ({
  skipped: { opacity: 0.55 },
  head: { flexDirection: 'row', alignItems: 'center' },
  tick: { flex: 1 },
}));
