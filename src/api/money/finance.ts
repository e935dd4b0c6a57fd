/*
 * Sends the requests of the money section: operations, expenses, allocations, incomes, transfers
 * and expense articles. Reads go either to the main server's own addresses or through `service` to
 * the finance service, and each reply passes through a helper that gives it its shape. A write
 * with a `waits` label may be queued when there is no network, while one without it fails at once.
 * The labels do more than name a record: `after` lists refer to them to say which waiting writes
 * go first, so a label changed in one place has to change in the others.
 */
import { toggle } from '@/api/common/toggle';
import type { Id, IsoDate, Kopecks } from '@/api/common/types';
import type { QueuedRequest } from '@/core/queue/offlineQueue';
import { waitingBodies } from '@/core/queue/waitingRecords';
import { api } from '@/core/server/http';
import { remembered } from '@/core/server/lastLists';
import { path } from '@/core/server/path';
import { asArray, asCreated, asList, asNothing, asRecord } from '@/core/server/reply';
import { replyStatus } from '@/core/server/transport';
import type {
  FinanceAnalytics,
  FinanceCategory,
  FinanceOperation,
  FinanceSummary,
  MoneyLevel,
  OperationSourceInfo,
  OperationStatus,
  OperationTotals,
} from './financeRecords';
import type { OperationKind } from './operationKinds';

/**
 * Keyed by an operation's transaction_type as the server sends it, which is why two of the keys
 * are Russian words. They are data, not text to translate.
 */
export const OPERATION_TYPE_LABELS = {
  income: 'Поступление',
  expense: 'Расход',
  allocation: 'Выделение',
  reversal: 'Сторно',
  списание: 'Списание',
  внесение: 'Внесение',
};

/**
 * Wider than what can be entered here: ExpenseBody takes only cash or card, but an operation that
 * is shown may also have been paid by bank.
 */
export const PAYMENT_METHOD_LABELS = { cash: 'Наличные', card: 'Карта', bank: 'Банк' };

export const INCOME_LEVELS: { value: MoneyLevel; label: string }[] = [
  { value: 'organization', label: 'На организацию' },
  { value: 'object', label: 'На объект' },
  { value: 'order', label: 'На наряд' },
];

/**
 * Every filter is optional and goes into the query under its own name, so renaming a field changes
 * the request.
 */
export interface OperationFilters {
  operation_kind?: string;
  transaction_type?: string;
  transaction_source?: string;
  transaction_status?: OperationStatus;
  source?: string;
  work_object_id?: Id;
  counterparty_id?: Id;
  counterparty_worker_id?: Id;
  /** The title of an article. */
  category?: string;
  start_date?: IsoDate;
  end_date?: IsoDate;
  q?: string;
  limit?: number;
  offset?: number;
}

interface AnalyticsQuery {
  dimension?: 'object' | 'category' | 'counterparty';
  start_date?: IsoDate;
  end_date?: IsoDate;
}

/** At most one of the three recipients is named. */
export interface ExpenseBody {
  /**
   * In kopecks: 1234 is 12.34 roubles. Services and supplier settlements use roubles, so an amount
   * can't be passed between them unconverted.
   */
  amount: Kopecks;
  category: string;
  work_object_id: Id;
  payment_method: 'cash' | 'card';
  counterparty_worker_id: Id | null;
  counterparty_id: Id | null;
  recipient_id: Id | null;
  comment: string | null;
  receipt_id: Id | null;
}

export interface AllocationBody {
  amount: Kopecks;
  source_level: MoneyLevel;
  source_id: Id;
  /**
   * Money can be allocated from any level, but not to the organization itself.
   */
  target_level: 'object' | 'order';
  target_id: Id;
  comment: string | null;
}

/**
 * The level says what target_id refers to, and also picks the label under which the income waits
 * in the queue.
 */
export interface IncomeBody {
  amount: Kopecks;
  level: MoneyLevel;
  target_id: Id;
  from_who: string | null;
  comment: string | null;
}

