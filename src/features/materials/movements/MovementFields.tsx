/*
 * Supplies the type-dependent parts of the stock movement form: price and VAT, the route, and the
 * linked orders. The draft belongs to the parent; these components keep no copy and report a
 * change as a partial draft through one callback. The movement's type decides which fields appear.
 * Hiding a field doesn't clear its value in the draft, so a value may outlast the field that set
 * it. Choosing a work order can also set the object that the route fields show.
 */
import { Text, View } from 'react-native';
import { parsePlace } from '@/api/stock/places';
import { useSessionStore } from '@/core/session/sessionStore';
import { createStyles } from '@/core/theme/theme';
import type { HubLists } from '@/features/materials/hub/useHubLists';
import { VAT_RATES } from '@/features/stock/rules/vat';
import { RetryLine } from '@/ui/controls/RetryLine';
import { NumberField, PrimaryButton, SearchableSelectField, SelectField } from '@/ui/fields/fields';
import { CreatableSelect, titleOption } from '@/ui/pickers/CreatableSelect';
import { ObjectPicker } from '@/ui/pickers/ObjectPicker';
import { PlacePicker } from '@/ui/pickers/PlacePicker';
import { RecipientPicker } from '@/ui/pickers/RecipientPicker';
import { withChosen } from '@/ui/pickers/withChosen';
import { arrives, type MovementDraft, withWorkOrder } from './movementDraft';

/** The parts of the movement form that differ by the movement's type. */

interface FieldsProps {
  draft: MovementDraft;
  /**
   * Takes only the changed fields, so a caller must merge them into the draft and not replace it.
   */
  put: (some: Partial<MovementDraft>) => void;
  lists: HubLists;
}

/**
 * The constant assertion keeps the modes as literals, which lets a pressed button's mode go into
 * the draft as it is.
 */
const VAT_MODES = [
  { mode: 'exclusive', title: 'НДС сверху' },
  { mode: 'inclusive', title: 'НДС включён' },
] as const;

export function PriceFields({ draft, put }: Omit<FieldsProps, 'lists'>) {
  const styles = useStyles();
  const { type, price, vatMode, vatRate } = draft;
  // A price is asked for only when goods arrive. Of the arriving types, just the receipt goes on
  // to show VAT.
  if (!arrives(type)) return null;
  // The label checks the type as well as the mode, since the draft may hold «inclusive» while
  // another type, which has no VAT fields, is on screen.
  return (
    <>
      <NumberField
        label={type === 'receipt' && vatMode === 'inclusive' ? 'Цена с НДС, ₽' : 'Цена за единицу, ₽'}
        placeholder="например: 350"
        value={price}
        onChangeText={(text) => put({ price: text })}
      />
      {type === 'receipt' && (
        <>
          <View style={styles.modes}>
            {VAT_MODES.map(({ mode, title }) => (
              <PrimaryButton
                quick
                key={mode}
                title={title}
                variant={mode === vatMode ? 'primary' : 'secondary'}
                style={styles.mode}
                onPress={() => put({ vatMode: mode })}
              />
            ))}
          </View>
          <SelectField
            label="Ставка НДС"
            options={VAT_RATES}
            unlisted={`${vatRate}%`}
            value={vatRate}
            onChange={(rate) => put({ vatRate: rate })}
          />
        </>
      )}
    </>
  );
}

