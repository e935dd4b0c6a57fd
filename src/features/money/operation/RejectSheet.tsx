import type { FinanceOperation } from '@/api/money/financeRecords';
import { useAction } from '@/core/screen/useAction';
import { kopecks } from '@/core/text/format';
import { ReasonSheet } from '@/ui/sheets/ReasonSheet';
import { changeOf } from './operationActions';

interface RejectSheetProps {
  expense: FinanceOperation;
  /** It has had its answer by now, or may have. */
  isAnswered: boolean;
  onClose: () => void;
  onSaved: () => unknown;
}

export function RejectSheet({ expense, isAnswered, onClose, onSaved }: RejectSheetProps) {
  const action = useAction();
  const reject = (comment: string) =>
    action.run({
      ...changeOf('reject_expense', expense, comment),
      fail: 'Не удалось согласовать',
      then: () => {
        onClose();
        return onSaved();
      },
    });
  return (
    <ReasonSheet
      title="Отклонить расход"
      message={`${kopecks(expense.amount)} · ${expense.category || 'без статьи'}`}
      label="Комментарий (обязателен)"
      shortest={1}
      waitsForReason
      submit="Отклонить расход"
      disabled={isAnswered}
      busy={action.busy !== undefined}
      onSubmit={reject}
      onClose={onClose}
    />
  );
}
