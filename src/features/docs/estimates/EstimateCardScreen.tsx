/*
 * Reads one estimate with its items, turns them into a card model and shows it with the actions
 * that plan, reparse or delete. While the estimate is being parsed the card is read again at
 * intervals. A failed reading of the items is kept apart from the card's own error, so the rest of
 * the card still shows, with dashes in the figures and a section that offers to read the items
 * again.
 */
import { ScrollView } from 'react-native';
import { generatePlanFromEstimate, getEstimate, getEstimateItems } from '@/api/docs/estimates';
import { openAddress } from '@/core/screen/addresses';
import { asShown } from '@/core/screen/asShown';
import { useAction } from '@/core/screen/useAction';
import { useLoad } from '@/core/screen/useLoad';
import { createStyles } from '@/core/theme/theme';
import { goBack } from '@/features/shell/goBack';
import { PageShell } from '@/features/shell/PageShell';
import { listSection, needLists, readCardList } from '@/ui/cards/listSections';
import { OperationCard } from '@/ui/cards/OperationCard';
import type { CardAction } from '@/ui/cards/operationCardModel';
import { useParam } from '@/ui/hooks/useParams';
import { usePoll } from '@/ui/hooks/usePoll';
import { SummaryBar } from '@/ui/lists/SummaryBar';
import { buildEstimateCardModel, ITEMS_SECTION, summaryFigures } from './estimateCard';
import { deleting, LOOK_AGAIN_MS, PLANNING, reparsing } from './estimateChanges';
import { ITEMS_FAILED } from './estimateItems';

const LIST = '/docs/estimates';

async function readCard(id: string) {
  // Both requests start at once. The items' error comes back as a field beside the items, so it
  // doesn't fail the whole card.
  const [estimate, lines] = await Promise.all([getEstimate(id), readCardList(getEstimateItems(id), ITEMS_FAILED)]);
  if (!estimate) return undefined;
  const hasPlan = estimate.status === 'plan_ready';
  const isParsing = estimate.status === 'parsing';
  return { model: buildEstimateCardModel(estimate, lines.items), itemsError: lines.error, hasPlan, isParsing };
}

type Card = NonNullable<Awaited<ReturnType<typeof readCard>>>;

/**
 * What the user had in view when asking for a plan. The model alone doesn't tell that its items
 * failed to load, so that error goes through `needLists` first.
 */
function cardSeen({ model, itemsError }: Card) {
  needLists({ error: itemsError });
  return model;
}

export function EstimateCardScreen() {
  const styles = useStyles();
  const id = useParam('id') ?? '';
  // Without an id nothing is requested, and the card below shows as loading because of `!id`.
  const card = useLoad([], () => readCard(id), 'Не удалось открыть смету', { about: id, enabled: id !== '' });
  // Each reading decides about the next: once the status is no longer `parsing`, the poll is
  // switched off.
  usePoll(card.reload, LOOK_AGAIN_MS, card.data?.isParsing === true);
  const action = useAction();
  // While the card has an error these three are undefined, even if older data is still held. The
  // summary, the actions and the items section then disappear together.
  const { model, itemsError, hasPlan } = (!card.error && card.data) || {};

  const generate = () =>
    action.run({
      ...PLANNING,
      send: () => asShown(card, cardSeen, () => generatePlanFromEstimate(id)),
      then: (reply, lead) => {
        const plan = reply?.plan_id;
        // Without a plan id in the reply there is nowhere to go, so the card is read again to show
        // the new state.
        return plan ? lead.on(() => openAddress('/docs/plans/[id]', { id: plan })) : card.reload();
      },
    });
  const reparse = () => action.run({ ...reparsing(id), then: card.reload });
  const remove = () =>
    action.run({
      ...deleting(id, 'Документ и его позиции будут удалены. План работ останется.'),
      // The deleted estimate has no card to come back to, so this leaves the screen, with the list
      // as the address to go back to.
      then: (_, lead) => lead.out(() => goBack(LIST)),
    });

  // The keys are compared with `action.busy` to find the button that shows progress; a key that
  // differs from its action's would leave the button without it.
  const actions: CardAction[] = [
    { key: 'plan', label: 'Сформировать план', icon: 'calendar-plus', tone: 'primary', onPress: generate },
    { key: 'reparse', label: 'Разобрать заново', icon: 'file-refresh-outline', onPress: reparse },
    { key: 'delete', label: 'Удалить', icon: 'trash-can-outline', tone: 'danger', onPress: remove },
  ];
  // The card asks nothing, so a second plan is left to the list's sheet, which does.
  const offered = actions.filter(({ key }) => key !== 'plan' || !hasPlan);
  // One running action disables the whole row of buttons, so a deletion can't start during a
  // reparse.
  const isBusy = action.busy !== undefined;
  // Built from an empty list, because the rows come from the model's own section; this one is
  // there for the error and its retry.
  const unreadItems = listSection({ items: [], error: itemsError }, ITEMS_SECTION, () => [], card.reload);

  return (
    <PageShell title="Смета" backMode="history" backTo={LIST} backLabel="Сметы">
      {model && <SummaryBar items={summaryFigures(itemsError ? undefined : model.summary)} />}
      <ScrollView contentContainerStyle={styles.page}>
        <OperationCard
          title="Смета"
          {...model}
          sections={[...(model?.sections ?? []), ...unreadItems]}
          note={model?.error && `Ошибка разбора: ${model.error}`}
          actions={model && offered.map((one) => ({ ...one, loading: action.busy === one.key, disabled: isBusy }))}
          loading={!id || card.loading}
          error={card.error}
          onRetry={card.reload}
        />
      </ScrollView>
    </PageShell>
  );
}

const useStyles = createStyles(({ sizes }) => ({
  page: { padding: sizes.screenPadding, paddingTop: 4 },
}));