/** Money handed to a person who reports on it later. */
export interface OrgTransfer {
  recipient_kind: 'worker' | 'user' | 'counterparty';
  recipient_id: Id;
  amount: Kopecks;
  comment: string;
}

/** The server's own finance service, behind the main server's proxy. */
const service = (org: Id) => path`financial_transactions_service/organization/${org}`;

// No reply at all, or none from behind the proxy.
const PROXY_IS_DOWN = [0, 404, 502, 503, 504];

/**
 * Asks the proxy first and turns to the finance service only if the status is in PROXY_IS_DOWN.
 * The same filters go with both requests, so a page keeps its limit and offset. A 404 counts as an
 * outage as well. If the second request fails too, its error reaches the caller.
 */
export async function getFinanceOperations(org: Id, params: OperationFilters = {}): Promise<FinanceOperation[]> {
  try {
    return asList(await api.get(path`organizations/${org}/finance/operations`, { params }));
  } catch (failure) {
    const status = replyStatus(failure);
    // A refusal such as 403 must reach the caller. Without this check the list would be requested
    // from the service after the proxy had said no.
    if (!PROXY_IS_DOWN.includes(status)) throw failure;
    console.warn('Деньги: CRM-прокси недоступен, прямой запрос к финсервису', status);
    return asList(await api.get(`${service(org)}/operations`, { params }));
  }
}

/** Totals over all operations that pass the filters; without them the screens add up what they have loaded. */
export const getFinanceOperationsSummary = (org: Id, filters: OperationFilters = {}) =>
  api
    .get<{ totals?: OperationTotals }>(path`organizations/${org}/finance/operations/summary`, {
      params: { ...filters, limit: undefined, offset: undefined },
    })
    .then(asCreated)
    .catch(() => null);

/**
 * Unlike the list, the card has no second address to fall back on: a failure goes straight to the
 * caller.
 */
export const getFinanceOperationCard = (org: Id, id: Id) =>
  api.get<FinanceOperation>(path`organizations/${org}/finance/operations/${id}`).then(asRecord);

/**
 * The result may be empty, so callers read its totals with a default, such as
 * `summary?.spent_total ?? 0`.
 */
export const getFinanceSummary = (org: Id) => api.get<FinanceSummary>(`${service(org)}/summary`).then(asCreated);

/**
 * An empty date, as a cleared field gives, becomes undefined and drops out of the query. With
 * dimension 'category' and start_date '' the request ends in `?dimension=category`.
 */
export const getFinanceAnalytics = (org: Id, { dimension, start_date, end_date }: AnalyticsQuery = {}) =>
  api
    .get<FinanceAnalytics>(`${service(org)}/analytics`, {
      params: { dimension, start_date: start_date || undefined, end_date: end_date || undefined },
    })
    .then(asCreated);

/**
 * A failure is passed on here, whereas getOperationSources turns it into an empty list. Callers
 * must catch it before resolveKindCatalog can supply the built-in kinds.
 */
export const getOperationKinds = (org: Id) => api.get(`${service(org)}/operation-kinds`).then(asArray<OperationKind>);

/**
 * An empty list on failure is enough, because resolveSourceCatalog replaces it with the built-in
 * sources.
 */
export const getOperationSources = (org: Id): Promise<OperationSourceInfo[]> =>
  api
    .get(`${service(org)}/operation-sources`)
    .then(asArray<OperationSourceInfo>)
    .catch(() => []);

/**
 * The default is sent explicitly, as `archived=false`, and not left to the server.
 */
export const getFinanceCategories = remembered((org: Id, archived: boolean = false) =>
  api.get(path`finance-categories/organization/${org}`, { params: { archived } }).then(asList<FinanceCategory>),
);

/** The server may want money allocated to an object before it is spent there, and judges by the settings of that moment. */
const AFTER_LIMITS = [
  { what: ['Выделение средств'], same: ['id'] },
  { what: ['Настройки финансов'], same: [] },
];

/**
 * Without a network this rejects with QueuedOfflineError although the expense is kept for later,
 * so a caller must not treat that error as a loss and send it again. Waiting allocations and
 * settings changes are named in `after`, since they can decide whether the expense is accepted.
 */
