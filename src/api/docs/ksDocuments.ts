import { download } from '@/api/common/download';
import type { Id, IsoDate, Roubles } from '@/api/common/types';
import { withChangesAt } from '@/core/queue/waitingRecords';
import { api } from '@/core/server/http';
import { path } from '@/core/server/path';
import { asArray, asCreated, asNothing, asRecord } from '@/core/server/reply';
import { roundKopecks, sumRoubles } from '@/core/text/numbers';

/** An act of acceptance of completed works, or a certificate of their cost. */
export type KsKind = 'ks2' | 'ks3';

export const KS_KIND_LABELS: Record<KsKind, string> = { ks2: 'КС-2', ks3: 'КС-3' };

export const KS_STATUS_LABELS = {
  draft: 'Черновик',
  signed: 'Подписан',
  rejected: 'Отклонён',
  active: 'Действует',
  archived: 'В архиве',
  canceled: 'Отменён',
};

interface KsItem {
  /** From 1. */
  index: number;
  name: string;
  unit?: string | null;
  /** Of one unit, without VAT. */
  price?: Roubles | null;
}

export interface Ks2Item extends KsItem {
  quantity?: number | null;
  amount?: Roubles | null;
}

/** The server sums these from the included acts. */
export interface Ks3Item extends KsItem {
  quantity_period?: number | null;
  amount_period?: Roubles | null;
  /** Since the start of the year, and of the works. */
  amount_year?: Roubles | null;
  amount_total?: Roubles | null;
}

interface KsFields {
  id: Id;
  number: string;
  status?: string | null;
  work_object_id?: Id | null;
  work_object_title?: string | null;
  doc_date?: IsoDate | null;
  period_start?: IsoDate | null;
  period_end?: IsoDate | null;
  contract_number?: string | null;
  contract_date?: IsoDate | null;
  /** In percent; null is without VAT. */
  vat_rate?: number | null;
  notes?: string | null;
  subtotal?: Roubles | null;
  vat_amount?: Roubles | null;
  total?: Roubles | null;
}

export type Ks2Document = KsFields & { kind: 'ks2'; items?: Ks2Item[] | null };
type Ks3Document = KsFields & { kind: 'ks3'; items?: Ks3Item[] | null; included_document_ids?: Id[] | null };
export type KsDocument = Ks2Document | Ks3Document;

export interface KsCommonBody {
  doc_date: IsoDate;
  period_start: IsoDate;
  period_end: IsoDate;
  contract_number: string | null;
  contract_date: IsoDate | null;
  vat_rate: number;
  notes: string | null;
}

export interface NewKs2Item {
  name: string;
  unit: string | null;
  quantity: number;
  price: Roubles;
}

/** The lines replace all those of the act. */
export type Ks2Body = KsCommonBody & { items: NewKs2Item[] };
/** With no ids the server takes the object's acts of the reporting period. */
export type Ks3Body = KsCommonBody & { included_document_ids: Id[] };

/** The lines of a change that waits have no numbers and sums yet: they get those that the server will give them. */
function withSums(document: KsDocument): KsDocument {
  if (document.kind !== 'ks2' || !document.items?.some(({ index }) => index === undefined)) return document;
  const items = document.items.map((item, at) => ({
    ...item,
    index: at + 1,
    amount: roundKopecks((item.quantity ?? 0) * (item.price ?? 0)),
  }));
  const subtotal = sumRoubles(items, ({ amount }) => amount);
  const vat_amount = Math.round(subtotal * (document.vat_rate ?? 0)) / 100;
  return { ...document, items, subtotal, vat_amount, total: roundKopecks(subtotal + vat_amount) };
}

const asItWillBe = (org: Id, kind: KsKind) => ({
  amend: (document: KsDocument) =>
    withSums(withChangesAt(path`organizations/${org}/ks_documents/${kind}/${document.id}`, document)),
});

export const getKsDocuments = (org: Id, kind: KsKind, filters: { work_object_id?: Id } = {}) =>
  api
    .get(path`organizations/${org}/ks_documents/`, { params: { kind, ...filters }, ...asItWillBe(org, kind) })
    .then(asArray<KsDocument>);

export const getKsDocument = (org: Id, kind: KsKind, id: Id) =>
  api.get<KsDocument>(path`organizations/${org}/ks_documents/${kind}/${id}`, asItWillBe(org, kind)).then(asRecord);

const NAMES = { ks2: 'Акт КС-2', ks3: 'Справка КС-3' };

/** A certificate sums its acts as the server has them at that moment: those that it names, or its object's. */
const afterActs = ({ included_document_ids }: Ks3Body) => [
  { what: [NAMES.ks2], same: [included_document_ids.length ? 'document_ids' : 'work_object_id'] },
];

/** So an act is changed only after the certificates that sum it as it was. */
const AFTER_CERTIFICATES = [{ what: [NAMES.ks3], same: ['work_object_id'] }];

export const createKs2 = (org: Id, body: Ks2Body & { work_object_id: Id }) =>
  api
    .post<KsDocument>(path`organizations/${org}/ks_documents/ks2`, body, {
      waits: NAMES.ks2,
      after: AFTER_CERTIFICATES,
    })
    .then(asCreated);

export const createKs3 = (org: Id, body: Ks3Body & { work_object_id: Id }) =>
  api
    .post<KsDocument>(path`organizations/${org}/ks_documents/ks3`, body, { waits: NAMES.ks3, after: afterActs(body) })
    .then(asCreated);

export const updateKsDocument = (org: Id, kind: KsKind, id: Id, body: Ks2Body | Ks3Body) =>
  api
    .patch<KsDocument>(path`organizations/${org}/ks_documents/${kind}/${id}`, body, {
      waits: NAMES[kind],
      after: 'included_document_ids' in body ? afterActs(body) : AFTER_CERTIFICATES,
    })
    .then(asCreated);

export const deleteKsDocument = (org: Id, kind: KsKind, id: Id) =>
  api
    .delete(path`organizations/${org}/ks_documents/${kind}/${id}`, {
      waits: NAMES[kind],
      after: kind === 'ks2' ? AFTER_CERTIFICATES : [],
    })
    .then(asNothing);

export const downloadKsDocx = (org: Id, kind: KsKind, id: Id) =>
  download(path`organizations/${org}/ks_documents/${kind}/${id}/docx`);
