/*
 * Asks for the comment with which a waiting expense is rejected and sends the rejection. The sheet
 * starts from the row it was given and moves to the stored record once that is read, so its
 * message and its button follow the newest state. After the rejection it closes and lets the
 * caller refresh; closing it by hand refreshes too if the expense turns out to have been answered.
 */
import { getFinanceOperationCard } from '@/api/money/finance';
import type { FinanceOperation } from '@/api/money/financeRecords';
import { statusLabel } from '@/api/money/operationKinds';
import { asShown } from '@/core/screen/asShown';
import { useAction } from '@/core/screen/useAction';
import { useRecord } from '@/core/screen/useRecord';
import { kopecks } from '@/core/text/format';
import { joinParts } from '@/core/text/text';
import { ReasonSheet } from '@/ui/sheets/ReasonSheet';
import { changeOf } from './operationActions';

interface RejectSheetProps {
  /**
   * The row as the caller has it, which may be older than the stored record.
   */
  expense: FinanceOperation;
  onClose: () => void;
  onSaved: () => unknown;
}

const isWaiting = ({ transaction_status }: FinanceOperation) => transaction_status === 'waiting';
/**
 * The status is named only once it is no longer waiting. A waiting expense of 500 kopecks with no
 * category reads "5,00 ₽ · без статьи".
 */
const about = (expense: FinanceOperation) =>
  joinParts([
    kopecks(expense.amount),
    expense.category || 'без статьи',
    !isWaiting(expense) && statusLabel(expense.transaction_status),
  ]);

export function RejectSheet({ expense, onClose, onSaved }: RejectSheetProps) {
  const stored = useRecord(expense, ({ _id }, org) => getFinanceOperationCard(org, _id));
  // Until the stored record is read the given row stands in, so the sheet has its message from the
  // start.
  const newest = stored.data ?? expense;
  const action = useAction();
  // The text in the sheet's message is also what asShown gets, so the sum, the article and an
  // answered status are what count as shown.
  const checked = (step: () => Promise<unknown>) => asShown(stored, about, step);
  const reject = (comment: string) =>
    action.run({
      ...changeOf('reject_expense', expense, checked, comment),
      fail: 'Не удалось согласовать',
      // The result of onSaved is returned, so a refresh that gives a promise can be waited for;
      // close below doesn't wait for it.
      then: () => {
        onClose();
        return onSaved();
      },
    });
  const close = () => {
    onClose();
    // Somebody else has answered it, which the ledger doesn't show yet.
    if (!isWaiting(newest)) void onSaved();
  };
  return (
    <ReasonSheet
      title="Отклонить расход"
      message={about(newest)}
      label="Комментарий (обязателен)"
      shortest={1}
      waitsForReason
      submit="Отклонить расход"
      // It has had its answer by now, or may have.
      disabled={!isWaiting(newest) || stored.outdated.length > 0}
      busy={action.busy !== undefined}
      onSubmit={reject}
      onClose={close}
    />
  );
}
