/*
 * Form sheet that creates a work order. What is typed or picked is kept as text and read into
 * numbers and dates when the form is submitted; the two tick boxes are held apart as booleans. The
 * title is checked first, then the amount and the dates, and an error ends the submit before any
 * request. The request itself runs through the sheet action, which is also given the callbacks for
 * closing and for a finished save.
 */
import { useState } from 'react';
import type { WorkObject } from '@/api/work/workObjects';
import { createWorkOrder, PAYMENT_MODE_LABELS } from '@/api/work/workOrders';
import { useForm } from '@/core/screen/useForm';
import type { Choices } from '@/core/screen/useList';
import { useSessionStore } from '@/core/session/sessionStore';
import { readAll, readDate, readNumber } from '@/core/text/read';
import { SideBySide } from '@/ui/cards/SideBySide';
import { TickBox } from '@/ui/controls/TickBox';
import { DateField, NumberField, SelectField, TextField } from '@/ui/fields/fields';
import { labelOptions } from '@/ui/fields/options';
import { ObjectPicker } from '@/ui/pickers/ObjectPicker';
import { FormSheet } from '@/ui/sheets/FormSheet';
import { useSheetAction } from '@/ui/sheets/useSheetAction';

const PAYMENT_MODES = labelOptions(PAYMENT_MODE_LABELS);

interface NewOrderSheetProps {
  objects: Choices<WorkObject>;
  /**
   * Called after the order has been saved, for instance to read the list of orders again.
   */
  onCreated: () => unknown;
  onClose: () => void;
}

export function NewOrderSheet({ objects, onCreated, onClose }: NewOrderSheetProps) {
  // An order is created within an organization, so the submit button is off while the session has
  // none.
  const hasOrganization = useSessionStore((session) => Boolean(session.organizationId));
  // The payment mode starts at a real choice, so it needs no check on submit; the other fields may
  // stay empty, except the title.
  const form = useForm({ title: '', object: '', description: '', amount: '', mode: 'fixed', start: '', end: '' });
  const [needsPhotos, setNeedsPhotos] = useState(false);
  const [needsConfirmation, setNeedsConfirmation] = useState(false);
  const { run, setError, sheet } = useSheetAction({ onClose, onSaved: onCreated });

  const create = () => {
    const { title, object, description, amount, mode, start, end } = form.values;
    if (!title.trim()) return setError('Укажите название');
    // The keys are already those of the request, so the values read can be spread into it as they
    // are. When one of the three can't be read there is no value, and its error goes to the sheet.
    const { value: typed, error } = readAll({
      total_budget: readNumber(amount, 'Сумма', { signed: true }),
      start_date: readDate(start, 'Срок с'),
      end_date: readDate(end, 'Срок по'),
    });
    if (!typed) return setError(error);
    // Optional texts left blank go as null: no object picked, or a description of spaces alone.
    // The title is trimmed here again, since the check above did not change it.
    return run({
      send: (organization_id) =>
        createWorkOrder({
          ...typed,
          organization_id,
          title: title.trim(),
          object_id: object || null,
          description: description.trim() || null,
          payment_mode: mode,
          requires_photo_fixation: needsPhotos,
          requires_execution_confirmation: needsConfirmation,
        }),
      done: 'Наряд заведён',
      fail: 'Не удалось сохранить',
    });
  };

  return (
    <FormSheet {...sheet} title="Новый наряд" submit="Создать" onSubmit={create} disabled={!hasOrganization}>
      <TextField {...form.text('title')} label="Название" required placeholder="например: Кладка перегородок" />
      <ObjectPicker {...form.pick('object')} list={objects} placeholder="не указан" />
      <TextField {...form.text('description')} label="Объём работ / описание" multiline />
      <NumberField {...form.text('amount')} label="Сумма, ₽ (справочно)" />
      <SelectField {...form.pick('mode')} label="Оплата" options={PAYMENT_MODES} />
      <SideBySide>
        <DateField {...form.text('start')} label="Срок с" />
        <DateField {...form.text('end')} label="Срок по" />
      </SideBySide>
      <TickBox label="Требуется фотофиксация" checked={needsPhotos} onChange={setNeedsPhotos} />
      <TickBox
        label="Оплата после подтверждения исполнения"
        checked={needsConfirmation}
        onChange={setNeedsConfirmation}
      />
    </FormSheet>
  );
}
