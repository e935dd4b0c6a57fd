import { MaterialSheet } from '@/features/materials/catalogue/MaterialSheet';
import { MovementSheet } from '@/features/materials/movements/MovementSheet';
import { PhotoViewer } from '@/ui/files/PhotoViewer';
import type { Hub } from './useHub';

/** The sheet that is open. It is mounted anew for each record, so a late answer never reaches another one. */
export function HubSheets({ hub }: { hub: Hub }) {
  const { sheet, lists, close, changed } = hub;
  if (!sheet) return null;
  return (
    <>
      {sheet.kind === 'photo' && <PhotoViewer visible uri={sheet.uri} onClose={close} />}
      {sheet.kind === 'materialForm' && (
        <MaterialSheet key={sheet.material?.id} material={sheet.material} onClose={close} onSaved={changed} />
      )}
      {sheet.kind === 'movementForm' && (
        <MovementSheet start={hub.movementDraft} lists={lists} onClose={hub.closeMovementForm} onPosted={changed} />
      )}
    </>
  );
}
