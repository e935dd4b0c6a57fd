import { getPlan } from '@/api/docs/plans';
import { EmptyState, ErrorState, LoadingScreen } from '@/core/feedback/StateViews';
import { useLoad } from '@/core/screen/useLoad';
import { PageShell } from '@/features/shell/PageShell';
import { useParam } from '@/ui/hooks/useParams';
import { BACK_TO_PLANS, PlanCard } from './PlanCard';

export function PlanDetailScreen() {
  const id = useParam('id') ?? '';
  const { data, loading, error, reload, set } = useLoad([id], () => getPlan(id), 'Не удалось загрузить план');

  if (data) return <PlanCard key={id} plan={data} error={error} reload={reload} replace={set} />;
  if (loading) return <LoadingScreen />;
  return (
    <PageShell {...BACK_TO_PLANS} maxWidth={900}>
      {error ? <ErrorState text={error} onRetry={reload} /> : <EmptyState text="План не найден" />}
    </PageShell>
  );
}
