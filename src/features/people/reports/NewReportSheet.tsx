/*
 * Creates a worker's report for an object, with an optional work order and note. The chosen object
 * limits which orders are offered, and changing it can clear an order already chosen. After the
 * object is checked the report is sent, and the created one goes to onCreated.
 */
import { createWorkerReport, type WorkerReport } from '@/api/people/workerReports';
import { getWorkOrders, type WorkOrder } from '@/api/work/workOrders';
import { useForm } from '@/core/screen/useForm';
import { useList } from '@/core/screen/useList';
import { TextField } from '@/ui/fields/TextField';
import { CreatableSelect, titleOption } from '@/ui/pickers/CreatableSelect';
import { ObjectPicker } from '@/ui/pickers/ObjectPicker';
import { FormSheet } from '@/ui/sheets/FormSheet';
import { useSheetAction } from '@/ui/sheets/useSheetAction';

/**
 * Lets an order through when no object is chosen, when the order has no object, or when the two
 * match. With object 'a' chosen, orders of 'a' and those without an object fit, and one of 'b'
 * does not.
 */
const fits = (order: WorkOrder, object: string) => !object || !order.object_id || order.object_id === object;

interface NewReportSheetProps {
  onClose: () => void;
  /**
   * The report may be missing, so the receiver has to manage without it.
   */
  onCreated: (report?: WorkerReport | null) => unknown;
}

export function NewReportSheet({ onClose, onCreated }: NewReportSheetProps) {
  // Empty strings mean not chosen; they are turned into null for the order and the note when the
  // report is sent.
  const form = useForm({ object: '', order: '', note: '' });
  const orders = useList([], getWorkOrders, 'Не удалось загрузить наряды');
  const { run, sheet } = useSheetAction({ onClose });
  const { object, order, note } = form.values;

  // Replaces the picker's own change handler, since the order has to be looked at together with
  // the object.
  const chooseObject = (chosen: string) => {
    // Until the orders are loaded, or if the chosen one is not among them, nothing is found and
    // the order is kept.
    const isForeign = orders.data?.some((one) => one.id === order && !fits(one, chosen));
    // Both fields are put in one step, so no render shows the new object with an order that
    // belongs to another.
    form.put({ object: chosen, order: isForeign ? '' : order });
  };
  // The object is the only required field; without it the message appears at its picker and run is
  // not called.
  const save = () =>
    form.check({ object: !object && 'Выберите объект' }) &&
    run({
      send: () =>
        createWorkerReport({ work_object_id: object, work_order_id: order || null, note: note.trim() || null }),
      done: 'Отчёт создан',
      fail: 'Не удалось создать отчёт',
      // Passes on the reply, so the parent can go straight to the new report.
      then: (report) => onCreated(report),
    });

  return (
    <FormSheet {...sheet} title="Новый отчёт работника" submit="Создать и снимать кадры" onSubmit={save}>
      <ObjectPicker required placeholder="выберите объект" {...form.pick('object')} onChange={chooseObject} />
      <CreatableSelect
        label="Наряд"
        placeholder="без наряда"
        kind="work_order"
        createLabel="Создать наряд"
        list={orders}
        toOption={(one) => (fits(one, object) ? titleOption(one) : null)}
        {...form.pick('order')}
      />
      <TextField label="Заметка" placeholder="что сделано" multiline {...form.text('note')} />
    </FormSheet>
  );
}
