import type { Id } from '@/api/common/types';
import type { SellerRequisites } from '@/api/materials/saleDocuments';
import { withWaiting } from '@/core/queue/offlineQueue';
import { api } from '@/core/server/http';
import { path } from '@/core/server/path';

/**
 * With the user's changes that still wait for a connection. They are part of the organization's record, but are written
 * to a path of the sale documents, by `updateSellerRequisites`.
 */
export const getSellerRequisites = (org: Id) =>
  api
    .get<Partial<SellerRequisites>>(path`organizations/${org}`)
    .then(({ data }) => withWaiting(path`organizations/${org}/materials/sale-documents/requisites`, data));
