/*
 * Draws the one sheet that the hub says is open, chosen by its kind. Sheets don't know each other:
 * they report through callbacks, and the next sheet is opened here by giving the hub a new value.
 * Whatever changes data calls changed, and whatever must survive the closing of a sheet is kept in
 * the state of this component. The longest path leads from a sale to the movement form, which
 * receives goods in transit, and back to the same sale.
 */
import { useState } from 'react';
import type { Id } from '@/api/common/types';
import type { PaymentMethod } from '@/api/materials/saleDocuments';
import { MaterialSheet } from '@/features/materials/catalogue/MaterialSheet';
import { MaterialImportSheet } from '@/features/materials/import/MaterialImportSheet';
import { MovementSheet } from '@/features/materials/movements/MovementSheet';
import {
  AFTER_POSTING,
  EMPTY_MOVEMENT,
  type MovementDraft,
  type TransitPurchase,
  transitReceipt,
} from '@/features/materials/movements/movementDraft';
import { ReceiptCardSheet } from '@/features/materials/receipts/ReceiptCardSheet';
import { ReturnCardSheet } from '@/features/materials/returns/ReturnCardSheet';
import { ReturnFormSheet } from '@/features/materials/returns/ReturnFormSheet';
import { SaleCardSheet } from '@/features/materials/sales/SaleCardSheet';
import { SaleDocumentForm } from '@/features/materials/sales/SaleDocumentForm';
import type { SaleFilling } from '@/features/materials/sales/saleFilling';
import { leaveCard } from '@/features/stock/returnContext';
import { MaterialCardSheet } from '@/features/stock/stockCard/MaterialCardSheet';
import { PhotoViewer } from '@/ui/files/PhotoViewer';
import type { Hub } from './useHub';

/** The sheet that is open. It is mounted anew for each record, so a late answer never reaches another one. */
export function HubSheets({ hub }: { hub: Hub }) {
  const { sheet, lists, close, changed } = hub;
  // These two outlast their sheets.
  const [movementDraft, setMovementDraft] = useState(EMPTY_MOVEMENT);
  // Kept here so that the method chosen on one sale card is still chosen on the next.
  const [paymentMethod, setPaymentMethod] = useState<PaymentMethod>('cash');
  // Comes after the hooks, which have to run on every render. The component stays mounted without
  // a sheet, and so the two states survive.
  if (!sheet) return null;

  /** From a form to the card of what it saved. One that waits for a connection has no card, and has changed nothing. */
  const showSaved = (kind: 'sale' | 'return', saved?: { id: Id }) => {
    // The tab switches for a sale that is still waiting too, while a return leaves the tab as it
    // is.
    if (kind === 'sale') hub.setTab('sales');
    if (!saved) return;
    hub.open({ kind, id: saved.id });
    changed();
  };
  /** The movement form takes in the goods that a sale waits for; posted or dismissed, it gives way to the sale again. */
  const receiveInTransit = (purchase: TransitPurchase, resume: SaleFilling) => {
    // Stays undefined when the warehouses aren't loaded or none of them is a transit one; the
    // draft is then made without a place.
    const transit = lists.warehouses.data?.find(({ is_transit }) => is_transit);
    // Stored along with the opening of the form, since MovementSheet takes the draft as its start.
    setMovementDraft(transitReceipt(movementDraft, purchase, transit?.id));
    // The entries of the sale travel inside the sheet value, so closing the movement form can open
    // the sale with them.
    hub.open({ kind: 'movementForm', after: { kind: 'saleForm', resume } });
  };
  // Gets the entries as the user left them and keeps them for the next opening. Then the sheet
  // named in after follows; for a form opened by itself there is none, and nothing takes its
  // place.
  const closeMovementForm = (kept: MovementDraft) => {
    setMovementDraft(kept);
    hub.open(sheet.kind === 'movementForm' ? sheet.after : undefined);
  };
  // Builds on the latest draft rather than the one of this render, so entries stored just before
  // aren't lost. AFTER_POSTING overrides only its own fields and the others carry over to the next
  // movement.
  const movementPosted = () => {
    setMovementDraft((kept) => ({ ...kept, ...AFTER_POSTING }));
    changed();
  };

  // At most one branch applies, as the sheet has a single kind. The title of a material card falls
  // back from the one passed along to the loaded list and then to a general word, so a card opened
  // by id alone has a heading too.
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
        <MovementSheet start={movementDraft} lists={lists} onClose={closeMovementForm} onPosted={movementPosted} />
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
          onSaved={(sale) => showSaved('sale', sale)}
          onOpenReceipt={receiveInTransit}
        />
      )}
      {sheet.kind === 'sale' && (
        <SaleCardSheet
          key={sheet.id}
          saleId={sheet.id}
          returnTo={hub.returnTo}
          paymentMethod={paymentMethod}
          onPaymentMethod={setPaymentMethod}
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
          onCreated={(created) => showSaved('return', created)}
        />
      )}
      {sheet.kind === 'return' && (
        <ReturnCardSheet key={sheet.id} returnId={sheet.id} onClose={close} onChanged={changed} />
      )}
    </>
  );
}
