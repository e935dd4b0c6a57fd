/*
 * Shows the form that reserves a quantity of a material at a place, if wanted for an object. The
 * entries are strings held by useForm; save checks them, builds the request body and hands it to
 * run. Checking stops at the first fault, which setError shows in the sheet, and nothing is sent
 * then.
 */
import { parsePlace } from '@/api/stock/places';
import { createReservation } from '@/api/stock/stock';
import { useForm } from '@/core/screen/useForm';
import type { HubLists } from '@/features/materials/hub/useHubLists';
import { NumberField, TextField } from '@/ui/fields/fields';
import { ObjectPicker } from '@/ui/pickers/ObjectPicker';
import { PlacePicker } from '@/ui/pickers/PlacePicker';
import { FormSheet } from '@/ui/sheets/FormSheet';
import { useSheetAction } from '@/ui/sheets/useSheetAction';
import { MaterialPicker } from './MaterialPicker';
import { readQuantity } from './movementDraft';

interface ReservationSheetProps {
  lists: HubLists;
  onClose: () => void;
  onSaved: () => unknown;
}

export function ReservationSheet({ lists, onClose, onSaved }: ReservationSheetProps) {
  const form = useForm({ materialId: '', place: '', quantity: '', objectId: '', comment: '' });
  const { run, setError, sheet } = useSheetAction({ onClose, onSaved });

  // The checks follow the order of the fields on the form, so with several of them empty the
  // message names the topmost. Each return also narrows the type for the body below.
  const save = () => {
    const { materialId, objectId, comment } = form.values;
    // The picker holds a place as one string of type and id: "warehouse:w" becomes location_type
    // "warehouse" and location_id "w".
    const place = parsePlace(form.values.place);
    const quantity = readQuantity(form.values.quantity);
    if (!materialId) return setError('Выберите материал');
    if (!place) return setError('Укажите место');
    if (quantity.error !== undefined) return setError(quantity.error);
    // The optional entries are sent as null when empty. A comment of spaces alone counts as empty,
    // since it is trimmed first.
    const body = {
      material_id: materialId,
      quantity: quantity.value,
      location_type: place.type,
      location_id: place.id,
      work_object_id: objectId || null,
      comment: comment.trim() || null,
    };
    return run({
      send: (org) => createReservation(org, body),
      done: 'Материал зарезервирован',
      fail: 'Не удалось зарезервировать',
    });
  };

  return (
    <FormSheet {...sheet} title="Резерв материала" submit="Зарезервировать" onSubmit={save}>
      <MaterialPicker {...form.pick('materialId')} list={lists.materials} />
      <PlacePicker {...form.pick('place')} label="Где лежит" required list={lists.places} />
      <NumberField {...form.text('quantity')} label="Количество" required placeholder="сколько обещано" />
      <ObjectPicker {...form.pick('objectId')} label="Под объект (необязательно)" list={lists.objects} />
      <TextField {...form.text('comment')} label="Комментарий" multiline />
    </FormSheet>
  );
}
