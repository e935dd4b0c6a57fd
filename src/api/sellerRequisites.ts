import { api } from '@/core/http';
import { path } from '@/core/path';
import { asRecord } from '@/core/reply';
import type { SellerRequisites } from './saleDocuments';
import type { Id } from './types';

/** They are part of the organization's record; `updateSellerRequisites` of the sale documents writes them. */
export const getSellerRequisites = (org: Id) =>
  api.get<Partial<SellerRequisites>>(path`organizations/${org}`).then(asRecord);
