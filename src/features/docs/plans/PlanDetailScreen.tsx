/*
 * Loads the plan named in the address and hands it to the card, or shows loading, an error with a
 * retry, or an empty state.
 */
import { getPlan, type Plan } from '@/api/docs/plans';
import { EmptyState, ErrorState, LoadingScreen } from '@/core/feedback/StateViews';
import { useLoad } from '@/core/screen/useLoad';
import { PageShell } from '@/features/shell/PageShell';
import { useParam } from '@/ui/hooks/useParams';
import { BACK_TO_PLANS, PlanCard } from './PlanCard';

export function PlanDetailScreen() {
  const id = useParam('id') ?? '';
  const load = useLoad([], () => getPlan(id), 'Не удалось загрузить план', { about: id });
  const { data, loading, error, set, update } = load;

  // Lets the card's edits assume a plan: while none is loaded, the undefined value is passed
  // through unchanged.
  const change = (how: (plan: Plan) => Plan) => update((plan) => plan && how(plan));

  // Data is checked before loading and error, so a card with a plan stays up during a reload. The
  // key remounts the card for another id, which drops the forms and the open sheet of the former
  // plan.
  if (data) return <PlanCard key={id} plan={data} load={load} replace={set} update={change} />;
  if (loading) return <LoadingScreen />;
  return (
    <PageShell {...BACK_TO_PLANS} maxWidth={900}>
      {error ? <ErrorState text={error} onRetry={load.reload} /> : <EmptyState text="План не найден" />}
    </PageShell>
  );
}
