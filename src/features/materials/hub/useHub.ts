import { useEffect, useEffectEvent, useId, useState } from 'react';
import type { Id } from '@/api/common/types';
import type { Material } from '@/api/materials/materials';
import type { PaymentMethod } from '@/api/materials/saleDocuments';
import { useIsShown } from '@/core/screen/shown';
import {
  EMPTY_MOVEMENT,
  type MovementDraft,
  type TransitPurchase,
  transitReceipt,
} from '@/features/materials/movements/movementDraft';
import type { SaleFilling } from '@/features/materials/sales/saleFilling';
import type { DocumentRef, JournalDocument } from '@/features/stock/documentRef';
import { consumeReturnContext, MATERIALS_PATH, type ReturnContext } from '@/features/stock/returnContext';
import { useOpenNewParam } from '@/ui/hooks/useOpenNewParam';
import { useParamsOnce } from '@/ui/hooks/useParams';
import { useReloadOnReturn } from '@/ui/hooks/useReloadOnReturn';
import { type HubLink, LINK_PARAMS, readLink } from './hubLinks';
import { useHubLists } from './useHubLists';

/** The one sheet that is open over the tabs: the card of a material, a receipt or a sale, or one of these. */
export type HubSheet =
  | ReturnContext['modal']
  | { kind: 'return'; id: Id }
  | { kind: 'photo'; uri: string }
  | { kind: 'materialForm'; material?: Material }
  | { kind: 'movementForm'; after?: HubSheet }
  | { kind: 'saleForm'; resume?: SaleFilling }
  | { kind: 'returnForm'; presetReceipt?: DocumentRef }
  | { kind: 'import'; correctionOf?: DocumentRef };

const TABS_OF_MATERIALS = ['materials', 'sales'];
const TABS_OF_BALANCES = [...TABS_OF_MATERIALS, 'balances', 'reservations'];

/** The state of the materials screen, through which its tabs and sheets hand work to each other. */
export function useHub() {
  const owner = useId();
  const isShown = useIsShown();
  const [tab, setTab] = useState('materials');
  const [sheet, setSheet] = useState<HubSheet>();
  const [dataVersion, setDataVersion] = useState(0);
  const [journalDocument, setJournalDocument] = useState<JournalDocument>();
  const [balancePlace, setBalancePlace] = useState<HubLink['balancePlace']>();
  const [movementDraft, setMovementDraft] = useState(EMPTY_MOVEMENT);
  const [paymentMethod, setPaymentMethod] = useState<PaymentMethod>('cash');
  const lists = useHubLists(dataVersion);

  const changed = () => setDataVersion((version) => version + 1);
  const refresh = (shown: string) => {
    // The first read may still be under way, as when a link names the tab.
    if (TABS_OF_MATERIALS.includes(shown) && !lists.materials.loading) void lists.materials.reload();
    if (TABS_OF_BALANCES.includes(shown) && !lists.balances.loading) void lists.balances.reload();
  };
  const showTab = (next: string) => {
    setTab(next);
    if (next !== tab) refresh(next);
  };
  const follow = (link: HubLink) => {
    if (link.tab) showTab(link.tab);
    if (link.card) setSheet(link.card);
    if (link.journalDocument) setJournalDocument(link.journalDocument);
    if (link.balancePlace) setBalancePlace(link.balancePlace);
  };

  useParamsOnce(LINK_PARAMS, (params) => follow(readLink(params)));
  useOpenNewParam('material', () => setSheet({ kind: 'materialForm' }));
  useReloadOnReturn(() => refresh(tab));

  const reopen = useEffectEvent(() => {
    const context = consumeReturnContext(MATERIALS_PATH, owner);
    if (context) follow({ tab: context.tab, card: context.modal });
  });
  useEffect(() => {
    if (isShown) reopen();
  }, [isShown]);

  return {
    lists,
    tab,
    showTab,
    sheet,
    /** In place of the sheet that is open. */
    open: (next: HubSheet) => setSheet(next),
    close: () => setSheet(undefined),
    /** Rises with each save made through the screen; lists are read again when it does. */
    dataVersion,
    changed,
    /** From a form to the card of what it saved; a document that waits for a connection has none yet. */
    showSaved: (kind: 'sale' | 'return', saved?: { id: Id }) => {
      if (kind === 'sale') setTab('sales');
      setSheet(saved && { kind, id: saved.id });
      // One that waits for a connection has changed nothing yet; the lists are read again when it goes out.
      if (saved) changed();
    },
    /** For the cards that lead to other addresses. */
    returnTo: { owner, tab },
    balancePlace,
    journalDocument,
    clearJournalDocument: () => setJournalDocument(undefined),
    /** From a document's card to its movements in the journal. */
    showMovements: (document: JournalDocument) => {
      setSheet(undefined);
      follow({ tab: 'movements', journalDocument: document });
    },
    /** How the next sale is marked as paid. */
    paymentMethod,
    setPaymentMethod,
    movementDraft,
    closeMovementForm: (kept: MovementDraft) => {
      setMovementDraft(kept);
      setSheet(sheet?.kind === 'movementForm' ? sheet.after : undefined);
    },
    /** Opens the movement form for goods that a sale waits for; `after` opens once that is posted or dismissed. */
    receiveInTransit: (purchase: TransitPurchase, after: HubSheet) => {
      const transit = lists.warehouses.data?.find(({ is_transit }) => is_transit);
      setMovementDraft(transitReceipt(movementDraft, purchase, transit?.id));
      setSheet({ kind: 'movementForm', after });
    },
  };
}

export type Hub = ReturnType<typeof useHub>;
