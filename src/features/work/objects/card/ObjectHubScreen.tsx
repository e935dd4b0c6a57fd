/*
 * Shows one object's card, taking the id from the route and reading the object with its money,
 * stock and orders in a single load. The loaded data feeds the money figures, the card model and
 * the sections built by objectSections, and the same reload serves the retry line, the card and
 * the sections. A budget saved in the sheet is merged into the held card, so its rows change
 * without another read.
 */
import { useLocalSearchParams } from 'expo-router';
import { useState } from 'react';
import { View } from 'react-native';
import { openAddress } from '@/core/screen/addresses';
import { useLoad } from '@/core/screen/useLoad';
import { useSessionStore } from '@/core/session/sessionStore';
import { createStyles } from '@/core/theme/theme';
import { moneyFigures } from '@/features/money/operation/moneyOnCards';
import { PageShell } from '@/features/shell/PageShell';
import { CardPage } from '@/ui/cards/CardPage';
import { buildObjectHubModel } from '@/ui/cards/hubModels';
import { OperationCard } from '@/ui/cards/OperationCard';
import type { CardAction } from '@/ui/cards/operationCardModel';
import { PrimaryButton } from '@/ui/controls/PrimaryButton';
import { RetryLine } from '@/ui/controls/RetryLine';
import { useReloadOnReturn } from '@/ui/hooks/useReloadOnReturn';
import { SummaryBar } from '@/ui/lists/SummaryBar';
import { BudgetSheet } from './BudgetSheet';
import { objectSections } from './objectSections';
import { readObjectCard } from './readObjectCard';

export function ObjectHubScreen() {
  const styles = useStyles();
  const { id } = useLocalSearchParams<{ id: string }>();
  // Decides whether the card gets the allocate action; the budget button below doesn't depend on
  // it.
  const isConvener = useSessionStore((session) => session.isConvener);
  const card = useLoad([], (org) => readObjectCard(org, id), 'Не удалось открыть объект', {
    about: id,
    enabled: Boolean(id),
  });
  const { data, loading, error, reload, update } = card;
  // By id, so that a plan typed for one object is never saved to another.
  const [budgetOf, setBudgetOf] = useState<string>();
  useReloadOnReturn(reload);

  // With no figures the summary bar is left out, so nothing is drawn there before the first load
  // ends.
  const figures = moneyFigures(data?.totals, 'Денежный поток');
  const model = data && buildObjectHubModel(data.object);
  const allocate: CardAction = {
    key: 'allocate',
    label: 'Выделить средства',
    icon: 'cash-plus',
    tone: 'primary',
    onPress: () => openAddress('/money', { alloc_object: id }),
  };

  // An error goes to one of two places: the retry line above the card while data is held, the card
  // itself while there is none. The title stands after the spread model because it must win over a
  // blank one.
  return (
    <PageShell title="Объект" backMode="history" backTo="/objects" backLabel="Объекты">
      <CardPage>
        <View style={styles.column}>
          {data && <RetryLine text={error} onRetry={reload} padded={false} />}
          {figures.length > 0 && <SummaryBar items={figures} note="Деньги по объекту" overCard />}
          <PrimaryButton title="Бюджет" variant="secondary" onPress={() => setBudgetOf(id)} style={styles.budget} />
          <OperationCard
            {...model}
            title={model?.title || 'Объект'}
            sections={data && model ? [...model.sections, ...objectSections(data, reload)] : []}
            actions={isConvener ? [allocate] : null}
            loading={loading}
            error={data ? undefined : error}
            onRetry={reload}
          />
        </View>
      </CardPage>
      {id && budgetOf === id ? (
        <BudgetSheet
          objectId={id}
          budget={data?.budget}
          onSaved={(budget) => update((held) => ({ ...held, budget }))}
          onClose={() => setBudgetOf(undefined)}
        />
      ) : null}
    </PageShell>
  );
}

const useStyles = createStyles(({ sizes }) => ({
  column: { width: '100%', maxWidth: sizes.sheetMaxWidth, alignSelf: 'center', gap: sizes.gap },
  budget: { alignSelf: 'flex-end' },
}));
