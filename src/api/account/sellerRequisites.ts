import type { Id } from '@/api/common/types';
import type { SellerRequisites } from '@/api/materials/saleDocuments';
import { withChangesAt } from '@/core/queue/waitingRecords';
import { api } from '@/core/server/http';
import { path } from '@/core/server/path';
import { asRecord } from '@/core/server/reply';

/**
 * With the user's changes that still wait for a connection. They are part of the organization's record, but are written
 * to a path of the sale documents, by `updateSellerRequisites`.
 */
export const getSellerRequisites = (org: Id) =>
  api
    .get<Partial<SellerRequisites>>(path`organizations/${org}`, {
      amend: (record: object) => withChangesAt(path`organizations/${org}/materials/sale-documents/requisites`, record),
    })
    .then(asRecord);
