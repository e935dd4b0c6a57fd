/*
 * Shows the form that posts one stock movement, with all entries held in a single draft. The field
 * groups read that draft and report changes through put, so what was entered for one type survives
 * a switch to another. On submit, readMovement turns a copy of the draft into the payload or into
 * the first error; an error goes to the sheet, and a payload goes through run to postMovement. On
 * closing, the draft is handed back to the parent, which supplies it again as start.
 */
import { useState } from 'react';
import { MOVEMENT_LABELS, type MovementType, postMovement } from '@/api/stock/movements';
import { nowIsoLocal } from '@/core/text/format';
import type { HubLists } from '@/features/materials/hub/useHubLists';
import { DateTimeField, NumberField, TextField } from '@/ui/fields/fields';
import { FilterChips } from '@/ui/filters/FilterChips';
import { FormSheet } from '@/ui/sheets/FormSheet';
import { useSheetAction } from '@/ui/sheets/useSheetAction';
import { MaterialHint } from './MaterialHint';
import { MaterialPicker } from './MaterialPicker';
import { OrderFields, PriceFields, RouteFields } from './MovementFields';
import { type MovementDraft, readMovement } from './movementDraft';

interface MovementSheetProps {
  start: MovementDraft;
  lists: HubLists;
  /** Gets the entries for the next opening, whether the movement was posted or not. */
  onClose: (kept: MovementDraft) => void;
  onPosted: () => void;
}

/**
 * The guard gives Object.keys its narrower type, so that the labels can be looked up without a
 * cast. The chips follow the key order of MOVEMENT_LABELS.
 */
const isType = (key: string): key is MovementType => key in MOVEMENT_LABELS;
const TYPES = Object.keys(MOVEMENT_LABELS)
  .filter(isType)
  .map((value) => ({ value, label: MOVEMENT_LABELS[value] }));

/** An order that was closed since it was chosen no longer shows in its field, so it isn't sent either. */
const stillOpen = (chosen: string, open?: readonly { id: string }[]) =>
  open?.some(({ id }) => id === chosen) ? chosen : '';

export function MovementSheet({ start, lists, onClose, onPosted }: MovementSheetProps) {
  // start is read on mount only; a later change of the prop doesn't reach an open form.
  const [draft, setDraft] = useState(start);
  // The function itself is passed, so it runs once on mount and the default time stands still
  // while the form is open.
  const [openedAt] = useState(nowIsoLocal);
  const { run, setError, sheet } = useSheetAction({ onClose: () => onClose(draft), onSaved: onPosted });

  const put = (some: Partial<MovementDraft>) => setDraft((before) => ({ ...before, ...some }));
  const material = lists.materials.data?.find(({ id }) => id === draft.materialId);
  // Only null falls back to the opening time. A cleared field is an empty string, which stays
  // empty and is refused by readMovement. The date field writes to the draft only a text that
  // differs from this one, so an echo of the default leaves the draft at null.
  const moment = draft.moment ?? openedAt;
  const isWriteOff = draft.type === 'write_off';

  // The message may be about a field that the new type doesn't show, so it goes away with the old
  // type.
  const chooseType = (type: MovementType) => {
    put({ type });
    setError(undefined);
  };

  const saveMovement = () => {
    // The checked ids go into the copy that is read below; the draft itself keeps what was picked.
    const workOrderId = stillOpen(draft.workOrderId, lists.workOrders.data);
    const purchaseOrderId = stillOpen(draft.purchaseOrderId, lists.purchaseOrders.data);
    const { value: body, error } = readMovement({ ...draft, moment, workOrderId, purchaseOrderId }, material?.unit);
    if (!body) return setError(error);
    return run({
      send: (org) => postMovement(org, body),
      done: 'Движение проведено',
      fail: 'Не удалось провести движение',
    });
  };

  return (
    <FormSheet {...sheet} kept title="Провести движение" submit="Провести" onSubmit={saveMovement}>
      <FilterChips options={TYPES} value={draft.type} onChange={chooseType} padded={false} />
      <MaterialPicker
        detailed
        list={lists.materials}
        value={draft.materialId}
        onChange={(materialId) => put({ materialId })}
      />
      {material && <MaterialHint material={material} />}
      <NumberField
        label="Количество"
        required
        placeholder="например: 10"
        value={draft.quantity}
        onChangeText={(quantity) => put({ quantity })}
      />
      <PriceFields draft={draft} put={put} />
      <DateTimeField value={moment} onChangeText={(typed) => typed !== moment && put({ moment: typed })} />
      <RouteFields draft={draft} put={put} lists={lists} />
      <OrderFields draft={draft} put={put} lists={lists} />
      <TextField
        label={isWriteOff ? 'Причина списания' : 'Комментарий'}
        required={isWriteOff}
        placeholder={isWriteOff ? 'например: бой при доставке' : 'например: наряд №12'}
        multiline
        value={draft.comment}
        onChangeText={(comment) => put({ comment })}
      />
    </FormSheet>
  );
}
