import type { Id, Kopecks } from '@/api/common/types';
import type { FinanceSummary, MoneyLevel } from '@/api/money/financeRecords';
import { kopecks } from '@/core/text/format';
import { type Reading, readAmount } from '@/core/text/read';
import { summarizeTargetLimit } from '@/features/money/rules/operationTotals';

/** Where money lies. The id is empty while nothing is chosen; the organization needs none. */
export interface Account<Level extends MoneyLevel = MoneyLevel> {
  level: Level;
  id: Id;
}

export const ORGANIZATION: Account = { level: 'organization', id: '' };

export const accountId = ({ level, id }: Account, org: Id) => (level === 'organization' ? org : id);

const isChosen = ({ level, id }: Account) => level === 'organization' || id !== '';

/** What an account can pass on; unknown without a summary, or while no account is chosen. */
export function availableAt(summary: FinanceSummary | null | undefined, { level, id }: Account): Kopecks | undefined {
  if (!summary) return undefined;
  return level === 'organization'
    ? (summary.available_total ?? 0)
    : summarizeTargetLimit(summary, level, id)?.available;
}

/** The amount of an allocation, or the first thing that is wrong with it. What is unknown here, the server decides. */
export function readAllocation(text: string, source: Account, target: Account, available?: Kopecks): Reading<Kopecks> {
  const amount = readAmount(text);
  if (amount.value === undefined) return amount;
  if (!isChosen(source)) return { error: 'Выберите, откуда выделяем' };
  if (!isChosen(target)) return { error: 'Выберите, куда выделяем' };
  if (available === undefined || amount.value <= available) return amount;
  return { error: `Недостаточно средств у источника: доступно ${kopecks(available)}` };
}

export function readIncome(text: string, target: Account): Reading<Kopecks> {
  const amount = readAmount(text);
  if (amount.value === undefined || isChosen(target)) return amount;
  return { error: target.level === 'object' ? 'Выберите объект зачисления' : 'Выберите наряд' };
}
