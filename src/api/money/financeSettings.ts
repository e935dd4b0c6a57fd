import type { Id, Kopecks } from '@/api/common/types';
import { api } from '@/core/server/http';
import { path } from '@/core/server/path';
import { asRecord } from '@/core/server/reply';

export interface FinanceSettings {
  confirmation_mode?: string | null;
  threshold_kopecks?: Kopecks | null;
  responsible_id?: Id | null;
  /** Only money that was allocated before may be spent. */
  require_allocation?: boolean;
  /** What becomes of an expense that its author is paid. */
  self_expense_policy?: 'approval' | 'owner_auto' | 'blocked';
}

const address = (org: Id) => path`organizations/${org}/finance-settings`;

export const getFinanceSettings = (org: Id) => api.get<FinanceSettings>(address(org)).then(asRecord);

/** Replaces all settings: pass on those that were loaded, with the changes in them. */
export function updateFinanceSettings(org: Id, settings: FinanceSettings) {
  const { confirmation_mode, threshold_kopecks, responsible_id, require_allocation, self_expense_policy } = settings;
  const body = { confirmation_mode, threshold_kopecks, responsible_id, require_allocation, self_expense_policy };
  return api.put<FinanceSettings>(address(org), body, { waits: 'Настройки финансов' }).then(asRecord);
}
