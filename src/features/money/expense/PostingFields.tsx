/*
 * Draws the fields that decide where selected goods are received and how their cost is recorded.
 * It holds no state: the place and the tool warehouse are read from stock and set through it, and
 * the finance mode goes back to the caller. Pickers report opening and closing through
 * onOpenChange, so that the sheet beneath can step aside.
 */
import { parsePlace } from '@/api/stock/places';
import { TextLine } from '@/ui/cards/TextLine';
import { SelectField } from '@/ui/fields/fields';
import { labelOptions } from '@/ui/fields/options';
import { CreatableSelect, titleOption } from '@/ui/pickers/CreatableSelect';
import { PlacePicker } from '@/ui/pickers/PlacePicker';
import type { FinanceMode } from './expenseDraft';
import type { ReceiptPlace } from './useReceiptPlace';

const MODES = labelOptions({ single: 'Одной оплатой по чеку', per_line: 'По каждой позиции' });

/**
 * Keyed by FinanceMode, so a new mode doesn't compile until it has a hint.
 */
const MODE_HINTS: Record<FinanceMode, string> = {
  single: 'Один расход на сумму выбранных позиций: статья и объект — из формы.',
  per_line: 'Расход на каждую позицию (статья «материалы»); статья формы не используется.',
};

interface PostingFieldsProps {
  stock: ReceiptPlace;
  /**
   * Whether a selected line is a tool; tools on unselected lines don't count.
   */
  hasTools: boolean;
  financeMode: FinanceMode;
  onFinanceMode: (mode: FinanceMode) => void;
  onOpenChange: (open: boolean) => void;
}

/** Where the selected goods arrive, and how their money is posted. */
export function PostingFields({ stock, hasTools, financeMode, onFinanceMode, onOpenChange }: PostingFieldsProps) {
  // The tool warehouse is offered when both hold: a tool is selected and the place parses as an
  // object. For object:5 with a tool it shows; for warehouse:5 it doesn't. Any mode value but
  // per_line is passed on as single.
  return (
    <>
      <PlacePicker
        label="Куда приходовать"
        required
        list={stock.places}
        value={stock.place}
        onChange={stock.setPlace}
        onOpenChange={onOpenChange}
      />
      {hasTools && parsePlace(stock.place)?.type === 'object' && (
        <>
          <CreatableSelect
            label="Склад регистрации инструментов (необязательно)"
            placeholder="Выберите склад"
            list={stock.warehouses}
            kind="warehouse"
            createLabel="Создать склад"
            toOption={titleOption}
            value={stock.toolWarehouseId}
            onChange={stock.setToolWarehouse}
            onOpenChange={onOpenChange}
          />
          <TextLine
            kind="muted"
            text="Инструменты сразу на объект: регистрируются на основном складе и автоматически перемещаются на выбранный объект."
          />
        </>
      )}
      <SelectField
        label="Деньги"
        options={MODES}
        value={financeMode}
        onChange={(mode) => onFinanceMode(mode === 'per_line' ? mode : 'single')}
      />
      <TextLine kind="muted" text={MODE_HINTS[financeMode]} />
    </>
  );
}
