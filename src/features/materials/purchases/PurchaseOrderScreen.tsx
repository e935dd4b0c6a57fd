/*
 * Shows one purchase order as a card, with buttons for the steps that its status allows. The
 * loaded order is the single source for both: a step sends its request and puts the order from the
 * reply into the load, which redraws the card and picks the buttons anew. A failed step leaves its
 * message above the card.
 */
import { useState } from 'react';
import { View } from 'react-native';
import type { Id } from '@/api/common/types';
import { cancelPurchaseOrder, getPurchaseOrder, sendPurchaseOrder } from '@/api/materials/purchaseOrders';
import { asShown } from '@/core/screen/asShown';
import { useAction } from '@/core/screen/useAction';
import { useLoad } from '@/core/screen/useLoad';
import { createStyles } from '@/core/theme/theme';
import { PageShell } from '@/features/shell/PageShell';
import { CardPage } from '@/ui/cards/CardPage';
import { OperationCard } from '@/ui/cards/OperationCard';
import { PrimaryButton } from '@/ui/controls/PrimaryButton';
import { FieldError } from '@/ui/fields/FieldError';
import { useParam } from '@/ui/hooks/useParams';
import { buildOrderCardModel } from './orderCard';

/**
 * Fills the card while there is no order to show: before the id is known, during loading and after
 * a failed load.
 */
const UNREAD = { title: 'Заказ', sections: [] };

/**
 * A draft can be sent or cancelled, a sent order only cancelled, and any other status gets no
 * buttons. The title also serves as React key and as the action's key, so titles must differ.
 */
const STEPS = [
  { title: 'Отправить поставщику', variant: 'primary', from: ['draft'], send: sendPurchaseOrder },
  { title: 'Отменить заказ', variant: 'secondary', from: ['draft', 'sent'], send: cancelPurchaseOrder },
] as const;

export function PurchaseOrderScreen() {
  // The card is keyed by this id, so another order mounts a new card and doesn't inherit the
  // refusal or the busy state of the one before.
  const id = useParam('id');
  return (
    <PageShell title="Заказ поставщику" backMode="history" backTo="/purchases" backLabel="Закупки">
      {id ? <OrderCard key={id} id={id} /> : <OperationCard {...UNREAD} loading />}
    </PageShell>
  );
}

function OrderCard({ id }: { id: Id }) {
  const styles = useStyles();
  const action = useAction();
  const [refusal, setRefusal] = useState<string>();
  const load = useLoad([], (org) => getPurchaseOrder(org, id), 'Не удалось открыть заказ', { about: id });

  // The action's key is the step's title, so the spinner shows on the pressed button while busy
  // disables both.
  const take = ({ title, send }: (typeof STEPS)[number]) =>
    action.run({
      key: title,
      send: (org) => asShown(load, buildOrderCardModel, () => send(org, id)),
      fail: 'Не удалось изменить заказ',
      showError: setRefusal,
      // An empty result leaves the shown order as it is. Otherwise the reply replaces it without a
      // second request.
      then: (changed) => changed && load.set(changed),
    });
  // After a load error, data that may still be held is ignored: the buttons and the refusal go,
  // and the card shows the error with its retry.
  const order = load.error ? undefined : load.data;
  // Without an order the status is undefined, which matches no step.
  const steps = STEPS.filter(({ from }) => from.some((status) => status === order?.status));
  return (
    <CardPage>
      {steps.length > 0 && (
        <View style={[styles.column, styles.steps]}>
          {steps.map((step) => (
            <PrimaryButton
              key={step.title}
              title={step.title}
              variant={step.variant}
              loading={action.busy === step.title}
              disabled={action.busy !== undefined}
              onPress={() => take(step)}
              style={styles.step}
            />
          ))}
        </View>
      )}
      {order && refusal ? (
        <View style={styles.column}>
          <FieldError text={refusal} />
        </View>
      ) : null}
      <OperationCard
        {...(order ? buildOrderCardModel(order) : UNREAD)}
        loading={load.loading}
        error={load.error}
        onRetry={load.reload}
      />
    </CardPage>
  );
}

const useStyles = createStyles(({ sizes }) => ({
  // As wide as the card below.
  column: { width: '100%', maxWidth: sizes.sheetMaxWidth, alignSelf: 'center' },
  steps: { flexDirection: 'row', flexWrap: 'wrap', gap: 8 },
  step: { flexGrow: 1, flexBasis: 220 },
}));
