import { MaterialSheet } from '@/features/materials/catalogue/MaterialSheet';
import { MaterialImportSheet } from '@/features/materials/import/MaterialImportSheet';
import { MovementSheet } from '@/features/materials/movements/MovementSheet';
import { ReceiptCardSheet } from '@/features/materials/receipts/ReceiptCardSheet';
import { ReturnCardSheet } from '@/features/materials/returns/ReturnCardSheet';
import { ReturnFormSheet } from '@/features/materials/returns/ReturnFormSheet';
import { SaleCardSheet } from '@/features/materials/sales/SaleCardSheet';
import { SaleDocumentForm } from '@/features/materials/sales/SaleDocumentForm';
import { leaveCard } from '@/features/stock/returnContext';
import { MaterialCardSheet } from '@/features/stock/stockCard/MaterialCardSheet';
import { PhotoViewer } from '@/ui/files/PhotoViewer';
import type { Hub } from './useHub';

/** The sheet that is open. It is mounted anew for each record, so a late answer never reaches another one. */
export function HubSheets({ hub }: { hub: Hub }) {
  const { sheet, lists, close, changed } = hub;
  if (!sheet) return null;
  return (
    <>
      {sheet.kind === 'photo' && <PhotoViewer visible uri={sheet.uri} onClose={close} />}
      {sheet.kind === 'material' && (
        <MaterialCardSheet
          key={sheet.id}
          materialId={sheet.id}
          materialTitle={sheet.title || lists.materials.data?.find(({ id }) => id === sheet.id)?.title || 'Материал'}
          returnTo={hub.returnTo}
          onClose={close}
          onChanged={changed}
        />
      )}
      {sheet.kind === 'materialForm' && (
        <MaterialSheet key={sheet.material?.id} material={sheet.material} onClose={close} onSaved={changed} />
      )}
      {sheet.kind === 'movementForm' && (
        <MovementSheet start={hub.movementDraft} lists={lists} onClose={hub.closeMovementForm} onPosted={changed} />
      )}
      {sheet.kind === 'receipt' && (
        <ReceiptCardSheet
          key={sheet.id}
          receiptId={sheet.id}
          number={sheet.number}
          returnTo={hub.returnTo}
          onClose={close}
          onChanged={changed}
          onShowMovements={(receipt) => hub.showMovements({ kind: 'receipt', ...receipt })}
          onCreateCorrection={(correctionOf) => hub.open({ kind: 'import', correctionOf })}
          onCreateReturn={(presetReceipt) => hub.open({ kind: 'returnForm', presetReceipt })}
        />
      )}
      {sheet.kind === 'import' && (
        <MaterialImportSheet lists={lists} correctionOf={sheet.correctionOf} onClose={close} onImported={changed} />
      )}
      {sheet.kind === 'saleForm' && (
        <SaleDocumentForm
          lists={lists}
          resumeDraft={sheet.resume}
          onClose={close}
          onSaved={(sale) => hub.showSaved('sale', sale)}
          onOpenReceipt={(purchase, resume) => hub.receiveInTransit(purchase, { kind: 'saleForm', resume })}
        />
      )}
      {sheet.kind === 'sale' && (
        <SaleCardSheet
          key={sheet.id}
          saleId={sheet.id}
          returnTo={hub.returnTo}
          paymentMethod={hub.paymentMethod}
          onPaymentMethod={hub.setPaymentMethod}
          onClose={close}
          onChanged={changed}
          onOpenRequisites={() => leaveCard('/account', { modal: sheet, onClose: close })}
          onShowMovements={(sale) => hub.showMovements({ kind: 'sale', ...sale })}
        />
      )}
      {sheet.kind === 'returnForm' && (
        <ReturnFormSheet
          presetReceipt={sheet.presetReceipt}
          lists={lists}
          onClose={close}
          onCreated={(created) => hub.showSaved('return', created)}
        />
      )}
      {sheet.kind === 'return' && (
        <ReturnCardSheet key={sheet.id} returnId={sheet.id} onClose={close} onChanged={changed} />
      )}
    </>
  );
}
