import { api } from '@/core/http';
import { withWaiting } from '@/core/offlineQueue';
import { path } from '@/core/path';
import type { SellerRequisites } from './saleDocuments';
import type { Id } from './types';

/**
 * With the user's changes that still wait for a connection. They are part of the organization's record, but are written
 * to a path of the sale documents, by `updateSellerRequisites`.
 */
export const getSellerRequisites = (org: Id) =>
  api
    .get<Partial<SellerRequisites>>(path`organizations/${org}`)
    .then(({ data }) => withWaiting(path`organizations/${org}/materials/sale-documents/requisites`, data));
