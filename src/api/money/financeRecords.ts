import type { Id, IsoDate, Kopecks } from '@/api/common/types';

export type OperationStatus = 'waiting' | 'accepted' | 'rejected' | 'cancelled';
export type MoneyLevel = 'organization' | 'object' | 'order';

interface StatusChange {
  status?: OperationStatus;
  actor_name?: string | null;
  changed_at?: string | null;
}

/** What an operation was posted for. */
export interface OperationDocument {
  kind?: string;
  id?: Id;
  movement_id?: Id | null;
  counterparty_id?: Id | null;
  title?: string | null;
  number?: string | null;
}

/** An entry of the money ledger. */
export interface FinanceOperation {
  _id: Id;
  amount?: Kopecks;
  /** A key of OPERATION_TYPE_LABELS. */
  transaction_type?: string;
  /** From whom to whom: "organization_to_user", "user_to_organization" and others. */
  transaction_source?: string | null;
  transaction_status?: OperationStatus;
  /** Old entries have none: see `deriveOperationKind`. */
  operation_kind?: string | null;
  operation_source?: string | null;
  settlement_status?: 'unpaid' | 'offset' | 'paid' | null;
  /** On a reversal: the entry it takes back, and that entry's kind. */
  reversed_transaction_id?: Id | null;
  reversed_operation_kind?: string | null;
  transaction_date?: IsoDate | null;
  /** HH:MM */
  transaction_time?: string | null;
  created_at?: string | null;
  created_by?: Id | null;
  /** The title of the article, not its id. */
  category?: string | null;
  comment?: string | null;
  from_who?: string | null;
  payment_method?: string | null;
  counterparty_id?: Id | null;
  counterparty_name?: string | null;
  recipient_kind?: 'worker' | 'user' | 'counterparty' | null;
  recipient_id?: Id | null;
  recipient_name?: string | null;
  work_object_id?: Id | null;
  receipt_id?: Id | null;
  /** The owner's expense needed no second person. */
  self_approved?: boolean;
  /** Whoever created the expense is also the one who must approve it. */
  approver_is_author?: boolean;
  status_history?: StatusChange[];
  /** What the signed-in user may do with it. */
  available_actions?: string[];
  /** Names and links that the server found for display. */
  resolved?: {
    work_object_title?: string | null;
    work_order_title?: string | null;
    counterparty_name?: string | null;
    recipient_name?: string | null;
    counterparty_worker_name?: string | null;
    sender_name?: string | null;
    created_by_name?: string | null;
    source_account_title?: string | null;
    target_account_title?: string | null;
    document?: OperationDocument | null;
    original_operation?: { id: Id; comment?: string | null; amount?: Kopecks } | null;
    note?: string | null;
    status_history?: StatusChange[];
  };
}

/** Sums over a set of operations, those that were reversed taken off. */
export interface OperationTotals {
  income: Kopecks;
  expense: Kopecks;
  /** Waits for approval or for its recipient, whatever the kind. */
  waiting: Kopecks;
  allocated: Kopecks;
  balance: Kopecks;
  count: number;
}

export interface TargetTotal {
  level: MoneyLevel;
  ref_id: Id;
  total?: Kopecks;
}

/** The organization's money position. */
export interface FinanceSummary {
  income_total?: Kopecks;
  spent_total?: Kopecks;
  waiting_total?: Kopecks;
  allocation_total?: Kopecks;
  available_total?: Kopecks;
  /** Handed out under report. */
  issued_total?: Kopecks;
  issued_waiting_total?: Kopecks;
  income_by_target?: TargetTotal[];
  allocation_by_target?: TargetTotal[];
  spent_by_target?: TargetTotal[];
  waiting_by_target?: TargetTotal[];
  allocated_out_by_source?: TargetTotal[];
}

export interface FinanceAnalyticsRow {
  key?: string;
  ref_id?: Id | null;
  label?: string | null;
  level?: MoneyLevel | null;
  spent?: Kopecks;
  waiting?: Kopecks;
  income?: Kopecks;
  allocated?: Kopecks;
  count?: number;
}

export interface FinanceAnalytics {
  totals?: { income?: Kopecks; spent?: Kopecks; waiting?: Kopecks; allocated?: Kopecks };
  rows?: FinanceAnalyticsRow[];
}

/** A business area that operations come from. */
export interface OperationSourceInfo {
  value: string;
  label: string;
  filter_label: string;
  description?: string;
  sort_order?: number;
  include_in_filter: boolean;
}

/** An expense article. */
export interface FinanceCategory {
  id: Id;
  title: string;
  organization_id?: Id;
  is_archived?: boolean;
}
