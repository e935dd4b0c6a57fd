/*
 * One hub state serves the header buttons, the tabs and the sheets, so a sale or movement form
 * opens over whichever tab is showing.
 */
import { PageShell } from '@/features/shell/PageShell';
import { HubActions } from './HubActions';
import { HubSheets } from './HubSheets';
import { HubTabs } from './HubTabs';
import { useHub } from './useHub';

export function MaterialsScreen() {
  const hub = useHub();
  const actions = (
    <HubActions onSale={() => hub.open({ kind: 'saleForm' })} onMovement={() => hub.open({ kind: 'movementForm' })} />
  );
  return (
    <PageShell maxWidth={1100} headerRight={actions}>
      <HubTabs hub={hub} />
      <HubSheets hub={hub} />
    </PageShell>
  );
}
