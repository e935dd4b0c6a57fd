/*
 * Lists the directions, each with buttons to edit and to block it. One form serves both creating
 * and editing: `useEdited` joins the parent's create flag with the row picked here, and the form
 * tells the cases apart by whether it gets a direction. Saving reloads the list.
 */
import { blockDirection, createDirection, type Direction, getDirections, updateDirection } from '@/api/admin/admin';
import { useForm } from '@/core/screen/useForm';
import { useLoad } from '@/core/screen/useLoad';
import { useRecord } from '@/core/screen/useRecord';
import { TextField } from '@/ui/fields/fields';
import { AdminList } from './AdminList';
import { EDIT, lockButton } from './rowButtons';
import { SaveSheet } from './SaveSheet';
import { type TabProps, useEdited } from './tabs';

export function DirectionsTab(props: TabProps) {
  const directions = useLoad([], getDirections, 'Не удалось загрузить данные');
  const form = useEdited<Direction>(props);
  return (
    <>
      <AdminList
        list={directions}
        emptyText="Направлений нет"
        row={(direction) => ({
          title: direction.title,
          buttons: [
            { ...EDIT, onPress: () => form.edit(direction) },
            { ...lockButton(direction, { send: blockDirection }), label: 'Заблокировать' },
          ],
        })}
      />
      {form.open && <DirectionForm direction={form.edited} onSaved={directions.reload} onClose={form.close} />}
    </>
  );
}

interface DirectionFormProps {
  /** None for a new one. */
  direction?: Direction;
  onSaved: () => unknown;
  onClose: () => void;
}

/**
 * `direction` settles the captions and the request: with one its id is updated, without one a new
 * direction is created. The rest of the props go on to `SaveSheet`.
 */
function DirectionForm({ direction, ...sheet }: DirectionFormProps) {
  // Reads the list anew and picks the record by id, so the field is filled from the server's
  // answer and not from the row. If the id is no longer in the list, `find` gives undefined.
  const stored = useRecord(direction, async ({ id }) => (await getDirections()).find((one) => one.id === id));
  const form = useForm({ title: stored.data?.title ?? '' });
  // The trimmed title is used for both the check and the request, so a title of spaces counts as
  // missing and is never sent.
  const title = form.values.title.trim();
  return (
    <SaveSheet
      {...sheet}
      title={direction ? 'Направление: правка' : 'Новое направление'}
      submit={direction ? 'Сохранить' : 'Создать'}
      load={stored}
      fault={title ? undefined : 'Укажите название направления'}
      send={() => (direction ? updateDirection(direction.id, title) : createDirection(title))}
      done={direction ? 'Направление обновлено' : 'Направление создано'}
      fail="Не удалось сохранить"
    >
      <TextField label="Название" required {...form.text('title')} />
    </SaveSheet>
  );
}
