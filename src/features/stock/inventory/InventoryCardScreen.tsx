/*
 * Shows one inventory count, chosen by the route's `id`. A draft is drawn as the fact entry with
 * the document card as its footer; a count in another status, or one not loaded yet, is drawn as
 * the card alone. The data comes from a load and is later replaced in place by the copy that a
 * save leaves in the facts store shared by this count's screens.
 */
import { useLocalSearchParams } from 'expo-router';
import { useEffect, useEffectEvent, useState } from 'react';
import { ScrollView } from 'react-native';
import { getInventory } from '@/api/stock/inventory';
import { useLoad } from '@/core/screen/useLoad';
import { createStyles } from '@/core/theme/theme';
import { PageShell } from '@/features/shell/PageShell';
import { OperationCard } from '@/ui/cards/OperationCard';
import { RetryLine } from '@/ui/controls/RetryLine';
import { FieldError } from '@/ui/fields/FieldError';
import { FactEntry } from './FactEntry';
import { factsOf } from './facts';
import { buildInventoryCardModel } from './inventoryCard';

export function InventoryCardScreen() {
  const styles = useStyles();
  const { id } = useLocalSearchParams<{ id: string }>();
  const count = useLoad([], (org) => getInventory(org, id), 'Не удалось открыть инвентаризацию', { about: id });
  const [error, setError] = useState<string>();

  // Any card of this count shows what was saved last, whichever of them saved it.
  const show = useEffectEvent(count.set);
  // The listener runs on each change of the store, keystrokes included, so it compares `saved`
  // with the state before and acts on a new object only. The effect returns the unsubscribe
  // function, which frees the old store when `id` changes.
  useEffect(
    () =>
      factsOf(id).subscribe(({ saved }, before) => {
        if (saved && saved !== before.saved) show(saved);
      }),
    [id],
  );

  const model = count.data ? buildInventoryCardModel(count.data) : { title: 'Инвентаризация', sections: [] };
  // A failed reload keeps the loaded count on screen with a retry line; with no data, the card
  // shows the error itself.
  const stale = count.data && <RetryLine text={count.error} onRetry={count.reload} padded={false} />;
  // An error from the fact entry takes the place of the load's error until the user types again.
  const notice = error ? <FieldError text={error} /> : stale;
  const card = (
    <OperationCard
      {...model}
      loading={count.loading}
      error={count.data ? undefined : count.error}
      onRetry={count.reload}
    />
  );
  return (
    <PageShell title="Инвентаризация" maxWidth={760} backMode="history" backTo="/inventory" backLabel="Инвентаризация">
      {count.data?.status === 'draft' ? (
        <FactEntry
          key={id}
          count={count.data}
          load={count}
          showError={setError}
          onType={() => error && setError(undefined)}
          notice={notice}
          footer={card}
        />
      ) : (
        <ScrollView contentContainerStyle={styles.page}>
          {notice}
          {card}
        </ScrollView>
      )}
    </PageShell>
  );
}

const useStyles = createStyles(({ sizes }) => ({ page: { gap: 8, padding: sizes.screenPadding } }));
