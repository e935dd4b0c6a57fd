import { useId, useState } from 'react';
import type { Id } from '@/api/common/types';
import type { Material } from '@/api/materials/materials';
import type { SaleFilling } from '@/features/materials/sales/saleFilling';
import type { DocumentRef, JournalDocument } from '@/features/stock/documentRef';
import { consumeReturnContext, MATERIALS_PATH, type ReturnContext } from '@/features/stock/returnContext';
import { useOpenNewParam } from '@/ui/hooks/useOpenNewParam';
import { useParamsOnce } from '@/ui/hooks/useParams';
import { useReloadOnReturn } from '@/ui/hooks/useReloadOnReturn';
import { type HubLink, LINK_PARAMS, readLink } from './hubLinks';
import { useHubLists } from './useHubLists';

/** The one sheet that is open over the tabs: the card of a material, a receipt or a sale, or one of these. */
type HubSheet =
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

/** What the tabs and sheets of the materials screen share: which of them shows, the lists, and what a link asks for. */
export function useHub() {
  const owner = useId();
  const [tab, setTab] = useState('materials');
  const [sheet, setSheet] = useState<HubSheet>();
  const [dataVersion, setDataVersion] = useState(0);
  const [journalDocument, setJournalDocument] = useState<JournalDocument>();
  const [balancePlace, setBalancePlace] = useState<HubLink['balancePlace']>();
  const lists = useHubLists(dataVersion);

  const refresh = (shown: string) => {
    // The first read may still be under way, as when a link names the tab.
    if (TABS_OF_MATERIALS.includes(shown) && !lists.materials.shown.loading) void lists.materials.reload();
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
  useReloadOnReturn(() => {
    refresh(tab);
    const left = consumeReturnContext(MATERIALS_PATH, owner);
    if (left) follow({ tab: left.tab, card: left.modal });
  });

  return {
    lists,
    tab,
    showTab,
    /** Without reading its lists again: for a save, after which `changed` does that. */
    setTab,
    sheet,
    /** In place of the sheet that is open. */
    open: (next?: HubSheet) => {
      setSheet(next);
      // The form tells how much there is to sell.
      if (next?.kind === 'saleForm' && !lists.balances.loading) void lists.balances.reload();
    },
    close: () => setSheet(undefined),
    /** Rises with each save made through the screen; lists are read again when it does. */
    dataVersion,
    changed: () => setDataVersion((version) => version + 1),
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
  };
}

export type Hub = ReturnType<typeof useHub>;
