/*
 * Shows the ledger's rows as cards with quick actions, or hands a table to the list. Accepting and
 * reversing run here: the operation is first compared with what the user saw, then changed, and
 * `onChanged` tells the screen to read again. Rejecting needs a comment, so it is passed up to
 * open a sheet.
 */
import type { ReactElement } from 'react';
import { View } from 'react-native';
import type { Id } from '@/api/common/types';
import { getFinanceOperationCard, OPERATION_TYPE_LABELS } from '@/api/money/finance';
import type { FinanceOperation } from '@/api/money/financeRecords';
import { openAddress } from '@/core/screen/addresses';
import { rowAsShown } from '@/core/screen/asShown';
import { useAction } from '@/core/screen/useAction';
import { useSessionStore } from '@/core/session/sessionStore';
import { kopecks } from '@/core/text/format';
import { labelOf } from '@/core/text/text';
import { createStyles, useTheme } from '@/core/theme/theme';
import { changeOf, feedActions, isReversible } from '@/features/money/operation/operationActions';
import { reversedIds } from '@/features/money/rules/operationTotals';
import { IconButton } from '@/ui/controls/IconButton';
import { LoadedList } from '@/ui/lists/LoadedList';
import { MoneyOperationCard } from './MoneyOperationCard';
import { moneyTable } from './moneyTable';
import { type Catalogs, feedTexts } from './operationTexts';
import type { LoadedOperations } from './useOperations';

export interface FeedHandlers {
  onReject: (expense: FinanceOperation) => void;
  /** An operation was accepted or reversed. */
  onChanged: () => unknown;
}

interface OperationListProps extends FeedHandlers {
  operations: LoadedOperations;
  rows: FinanceOperation[];
  catalogs: Catalogs;
  hasFilter: boolean;
  /** Scrolls away with the rows; it brings its own side spacing. */
  header: ReactElement;
}

const open = ({ _id }: FinanceOperation) => openAddress('/money/[id]', { id: _id });

/** The feed with its quick actions or, in a wide window, the table. */
export function OperationList(props: OperationListProps) {
  const { operations, rows, catalogs, hasFilter, header, onReject, onChanged } = props;
  const styles = useStyles();
  const { colors } = useTheme();
  const userId = useSessionStore((session) => session.userId);
  const action = useAction();

  // Taken from all loaded operations, not from the filtered `rows`: a reversal hidden by a filter
  // must still keep its operation from being reversed twice.
  const reversed = reversedIds(operations.data?.rows ?? []);
  const list = { reread: async () => (await operations.reread())?.rows };
  // Takes the row first and returns the wrapper that `changeOf` puts around the request. The
  // wrapper gets the texts of the feed as what was seen, and two ways to a fresh record: the list
  // and the single card. If a colleague has changed the sum meanwhile, the step isn't sent.
  const checked = (row: FinanceOperation) => (step: () => Promise<unknown>, org: Id) =>
    rowAsShown(org, { row, seen: feedTexts, list, read: getFinanceOperationCard }, step);

  // Runs without a question, unlike a reversal. The record's id ties the action to its operation.
  const accept = (expense: FinanceOperation) =>
    action.run({
      record: expense._id,
      ...changeOf('accept_expense', expense, checked(expense)),
      fail: 'Не удалось согласовать',
      then: onChanged,
    });

  const reverse = (operation: FinanceOperation) =>
    action.run({
      record: operation._id,
      ask: {
        title: 'Сторнировать операцию?',
        message: `${labelOf(OPERATION_TYPE_LABELS, operation.transaction_type)} на ${kopecks(operation.amount)}`,
        confirmText: 'Сторнировать',
        destructive: true,
      },
      ...changeOf('reverse_operation', operation, checked(operation), 'Сторно из мобильного приложения'),
      fail: 'Не удалось сторнировать',
      then: onChanged,
    });

  // Reversal is looked at first, so a card offers either that or the pair of answers, never both.
  // Two buttons are also the most the card has room for.
  const buttonsOf = (one: FinanceOperation) => {
    if (isReversible(one)) {
      if (reversed.has(one._id)) return null;
      return <IconButton icon="backup-restore" label="Сторно" onPress={() => reverse(one)} />;
    }
    // What may be answered depends on the user, not only on the operation.
    if (feedActions(one, userId).length === 0) return null;
    return (
      <>
        <IconButton icon="check-circle-outline" label="Принять" color={colors.income} onPress={() => accept(one)} />
        <IconButton icon="close-circle-outline" label="Отклонить" color={colors.danger} onPress={() => onReject(one)} />
      </>
    );
  };

  // A list that couldn't be read at all draws no header.
  const hasFailed = Boolean(operations.error) && !operations.data;
  // After a failed first reading the header is drawn here, so the filters stay within reach. Once
  // there is data, even beside an error, only the list draws it; otherwise it would appear twice.
  return (
    <>
      {hasFailed && header}
      <LoadedList
        load={operations}
        data={rows}
        keyExtractor={({ _id }) => _id}
        renderItem={(one) => (
          <MoneyOperationCard operation={one} catalogs={catalogs} onOpen={open} rightActions={buttonsOf(one)} />
        )}
        table={moneyTable(catalogs, open)}
        header={<View style={styles.header}>{header}</View>}
        hasFilter={hasFilter}
        expandTitle="Операции"
        emptyText="Операций пока нет"
      />
    </>
  );
}

/**
 * Cancels the screen's side padding, since the header has its own: with a padding of 16 the margin
 * is -16 on both sides.
 */
const useStyles = createStyles(({ sizes }) => ({
  header: { marginHorizontal: -sizes.screenPadding },
}));
