/*
 * Edits one line of the sale form and shows live hints about stock and amounts. The line belongs
 * to the parent: each field reports only what it changed through onChange, and the parent has to
 * merge that into the line. Typed numbers stay text in the draft and are read anew through
 * numbersOf at each render. The hints only inform; a shortage of stock turns the text red but
 * doesn't hold back any change.
 */
import { View } from 'react-native';
import { money, NONE, quantityText } from '@/core/text/format';
import { createStyles, useTheme } from '@/core/theme/theme';
import type { HubLists } from '@/features/materials/hub/useHubLists';
import { MaterialPicker } from '@/features/materials/movements/MaterialPicker';
import { computeLine } from '@/features/stock/rules/vat';
import { Box } from '@/ui/cards/Box';
import { SideBySide } from '@/ui/cards/SideBySide';
import { TextLine } from '@/ui/cards/TextLine';
import { IconButton } from '@/ui/controls/IconButton';
import { NumberField } from '@/ui/fields/fields';
import { numbersOf, type SaleLineDraft } from './saleDraft';
import { type SaleFilling, stockAt } from './saleFilling';
import { VatRateSelect } from './saleSelects';

interface SaleLineFieldsProps {
  line: SaleLineDraft;
  position: number;
  /**
   * A line depends on the rest of the form only through the shipping place and the VAT mode.
   */
  sale: Pick<SaleFilling, 'from' | 'vatMode'>;
  lists: HubLists;
  onChange: (some: Partial<SaleLineDraft>) => void;
  /** Missing for the only line. */
  onRemove?: () => void;
}

export function SaleLineFields({ line, position, sale, lists, onChange, onRemove }: SaleLineFieldsProps) {
  const styles = useStyles();
  const { colors } = useTheme();
  // Empty or unreadable text comes out as 0 here, which keeps the amounts hidden until both fields
  // hold a number above zero.
  const { quantity, price } = numbersOf(line);
  const material = lists.materials.data?.find(({ id }) => id === line.materialId);
  // Needed only for the label in the stock hint; while the list of places isn't loaded, the hint
  // stays hidden.
  const place = lists.places.data?.find(({ value }) => value === sale.from);
  // Balances that aren't read yet would pass for an empty place.
  const balances = lists.balances.data;
  // Here undefined means that the stock is unknown, while 0 is a real answer for an empty place.
  // That is why the hint tests for undefined and not for truth: with a stock of 0 and a quantity
  // of 5 it must appear, in red.
  const stock = balances && line.materialId ? stockAt(balances, sale.from, line.materialId) : undefined;
  // This is false unless both numbers are positive, and then the row of amounts isn't rendered.
  const amounts = quantity > 0 && price > 0 && computeLine(quantity, price, line.vatRate, sale.vatMode);
  return (
    <Box fields>
      <View style={styles.head}>
        <TextLine kind="strong" text={`Строка ${position}`} />
        {onRemove && (
          <IconButton
            icon="trash-can-outline"
            label={`Удалить строку ${position}`}
            color={colors.danger}
            onPress={onRemove}
          />
        )}
      </View>
      <MaterialPicker
        detailed
        list={lists.materials}
        value={line.materialId}
        onChange={(materialId) => onChange({ materialId })}
      />
      <TextLine kind="muted" text={material && `${material.title} · ${material.unit || NONE}`} />
      <SideBySide>
        <NumberField
          label="Количество"
          required
          placeholder="10"
          value={line.quantity}
          onChangeText={(text) => onChange({ quantity: text })}
        />
        <NumberField
          label="Цена за ед., ₽"
          required
          placeholder="1000"
          value={line.price}
          onChangeText={(text) => onChange({ price: text })}
        />
      </SideBySide>
      <VatRateSelect label="Ставка НДС" value={line.vatRate} onChange={(vatRate) => onChange({ vatRate })} />
      {place && stock !== undefined && (
        <TextLine
          kind={stock < quantity ? 'danger' : 'muted'}
          text={`Остаток на «${place.label}»: ${quantityText(stock, material?.unit)}`}
        />
      )}
      {amounts && (
        <TextLine
          text={`Без НДС ${money(amounts.amountExVat)} · НДС ${money(amounts.vatAmount)} · с НДС ${money(amounts.amountWithVat)}`}
        />
      )}
    </Box>
  );
}

const useStyles = createStyles(() => ({
  head: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between' },
}));