/** Where the goods come from and where, or to whom, they go. */
export function RouteFields({ draft, put, lists }: FieldsProps) {
  const styles = useStyles();
  // The pickers need a text, so a session without an organization gives an empty one.
  const organizationId = useSessionStore((session) => session.organizationId) ?? '';
  const { type, from, to, expenseObjectId } = draft;
  // Undefined until the work orders have loaded, or when none is chosen; the pickers then work
  // with the plain list of objects.
  const order = lists.workOrders.data?.find(({ id }) => id === draft.workOrderId);
  // The order brings its object's id and title along, so the object can be offered even if the
  // loaded list lacks it. An order without an object adds nothing.
  const orderObject = order?.object_id ? { id: order.object_id, title: order.object_title ?? '' } : undefined;
  const objects = withChosen(lists.objects, orderObject);
  // An object set by a work order is sent whatever the destination, so it is shown too.
  const hasExpenseObject = type === 'receipt' && (parsePlace(to)?.type === 'warehouse' || expenseObjectId !== '');
  // A receipt has no source place and offers an optional supplier instead. Its expense object is
  // asked for when the goods go to a warehouse, because a warehouse doesn't tell which object
  // bears the cost; a receipt straight to an object hides the field unless one is already set. An
  // issue names both a recipient and an object. The draft holds an empty text for no expense
  // object, while the picker is given null.
  return (
    <>
      {type !== 'receipt' && (
        <PlacePicker label="Откуда" required list={lists.places} value={from} onChange={(ref) => put({ from: ref })} />
      )}
      {arrives(type) && (
        <PlacePicker label="Куда" required list={lists.places} value={to} onChange={(ref) => put({ to: ref })} />
      )}
      {type === 'receipt' && (
        <RecipientPicker
          organizationId={organizationId}
          types={['counterparty']}
          label="Поставщик (для расхода)"
          hint="Контрагент, у которого закуплен материал"
          required={false}
          value={draft.supplier}
          onChange={(supplier) => put({ supplier })}
        />
      )}
      {hasExpenseObject && (
        <View>
          <ObjectPicker
            label="Объект расхода (закупка)"
            none="Без объекта (на организацию)"
            placeholder="На какой объект отнести закупку"
            list={objects}
            value={expenseObjectId || null}
            onChange={(id) => put({ expenseObjectId: id })}
          />
          <Text style={styles.note}>Если указана цена, поступление создаст расход в «Деньгах»: количество × цена.</Text>
        </View>
      )}
      {type === 'issue' && (
        <>
          <RecipientPicker
            organizationId={organizationId}
            value={draft.recipient}
            onChange={(recipient) => put({ recipient })}
          />
          <ObjectPicker
            required
            list={objects}
            value={draft.issueObjectId}
            onChange={(id) => put({ issueObjectId: id })}
          />
        </>
      )}
    </>
  );
}

/** The purchase order and the work order that the movement counts towards. */
export function OrderFields({ draft, put, lists: { purchaseOrders, workOrders } }: FieldsProps) {
  const { type } = draft;
  // Orders that haven't loaded count as none, so the picker below stays hidden until there is
  // something to choose.
  const orders = (purchaseOrders.data ?? []).map(({ id, number, counterparty_name }) => ({
    value: id,
    label: `${number} · ${counterparty_name || 'без поставщика'}`,
  }));
  // The picker gives only an id, but the object comes from the order's record, so the record is
  // looked up first. An id that isn't in the list passes undefined on.
  const chooseWorkOrder = (chosen: string) => {
    const order = workOrders.data?.find(({ id }) => id === chosen);
    // The movement's type goes along because the change may reach beyond the order's own id.
    // Writing just the id here would lose the object that comes with it.
    put(withWorkOrder(type, order));
  };
  // Purchase orders concern receipts alone, and their retry line stands outside the picker, which
  // is hidden when a failed load leaves no orders. The option with an empty value lets a chosen
  // order be taken back. A write-off is offered neither kind of order.
  return (
    <>
      {type === 'receipt' && <RetryLine text={purchaseOrders.error} onRetry={purchaseOrders.reload} padded={false} />}
      {type === 'receipt' && orders.length > 0 && (
        <SearchableSelectField
          label="Заказ поставщику (необязательно)"
          placeholder="без заказа — приёмка не закрывает план"
          options={[{ value: '', label: 'Без заказа' }, ...orders]}
          value={draft.purchaseOrderId || null}
          onChange={(id) => put({ purchaseOrderId: id })}
        />
      )}
      {type !== 'write_off' && (
        <CreatableSelect
          label="Наряд (необязательно)"
          placeholder="без наряда"
          none="Без наряда"
          list={workOrders}
          toOption={titleOption}
          value={draft.workOrderId || null}
          onChange={chooseWorkOrder}
        />
      )}
    </>
  );
}

/**
 * Equal flex gives the two VAT buttons the same width, whatever the length of their titles.
 */
const useStyles = createStyles(({ colors, fonts }) => ({
  modes: { flexDirection: 'row', gap: 8 },
  mode: { flex: 1, paddingHorizontal: 8 },
  note: { marginTop: 6, fontSize: fonts.sm, color: colors.textSecondary },
}));
