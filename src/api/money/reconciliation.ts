import type { Id, IsoDate, Roubles } from '@/api/common/types';
import { api } from '@/core/server/http';
import { path } from '@/core/server/path';
import { asRecord } from '@/core/server/reply';

/** The documents that post to the ledger when they are confirmed. */
export const KIND_LABELS = {
  material_purchase: 'Закупка материала',
  fuel_refill: 'Заправка ГСМ',
  rental_act: 'Акт аренды',
  hire_act: 'Акт найма',
};

export const VERDICT_LABELS = {
  ok: 'В порядке',
  waiting: 'Долго на согласовании',
  failed: 'Ошибка проводки',
  missing: 'Проводка не найдена',
  unknown: 'Финсервис недоступен',
};

export interface ReconciliationItem {
  /** A key of KIND_LABELS. */
  kind: string;
  document_id: Id;
  number?: string | null;
  /** A key of VERDICT_LABELS. */
  verdict: string;
  age_days?: number | null;
  amount?: Roubles | null;
}

/** The documents of a period, held against the ledger. */
export interface ReconciliationReport {
  checked: number;
  problems: number;
  date_from: string;
  date_to: string;
  /** An entry that waits for approval longer than this is a problem. */
  waiting_days_limit: number;
  items?: ReconciliationItem[];
}

/** Without a period the server chooses one. */
export const getReconciliation = (org: Id, params: { date_from?: IsoDate; date_to?: IsoDate } = {}) =>
  api.get<ReconciliationReport>(path`organizations/${org}/finance/reconciliation`, { params }).then(asRecord);
