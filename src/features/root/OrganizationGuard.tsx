import { type PropsWithChildren, useState } from 'react';
import { ErrorState } from '@/core/feedback/StateViews';
import { OrganizationNeeded, useHasNoOrganization } from '@/core/screen/organization';
import { loadSession, NO_ORGANIZATION } from '@/core/session/session';
import { PageShell } from '@/features/shell/PageShell';

/** Stands in for a screen that has nothing to show to a user without an organization. */
export function OrganizationGuard({ children }: PropsWithChildren) {
  const hasNone = useHasNoOrganization();
  const [isNeeded, setNeeded] = useState(false);
  const [tell] = useState(() => () => setNeeded(true));
  if (!hasNone || !isNeeded) return <OrganizationNeeded value={tell}>{children}</OrganizationNeeded>;
  return (
    <PageShell>
      <ErrorState text={NO_ORGANIZATION} onRetry={loadSession} />
    </PageShell>
  );
}