export const createExpense = (org: Id, body: ExpenseBody) =>
  api
    .post<FinanceOperation>(path`organizations/${org}/finance/expenses`, body, {
      waits: 'Расход',
      after: AFTER_LIMITS,
    })
    .then(asRecord);

/**
 * An answer has no `waits` label and so isn't queued. A comment that is left out is sent as null,
 * not omitted.
 */
export const respondExpense = (org: Id, id: Id, response: 'accept' | 'reject', comment: string | null = null) =>
  api.post(path`organizations/${org}/finance/expenses/${id}/respond`, { response, comment }).then(asNothing);

/** Transfers are paid from the organization's own account: no other income has to do with them. */
const INCOMES: Record<MoneyLevel, string> = {
  organization: 'Поступление',
  object: 'Поступление на объект',
  order: 'Поступление на наряд',
};

/**
 * Takes its predecessors from INCOMES, so the label of a level added there is covered as well. An
 * income at any level may bring the money that is being allocated.
 */
export const createAllocation = (org: Id, body: AllocationBody) =>
  api
    .post(path`organizations/${org}/finance/allocations`, body, {
      waits: 'Выделение средств',
      after: [{ what: Object.values(INCOMES), same: ['id'] }],
    })
    .then(asNothing);

/**
 * The label depends on the level: an income for an object waits as 'Поступление на объект'. That
 * lets a transfer follow the organization's incomes alone, while an allocation follows all three
 * kinds.
 */
export const createIncome = (org: Id, body: IncomeBody) =>
  api.post(path`organizations/${org}/finance/incomes`, body, { waits: INCOMES[body.level] }).then(asNothing);

/** Pays money out: sent now or not at all. */
export const createOrgTransfer = (org: Id, body: OrgTransfer) =>
  api
    .post<FinanceOperation>(path`organizations/${org}/finance/transfers`, body, {
      after: [{ what: [INCOMES.organization], same: [] }],
    })
    .then(asRecord);

export const cancelOrgTransfer = (org: Id, id: Id, comment: string) =>
  api.post(path`organizations/${org}/finance/transfers/${id}/cancel`, { comment }).then(asNothing);

/**
 * Has no `waits` label on purpose: offline it must fail and leave the queue empty, as the tests
 * check for both reversals.
 */
export const reverseOrgTransfer = (org: Id, id: Id, comment: string) =>
  api.post(path`organizations/${org}/finance/transfers/${id}/reverse`, { comment }).then(asNothing);

/**
 * Adds a compensating entry and leaves the original in the ledger. A second reversal of the same
 * operation is answered with 409.
 */
export const reverseOperation = (org: Id, id: Id, comment: string) =>
  api.post(path`organizations/${org}/finance/operations/${id}/reverse`, { comment }).then(asNothing);

/**
 * Comments may wait offline, and each names the other waiting comments as its predecessors, which
 * keeps them in the order they were written.
 */
export const commentOperation = (org: Id, id: Id, comment: string) =>
  api
    .post(
      path`organizations/${org}/finance/operations/${id}/comment`,
      { comment },
      { waits: 'Комментарий', after: [{ what: ['Комментарий'] }] },
    )
    .then(asNothing);

/**
 * The address, with its final slash, is also what waitingFinanceCategories searches the queue for.
 * If the two strings differ, new articles that wait disappear from that list.
 */
export const createFinanceCategory = (title: string, organization_id: Id) =>
  api.post('finance-categories/', { title, organization_id }, { waits: 'Статья расходов' }).then(asNothing);

/** The new ones that wait to be sent. An expense names its article by the title, so it may go with one of them. */
export const waitingFinanceCategories = (writes: QueuedRequest[]) =>
  waitingBodies<Pick<FinanceCategory, 'title'>>('finance-categories/', writes);

/**
 * Works in both directions: true archives the article, false brings it back. It uses the same
 * label as the creation of an article.
 */
export const archiveFinanceCategory = (id: Id, archive: boolean) =>
  toggle(path`finance-categories/${id}`, 'archive', archive, 'Статья расходов');
