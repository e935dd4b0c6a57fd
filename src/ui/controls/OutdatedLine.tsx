import { useFailureInSight } from '@/core/feedback/failuresInSight';
import { rereadOutdated, useRereadFailed } from '@/core/screen/outdated';
import { RetryRow } from './RetryLine';

/** Says that what is shown is older than the user's own change, unless the screen says so itself. */
export function OutdatedLine({ inSheet = false }: { inSheet?: boolean }) {
  const failed = useRereadFailed(inSheet);
  const isSaid = useFailureInSight(inSheet);
  if (!failed || isSaid) return null;
  return <RetryRow text="Не удалось обновить данные после изменения" onRetry={rereadOutdated} padded={!inSheet} />;
}
