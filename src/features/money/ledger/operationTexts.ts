import type { FinanceOperation, OperationSourceInfo } from '@/api/money/financeRecords';
import { kindInfo, type OperationKind } from '@/api/money/operationKinds';
import { dayRu, kopecks } from '@/core/text/format';
import { joinParts } from '@/core/text/text';
import { operationKind } from '@/features/money/rules/operationTotals';

/** What gives the codes of an operation their names. */
export interface Catalogs {
  kinds: OperationKind[];
  sources: OperationSourceInfo[];
}

export const kindLabel = (operation: FinanceOperation, kinds: OperationKind[]) =>
  kindInfo(operationKind(operation), kinds)?.label ?? operation.transaction_type ?? '';

/** What a press on the operation's row does. */
export function openLabel(operation: FinanceOperation, kinds: OperationKind[]) {
  const kind = operationKind(operation);
  return `${kindInfo(kind, kinds)?.label ?? kind} на ${kopecks(operation.amount)} — открыть карточку`;
}

export const whoText = ({ resolved, ...own }: FinanceOperation) =>
  own.category ||
  resolved?.counterparty_name ||
  resolved?.recipient_name ||
  resolved?.counterparty_worker_name ||
  own.counterparty_name ||
  own.recipient_name ||
  own.from_who ||
  own.comment;

export const objectText = ({ resolved }: FinanceOperation) => resolved?.work_object_title || resolved?.work_order_title;

/** The line under the badge of a card in the feed. */
export const feedLine = ({ resolved, category, from_who, counterparty_name, transaction_date }: FinanceOperation) =>
  joinParts([
    category,
    resolved?.counterparty_name ?? resolved?.recipient_name ?? from_who ?? counterparty_name,
    resolved?.work_object_title,
    dayRu(transaction_date),
  ]);

/** What a card in the feed tells of the operation itself. */
export const feedTexts = (operation: FinanceOperation) => [
  kopecks(operation.amount),
  feedLine(operation),
  operation.comment,
  operation.transaction_status,
];
