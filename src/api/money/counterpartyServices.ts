import type { Id, LocalDateTime, Roubles } from '@/api/common/types';
import { downloadServerFile } from '@/core/files/files';
import { waitingBodies } from '@/core/queue/waitingRecords';
import { api } from '@/core/server/http';
import { path } from '@/core/server/path';
import { asList, asRecord } from '@/core/server/reply';
import { roundKopecks } from '@/core/text/numbers';

/** A service bought from a counterparty: the organization owes it until it is paid or offset against a sale. */
export interface CounterpartyService {
  id: Id;
  number?: string | null;
  service_date?: LocalDateTime | null;
  description?: string | null;
  counterparty_id?: Id | null;
  counterparty_name?: string | null;
  work_object_id?: Id | null;
  work_object_title?: string | null;
  /** With VAT. */
  amount?: Roubles;
  /** In per cent; none without VAT. */
  vat_rate?: number | null;
  status?: 'open' | 'partially_offset' | 'closed' | 'paid' | 'canceled';
  offset_amount?: Roubles;
  paid_amount?: Roubles;
  /** What can still be offset or paid. */
  remaining?: Roubles;
  finance_error?: string | null;
  tryton_invoice_id?: number | string | null;
  tryton_invoice_number?: string | null;
  tryton_invoice_state?: string | null;
  tryton_invoice_error?: string | null;
}

export const OFFSET_POSTING_LABELS = { posted: 'проведён', failed: 'ошибка проводки' };

export const SERVICE_STATUS_LABELS = {
  open: 'Открыта',
  partially_offset: 'Частично зачтена',
  closed: 'Закрыта зачётом',
  paid: 'Оплачена',
  canceled: 'Отменена',
};

export interface CounterpartyServiceBody {
  counterparty_id: Id;
  work_object_id: Id | null;
  /** None: the server numbers the act. */
  number: string | null;
  service_date: LocalDateTime;
  amount: Roubles;
  vat_rate: number | null;
  description: string | null;
}

/** All that may still change once a part of the service is offset or paid. */
type StartedServiceBody = Pick<CounterpartyServiceBody, 'number' | 'service_date' | 'description' | 'vat_rate'>;

interface ServiceFilters {
  status?: string;
  counterparty_id?: Id;
  work_object_id?: Id;
  q?: string;
  limit?: number;
}

/** Services set against a sale to the same counterparty. */
export interface CounterpartyOffset {
  id: Id;
  number?: string | null;
  offset_date?: LocalDateTime | null;
  amount?: Roubles;
  comment?: string | null;
  status?: 'active' | 'canceled';
  sale_id?: Id | null;
  counterparty_id?: Id | null;
  items?: { service_id: Id; service_number?: string | null; amount: Roubles }[];
  tryton_state?: string | null;
  tryton_error?: string | null;
}

/** An offset can't take more of a service than is left of it. */
export const SAME_SERVICES = [{ what: ['Взаимозачёт', 'Услуга контрагента'], same: ['service_id'] }];

const AFTER_OFFSETS = { after: [{ what: ['Взаимозачёт', 'Продажа'] }] };

/** What is left of a service follows an amount that waits to be sent. */
const withWaitingRest = (org: Id) => (service: CounterpartyService) => {
  const { id, amount = 0, offset_amount = 0, paid_amount = 0 } = service;
  const isChanged = waitingBodies(path`organizations/${org}/counterparty-services/${id}`).length > 0;
  return isChanged ? { ...service, remaining: roundKopecks(amount - offset_amount - paid_amount) } : service;
};

export const listCounterpartyServices = (org: Id, params: ServiceFilters = {}) =>
  api
    .get(path`organizations/${org}/counterparty-services/`, { params, amend: withWaitingRest(org) })
    .then(asList<CounterpartyService>);

export const getCounterpartyService = (org: Id, id: Id) =>
  api.get<CounterpartyService>(path`organizations/${org}/counterparty-services/${id}`).then(asRecord);

export const createCounterpartyService = (org: Id, body: CounterpartyServiceBody) =>
  api
    .post<CounterpartyService>(path`organizations/${org}/counterparty-services/`, body, { waits: 'Услуга контрагента' })
    .then(asRecord);

export const updateCounterpartyService = (org: Id, id: Id, body: CounterpartyServiceBody | StartedServiceBody) =>
  api
    .patch<CounterpartyService>(path`organizations/${org}/counterparty-services/${id}`, body, {
      waits: 'Услуга контрагента',
    })
    .then(asRecord);

/** Sends the service's invoice to the outside accounting system again. */
export const retryCounterpartyServiceTryton = (org: Id, id: Id) =>
  api.post<CounterpartyService>(path`organizations/${org}/counterparty-services/${id}/retry-tryton`).then(asRecord);

export const cancelCounterpartyService = (org: Id, id: Id, comment: string) =>
  api
    .post<CounterpartyService>(
      path`organizations/${org}/counterparty-services/${id}/cancel`,
      { comment },
      AFTER_OFFSETS,
    )
    .then(asRecord);

export const markCounterpartyServicePaid = (org: Id, id: Id) =>
  api
    .post<CounterpartyService>(
      path`organizations/${org}/counterparty-services/${id}/mark-paid`,
      undefined,
      AFTER_OFFSETS,
    )
    .then(asRecord);

export const listCounterpartyOffsets = (org: Id, params: Pick<ServiceFilters, 'counterparty_id' | 'limit'> = {}) =>
  api.get(path`organizations/${org}/counterparty-offsets/`, { params }).then(asList<CounterpartyOffset>);

export const createCounterpartyOffset = (org: Id, body: Omit<CounterpartyOffset, 'id'>) =>
  api
    .post<CounterpartyOffset>(path`organizations/${org}/counterparty-offsets/`, body, {
      waits: 'Взаимозачёт',
      after: SAME_SERVICES,
    })
    .then(asRecord);

export const retryCounterpartyOffsetTryton = (org: Id, id: Id) =>
  api.post<CounterpartyOffset>(path`organizations/${org}/counterparty-offsets/${id}/retry-tryton`).then(asRecord);

export const cancelCounterpartyOffset = (org: Id, id: Id, comment: string) =>
  api
    .post<CounterpartyOffset>(path`organizations/${org}/counterparty-offsets/${id}/cancel`, { comment })
    .then(asRecord);

/** The printed act of an offset, shared or saved. */
export const downloadOffsetAct = (org: Id, id: Id, ext: 'pdf' | 'docx', name = `act-${id}.${ext}`) =>
  downloadServerFile(path`organizations/${org}/counterparty-offsets/${id}/act.${ext}`, name);
