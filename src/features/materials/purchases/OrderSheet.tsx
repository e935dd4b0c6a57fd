/*
 * Shows the form that creates a purchase order: a supplier, an expected date, a comment and any
 * number of material lines. The whole form is one draft, changed through put for the order and
 * putLine for a single line. On submit, readOrder gives either the body to send or the error to
 * show. After a successful request the new order's id goes to the parent, which decides where to
 * go next; on closing, the parent gets the draft instead.
 */
import { useState } from 'react';
import { View } from 'react-native';
import type { Id } from '@/api/common/types';
import type { Material } from '@/api/materials/materials';
import { createPurchaseOrder } from '@/api/materials/purchaseOrders';
import type { Lead } from '@/core/screen/useAction';
import type { Choices } from '@/core/screen/useList';
import { createStyles } from '@/core/theme/theme';
import { MaterialPicker } from '@/features/materials/movements/MaterialPicker';
import { PrimaryButton } from '@/ui/controls/PrimaryButton';
import { DateField, NumberField, TextField } from '@/ui/fields/fields';
import { CreatableSelect, titleOption } from '@/ui/pickers/CreatableSelect';
import { FormLines } from '@/ui/sheets/FormLines';
import { FormSheet } from '@/ui/sheets/FormSheet';
import { useSheetAction } from '@/ui/sheets/useSheetAction';
import { EMPTY_LINE, type OrderDraft, type OrderLineDraft, readOrder } from './orderDraft';

interface OrderSheetProps {
  start: OrderDraft;
  materials: Choices<Material>;
  suppliers: Choices<{ id: Id; title: string }>;
  /** Gets what the next opening starts from. */
  onClose: (kept: OrderDraft) => void;
  /**
   * The id is undefined when the request gave no order back. The lead comes from the action and is
   * passed on as it is.
   */
  onCreated: (id: Id | undefined, lead: Lead) => unknown;
}

export function OrderSheet({ start, materials, suppliers, onClose, onCreated }: OrderSheetProps) {
  const styles = useStyles();
  // start counts only on mount, so the parent can't change an open form through it.
  const [draft, setDraft] = useState(start);
  const { run, setError, sheet } = useSheetAction({ onClose: () => onClose(draft) });

  // The change is merged into the latest state, not into the draft of this render, so two changes
  // made in one go are both kept.
  const put = (some: Partial<OrderDraft>) => setDraft((before) => ({ ...before, ...some }));
  // Only the line at the index is copied and changed; the others stay the same objects. The copy
  // matters because added lines all start as the one shared EMPTY_LINE, and writing to it directly
  // would change each line still equal to it. For example, putLine(1, { price: '5' }) sets the
  // price of the second line and keeps its material and quantity.
  const putLine = (index: number, some: Partial<OrderLineDraft>) =>
    setDraft((before) => ({
      ...before,
      lines: before.lines.map((line, at) => (at === index ? { ...line, ...some } : line)),
    }));

  // A draft that can't be read stops here with its message, and no request is made.
  const create = () => {
    const { value: body, error } = readOrder(draft);
    if (!body) return setError(error);
    // There is no "done" text here: what follows a success is left to onCreated.
    return run({
      send: (org) => createPurchaseOrder(org, body),
      fail: 'Не удалось создать заказ',
      then: (order, lead) => onCreated(order?.id, lead),
    });
  };

  return (
    <FormSheet {...sheet} kept title="Заказ поставщику" submit="Создать заказ" onSubmit={create}>
      <CreatableSelect
        label="Поставщик"
        kind="counterparty"
        createLabel="Создать контрагента"
        list={suppliers}
        toOption={titleOption}
        value={draft.supplierId}
        onChange={(supplierId) => put({ supplierId })}
      />
      <DateField label="Ожидаем к" value={draft.expected} onChangeText={(expected) => put({ expected })} />
      <FormLines
        lines={draft.lines}
        // Lines are only ever added at the end.
        keyOf={(_, index) => index}
        draw={(line, index) => (
          <View style={styles.line}>
            <MaterialPicker
              label={`Материал ${index + 1}`}
              list={materials}
              value={line.materialId}
              onChange={(materialId) => putLine(index, { materialId })}
            />
            <View style={styles.pair}>
              <NumberField
                label="Кол-во"
                value={line.quantity}
                onChangeText={(quantity) => putLine(index, { quantity })}
                style={styles.half}
              />
              <NumberField
                label="Цена, ₽"
                value={line.price}
                onChangeText={(price) => putLine(index, { price })}
                style={styles.half}
              />
            </View>
          </View>
        )}
      />
      <PrimaryButton
        quick
        title="＋ Ещё строка"
        variant="secondary"
        onPress={() => put({ lines: [...draft.lines, EMPTY_LINE] })}
      />
      <TextField label="Комментарий" multiline value={draft.comment} onChangeText={(comment) => put({ comment })} />
    </FormSheet>
  );
}

/**
 * The quantity and price fields share the row's width equally, with the theme's gap between them.
 */
const useStyles = createStyles(({ sizes }) => ({
  line: { gap: 8 },
  pair: { flexDirection: 'row', gap: sizes.gap },
  half: { flex: 1 },
}));
