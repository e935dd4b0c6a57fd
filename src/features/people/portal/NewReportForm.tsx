/*
 * Lets a worker start a report by choosing an object, optionally an order, and typing or dictating
 * a note. useReportForm holds the values and builds the request body from them; NewReportForm
 * draws them and calls `onCreate`, but sends nothing itself. The two are apart so that the values
 * can outlive the drawn form.
 */
import { Text, View } from 'react-native';
import type { WorkerOrder, WorkerReportOptions } from '@/api/people/workerPortal';
import { LockableFields } from '@/core/screen/LockableFields';
import { useForm } from '@/core/screen/useForm';
import { joinParts } from '@/core/text/text';
import { useCardStyles } from '@/features/people/reports/cardStyles';
import { DictationButton, useDictatedText } from '@/features/people/reports/dictation';
import { PrimaryButton } from '@/ui/controls/PrimaryButton';
import { Label } from '@/ui/fields/Label';
import { TextField } from '@/ui/fields/TextField';
import { FilterChips } from '@/ui/filters/FilterChips';
import type { PageLines } from './portal';

/**
 * With no object chosen all orders are offered; with one chosen, only those whose object_id equals
 * it.
 */
const ordersAt = (orders: WorkerOrder[], object: string) =>
  orders.filter(({ object_id }) => !object || object_id === object);

/** The values belong to the tab: closing the form keeps them. */
export function useReportForm(lines: PageLines) {
  const form = useForm({ object: '', order: '' });
  // An empty text is not passed on to the page's error line.
  const note = useDictatedText((text) => text && lines.onError(text));
  const { object, order } = form.values;
  // The note is kept outside the form values, so both have to be emptied.
  const clear = () => {
    form.clear();
    note.clear();
  };
  // An order that isn't chosen and a note of blanks go as null: order '' and note '  ' give two
  // nulls, while ' done ' goes as 'done'. The object is passed as it stands, and the create button
  // waits until one is chosen.
  const body = { work_object_id: object, work_order_id: order || null, note: note.text.trim() || null };
  return { object, order, put: form.put, note, body, clear };
}

/**
 * While `busy` is set the fields are locked and the button shows its loading text, so the values
 * don't change under a request.
 */
interface NewReportFormProps {
  form: ReturnType<typeof useReportForm>;
  options: WorkerReportOptions;
  busy: boolean;
  onCreate: () => unknown;
}

export function NewReportForm({ form, options, busy, onCreate }: NewReportFormProps) {
  const styles = useCardStyles();
  const { object, order, put, note } = form;
  const orders = ordersAt(options.orders, object);

  // Keeps the chosen order only if it belongs to the new object. An order of object A is dropped
  // on a change to B, since its chip would vanish while its id still went into the body. An order
  // chosen before any object stays when its own object is picked.
  const chooseObject = (chosen: string) =>
    put({ object: chosen, order: ordersAt(options.orders, chosen).some(({ id }) => id === order) ? order : '' });

  // The order section disappears when the object has no orders, and pressing the chosen order
  // again clears it, as it is optional. The button asks for an object that is still among the
  // options, so a kept value whose object has since gone can't be sent, and it also waits while
  // the note is pending.
  return (
    <View style={[styles.card, styles.stack]}>
      <LockableFields locked={busy} takesFocus={false} style={styles.stack}>
        <View>
          <Label label="Объект" />
          <FilterChips
            options={options.objects.map(({ id, title, mine }) => ({
              value: id,
              label: joinParts([title, mine && 'мой']),
            }))}
            value={object}
            onChange={chooseObject}
            padded={false}
          />
          {options.objects.length === 0 && (
            <Text style={styles.line}>Активных объектов нет — обратитесь к руководителю</Text>
          )}
        </View>
        {orders.length > 0 && (
          <View>
            <Label label="Наряд (необязательно)" />
            <FilterChips
              options={orders.map(({ id, title }) => ({ value: id, label: title }))}
              value={order}
              onChange={(chosen) => put({ order: chosen === order ? '' : chosen })}
              padded={false}
            />
          </View>
        )}
        <TextField
          label="Заметка"
          placeholder="что сделано на объекте"
          multiline
          value={note.text}
          onChangeText={note.setText}
        />
        <DictationButton title="Надиктовать заметку" dictated={note} />
      </LockableFields>
      <PrimaryButton
        title="Создать отчёт"
        loading={busy}
        loadingText="Создаём…"
        disabled={!options.objects.some(({ id }) => id === object) || note.pending}
        onPress={onCreate}
      />
    </View>
  );
}
