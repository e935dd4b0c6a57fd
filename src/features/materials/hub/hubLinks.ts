import type { Id } from '@/api/common/types';
import type { JournalDocument } from '@/features/stock/documentRef';
import type { ReturnContext } from '@/features/stock/returnContext';

export const LINK_PARAMS = [
  'tab',
  'receipt',
  'sale',
  'material',
  'receipt_doc',
  'sale_doc',
  'object',
  'warehouse',
] as const;

type LinkParams = { [name in (typeof LINK_PARAMS)[number]]?: string };

/** What a link asks the materials screen to show; what it doesn't name stays as it is. */
export interface HubLink {
  tab?: string;
  card?: ReturnContext['modal'];
  journalDocument?: JournalDocument;
  balancePlace?: { objectId?: Id; warehouseId?: Id };
}

/** Each parameter leads to its own tab, so of several the last one here decides. */
export function readLink(params: LinkParams): HubLink {
  const { tab, receipt, sale, material, receipt_doc, sale_doc, object, warehouse } = params;
  return {
    tab,
    ...(receipt && { tab: 'receipts', card: { kind: 'receipt', id: receipt } }),
    ...(sale && { tab: 'sales', card: { kind: 'sale', id: sale } }),
    ...(material && { tab: 'materials', card: { kind: 'material', id: material } }),
    ...(receipt_doc && { tab: 'movements', journalDocument: { kind: 'receipt', id: receipt_doc, number: 'ПН' } }),
    ...(sale_doc && { tab: 'movements', journalDocument: { kind: 'sale', id: sale_doc, number: 'РН' } }),
    ...((object || warehouse) && { tab: 'balances', balancePlace: { objectId: object, warehouseId: warehouse } }),
  };
}
