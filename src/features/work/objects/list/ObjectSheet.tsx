/*
 * Form sheet that creates a work object or edits the one it is given. For an edit the object is
 * fetched anew by its id, and the form's texts come from that record; the list passed in supplies
 * the parents on offer. Saving turns the texts back into one request body, shared by create and
 * update, and hands it to the sheet action, which also gets the list's reload to run after a save.
 */
import { type TimesheetWorker, workerOption } from '@/api/people/workers';
import {
  createWorkObject,
  getWorkObject,
  OBJECT_TYPE_LABELS,
  updateWorkObject,
  type WorkObject,
} from '@/api/work/workObjects';
import { useForm } from '@/core/screen/useForm';
import type { Choices } from '@/core/screen/useList';
import { useRecord } from '@/core/screen/useRecord';
import { useSessionStore } from '@/core/session/sessionStore';
import { dayRu } from '@/core/text/format';
import { readDate } from '@/core/text/read';
import { DateField, SelectField, TextField } from '@/ui/fields/fields';
import { labelOptions } from '@/ui/fields/options';
import { LoadedSelect } from '@/ui/pickers/LoadedSelect';
import { FormSheet } from '@/ui/sheets/FormSheet';
import { useSheetAction } from '@/ui/sheets/useSheetAction';
import { possibleParents } from './objectTree';

interface ObjectSheetProps {
  /** The one to change; a new one without it. */
  object?: WorkObject;
  objects: Choices<WorkObject>;
  workers: Choices<TimesheetWorker>;
  onClose: () => void;
}

const TYPES = labelOptions(OBJECT_TYPE_LABELS);

/**
 * An empty text stands for "not set" here, and the save turns it back into null. The type has no
 * empty state: `||` makes both a missing and an empty one TEMPORARY.
 */
const objectTexts = (object?: WorkObject) => ({
  title: object?.title ?? '',
  type: object?.type || 'TEMPORARY',
  address: object?.address ?? '',
  parent: object?.parent_id ?? '',
  responsible: object?.responsible_id ?? '',
  start: dayRu(object?.date_start),
  end: dayRu(object?.date_end),
});

export function ObjectSheet({ object, objects, workers, onClose }: ObjectSheetProps) {
  const hasOrganization = useSessionStore((session) => Boolean(session.organizationId));
  // The copy in the list may be older than the server's. As a save sends back every field,
  // starting from that copy could undo what others have changed since.
  const stored = useRecord(object, ({ id }) => getWorkObject(id));
  const form = useForm(objectTexts(stored.data));
  const { run, sheet } = useSheetAction({ onClose, onSaved: objects.reload });

  const { title, type, address, parent, responsible } = form.values;
  // Read on each render, not just on save, because an error here also decides whether the date
  // fields are shown.
  const start = readDate(form.values.start, 'Дата начала');
  const end = readDate(form.values.end, 'Дата окончания');
  // The dates are sent even when hidden, so one that stops the save stays in sight.
  const showsDates = type !== 'PERMANENT' || Boolean(start.error || end.error);
  // Stays undefined until the objects have loaded, so that "not loaded" is not passed on as "no
  // parent possible".
  const parents = objects.data && possibleParents(objects.data, object?.id);

  const save = () => {
    // Shaped like the result of readDate, so form.read can take the title and both dates together.
    // A title of nothing but spaces counts as missing.
    const name = title.trim() ? { value: title.trim() } : { error: 'Укажите название' };
    const typed = form.read<{ title: string; start: string | null; end: string | null }>({ title: name, start, end });
    if (!typed) return;
    // The body holds all the fields, also those left untouched and dates hidden by the type. Blank
    // ones go as null: an address of two spaces is trimmed to '' and sent as null.
    const body = {
      title: typed.title,
      type,
      address: address.trim() || null,
      parent_id: parent || null,
      responsible_id: responsible || null,
      date_start: typed.start,
      date_end: typed.end,
    };
    return run({
      send: async (organization_id) => {
        // An update is addressed by the object's id, so just a new object needs the organization.
        await (object ? updateWorkObject(object.id, body) : createWorkObject({ organization_id, ...body }));
      },
      done: object ? 'Объект обновлён' : 'Объект создан',
      fail: 'Не удалось сохранить',
    });
  };

  return (
    <FormSheet
      {...sheet}
      title={object ? 'Объект: правка' : 'Новый объект'}
      submit={object ? 'Сохранить' : 'Создать'}
      onSubmit={save}
      disabled={!hasOrganization}
      load={stored}
    >
      <TextField {...form.text('title')} label="Название" required placeholder="например: Стройплощадка на Садовой" />
      <SelectField {...form.pick('type')} label="Тип" options={TYPES} />
      <TextField {...form.text('address')} label="Адрес" />
      <LoadedSelect
        {...form.pick('parent')}
        label="Родительский объект"
        placeholder="нет (верхний уровень)"
        // One that was made since the list was read is not among the options.
        unlisted={stored.data?.parent_title ?? undefined}
        list={{ ...objects, data: parents }}
        toOption={(one) => ({ value: one.id, label: one.title })}
      />
      <LoadedSelect
        {...form.pick('responsible')}
        label="Ответственный"
        placeholder="не назначен"
        // One who was archived since is not among the options, yet still answers for the object.
        unlisted={stored.data?.responsible_name ?? undefined}
        list={workers}
        toOption={workerOption}
      />
      {showsDates && (
        <>
          <DateField {...form.text('start')} label="Дата начала" />
          <DateField {...form.text('end')} label="Дата окончания" />
        </>
      )}
    </FormSheet>
  );
}
